/*
 * Checks the canteen's deadlines and dates against fixed times, so that the device's clock plays
 * no part.
 */
import dayjs from 'dayjs'
import { expect, it } from 'vitest'
import { dateOf, isPast } from './deadlines'

// At 10:00 the deadline 09:30 is past by its hour alone, although minute 0 is less than 30.
it.each([
  ['12:00', '11:59:00', false],
  ['12:00', '12:00:59', false],
  ['12:00', '12:01:00', true],
  ['09:30', '10:00:00', true],
  ['23:59', '23:59:59', false],
  ['', '23:59:59', false],
  [null, '23:59:59', false],
])('at the deadline %s and the time %s, it is past: %s', (time, clock, isOver) =>
  expect(isPast(time, dayjs(`2026-03-05 ${clock}`))).toBe(isOver),
)

it.each([
  ['2026-12-31 23:59', '2027-01-01'],
  ['2026-02-28 00:00', '2026-03-01'],
])('after %s comes %s', (now, next) => expect(dateOf('tomorrow', dayjs(now))).toBe(next))
