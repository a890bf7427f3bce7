/*
 * Checks the grid's arithmetic with seven items, A to F on the first line and G alone on the
 * second.
 */
import { expect, it } from 'vitest'
import { indexAt, moveItem, placeOf } from './drag-places'

const GRID = { column: 6, width: 50, height: 24 }

// Half a cell decides: x = 25 gives 25 / 50 + 0.5 = 1, the next column.
it.each([
  ['its centre still on its own cell', 0, { x: 24, y: 0 }, 'ABCDEFG'],
  ['its centre just on the next cell', 0, { x: 25, y: 0 }, 'BACDEFG'],
  ['down to the last line', 0, { x: 10, y: 13 }, 'BCDEFGA'],
  ['past the last item', 1, { x: 250, y: 24 }, 'ACDEFGB'],
  ['up from the last line', 6, { x: 90, y: 5 }, 'ABGCDEF'],
])('moves an item: %s', (_, from, point, order) => {
  expect(moveItem([...'ABCDEFG'], from, indexAt(point, GRID, 7)).join('')).toBe(order)
})

it('begins a new line after the last column', () => {
  expect(placeOf(7, GRID)).toEqual({ x: 50, y: 24 })
})
