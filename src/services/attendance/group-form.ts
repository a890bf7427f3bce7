/** An attendance group as its editor holds it: a form and its members. What the back end gets is put together from them. */
import type { Id } from '@/core/ids'
import { buildSupportCheckingWay, RADIUS, type GroupDrafts } from './group-parts'
import { parseRuleType, RULE_TYPES, type GroupType } from './group-types'
import { GROUP_VERSION, type AttendanceRule, type GroupAddress } from './groups'
import { serializeDayOffRuleForApi } from './rest-days'

/**
 * Null stands for a field that nobody has filled in.
 */
type Amount = Id | null

export interface GroupForm {
  name: string
  type: GroupType
  effective_time: string
  expiry_time: string
  absenteeism_minute: Amount
  buka_times: Amount
  over_times: Amount
  free_summary_daily_min_clockin_times: Amount
  free_summary_min_interval_minute: Amount
  fixed_duration_hour: Amount
  fixed_duration_min: Amount
}

/**
 * Built anew on each call, so no two editors share one object. `groupFormOf` also starts from it
 * and takes the two `free_summary` values, 0 and 30, where a group has none.
 */
export const emptyGroupForm = (): GroupForm => ({
  name: '',
  type: 'fixed',
  effective_time: '',
  expiry_time: '',
  absenteeism_minute: null,
  buka_times: null,
  over_times: null,
  free_summary_daily_min_clockin_times: 0,
  free_summary_min_interval_minute: 30,
  fixed_duration_hour: null,
  fixed_duration_min: null,
})

/**
 * Zero counts as given, which a plain truth test would miss.
 */
export const isGiven = (value: unknown) => value !== undefined && value !== null && value !== ''

/** What the back end proposes for a new group may name its type as `absenteeism`. */
export function groupFormOf(group: Partial<AttendanceRule> & { absenteeism?: unknown }): GroupForm {
  const form = emptyGroupForm()
  // A stored 0 stays 0; only a missing or empty value falls back on the empty form's.
  const orStandard = (name: 'free_summary_daily_min_clockin_times' | 'free_summary_min_interval_minute') =>
    isGiven(group[name]) ? Number(group[name]) : form[name]
  // NaN stands for no duration: it fails the `minutes >= 0` below, so hours and minutes both stay
  // null. A stored 450 becomes 7 hours and 30 minutes, and a stored 0 becomes 0 and 0.
  const minutes = isGiven(group.fixed_duration_minute) ? Number(group.fixed_duration_minute) : NaN
  return {
    ...form,
    name: group.rule_name || '',
    type: parseRuleType(group.rule_type || group.absenteeism),
    effective_time: group.effective_time || '',
    expiry_time: group.expiry_time || '',
    absenteeism_minute: group.absenteeism_minute ?? null,
    buka_times: group.buka_times ?? null,
    over_times: group.over_times ?? null,
    free_summary_daily_min_clockin_times: orStandard('free_summary_daily_min_clockin_times'),
    free_summary_min_interval_minute: orStandard('free_summary_min_interval_minute'),
    ...(minutes >= 0 && { fixed_duration_hour: Math.floor(minutes / 60), fixed_duration_min: minutes % 60 }),
  }
}

/** Nobody could ever clock in. */
export const endsBeforeStart = ({ effective_time: start, expiry_time: end }: GroupForm) =>
  !!start && !!end && end < start

/** Who is in a group: people, and positions with whoever holds them. */
export interface GroupMembers {
  staff: { id: number; realname: string; posName?: string; mobile?: string }[]
  positions: { id: number; name: string }[]
}

/**
 * The id lists decide who is a member; `staffs` and `deps` only lend names and details. Without
 * `staff_ids` the people in `staffs` count, but an empty `staff_ids` means nobody. Positions come
 * from `dep_id` alone. An id without a matching record stays a member and shows as `--`, so saving
 * doesn't drop it.
 */
