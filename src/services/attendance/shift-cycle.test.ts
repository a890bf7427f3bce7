/*
 * Checks that typed text becomes a whole number of days from 1 to 31.
 */
import { expect, it } from 'vitest'
import { cycleLength } from './shift-cycle'

it.each([
  ['7', 7],
  ['40', 31],
  ['0', 1],
  ['', 1],
  ['-3', 1],
  ['2.5', 2],
  ['x', 1],
])('takes %j days for %i', (typed, length) => expect(cycleLength(typed)).toBe(length))
