/** The period that a page was opened for, as its address names it. */
import { daysOf, Period, type Days } from '@/core/dates'

interface PeriodAddress {
  type?: string
  /** Only of days that were chosen by hand. */
  startDate?: string
  endDate?: string
}

/** This month goes on to its last day. What can't be read is today. */
export function periodFrom({ type, startDate, endDate }: PeriodAddress): { period: Period; days: Days } {
  const period = [0, 1, 2, 3, 4].includes(Number(type)) ? (Number(type) as Period) : Period.Today
  if (period !== Period.Custom) return { period, days: daysOf(period, { wholeMonth: true }) }
  return { period, days: startDate && endDate ? [startDate, endDate] : daysOf(Period.Today) }
}
