/** What came of a working day: its clocks, and what they add up to. The back end works it all out. */
import dayjs from 'dayjs'
import type { Days } from '@/core/dates'
import { get, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import { ClockKind, ClockStatus, type DayKind } from './codes'
import type { AttendanceRule } from './groups'
import { timeLabel } from './periods'
import type { Shift } from './shifts'

/** One clock that is due on a day. */
export interface ClockRecord {
  type: ClockKind | string
  /** When it is due, as HH:mm. Empty, "0" or missing where there is no fixed time. */
  time?: string | null
  /** When somebody clocked, as the back end writes it. Empty as long as nobody has. */
  clock_time: string
  status: ClockStatus | string
}

export const isClocked = ({ status }: Pick<ClockRecord, 'status'>) =>
  [ClockStatus.OnTime, ClockStatus.OffTime].includes(Number(status))

/** Minutes after midnight, and no number where there is no time. */
export function minutesIn(time: string | null | undefined): number {
  const [hour, minute] = (time ?? '').split(':')
  return 60 * parseInt(hour!) + parseInt(minute!)
}

/** When a clock is due, to read. Empty where there is no fixed time. */
export const dueText = ({ time }: Pick<ClockRecord, 'time'>) => (time && time !== '0' ? timeLabel(time) : '')

/**
 * When the clocks of a day are due, in minutes after its midnight. A time that isn't later than the one before it lies
 * on the next day; only a period may begin as the one before it ends.
 */
export function dueMinutes(clocks: Pick<ClockRecord, 'type' | 'time'>[]): number[] {
  let last = NaN
  return clocks.map(({ type, time }) => {
    const minute = minutesIn(time)
    const isTomorrow = Number(type) === ClockKind.Out ? minute <= last : minute < last
    const due = isTomorrow ? minute + 24 * 60 : minute
    last = due || last
    return due
  })
}

/** The signed-in user's day so far. */
export interface Today {
  records?: ClockRecord[] | null
  /** The group that applies today. */
  rules?: AttendanceRule | null
  /** The day's shift, for those who work by schedule. */
  banci?: Shift | null
}

/** One person's day. */
export interface AttendanceDay extends Today {
  id?: number
  /** YYYY-MM-DD */
  attendance_date?: string
  /** When the record was made, as YYYY-MM-DD HH:mm:ss. */
  create_time: string
  staff_id: number
  what_day: DayKind | number
  /** Minutes, as `overtime_hours`. */
  work_time: number
  overtime_hours: number
}

/** What somebody's days of a month add up to. */
export interface MonthFigures {
  /** Days with work, and those that were worked. */
  ycq_days: number
  scq_days: number
  /** How often somebody came late or left early. */
  cd_times: number
  zt_times: number
  /** Days of leave, and of absence. */
  qj_days: number
  qq_days: number
  jb_minutes: number
  /** Missed clocks. */
  qk_times: number
}

export async function getToday(): Promise<Today | null> {
  return (await get<Today | null>('/garment/checking/record/today')).data
}

/** Without a `staffId` they are the signed-in user's own. */
export async function getMonthFigures([start_date, end_date]: Days, staffId?: Id) {
  const query = { start_date, end_date, ...(staffId && { staff_id: staffId }) }
  return (await post<Partial<MonthFigures> | null>('/garment/checking/statistic-report/staff-monthly-statistic', query))
    .data
}

const daysPage = listAt<AttendanceDay>('/garment/checking/record/page')

/** Somebody's days in a period, by when they were or by when their records were made. */
export async function findDays(
  staffId: Id,
  period: string[],
  { by = 'attendance_date', pageSize = 100 }: { by?: 'attendance_date' | 'create_time'; pageSize?: number } = {},
): Promise<AttendanceDay[]> {
  const { rows } = await findRows(daysPage, {
    filter: { [by]: period, staff_id: staffId },
    op: { [by]: 'DATE_RANGE', staff_id: 'EQ' },
    pageNo: 1,
    pageSize,
  })
  return rows
}

/** YYYY-MM-DD. Where a day doesn't say when it was, its record was made on it. */
export const dateOf = ({ attendance_date, create_time }: Pick<AttendanceDay, 'attendance_date' | 'create_time'>) =>
  (attendance_date || create_time || '').slice(0, 10)

/**
 * Whether a punch has arrived, by the clocks before it and those of now. Once a night's last clock is done, today's are
 * those of the next day already: then the day before may have it. Gives nothing where nobody can tell.
 */
export async function hasClocked(staffId: Id, before: ClockRecord[], now: ClockRecord[]): Promise<boolean | undefined> {
  const countNew = (clocks: ClockRecord[], known: ClockRecord[]) =>
    clocks.filter((clock, at) => isClocked(clock) && !(known[at] && isClocked(known[at]))).length
  if (countNew(now, before)) return true
  // Clocks that were made and are open now are those of another day.
  const isOver = countNew(before, now) > 0
  const isNight = dueMinutes(before).some((due) => due >= 24 * 60)
  if (!isOver && (!isNight || before.some(isClocked))) return false
  const yesterday = dayjs().subtract(1, 'day').format('YYYY-MM-DD')
  const days = await findDays(staffId, [yesterday, yesterday]).catch(() => [])
  const isThere = countNew(days.find((day) => dateOf(day) === yesterday)?.records ?? [], before) === 1
  // Whoever had forgotten to clock in can't be told from one who has just come: one clock there may be older.
  return isThere === isOver ? isThere : undefined
}

/** How much further the company's clock is than this phone's, in milliseconds, and how its time zone is called. */
export async function getCompanyClock(): Promise<{ ahead?: number; timeZone: string }> {
  const { data, msg } = await get<string | { time?: string } | null>('/garment/checking/rules/time')
  const time = dayjs(typeof data === 'string' ? data : data?.time || '')
  return { ahead: time.isValid() ? time.diff(dayjs()) : undefined, timeZone: msg || '' }
}

/** Where somebody clocks in: at a place, or in a network. */
export interface ClockPlace {
  lng: string
  lat: string
  mac: string
  ssid?: string
}

/** The back end decides which clock this is, and says so. */
export function clockIn(staffId: Id, groupId: Id, place: ClockPlace) {
  return post<string>('/garment/checking/record/create', { staff_id: staffId, rules_id: groupId, ...place })
}
