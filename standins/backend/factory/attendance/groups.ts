/** The factory's attendance groups, one of them from the days before the present pages. */
import dayjs from 'dayjs'
import type { AttendanceRule } from '../../../../src/services/attendance/groups'
import { Table, type NewRow } from '../../table'
import { FACTORY, positions, showStaff, staff, type Owned } from '../people/people'
import { now } from '../dates'
import { shifts } from './shifts'

/** Only lists that ask for no version show groups without one. */
export type StoredGroup = AttendanceRule & Owned & { version?: string }

/**
 * Every rule in the list below gets this except the first, which stays without a version like the
 * holiday rules.
 */
const VERSION = '202606'
const WORKDAYS = [1, 2, 3, 4, 5, 6]

/**
 * Shared by several rules. The oldest one copies it without the name and puts its `radius` inside,
 * where the others have `add_radius` beside it.
 */
const address = {
  ...{ province: '浙江省', province_id: 1, city: '杭州市', city_id: 101, area: '萧山区', area_id: 10103 },
  ...{ address: '经济技术开发区3号大街18号', name: '工厂大门', lng: 120.2843, lat: 30.1861 },
}
const wifi = [
  { ssid: 'HeYi-Office', bssid: '3C:46:D8:0A:51:7E', strict_mode: 1 as const },
  { ssid: 'HeYi-Workshop-2F', bssid: '3C:46:D8:0A:52:10', strict_mode: 0 as const },
]

/** Everybody in these departments who works here now. */
function peopleIn(...departments: string[]) {
  // Runs once for each rule as the rows are built, so the ids are a snapshot. Somebody without a
  // department counts as '' and matches none of the names.
  return staff.rows
    .filter((person) => person.company_id === FACTORY.id && person.login_status === 1)
    .filter((person) => departments.includes(showStaff(person).dep_name ?? ''))
    .map(({ id }) => id)
}

/**
 * Months are added before days, and dayjs shortens to the month's last day: on 31 January `day(1)`
 * is 28 February, or the 29th in a leap year.
 */
const day = (months: number, days = 0) => dayjs().add(months, 'month').add(days, 'day').format('YYYY-MM-DD')
const since = (date: string) => `${date} 00:00:00`
/**
 * With `since` this makes both the first and the last day count in full. The fixed width lets
 * `isInForce` compare times as plain text.
 */
const until = (date: string) => `${date} 23:59:59`

const limits = { absenteeism_minute: 120, buka_times: 3, over_times: 30 }

const HOLIDAYS = '节假日'

/** The factory's own days off. */
function holidayRule(year: number, days: string[]) {
  const date = (day: string) => `${year}-${day}`
  return {
    ...{ rule_name: `${year}年节假日设置`, rule_type: HOLIDAYS, staff_ids: peopleIn('管理部', '仓库', '食堂') },
    ...{ effective_time: since(date('01-01')), expiry_time: until(date('12-31')) },
    ...{ reporting_ids: [1], holidays: days.map(date) },
  }
}

export const groups = new Table<StoredGroup>(() => {
  // The order matters: where two rules in force name the same person, `groupsAt` takes the later
  // one. Five months ago the first two people of 后整车间 were in both the three-shift rule and the
  // summer one, and the summer one won. Shifts are picked by position, `rows[0]` being 早班 and
  // `rows[5]` 上午半天班, so moving lines in the shifts changes these rules.
  const rules: Omit<NewRow<StoredGroup>, 'company_id'>[] = [
    {
      rule_name: '老厂区打卡规则',
      rule_type: '固定时间上下班',
      effective_time: since('2023-01-01'),
      expiry_time: until('2030-12-31'),
      staff_ids: peopleIn('质检部'),
      reporting_ids: [1],
      flows: {
        week: [1, 2, 3, 4, 5],
        clock_time: [
          { start_time: '08:00', end_time: '12:00' },
          { start_time: '13:00', end_time: '17:00' },
        ],
        over_time: [{ start_time: '18:00', end_time: '20:00' }],
        sleep_time: [{ start_time: '12:00', end_time: '13:00' }],
      },
      address: { ...address, name: undefined, radius: 300 },
      day_off: [day(0, 10)],
      sync_holiday: '1',
      ...limits,
      tiqian_minute: 30,
      yanhou_minute: 60,
    },
    {
      rule_name: '裁剪、缝制一组考勤',
      rule_type: '固定时间上下班',
      effective_time: since(day(-11)),
      expiry_time: until(day(13)),
      staff_ids: peopleIn('裁剪车间', '缝制一组'),
      support_checking_way: [1, 2, 3],
      address,
      add_radius: 500,
      wifi,
      time_range: { week: WORKDAYS, time_range: shifts.rows[0]!.time_range },
      sync_holiday: 1,
      ...limits,
    },
    {
      rule_name: '缝制二组与后整车间三班倒',
      rule_type: '按排班上下班',
      effective_time: since(day(-6)),
      expiry_time: until(day(12)),
      staff_ids: peopleIn('缝制二组', '后整车间'),
      support_checking_way: [1, 3],
      address,
      add_radius: 500,
      wifi: [],
      sync_holiday: 1,
      ...limits,
    },
    {
      rule_name: '仓库自由打卡',
      rule_type: '自由上下班',
      effective_time: since(day(-3)),
      expiry_time: until(day(0, 12)),
      staff_ids: peopleIn('仓库'),
      support_checking_way: [2],
      wifi,
      free_summary_daily_min_clockin_times: 2,
      free_summary_min_interval_minute: 60,
      sync_holiday: 0,
      day_off_rule: { type: 1, week: [7], special_day: [] },
    },
    {
      rule_name: '食堂',
      rule_type: '固定时长上下班',
      effective_time: since(day(-8)),
      expiry_time: until(day(6)),
      staff_ids: peopleIn('食堂'),
      support_checking_way: [3],
      wifi: [],
      fixed_duration_minute: 450,
      buka_times: 2,
      over_times: 60,
      sync_holiday: 1,
    },
    {
      rule_name: '暑期临时工（包装、剪线、装箱，由后整车间代管）',
      rule_type: '固定时间上下班',
      effective_time: since(day(-7)),
      expiry_time: until(day(-4)),
      staff_ids: peopleIn('后整车间').slice(0, 2),
      support_checking_way: [1],
      address,
      add_radius: 300,
      wifi: [],
      // Only the shift knows its times.
      time_range: { week: WORKDAYS },
      banci_ids: [shifts.rows[5]!.id],
      banci_name: shifts.rows[5]!.name,
      sync_holiday: 1,
      ...limits,
    },
    {
      rule_name: '厂部值班',
      rule_type: '按排班上下班',
      effective_time: since(day(-5)),
      expiry_time: until(day(19)),
      staff_ids: peopleIn('管理部'),
      support_checking_way: [1, 2],
      address,
      add_radius: 800,
      wifi,
      sync_holiday: 1,
      ...limits,
    },
  ]
  const thisYear = dayjs().year()
  const older = [holidayRule(thisYear - 1, ['01-02', '10-09']), holidayRule(thisYear, ['01-04', '02-24', '10-08'])]
  // For the first rule `at` is 0, and spreading 0 adds nothing, so it has no `version` key at all.
  return [
    ...rules.map((rule, at) => ({ ...rule, company_id: FACTORY.id, ...(at && { version: VERSION }) })),
    ...older.map((rule) => ({ ...rule, company_id: FACTORY.id })),
  ]
})

