/** Date ranges of the statistics that work one calendar month at a time. */
import { formatDateYMD, getMonthLastDay, getYearMonthFromDate, parseDateStr, type Month } from '@/core/dates'
import { t } from '@/core/translation'

export interface RecordDateRange extends Month {
  startDate: string
  /** In the same month. */
  endDate: string
  /** For the page's date chip. Follows a late change of language as long as it is read from this record. */
  readonly displayText: string
}
export type RecordDateMode = 'day-range' | 'month'

export function buildMonthRange(year: number, month: number): RecordDateRange {
  return {
    year,
    month,
    startDate: formatDateYMD(year, month, 1),
    endDate: formatDateYMD(year, month, getMonthLastDay(year, month)),
    get displayText() {
      return t('attendance.month-n', { n: month })
    },
  }
}

/** Days that the month doesn't have are brought into it; a range that then runs backwards becomes the whole month. */
export function buildDayRange(year: number, month: number, firstDay: number, lastDay: number): RecordDateRange {
  const length = getMonthLastDay(year, month)
  let first = firstDay > length ? 1 : firstDay
  let last = Math.min(lastDay, length)
  if (first > last) [first, last] = [1, length]
  const startDate = formatDateYMD(year, month, first)
  const endDate = formatDateYMD(year, month, last)
  return {
    year,
    month,
    startDate,
    endDate,
    get displayText() {
      return buildDailyDisplayText(startDate, endDate)
    },
  }
}

/** The whole month of a range, or its days once more. */
export function inMode(mode: RecordDateMode, { year, month, startDate, endDate }: RecordDateRange): RecordDateRange {
  if (mode === 'month') return buildMonthRange(year, month)
  return buildDayRange(year, month, parseDateStr(startDate).getDate(), parseDateStr(endDate).getDate())
}

export function buildDailyDisplayText(startDate: string, endDate: string) {
  return t('attendance.month-day-range', {
    month: getYearMonthFromDate(startDate).month,
    startDay: parseDateStr(startDate).getDate(),
    endDay: parseDateStr(endDate).getDate(),
  })
}

/** The whole current month. */
export function getDefaultDateFilter(mode?: RecordDateMode): RecordDateRange {
  const { year, month } = getYearMonthFromDate()
  return mode === 'month' ? buildMonthRange(year, month) : buildDayRange(year, month, 1, 31)
}
