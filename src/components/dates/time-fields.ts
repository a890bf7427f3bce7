/** What the wheels of the time picker hold, and what they offer between its bounds. */
import dayjs from 'dayjs'
import { formatDateYMD, getMonthLastDay, twoDigits } from '@/core/dates'

/** A local date and time, as the wheels have it. Months count from 1. */
export type TimeFields = [year: number, month: number, day: number, hour: number, minute: number, second: number]
/** The first and the last date that can be picked. Clock times are free. */
export type Bounds = [lower: TimeFields, upper: TimeFields]

/** No time, or an empty text, is now. */
export function toFields(time?: string | number): TimeFields {
  const date = dayjs(time === '' ? undefined : time)
  return [date.year(), date.month() + 1, date.date(), date.hour(), date.minute(), date.second()]
}

export function toText([year, month, day, ...clock]: TimeFields) {
  return `${formatDateYMD(year, month, day)} ${clock.map(twoDigits).join(':')}`
}

export function numbers(first: number, last: number) {
  return Array.from({ length: last - first + 1 }, (_, at) => first + at)
}

export function getMonthList([year]: TimeFields, [lower, upper]: Bounds) {
  const isOneYear = lower[0] === upper[0]
  return numbers(isOneYear || year === lower[0] ? lower[1] : 1, isOneYear || year === upper[0] ? upper[1] : 12)
}

export function getDayList(fields: TimeFields, [lower, upper]: Bounds) {
  return numbers(
    isSameMonth(fields, lower) ? lower[2] : 1,
    isSameMonth(fields, upper) ? upper[2] : getMonthLastDay(fields[0], fields[1]),
  )
}

function isSameMonth(one: TimeFields, other: TimeFields) {
  return one[0] === other[0] && one[1] === other[1]
}

/** Where the wheels begin. In the month of a bound, that is the bound's day, unless the given one is to be kept. */
export function initialFields(time: string | number | undefined, bounds: Bounds, keepsDay = false): TimeFields {
  const fields = withDayInBounds(withMonthInBounds(toFields(time), bounds), bounds)
  const bound = !keepsDay && bounds.find((each) => isSameMonth(fields, each))
  if (bound) fields[2] = bound[2]
  return fields
}

/** One wheel was turned: month and day follow where the bounds or the month's length want it. */
export function turnWheel(fields: TimeFields, wheel: number, entry: number, bounds: Bounds): TimeFields {
  const turned: TimeFields = [...fields]
  turned[wheel] = entry
  if (wheel === 0) return withDayInBounds(withMonthInBounds(turned, bounds), bounds)
  return wheel === 1 ? withDayInBounds(turned, bounds) : turned
}

function withMonthInBounds(fields: TimeFields, [lower, upper]: Bounds): TimeFields {
  const [year, month, ...rest] = fields
  if (toText(fields) <= toText(lower)) return [year, lower[1], ...rest]
  return [year, toText(fields) >= toText(upper) ? upper[1] : month, ...rest]
}

function withDayInBounds(fields: TimeFields, bounds: Bounds): TimeFields {
  const days = getDayList(fields, bounds)
  const [year, month, day, ...clock] = fields
  return [year, month, Math.min(Math.max(day, days[0]!), days[days.length - 1]!), ...clock]
}
