/** When people have clocked: what was sent since the start, and what the factory's usual days were like before. */
import dayjs from 'dayjs'
import { Table } from '../../table'
import { clock, now } from '../dates'
import type { Owned } from '../people/people'

export interface Punch {
  /** YYYY-MM-DD HH:mm:ss */
  clockin_time: string
  /** The machine at the gate that took it. */
  sn?: string
}

interface StoredPunch extends Punch, Owned {
  id: number
  staff_id: number
  /** The working day it belongs to, which lasts beyond midnight at night. */
  date: string
}

export const punches = new Table<StoredPunch>(() => [])

export const GATE = 'FM2608A00117'

/** A month that nothing changes any more, or whose days were deleted up to one of them. */
interface MonthState extends Owned {
  id: number
  year: number
  month: number
  isFrozen?: boolean
  clearedUntil?: string
}

export const monthStates = new Table<MonthState>(() => [])

export function stateOf(year: number, month: number): Omit<MonthState, 'id'> {
  return monthStates.rows.find((one) => one.year === year && one.month === month) ?? { year, month }
}

export function setState(year: number, month: number, change: Partial<MonthState>) {
  const known = monthStates.rows.find((one) => one.year === year && one.month === month)
  Object.assign(known ?? monthStates.add({ year, month }), change)
}

export function isCleared(date: string) {
  const day = dayjs(date)
  return date <= (stateOf(day.year(), day.month() + 1).clearedUntil ?? '')
}

/** Always the same number below `most` for the same day of the same person. */
function chance(staff_id: number, date: string, most: number) {
  let seed = staff_id
  for (const sign of date) seed = Math.imul(seed ^ sign.charCodeAt(0), 0x5bd1e995) ^ (seed >>> 13)
  return (seed >>> 7) % most
}

/** Who clocks on the phone, and hasn't today. All others have come through the gate. */
const usesPhone = (staff_id: number) => staff_id % 4 === 1

/** What somebody's punches were before the start: most in time, some late, some forgotten. */
function usualPunches(staff_id: number, date: string, due: number[]): Punch[] {
  const today = dayjs().format('YYYY-MM-DD')
  if (date > today || (date === today && usesPhone(staff_id)) || isCleared(date)) return []
  if (chance(staff_id, date, 47) === 0) return []

  const midnight = dayjs(`${date} 00:00:00`)
  const upTo = now()
  return due.flatMap((minute, at) => {
    const luck = chance(staff_id + 101 * (at + 1), date, 90)
    if (luck === 0) return []
    const isIn = at % 2 === 0
    const early = luck < 4 ? -(5 + luck * 9) : 1 + (luck % 12)
    const time = midnight.add(isIn ? minute - early : minute + early, 'minute')
    const clockin_time = time.add(luck % 60, 'second').format('YYYY-MM-DD HH:mm:ss')
    return clockin_time > upTo ? [] : [{ clockin_time, ...(!usesPhone(staff_id) && { sn: GATE }) }]
  })
}

/** All punches of a working day, the first one first. `due` are the minutes after midnight at which clocks are due. */
export function punchesOf(staff_id: number, date: string, due: number[]): Punch[] {
  const sent = punches.rows.filter((punch) => punch.staff_id === staff_id && punch.date === date)
  return [...usualPunches(staff_id, date, due), ...sent].sort((one, other) =>
    one.clockin_time < other.clockin_time ? -1 : 1,
  )
}

/** Minutes from a day's midnight until a moment. */
export const minutesInto = (date: string, time: string = clock().format('YYYY-MM-DD HH:mm:ss')) =>
  Math.floor(dayjs(time).diff(`${date} 00:00:00`, 'minute', true))
