/** The days that a calendar shows, in rows of a week. Sunday stands in the column `sunday`, 0 to 6. */
import dayjs from 'dayjs'

export interface CalendarDayCell {
  year: number
  month: number
  date: number
  /** YYYY-MM-DD, by which days are compared. */
  dateFormat: string
  /** Where the day lies, seen from the month that is shown. */
  type: 'prev' | 'cur' | 'next'
  isToday?: true
}

export const DAY = 'YYYY-MM-DD'

export function weekdays(sunday: number) {
  const names = [...'日一二三四五六']
  return names.map((_, column) => names[(column - sunday + 7) % 7]!)
}

/** The whole weeks that a month touches. */
export function monthGrid(day: string, sunday: number, today: string) {
  const last = dayjs(day).endOf('month')
  const cells: CalendarDayCell[] = []
  for (let first = firstOfWeek(dayjs(day).startOf('month'), sunday); !first.isAfter(last); first = first.add(7, 'day'))
    cells.push(...week(first, day, today))
  return cells
}

/** The week around a day. */
export function weekOf(day: string, sunday: number, today: string) {
  return week(firstOfWeek(dayjs(day), sunday), day, today)
}

function firstOfWeek(day: dayjs.Dayjs, sunday: number) {
  return day.subtract((day.day() + sunday) % 7, 'day')
}

function week(first: dayjs.Dayjs, shown: string, today: string) {
  return Array.from({ length: 7 }, (_, column): CalendarDayCell => {
    const day = first.add(column, 'day')
    const dateFormat = day.format(DAY)
    const [month, shownMonth] = [dateFormat.slice(0, 7), shown.slice(0, 7)]
    return {
      year: day.year(),
      month: day.month() + 1,
      date: day.date(),
      dateFormat,
      type: month < shownMonth ? 'prev' : month > shownMonth ? 'next' : 'cur',
      ...(dateFormat === today && { isToday: true }),
    }
  })
}
