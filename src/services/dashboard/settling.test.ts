/*
 * Checks who goes into a settlement, and what a fresh list tells about one whose answer was lost.
 */
import { expect, it } from 'vitest'
import { areSettled, batchOf, type EmployeeWage } from './settling'

const row = (
  employ_id: number | string,
  settle_status: number,
  wait_settle_ids?: (number | string)[],
): EmployeeWage => ({
  employ_id,
  settle_status,
  wait_settle_ids,
})

// Person 2 is settled and drops out. Person 4 isn't listed and 5 has no list of waiting work,
// which makes two missing. The id '1' still matches 1.
it('settles whom the list still shows with open work, in the order of choosing, and counts the others', () => {
  const chosen = [3, 1, 4, 2, 5].map((id) => row(id, 1, [id]))
  const rows = [row('1', 1, [10, 11]), row(2, 2, []), row(3, 0, []), row(5, 1), row(6, 1, [60])]
  expect(batchOf(chosen, rows)).toEqual({ people: [rows[2], rows[0]], missing: 2 })
})

it.each<[string, EmployeeWage[], boolean | undefined]>([
  ['all of it is settled, whatever was reported since', [row('1', 1, [12]), row(2, 2)], true],
  ['a colleague has settled one of the two', [row(1, 2, []), row(2, 1, ['20'])], false],
  ['somebody isn’t in the list', [row(1, 2, [])], undefined],
  ['the list doesn’t say what waits', [row(1, 2, []), row(2, 1)], undefined],
])('finds out after a lost answer: %s', (_what, rows, isSettled) => {
  // Report 12 isn't among those sent, so it doesn't count as waiting, whereas '20' matches 20.
  const work = [
    { employ_id: 1, settle_ids: [10, 11] },
    { employ_id: 2, settle_ids: [20] },
  ]
  expect(areSettled(work, rows)).toBe(isSettled)
})
