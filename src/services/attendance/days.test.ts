/*
 * Checks how `pairClocks` turns a day's clocks into pairs, written as `in-out`; a side without its
 * partner stays empty, as in `i1-o1 -o2`.
 */
import { expect, it } from 'vitest'
import { pairClocks, type ClockRecord } from './days'

const clock = (name: string): ClockRecord => ({ type: name[0] === 'i' ? 1 : 2, time: '', clock_time: name, status: 1 })

it.each([
  ['i1 o1 i2 o2', 'i1-o1 i2-o2'],
  ['i1 i2 o2', 'i1- i2-o2'],
  ['i1 o1 o2', 'i1-o1 -o2'],
  ['o1 i2', 'i2-o1'],
  ['', ''],
])('pairs clocks in the order of the day: %s', (clocks, pairs) => {
  // Splitting an empty text would give one nameless clock, so an empty day is made apart.
  const records = clocks ? clocks.split(' ').map(clock) : []
  expect(
    pairClocks(records)
      .map(({ start, end }) => `${start?.clock_time ?? ''}-${end?.clock_time ?? ''}`)
      .join(' '),
  ).toBe(pairs)
})