const ENDS_SOON = 30

/**
 * 3 is over, 2 ends in less than 30 days, 1 is everything else, including groups without an end.
 * `diff` drops the started day: 29 days and 23 hours count as 29 and give 2, while 30 full days
 * give 1.
 */
function statusOf({ expiry_time }: StoredGroup) {
  if (!expiry_time) return 1
  const end = dayjs(expiry_time)
  if (end.isBefore(dayjs())) return 3
  return end.diff(dayjs(), 'day') < ENDS_SOON ? 2 : 1
}

/**
 * Returns a list of one or none, so that `flatMap` drops ids that no longer belong to anybody.
 * Only these five fields of a person go out with a group.
 */
const member = (id: unknown) => {
  const person = staff.find(id)
  if (!person) return []
  const { realname, mobile, pos, avatar } = showStaff(person)
  return [{ id: person.id, realname, mobile, pos, avatar }]
}

/** The working time in one form, whichever the group has. */
export function workTimeOf({ time_range, flows }: StoredGroup) {
  // The present form wins if a group has both. A rule that leaves its times to the shift still
  // gets its weekdays, with an empty list of periods.
  if (time_range) return { week: time_range.week ?? [], time_range: time_range.time_range ?? [] }
  if (!flows) return null
  // Turns the older start and end into the `begin` and `end` of shifts, and skips periods without
  // a start. The types are those of shifts: 2 for work, 4 for overtime after it.
  const items = (list: { start_time?: unknown; end_time?: unknown }[] = [], type: number) =>
    list.flatMap(({ start_time, end_time }) => (start_time ? [{ type, begin: start_time, end: end_time }] : []))
  // The oldest rule becomes 08:00-12:00 and 13:00-17:00 as type 2 and 18:00-20:00 as type 4; its
  // `sleep_time` isn't carried over.
  return { week: flows.week ?? [], time_range: [...items(flows.clock_time, 2), ...items(flows.over_time, 4)] }
}

/**
 * Worked out anew at each call, so status and people's details follow the clock and the staff
 * table. Older groups lack some fields: the check-in way falls back to `[1]`, and the radius to
 * the one in the address, 300 for the oldest rule.
 */
export function showGroup(group: StoredGroup) {
  return {
    ...group,
    time_range_vo: workTimeOf(group),
    support_checking_way: group.support_checking_way ?? [1],
    add_radius: group.add_radius ?? group.address?.radius,
    status: statusOf(group),
    staffs: (group.staff_ids ?? []).flatMap(member),
    reportings: (group.reporting_ids ?? []).flatMap(member),
    deps: (group.dep_id ?? []).flatMap((id) => {
      const position = positions.find(id)
      return position ? [{ id: position.id, name: position.name }] : []
    }),
  }
}

/**
 * Both ends are included, a missing start means since ever and a missing end means for good.
 * `time` must be written as YYYY-MM-DD HH:mm:ss, since text is compared. Holiday rules are left
 * out because they name people too and come last, so they would replace the real group of
 * everybody in 仓库.
 */
export function isInForce({ rule_type, effective_time, expiry_time }: StoredGroup, time = now()) {
  return rule_type !== HOLIDAYS && (effective_time || '') <= time && (!expiry_time || time <= expiry_time)
}

/** Everybody's group at a time: the newest in force that he is in. */
export function groupsAt(time = now()): Map<number, StoredGroup> {
  const inForce = groups.rows.filter((group) => isInForce(group, time))
  // A Map keeps the last entry for a key, which is how the later group wins. Ids are made numbers
  // so that `get(person.id)` finds them.
  return new Map(inForce.flatMap((group) => (group.staff_ids ?? []).map((id) => [Number(id), group] as const)))
}

/**
 * Builds the whole map for one person; for many people at the same time, call `groupsAt` once and
 * look them up in it. Undefined if no group in force has him.
 */
export const groupOf = (person: { id: number }, time = now()) => groupsAt(time).get(person.id)
