/** Calendar dates of the device, as texts (YYYY-MM-DD) and plain numbers. */
import dayjs, { type ConfigType } from 'dayjs'

const DATE_TIME = 'YYYY-MM-DD HH:mm:ss'

/** Reads a date or date-time text as local time. An empty text is now. */
export function parseDateStr(text?: string): Date {
  return dayjs(text || undefined).toDate()
}

export function getYearMonthFromDate(text?: string) {
  const date = parseDateStr(text)
  return { year: date.getFullYear(), month: date.getMonth() + 1 }
}

/** The number of days of a month, 1 to 12. */
export function getMonthLastDay(year: number, month: number) {
  return new Date(year, month, 0).getDate()
}

export function formatDateYMD(year: number, month: number, day: number) {
  return [year, twoDigits(month), twoDigits(day)].join('-')
}

export function twoDigits(number: number) {
  return String(number).padStart(2, '0')
}

/** From the first day's first second to the last day's last one, whatever clock times the two carry. */
export function wholeDays(first: ConfigType, last: ConfigType = first): [start: string, end: string] {
  return [dayjs(first).startOf('day').format(DATE_TIME), dayjs(last).endOf('day').format(DATE_TIME)]
}

/** The whole days of a period: of this day or month, or of one before it. */
export function wholePeriod(unit: 'day' | 'month', ago = 0) {
  const date = dayjs().subtract(ago, unit)
  return wholeDays(date.startOf(unit), date.endOf(unit))
}

/** Six calendar months are the most that the back end adds up. Unreadable dates pass. */
export function spansTooManyMonths(first: string, last: string) {
  const [start, end] = [dayjs(first), dayjs(last)]
  return 12 * (end.year() - start.year()) + end.month() - start.month() >= 6
}
