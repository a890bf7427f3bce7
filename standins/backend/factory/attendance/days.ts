/**
 * One person's working day, worked out from group, shift, punches and what was approved. The clock-in page, everybody's own
 * records and the office's reports all read it here, so they always agree.
 */
import dayjs from 'dayjs'
import { ApplicationKind, ClockKind, ClockStatus, DayKind, REST } from '../../../../src/services/attendance/codes'
import type { ClockRecord } from '../../../../src/services/attendance/days'
import type { TimeRange } from '../../../../src/services/attendance/shift-times'
import { isOn } from '../../../../src/core/values'
import { twoDigits } from '../../../../src/core/dates'
import { clock } from '../dates'
import type { Person } from '../people/people'
import { approvedOf } from './applications'
import { groupOf, workTimeOf, type StoredGroup } from './groups'
import { minutesInto, punchesOf, type Punch } from './punches'
import { holidayOn, restsOn, weekdayOf } from './rests'
import { monthOf } from './schedules'
import { shifts, type StoredShift } from './shifts'

const WORK = 2
const DAY = 24 * 60
/** A night's last clock may come so much later and still belong to the day before. */
const GRACE = 4 * 60

export const minutesOf = (time: string) => 60 * parseInt(time) + parseInt(time.slice(3))
const timeText = (minute: number) => `${twoDigits(Math.floor(minute / 60))}:${twoDigits(minute % 60)}`

/** A clock that is due, at a minute after the day's midnight, or whenever it suits. */
export interface DueClock {
  type: ClockKind
  at?: number
}

export interface FilledClock extends DueClock {
  status: ClockStatus
  clockedAt?: number
}

/** Gives each punch to the first open clock before whose successor it came. */
export function fillClocks(due: DueClock[], punches: number[]): FilledClock[] {
  const clocks: FilledClock[] = due.map((clock) => ({ ...clock, status: ClockStatus.Missing }))
  for (const minute of punches) {
    const clock = clocks.find(
      ({ clockedAt }, at) => clockedAt === undefined && minute < (clocks[at + 1]?.at ?? Infinity),
    )
    if (!clock) continue
    const { type, at = minute } = clock
    const isInTime = type === ClockKind.In ? minute <= at : minute >= at
    Object.assign(clock, { clockedAt: minute, status: isInTime ? ClockStatus.OnTime : ClockStatus.OffTime })
  }
  return clocks
}

interface Plan {
  kind: DayKind
  /** Nothing where people come and go as they like, or don't work at all. */
  ranges: TimeRange[]
  isFree?: boolean
  /** Only of those who work by schedule. */
  shift?: StoredShift | typeof RESTING
}

const RESTING = { id: 0, bh: REST, name: '休息', time_range: [] as TimeRange[] }

/** What a day is for the people of a group. */
function planOf(group: StoredGroup, staff_id: number, date: string): Plan {
  if (group.rule_type === '按排班上下班') {
    const day = dayjs(date)
    const code = monthOf(staff_id, day.year(), day.month() + 1)?.daily_pai_ban.find(({ dd }) => dd === day.date())?.bcbh
    const shift = code === REST ? RESTING : shifts.rows.find(({ bh }) => bh === code)
    return {
      kind: shift?.time_range.length ? DayKind.Workday : DayKind.RestDay,
      ranges: shift?.time_range ?? [],
      shift,
    }
  }
  const isFree = group.rule_type !== '固定时间上下班'
  const holiday = isOn(group.sync_holiday) || !isFree ? holidayOn(date) : undefined
  if (holiday === 'holiday') return { kind: DayKind.Holiday, ranges: [] }
  if (restsOn(group, date)) return { kind: DayKind.RestDay, ranges: [] }
  if (isFree) return { kind: DayKind.Workday, ranges: [], isFree }

  const { week = [], time_range = [] } = workTimeOf(group) ?? {}
  if (holiday !== 'worked' && week.length && !week.includes(weekdayOf(date))) {
    return { kind: DayKind.RestDay, ranges: [] }
  }
  const own = (time_range as TimeRange[]).filter(({ begin }) => begin)
  return { kind: DayKind.Workday, ranges: own.length ? own : (shifts.find(group.banci_ids?.[0])?.time_range ?? []) }
}

export interface WorkedDay {
  staff_id: number
  attendance_date: string
  create_time: string
  what_day: DayKind
  group: StoredGroup
  shift: Plan['shift']
  records: ClockRecord[]
  punches: Punch[]
  /** Minutes. */
  work_time: number
  overtime_hours: number
  /** Minutes of each. */
  late: number[]
  early: number[]
  missing: number
  /** 1, or half a day. */
  leave: number
  /** There was work to do. */
  isDue: boolean
  isAttended: boolean
  isAbsent: boolean
}

