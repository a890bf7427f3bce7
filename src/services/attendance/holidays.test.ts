/*
 * Checks how holiday rows become sorted dates, periods and worked days, and how a period unfolds
 * into its days.
 */
import { expect, it } from 'vitest'
import { expandDateRange, parseLegalHolidayDates, parseLegalHolidayRows, type LegalHolidayRow } from './holidays'

// Times are cut off and both ends count, also across a leap day. An end before the beginning, or a
// word that is no date, gives no days.
it.each([
  ['2024-12-30', '2025-01-02', ['2024-12-30', '2024-12-31', '2025-01-01', '2025-01-02']],
  ['2024-02-28 00:00:00', '2024-03-01 23:59:59', ['2024-02-28', '2024-02-29', '2024-03-01']],
  ['2025-01-02', '2025-01-01', []],
  ['soon', '2025-01-01', []],
  ['', '2025-01-01', []],
])('knows the days from %j to %j', (begin, end, days) => expect(expandDateRange(begin, end)).toEqual(days))

it('tells holidays, their periods and the days worked for them apart', () => {
  // The second row makes 2 May a worked day, which takes it out of the first row's holiday. The
  // third has no end and counts by its holiday_date. The fourth ends before it begins, so it stays
  // a period without days. 3 May keeps the name it got first.
  const rows: LegalHolidayRow[] = [
    { id: 1, holiday_name: '劳动节', begin_time: '2025-05-01 00:00:00', end_time: '2025-05-03 23:59:59' },
    { id: 2, name: '元旦', beginTime: '2025-01-01', endTime: '2025-01-01', inverse_days: ['2025-05-02', '2024-12-29'] },
    { holiday: '厂庆', begin_time: '2025-03-08', holiday_date: '2025-03-08', inverse_days: ['2024-12-29'] },
    { id: 4, begin_time: '2025-10-02', end_time: '2025-10-01', holiday_remark: 'unclear' },
    { date: '2025-05-03', name: 'late' },
    '2025-06-01',
    {},
  ]
  expect(parseLegalHolidayRows(rows)).toEqual({
    dates: [
      { date: '2025-01-01', name: '元旦' },
      { date: '2025-03-08', name: '厂庆' },
      { date: '2025-05-01', name: '劳动节' },
      { date: '2025-05-03', name: '劳动节' },
      { date: '2025-06-01', name: '休' },
    ],
    periods: [
      { id: 4, name: '休', begin: '2025-10-02', end: '2025-10-01', remark: 'unclear' },
      { id: 1, name: '劳动节', begin: '2025-05-01', end: '2025-05-03', remark: '' },
      { id: 2, name: '元旦', begin: '2025-01-01', end: '2025-01-01', remark: '' },
    ],
    inverseDays: [
      { date: '2024-12-29', name: '班' },
      { date: '2025-05-02', name: '班' },
    ],
  })
  expect(parseLegalHolidayDates()).toEqual([])
})
