/*
 * Checks how summaryRows spreads joined meal names and portions over columns, and which days it
 * keeps in which order.
 */
import { expect, it } from 'vitest'
import { summaryRows, type MealSummary, type SummaryQuery } from './summary'

const meals = ['早餐', '午餐', '晚餐'].map((name) => ({ name }))
const row = (realname: string, day: string, name = '午餐', num = '1') => ({
  staff: { realname },
  day,
  name,
  num,
  price: 12,
})
const show = (rows: MealSummary['rows'], query: SummaryQuery) =>
  summaryRows({ meals, rows }, query).map(({ realname, name0, name1, name2 }) =>
    [realname, name0, name1, name2].join(' '),
  )

// For A, 早餐 stands second in the names, so name0 is the second portion, 2. A portion of 0 or "x"
// shows as 0. Equal dates come out reversed, hence D first.
it.each(['day', 'month'] as const)('pairs meals and portions by position, by %s', (type) => {
  const day = type === 'day' ? '2026-03-05' : '2026-03'
  const rows = [
    row('A', day, '晚餐,早餐', '1,2'),
    row('B', day, '午餐,晚餐', '0,x'),
    row('C', day, '夜宵', '3'),
    row('D', day, '早餐'),
  ]
  expect(show(rows, { type })).toEqual(['D 1 0 0', 'C 0 0 0', 'B 0 0 0', 'A 2 0 1'])
})

it('sorts by date and keeps to the days that were asked for, both ends included', () => {
  const rows = ['2026-03-04', '2026-03-02', '2026-03-02', '2026-03-05', '2026-03-01'].map((day, at) =>
    row(`${at}`, day),
  )
  // Rows 1 and 2 share a day, and the reversal before the stable sort puts 2 ahead.
  const names = show(rows, { type: 'day', times: ['2026-03-02', '2026-03-04'] }).map((line) => line[0])
  expect(names.join('')).toBe('210')
})

it('counts a month by its first day', () => {
  const rows = ['2026-02', '2026-03', '2026-04'].map((day) => row(day, day))
  // Both ends become 2026-03-01, which is also the date of the row "2026-03".
  expect(show(rows, { type: 'month', times: ['2026-03-01', '2026-03-31'] })).toEqual(['2026-03 0 1 0'])
})
