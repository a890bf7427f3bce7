/** What came of a working day: its clocks, and what they add up to. The back end works it all out. */
import dayjs from 'dayjs'
import type { Days } from '@/core/dates'
import { get, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { ClockKind, ClockStatus } from './codes'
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