export function groupMembersOf(group: Partial<AttendanceRule>): GroupMembers {
  const { staffs, deps } = group
  return {
    staff: (group.staff_ids ?? staffs?.map(({ id }) => id) ?? []).map((id) => {
      // Compared as text, so that 7 and '7' are the same person.
      const person = staffs?.find((one) => String(one.id) === String(id))
      return {
        id: Number(id),
        realname: person?.realname || person?.name || '--',
        posName: person?.pos?.name || '',
        mobile: person?.mobile || '',
      }
    }),
    positions: (group.dep_id ?? []).map((id) => {
      const position = deps?.find((one) => String(one.id) === String(id))
      return { id: Number(id), name: position?.name || position?.dep_name || '--' }
    }),
  }
}

/**
 * Every key is sent even without a place, each as an empty text.
 */
function buildAddress(place: GroupDrafts['locationInfo']): GroupAddress {
  return {
    province: place?.province || '',
    city: place?.city || '',
    area: place?.area || '',
    province_id: place?.province_id || '',
    city_id: place?.city_id || '',
    area_id: place?.area_id || '',
    address: place?.address || '',
    name: place?.name || '',
    lng: place?.lng || '',
    lat: place?.lat || '',
  }
}

/** What the group's type limits. Other limits stay as they are stored. */
function limitsOf(form: GroupForm) {
  const absenteeism_minute = form.absenteeism_minute || ''
  const requests = { buka_times: form.buka_times || '', over_times: form.over_times || '' }
  // A limit that the type doesn't use is left out of the record altogether, rather than sent
  // empty. `absenteeism_minute` therefore goes out only in the default case, for types other than
  // flex and regular.
  switch (form.type) {
    case 'flex':
      return {
        free_summary_daily_min_clockin_times: Number(form.free_summary_daily_min_clockin_times),
        free_summary_min_interval_minute: Number(form.free_summary_min_interval_minute),
      }
    case 'regular': {
      // An empty part counts as 0, so 7 hours with no minutes gives 420. This is the reverse of
      // the split in `groupFormOf`.
      const [hours, minutes] = [form.fixed_duration_hour, form.fixed_duration_min].map((part) => Number(part) || 0)
      return { ...requests, fixed_duration_minute: 60 * hours! + minutes! }
    }
    default:
      return { absenteeism_minute, ...requests }
  }
}

interface EditedGroup {
  /**
   * Left out of the record when it is empty, as for a group that isn't stored yet.
   */
  id?: Id
  form: GroupForm
  drafts: GroupDrafts
  staff_ids: Id[]
  dep_id: Id[]
}

/** The record to save. */
export function buildSubmitPayload({ id, form, drafts, staff_ids, dep_id }: EditedGroup) {
  // `dayOffRule` is sent only while `syncHolidayEnabled` is off; otherwise the record has no
  // `day_off_rule` key.
  const { locationInfo, attendanceTimeSetting, syncHolidayEnabled } = drafts
  // Only the first shift's periods are taken, and they are sent for the fixed type alone. The
  // defaults let a group without any time setting through with empty lists.
  const { week = [], time_range: [shift] = [] } = attendanceTimeSetting?.flows ?? {}
  return {
    ...(id && { id }),
    version: GROUP_VERSION,
    rule_name: form.name,
    rule_type: RULE_TYPES[form.type],
    effective_time: form.effective_time,
    expiry_time: form.expiry_time,
    staff_ids,
    dep_id,
    support_checking_way: buildSupportCheckingWay(drafts),
    address: buildAddress(locationInfo),
    add_radius: locationInfo?.range || RADIUS,
    wifi: drafts.wifiList,
    ...limitsOf(form),
    ...(form.type === 'fixed' && { time_range: { week, time_range: shift?.list ?? [] }, sync_holiday: 1 }),
    ...(!syncHolidayEnabled && { day_off_rule: serializeDayOffRuleForApi(drafts.dayOffRule) }),
  }
}