/** Nothing for somebody who is in no group. */
export function dayOf({ id: staff_id }: Pick<Person, 'id'>, date: string, group = groupOn(staff_id, date)) {
  if (!group) return undefined
  const { kind, ranges, isFree, shift } = planOf(group, staff_id, date)
  const periods = ranges.filter(({ type }) => Number(type) === WORK)
  const planned: DueClock[] = periods.flatMap(({ begin, end, end_is_next_day, isNextDay }) => {
    const [start, stop] = [minutesOf(begin), minutesOf(end)]
    const isLate = stop < DAY && (stop <= start || isOn(end_is_next_day) || isOn(isNextDay))
    return [
      { type: ClockKind.In, at: start },
      { type: ClockKind.Out, at: isLate ? stop + DAY : stop },
    ]
  })
  const spans = (kind: ApplicationKind) =>
    approvedOf(staff_id, kind).map(({ start_date, end_date }) =>
      [start_date, end_date].map((time) => minutesInto(date, time)),
    )
  const isWithin = (at: number, of: number[][]) => of.some(([from, to]) => from! <= at && at <= to!)

  const leaves = spans(ApplicationKind.Leave)
  const due = planned.filter(({ at }) => !isWithin(at!, leaves))
  const punches = punchesOf(
    staff_id,
    date,
    planned.map(({ at }) => at!),
  )
  const minutes = punches.map(({ clockin_time }) => minutesInto(date, clockin_time))
  const passed = minutesInto(date)
  const clocks = planned.length
    ? fillClocks(due, minutes)
    : ownClocks(minutes, { isOpen: !!isFree || !!minutes.length, passed })

  const excused = spans(ApplicationKind.MissedClockIn)
  for (const clock of clocks) {
    if (clock.status !== ClockStatus.Missing || clock.at === undefined || !isWithin(clock.at, excused)) continue
    Object.assign(clock, { status: ClockStatus.OnTime, clockedAt: clock.at })
  }

  const isMissing = ({ status, at }: FilledClock, place: number) =>
    status === ClockStatus.Missing && at !== undefined && passed >= (clocks[place + 1]?.at ?? at + GRACE)
  const offTime = (type: ClockKind) =>
    clocks.flatMap(({ type: its, status, at, clockedAt }) =>
      its === type && status === ClockStatus.OffTime ? Math.abs(clockedAt! - at!) : [],
    )
  const late = offTime(ClockKind.In)
  const missing = clocks.filter(isMissing).length
  const isAttended = clocks.some(({ clockedAt }) => clockedAt !== undefined)
  const limit = Number(group.absenteeism_minute) || Infinity
  const leave = !planned.length || due.length === planned.length ? 0 : due.length ? 0.5 : 1

  return {
    ...{
      staff_id,
      attendance_date: date,
      create_time: `${date} 00:05:00`,
      group,
      shift,
      punches,
      late,
      missing,
      leave,
      isAttended,
    },
    what_day: leave === 0.5 ? DayKind.HalfDayLeave : kind,
    records: clocks.map(({ type, at, status, clockedAt }) => ({
      ...{ type, status, time: at === undefined ? '' : timeText(at) },
      clock_time: clockedAt === undefined ? '' : timeText(clockedAt % DAY),
    })),
    work_time: workedMinutes(clocks),
    overtime_hours: overtimeOn(staff_id, date, group),
    early: offTime(ClockKind.Out),
    isDue: kind === DayKind.Workday && leave < 1,
    isAbsent: late.some((minutes) => minutes >= limit) || (!!due.length && missing === due.length),
  } satisfies WorkedDay
}

const groupOn = (staff_id: number, date: string) => groupOf({ id: staff_id }, `${date} 12:00:00`)

/** The clocks of whoever comes and goes as he likes: one for each punch, and today one more for the next. */
function ownClocks(minutes: number[], { isOpen, passed }: { isOpen: boolean; passed: number }): FilledClock[] {
  const typeAt = (place: number) => (place % 2 ? ClockKind.Out : ClockKind.In)
  const clocks = minutes.map((clockedAt, place) => ({ type: typeAt(place), status: ClockStatus.OnTime, clockedAt }))
  const isToday = passed >= 0 && passed < DAY
  return isOpen && isToday ? [...clocks, { type: typeAt(minutes.length), status: ClockStatus.Missing }] : clocks
}

/** From each clock-in to its clock-out, but no longer than planned. */
function workedMinutes(clocks: FilledClock[]): number {
  return clocks.reduce((sum, { type, at, clockedAt }, place) => {
    const start = clocks[place - 1]
    if (type !== ClockKind.Out || clockedAt === undefined || start?.clockedAt === undefined) return sum
    return sum + Math.max(0, Math.min(clockedAt, at ?? Infinity) - Math.max(start.clockedAt, start.at ?? 0))
  }, 0)
}

function overtimeOn(staff_id: number, date: string, { over_times }: StoredGroup): number {
  const minutes = approvedOf(staff_id, ApplicationKind.Overtime)
    .filter(({ start_date }) => start_date.startsWith(date))
    .reduce((sum, { apply_time }) => sum + Math.round(apply_time / 60), 0)
  return minutes >= (Number(over_times) || 0) ? minutes : 0
}

/** The working day that it is for somebody: at night, still the one that began in the evening. */
export function dateFor(person: Pick<Person, 'id'>): string {
  const yesterday = clock().subtract(1, 'day').format('YYYY-MM-DD')
  const last = dayOf(person, yesterday)?.records.at(-1)
  const end = last?.time ? minutesOf(last.time) : 0
  const isStillOn = end > DAY && Number(last!.status) === ClockStatus.Missing && minutesInto(yesterday) < end + GRACE
  return isStillOn ? yesterday : clock().format('YYYY-MM-DD')
}
