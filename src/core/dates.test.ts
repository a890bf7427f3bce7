/*
 * Checks the date helpers at the edges of days, months and leap years. Cases that depend on today
 * freeze the clock first, as the helpers read the current time themselves.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { daysOf, getMonthLastDay, parseDateStr, Period, spansTooManyMonths, wholeDays, wholePeriod } from './dates'

// Runs after a failed test too, so no frozen clock reaches the next one.
afterEach(() => vi.useRealTimers())

it('reads dates as local ones', () => {
  // An afternoon time tells a date read as midnight from the current moment, and a frozen clock
  // lets the empty text equal `new Date()`.
  vi.useFakeTimers({ now: new Date(2024, 4, 7, 14, 23, 7) })
  expect(parseDateStr('2024-05-07')).toEqual(new Date(2024, 4, 7))
  expect(parseDateStr('2024-05-07 08:09:10')).toEqual(new Date(2024, 4, 7, 8, 9, 10))
  expect(parseDateStr('')).toEqual(new Date())
})

// Day 0 of the following month is the last of this one, in December too; 2100 is no leap year,
// 2000 is.
it.each([
  [2024, 2, 29],
  [2023, 2, 28],
  [2100, 2, 28],
  [2000, 2, 29],
  [2024, 12, 31],
])('knows the last day of %i-%i', (year, month, day) => expect(getMonthLastDay(year, month)).toBe(day))

// A month before 31 March is cut to 29 February, not carried over into March.
it.each([
  [new Date(2024, 2, 1), 'day', 1, '2024-02-29', '2024-02-29'],
  [new Date(2025, 0, 31), 'month', 0, '2025-01-01', '2025-01-31'],
  [new Date(2025, 0, 31), 'month', 1, '2024-12-01', '2024-12-31'],
  [new Date(2024, 2, 31), 'month', 1, '2024-02-01', '2024-02-29'],
] as const)('on %s, the %s %i ago', (now, unit, ago, first, last) => {
  vi.useFakeTimers({ now })
  expect(wholePeriod(unit, ago)).toEqual([`${first} 00:00:00`, `${last} 23:59:59`])
})

it.each([
  ['yesterday', Period.Yesterday, false, '2024-02-29', '2024-02-29'],
  ['this month until today', Period.ThisMonth, false, '2024-03-01', '2024-03-01'],
  ['this month to its end', Period.ThisMonth, true, '2024-03-01', '2024-03-31'],
  ['last month', Period.LastMonth, false, '2024-02-01', '2024-02-29'],
] as const)('on the first of March, %s', (_, period, wholeMonth, first, last) => {
  // The first minute of a local day is still the day before in universal time.
  vi.useFakeTimers({ now: new Date(2024, 2, 1, 0, 1) })
  expect(daysOf(period, { wholeMonth })).toEqual([first, last])
})

it('drops clock times where whole days are meant', () => {
  expect(wholeDays('2024-05-01 14:23:07', '2024-05-31 14:23:07')).toEqual([
    '2024-05-01 00:00:00',
    '2024-05-31 23:59:59',
  ])
})

// Only calendar months count: January to July differ by 6 and are too many, 15 March to 14 August
// by 5. An empty date gives NaN, which is never >= 6.
it.each([
  ['2024-01-31', '2024-07-01', true],
  ['2024-01-01', '2024-06-30', false],
  ['2024-03-15', '2024-08-14', false],
  ['2023-12-31 10:00:00', '2024-06-01 00:00:00', true],
  ['', '2024-06-01', false],
])('%s to %s spans too many months: %s', (first, last, expected) =>
  expect(spansTooManyMonths(first, last)).toBe(expected),
)
