/*
 * Checks choosing and unchoosing by id, where 1 and '1' count as one, and the order that the
 * choice then has.
 */
import { expect, it } from 'vitest'
import { toggle, toggleAll } from './selection'

const rows = (...ids: unknown[]) => ids.map((id) => ({ id }))

it.each([
  ['joins at the end', rows(2, 3), rows(1), rows(2, 3, 1)],
  ['leaves, in whatever form its id comes', rows(2, '1', 3), rows(1), rows(2, 3)],
])('a toggled record %s', (_what, chosen, [record], expected) => {
  expect(toggle(chosen, record!)).toEqual(expected)
})

// In the first row '2' is already chosen as 2, and '1' repeats 1, so just 1 and 3 join: 9, 2, 1,
// 3.
it.each([
  ['adds what is missing, in its order and each id once', rows(9, 2), rows(1, '2', 3, '1'), rows(9, 2, 1, 3)],
  ['keeps choices from elsewhere when all of it is chosen', rows(9, 2, 1), rows('1', 2), rows(9)],
  ['does not take as many others for all of it', rows(8, 9), rows(1, 2), rows(8, 9, 1, 2)],
  ['leaves the choice alone when it is empty', rows(9), [], rows(9)],
])('toggling a whole list %s', (_what, chosen, list, expected) => {
  expect(toggleAll<object>(chosen, list)).toEqual(expected)
})

// Both ids are undefined, so the objects themselves are the keys; with a shared key the first
// toggle would take `other` out.
it('knows a record without an id by itself', () => {
  const [record, other] = rows(undefined, undefined)
  expect(toggle(toggle([other!], record!), record!)).toEqual([other])
})
