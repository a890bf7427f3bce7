/**
 * Attendance rules as the older pages keep them: with one place, clock-in times by weekday and people to report to. Some
 * only name the holidays of a year.
 */
import dayjs from 'dayjs'
import type { Work } from '@/core/action'
import { layChanges, layList, savingChanges, savingNew } from '@/core/changes'
import { wholeDays } from '@/core/dates'
import { refused } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findRows } from '@/core/paged-list'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'
import { saying } from './answers'
import { parseRuleType, RULE_TYPES } from './group-types'
import { deleteGroups, getGroup, groupsPage, saveGroup, type AttendanceRule } from './groups'

/** A rule while its page is open. */
export type RuleDraft = Partial<AttendanceRule> & {
  /** New rules have none of their own: that of the address counts. */
  radius?: 0
}

export const HOLIDAY_RULE = '节假日'

/** All rules, whatever pages have made them. */
export async function listRules(): Promise<AttendanceRule[]> {
  return (await findRows(groupsPage, { pageNo: 1, pageSize: 999 })).rows
}

export async function getRule(id: Id): Promise<AttendanceRule> {
  const rule = await getGroup(id)
  if (!rule) throw refused(t('app.already-deleted'))
  return { ...rule, sync_holiday: isOn(rule.sync_holiday) ? 1 : 0 }
}

export const ruleRemoval = (id: Id): Work => ({
  send: () => saying(deleteGroups([id]), '删除成功'),
  arrived: async () => !(await listRules()).some((rule) => sameId(rule.id, id)),
  about: id,
})

const LIMITS = ['absenteeism_minute', 'buka_times', 'over_times', 'tiqian_minute', 'yanhou_minute'] as const
export type RuleLimit = (typeof LIMITS)[number]

/** Present groups have hours that the older editor can't hold: a copy would be without them. Older ones have `flows`. */
export function canBeCopied({ time_range, time_range_vo, flows, rule_type }: AttendanceRule) {
  const isPresent = time_range || (time_range_vo?.time_range?.length && !flows?.week?.length)
  return !isPresent && parseRuleType(rule_type) === 'fixed'
}

/** A rule to fill in. It may begin as a copy of another, whose name and validity aren't for it. */
export function newRule(source?: AttendanceRule): RuleDraft {
  const rule = { rule_name: '', rule_type: RULE_TYPES.fixed, effective_time: '', expiry_time: '' }
  if (!source) {
    const region = { province: '', city: '', area: '', province_id: '', city_id: '', area_id: '' }
    return {
      ...rule,
      day_off: [],
      staff_ids: [],
      reporting_ids: [],
      sync_holiday: 0,
      flows: { week: [], clock_time: [], over_time: [], sleep_time: [] },
      address: { ...region, address: '', lng: '', lat: '' },
      radius: 0,
    }
  }
  const { address, day_off, flows, reporting_ids, staff_ids, sync_holiday } = source
  const limits = Object.fromEntries(LIMITS.map((name) => [name, source[name]]))
  return { ...rule, address, day_off, flows, reporting_ids, staff_ids, sync_holiday, ...limits }
}

export function wholeYear(year: number): Pick<AttendanceRule, 'effective_time' | 'expiry_time'> {
  const [effective_time, expiry_time] = wholeDays(`${year}-01-01`, `${year}-12-31`)
  return { effective_time, expiry_time }
}

const HOLIDAY_NAME = '年节假日设置'

export const newHolidayRule = (year: number): RuleDraft => ({
  rule_name: `${year}${HOLIDAY_NAME}`,
  rule_type: HOLIDAY_RULE,
  ...wholeYear(year),
  staff_ids: [],
  reporting_ids: [],
  holidays: [],
})

/** The name in the user's language, unless somebody has given another. */
export function holidayRuleName(name = ''): string {
  const [, year] = new RegExp(`^(\\d+)${HOLIDAY_NAME}$`).exec(name) ?? []
  return year ? t('attendance.rule-name1') + year + t('attendance.rule-name') : name
}

type Stored<Entry> = Entry[] | null | undefined
const layStored = <Entry>(before: Stored<Entry>, after: Stored<Entry>, now: Stored<Entry>) =>
  layList(before ?? [], after ?? [], now ?? [])

function layRule(before: RuleDraft, after: RuleDraft, now: RuleDraft): RuleDraft {
  const merged = layChanges(before, after, now, {
    staff_ids: layStored,
    reporting_ids: layStored,
    day_off: layStored,
    holidays: layStored,
    address: (before, after, now) => layChanges(before ?? {}, after ?? {}, now ?? {}),
  })
  // What is typed is a text, and may come back as a number.
  for (const name of LIMITS) if (String(merged[name]) === String(now[name])) merged[name] = now[name]
  return merged
}

/** Gives the function that saves what the user has changed of a rule. */
export function savingRule(loaded: AttendanceRule) {
  return savingChanges<RuleDraft>({
    loaded,
    read: () => getRule(loaded.id),
    lay: layRule,
    write: saveGroup,
  })
}

/** What tells a new rule from all others. */
const MARKS = [
  ...(['rule_name', 'rule_type', 'effective_time', 'expiry_time'] as const),
  ...(['staff_ids', 'reporting_ids', 'day_off', 'holidays'] as const),
]
const markOf = (rule: RuleDraft) => JSON.stringify(MARKS.map((name) => [rule[name] ?? []].flat().map(String).sort()))

/** Gives the work that adds a rule. The one that it is a copy of is another one, however alike they are. */
export const addingRule = (source?: Id) =>
  savingNew<RuleDraft>({
    write: saveGroup,
    async find(sent) {
      const added = (await listRules()).find((rule) => markOf(rule) === markOf(sent) && !sameId(rule.id, source))
      return added && ((draft) => savingRule(added)({ ...added, ...draft }))
    },
  })

export function ruleValidity({ effective_time, expiry_time }: AttendanceRule): string {
  const day = (time?: string) => time?.slice(0, 10) || '不限'
  return effective_time || expiry_time ? `${day(effective_time)} ~ ${day(expiry_time)}` : '长期有效'
}

/** A rule that has not begun yet counts too. */
export const isRuleActive = ({ expiry_time }: AttendanceRule) => !expiry_time || !dayjs().isAfter(dayjs(expiry_time))

export const memberCount = ({ staffs, staff_ids }: AttendanceRule) => staffs?.length || staff_ids?.length || 0

/** How many people are in any of these rules. */
export function countMembers(rules: AttendanceRule[]): number {
  const ids = rules.flatMap(({ staffs, staff_ids }) => staffs?.map(({ id }) => id) ?? staff_ids ?? [])
  return new Set(ids.map(String)).size
}
