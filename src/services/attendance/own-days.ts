/** Days as people read their own: which clocks they made or missed, and what the machines took. */
import dayjs from 'dayjs'
import { readHandOver } from '@/core/hand-over'
import { post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import { rowsIn, type Listed } from '@/core/rows-in'
import { t } from '@/core/translation'
import { clockCaption } from './clock-in'
import { ClockKind, ClockStatus, type DayKind } from './codes'
import { dueMinutes, dueText, getCompanyClock, isClocked, minutesIn, type ClockRecord, type Today } from './days'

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

const daysPage = listAt<AttendanceDay>('/garment/checking/record/page')

/** Somebody's days in a period, by when they were or by when their records were made. */
export async function findDays(
  staffId: Id,
  period: string[],
  {
    by = 'attendance_date',
    pageSize = 100,
    isQuiet,
  }: { by?: 'attendance_date' | 'create_time'; pageSize?: number; isQuiet?: boolean } = {},
): Promise<AttendanceDay[]> {
  const query = {
    filter: { [by]: period, staff_id: staffId },
    op: { [by]: 'DATE_RANGE', staff_id: 'EQ' },
    pageNo: 1,
    pageSize,
  }
  return (await findRows(daysPage, query, isQuiet)).rows
}

/** YYYY-MM-DD. Where a day doesn't say when it was, its record was made on it. */
export const dateOf = ({ attendance_date, create_time }: Pick<AttendanceDay, 'attendance_date' | 'create_time'>) =>
  (attendance_date || create_time || '').slice(0, 10)

/** Somebody's days, without the clocks whose time is still to come by the company's clock: nobody has missed them yet. */
export async function findDaysSoFar(...query: Parameters<typeof findDays>): Promise<AttendanceDay[]> {
  const [days, clock] = await Promise.all([findDays(...query), getCompanyClock().catch(() => undefined)])
  const now = dayjs().add(clock?.ahead ?? 0, 'ms')
  return days.map((day) => {
    const due = dueMinutes(day.records ?? [])
    const passed = now.diff(dateOf(day), 'minute')
    // Who comes and goes as he likes has the whole day.
    const records = day.records?.filter(
      ({ status }, at) => Number(status) !== ClockStatus.Missing || passed >= (due[at] || 24 * 60),
    )
    return { ...day, records }
  })
}

/** A punch as a machine took it. */
export interface RawPunch {
  id: number
  clockin_time: string
  sn?: string
}

/** What the machines have taken of the signed-in user on a day. */
export async function findPunches(date: string): Promise<RawPunch[]> {
  return rowsIn((await post<Listed<RawPunch>>('/garment/checking/record/clockin-list', { date })).data)
}

interface ClockPair {
  start?: ClockRecord
  end?: ClockRecord
}

/** Clock-ins with their clock-outs, in the order of the day. Where one is missing, the other stands alone. */
export function pairClocks(records: ClockRecord[]): ClockPair[] {
  const pairs: ClockPair[] = []
  let open: ClockPair = {}
  for (const record of records) {
    const place = ({ [ClockKind.In]: 'start', [ClockKind.Out]: 'end' } as const)[Number(record.type) as ClockKind]
    if (!place) continue
    if (open[place]) {
      pairs.push(open)
      open = {}
    }
    open[place] = record
  }
  return open.start || open.end ? [...pairs, open] : pairs
}

/** Yesterday's clocks of somebody. None where they can't be had. */
export async function yesterdaysClocks(staffId: Id): Promise<ClockRecord[]> {
  const yesterday = dayjs().subtract(1, 'day').format('YYYY-MM-DD')
  const days = await findDays(staffId, [yesterday, yesterday], { isQuiet: true }).catch(() => [])
  return days.find((day) => dateOf(day) === yesterday)?.records ?? []
}

const isNight = (clocks: ClockRecord[]) => dueMinutes(clocks).some((due) => due >= 24 * 60)

/** In minutes after the end of a night: until then people clock out of it. */
const LATEST_END = 4 * 60

/** In minutes: whoever taps again so soon does it to be sure. */
const TO_BE_SURE = 15

/** Whether somebody has clocked on this phone in the last minutes. The day before may not show it yet. */
function hasClockedHere(staffId: Id, minutes: number) {
  const last = readHandOver('last_punch')
  return sameId(last?.staff_id, staffId) && Math.abs(Date.now() - last!.at) < minutes * 60_000
}

interface OpenDay {
  staffId: Id
  clocks: ClockRecord[]
  /** The clocks of the day before, where they were asked for before the tap. */
  yesterday?: Promise<ClockRecord[] | undefined>
}

/**
 * What to ask whoever taps at `now` (HH:mm), before the time of this clock-in. Back ends may begin the next day at
 * midnight: then he may still end the last `night`, and not clock in for the next one.
 */
export async function earlyQuestion(
  { staffId, clocks, yesterday }: OpenDay,
  early: ClockRecord,
  now: string,
): Promise<{ ask: string; night?: ClockRecord[] }> {
  const time = dueText(early)
  if (clocks.some(isClocked)) return { ask: t('attendance.clock-out-so-early', { time }) }
  const known = await yesterday
  const night = known?.length ? known : await yesterdaysClocks(staffId)
  const last = night.length - 1
  const sinceEnd = minutesIn(now) + 24 * 60 - dueMinutes(night)[last]!
  const isOpen = isNight(night) && !isClocked(night[last]!) && sinceEnd <= LATEST_END
  if (!isOpen || hasClockedHere(staffId, Math.max(sinceEnd, 0) + TO_BE_SURE)) {
    return { ask: t('attendance.clock-so-early', { time }) }
  }
  // Before its end he may only have looked at the new day, and miss his clock-in there.
  const isLeaving = sinceEnd >= 0 || !night.some(isClocked)
  return { ask: isLeaving ? '' : clockCaption(night, now), night }
}

/**
 * Whether a punch has arrived, by the clocks before it and those of now. Once a night's last clock is done, today's are
 * those of the next day already: then the day before may have it, as for whoever ended a `night` after midnight. Gives
 * nothing where nobody can tell.
 */
export async function hasClocked(
  staffId: Id,
  before: ClockRecord[],
  now: ClockRecord[],
  night?: ClockRecord[],
): Promise<boolean | undefined> {
  const countNew = (clocks: ClockRecord[], known: ClockRecord[]) =>
    clocks.filter((clock, at) => isClocked(clock) && !(known[at] && isClocked(known[at]))).length
  if (countNew(now, before)) return true
  if (night) return countNew(await yesterdaysClocks(staffId), night) > 0 || undefined
  // Clocks that were made and are open now are those of another day.
  const isOver = countNew(before, now) > 0
  if (!isOver && (!isNight(before) || before.some(isClocked))) return false
  const isThere = countNew(await yesterdaysClocks(staffId), before) === 1
  // Whoever had forgotten to clock in can't be told from one who has just come: one clock there may be older.
  return isThere === isOver ? isThere : undefined
}
