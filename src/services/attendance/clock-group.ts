/**
 * As much of attendance groups as it takes to clock in. The clock page, which has to be there at once, does without the
 * rest of them.
 */
import type { Dayjs } from 'dayjs'
import { get } from '@/core/http'
import { parseJson } from '@/core/json'
import type { AttendanceRule } from './groups'

export enum CheckinWay {
  Place = 1,
  OfficeWifi = 2,
  FaceMachine = 3,
}

/** The group that applies to the signed-in user today. */
export async function getMyGroup(isQuiet?: boolean): Promise<AttendanceRule | null> {
  return (await get<AttendanceRule | null>('/garment/checking/rules/my-today-rule', {}, isQuiet)).data
}

/** Whether a group with fixed hours works on a date's weekday. One that names no weekdays works on all. */
export function worksOn({ time_range_vo }: AttendanceRule, date: Dayjs): boolean {
  const week = (time_range_vo?.week ?? []).map(Number)
  return !week.length || week.includes(date.day() || 7)
}

/** The ways as numbers. They come as a list, as its JSON, as one number, or joined by "," or "|". */
export function normalizeSupportWays(value: unknown): CheckinWay[] {
  const given = typeof value === 'string' ? parseJson(value) : value
  const list: unknown[] = Array.isArray(given) ? given : String(value ?? '').split(/[,|]/)
  return list
    .filter((way) => way !== null && String(way).trim() !== '')
    .map(Number)
    .filter((way) => !isNaN(way))
}
