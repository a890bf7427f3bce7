/*
 * Checks how the picker's wheels stay between their bounds, on plain field tuples and with no
 * component mounted. Texts go in through toFields, pass turnWheel, initialFields or one of the
 * lists, and come back through toText to be compared. The bounds cover a wide span, one that
 * begins on the last day of a year, and one within a single year.
 */
import { expect, it } from 'vitest'
import { getDayList, getMonthList, initialFields, toFields, toText, turnWheel, type Bounds } from './time-fields'

const bounds = (lower: string, upper: string): Bounds => [toFields(lower), toFields(upper)]
const WIDE = bounds('2023-01-01 08:00:00', '2099-12-31 08:00:00')
/** A device west of Greenwich has the usual bounds on the evening before. */
const WEST = bounds('2022-12-31 19:00:00', '2099-12-30 19:00:00')
const SUMMER = bounds('2024-05-10 00:00:00', '2024-08-20 00:00:00')

// The entry is the value shown, not its index. Turning the year to 2022 in WEST gives 2022-05-15,
// before the lower bound, so the month becomes 12 and the day then 31; the clock stays as it was.
it.each([
  ['a shorter month', '2024-03-31 10:20:30', 1, 4, WIDE, '2024-04-30 10:20:30'],
  ['no leap day', '2024-02-29 10:20:30', 0, 2023, WIDE, '2023-02-28 10:20:30'],
  ['the first year', '2024-05-15 10:20:30', 0, 2022, WEST, '2022-12-31 10:20:30'],
  ['the last month', '2024-06-25 10:20:30', 1, 8, SUMMER, '2024-08-20 10:20:30'],
  ['the first month', '2024-06-05 10:20:30', 1, 5, SUMMER, '2024-05-10 10:20:30'],
  ['the clock', '2024-05-10 10:20:30', 5, 45, SUMMER, '2024-05-10 10:20:45'],
] as const)('a wheel turned to %s takes the others along', (_, from, wheel, entry, within, expected) => {
  expect(toText(turnWheel(toFields(from), wheel, entry, within))).toBe(expected)
})

it.each([
  ['2024-01-01', WIDE, [1, 12], [1, 31]],
  ['2022-12-31', WEST, [12, 12], [31, 31]],
  ['2099-12-01', WEST, [1, 12], [1, 30]],
  ['2024-05-20', SUMMER, [5, 8], [10, 31]],
  ['2024-08-01', SUMMER, [5, 8], [1, 20]],
  ['2024-05-12', bounds('2024-05-10', '2024-05-14'), [5, 5], [10, 14]],
] as const)('on %s offers the months and days between the bounds', (date, within, months, days) => {
  const ends = (list: number[]) => [list[0], list[list.length - 1]]
  expect(ends(getMonthList(toFields(date), within))).toEqual(months)
  expect(ends(getDayList(toFields(date), within))).toEqual(days)
})

// 15 September is first brought back to August and then takes that bound's day, the 20th.
it.each([
  ['2024-06-15 10:20:30', '2024-06-15 10:20:30'],
  ['2024-05-15 10:20:30', '2024-05-10 10:20:30'],
  ['2024-09-15 10:20:30', '2024-08-20 10:20:30'],
])('begins %s at %s', (given, expected) => expect(toText(initialFields(given, SUMMER))).toBe(expected))

it('begins at a day that is to be kept, as far as the bounds allow', () => {
  const begin = (given: string) => toText(initialFields(given, SUMMER, true)).slice(0, 10)
  expect(['2024-05-15', '2024-08-25'].map(begin)).toEqual(['2024-05-15', '2024-08-20'])
})
