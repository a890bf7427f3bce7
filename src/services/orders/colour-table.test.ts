/*
 * Checks that bundles add up to a row per colour, and these rows to one total.
 */
import { expect, it } from 'vitest'
import { sumByColour, sumOfColours } from './colour-table'

const bundle = (color: string, dimension: string, num: number) => ({ color, dimension, num })

// "constructor" and "totalNum" would collide with built-in or own members if used as bare keys.
// The Map and the "size:" prefix keep them apart, so the total is 27 + 3 = 30.
it('adds bundles up by colour and size, whatever these are called', () => {
  const rows = sumByColour([
    bundle('red', 'M', 10),
    bundle('constructor', 'totalNum', 3),
    bundle('red', 'M', 12),
    bundle('red', 'L', 5),
  ])
  expect(rows).toEqual([
    { color: 'red', 'size:M': 22, 'size:L': 5, totalNum: 27 },
    { color: 'constructor', 'size:totalNum': 3, totalNum: 3 },
  ])
  expect(sumOfColours(rows, 'Total')).toEqual({
    color: 'Total',
    'size:M': 22,
    'size:L': 5,
    'size:totalNum': 3,
    totalNum: 30,
  })
  expect(sumOfColours([], 'Total')).toEqual({ color: '' })
})
