import { expect, it } from 'vitest'
import { batchOf, type EmployeeWage } from './settling'

const row = (employ_id: number | string, settle_status: number, wait_settle_ids?: number[]): EmployeeWage => ({
  ...{ employ_id, settle_status, wait_settle_ids },
})

it('settles whom the list still shows with open work, in the order of choosing, and counts the others', () => {
  const chosen = [3, 1, 4, 2, 5].map((id) => row(id, 1, [id]))
  const rows = [row('1', 1, [10, 11]), row(2, 2, []), row(3, 0, []), row(5, 1), row(6, 1, [60])]
  expect(batchOf(chosen, rows)).toEqual({ people: [rows[2], rows[0]], missing: 2 })
})
