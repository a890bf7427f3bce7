/** On which days a group doesn't work. */
import dayjs from 'dayjs'
import { isOn } from '../../../../src/core/values'
import type { StoredGroup } from './groups'
import { legalHolidays } from './holidays'

/** The kinds of rules. */
const [WEEKDAYS, MONTH_DAYS, DATES, BIWEEKLY] = [1, 2, 3, 4]
/** Stands for the last day of every month. */
const MONTH_END = 99

/** Whether a day is a legal holiday, or worked in the place of one. */
export function holidayOn(date: string): 'holiday' | 'worked' | undefined {
  const rows = legalHolidays.rows
  if (rows.some(({ inverse_days }) => inverse_days.includes(date))) return 'worked'
  if (rows.some(({ begin_time, end_time }) => begin_time.slice(0, 10) <= date && date <= end_time.slice(0, 10))) {
    return 'holiday'
  }
}

/** 1 is Monday, 7 Sunday. */
export const weekdayOf = (date: string) => dayjs(date).day() || 7

/** Whether a group that doesn't follow the legal holidays rests on a day, by its own rule. */
export function restsOn({ day_off_rule, day_off, sync_holiday }: StoredGroup, date: string): boolean {
  if (day_off?.includes(date)) return true
  if (isOn(sync_holiday) || !day_off_rule) return false
  const { type, week = [], month = [], days = [], special_day = [], biweekly_shift } = day_off_rule
  if (special_day.some(({ begin, end }) => begin.slice(0, 10) <= date && date <= end.slice(0, 10))) return true
  const weekday = weekdayOf(date)
  switch (Number(type)) {
    case WEEKDAYS:
      return week.includes(weekday)
    case MONTH_DAYS: {
      const isLast = dayjs(date).endOf('month').format('YYYY-MM-DD') === date
      return month.includes(dayjs(date).date()) || (isLast && month.includes(MONTH_END))
    }
    case DATES:
      return days.includes(date)
    case BIWEEKLY: {
      const { single_begin_date, single = [6], weekend = [6, 7] } = biweekly_shift ?? {}
      const monday = (day: string) => dayjs(day).subtract(weekdayOf(day) - 1, 'day')
      const weeks = single_begin_date ? monday(date).diff(monday(single_begin_date), 'week') : 1
      return (weeks % 2 ? weekend : single).includes(weekday)
    }
    default:
      return false
  }
}
