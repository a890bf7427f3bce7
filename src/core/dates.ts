/** Calendar dates of the device, as texts (YYYY-MM-DD) and plain numbers. */
import dayjs, { type ConfigType } from 'dayjs'

const DATE_TIME = 'YYYY-MM-DD HH:mm:ss'

/** Reads a date or date-time text as local time. An empty text is now. */
export function parseDateStr(text?: string): Date {
  return dayjs(text || undefined).toDate()
}

export interface Month {
  year: number
  /** 1 to 12. */
  month: number
}

export function getYearMonthFromDate(text?: string): Month {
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

/** First and last day of the month that a day lies in. */
export function monthAround(day?: ConfigType): Days {
  const date = dayjs(day)
  return [date.startOf('month').format('YYYY-MM-DD'), date.endOf('month').format('YYYY-MM-DD')]
}

/** Six calendar months are the most that the back end adds up. Unreadable dates pass. */
export function spansTooManyMonths(first: string, last: string) {
  const [start, end] = [dayjs(first), dayjs(last)]
  return 12 * (end.year() - start.year()) + end.month() - start.month() >= 6
}

/** The periods that lists offer, as the back end numbers them in `type`. */
export enum Period {
  Today,
  Yesterday,
  ThisMonth,
  LastMonth,
  /** From one day to another, as the user picks them. */
  Custom,
  /** Not known to the back end: it goes as days from the first ones that can be. */
  Unlimited,
}

/** First and last day, as YYYY-MM-DD. */
export type Days = [first: string, last: string]

/** The days of a period. This month ends today, or with its last day. */
export function daysOf(period: Exclude<Period, Period.Custom>, { wholeMonth = false } = {}): Days {
  const day = ([start, end]: [string, string]): Days => [start.slice(0, 10), end.slice(0, 10)]
  const today = dayjs().format('YYYY-MM-DD')
  switch (period) {
    case Period.Today:
      return [today, today]
    case Period.Yesterday:
      return day(wholePeriod('day', 1))
    case Period.ThisMonth: {
      const [first, last] = day(wholePeriod('month'))
      return [first, wholeMonth ? last : today]
    }
    case Period.LastMonth:
      return day(wholePeriod('month', 1))
    case Period.Unlimited:
      return ['2000-01-01', today]
  }
}
