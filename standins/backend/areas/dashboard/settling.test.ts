/*
 * These tests check the board on which a manager settles wages: that its rows agree with the wage
 * totals, that a report can be settled once only, and that refused requests change nothing. The
 * page is asked first, because its rows supply the ids of the reports that wait, and these ids are
 * then sent to the settling endpoint. Rows are fetched again after each step, so the tests see
 * what was stored. Resetting the tables keeps one test's settlements out of the next.
 */
import { beforeEach, expect, it } from 'vitest'
import { Answer, Refusal } from '../../answers'
import { daysAgo, now } from '../../factory/dates'
import { staff } from '../../factory/people/people'
import { settlements } from '../../factory/wages/settlements'
import { resetTables } from '../../table'
import { endpoints } from '..'

const OWNER = 1
const WORKER = 22
const DAYS = { start_time: daysAgo(10), end_time: now() }

/**
 * Brings each outcome down to one value to compare: the data of an answer, else the second text of
 * its message, which is the English one, or the code of a refusal.
 */
function ask(path: string, body: object, who = OWNER): any {
  try {
    const result = endpoints[`POST ${path}`]!({
      ...{ body, user: staff.find(who)!, token: '' },
      translate: ([text]) => text,
    })
    return result instanceof Answer ? (result.parts.data ?? result.parts.msg![1]) : result
  } catch (error) {
    if (error instanceof Refusal) return error.code
    // Only refusals are expected results; any other error has to fail the test.
    throw error
  }
}

const rows = () => ask('/employees/panel/settlePage', DAYS)
const rowOf = (id: number) => rows().find(({ employ_id }: { employ_id: number }) => employ_id === id)
const settle = (employ_id: number, settle_ids: number[], who?: number) =>
  ask('/employees/panel/settle', { wait_settles: [{ employ_id, settle_ids }] }, who)

beforeEach(resetTables)

it('lists what the totals count, and settles each report once', () => {
  const { employees_total, wages_total } = ask('/employees/panel/total', DAYS)
  expect(rows()).toHaveLength(employees_total)
  const incomes: number[] = rows().map(({ employ_wages_total }: { employ_wages_total: number }) => employ_wages_total)
  // The incomes are floating point sums, so they are compared closely and not exactly.
  expect(incomes.reduce((sum, income) => sum + income, 0)).toBeCloseTo(wages_total)

  const open = rowOf(WORKER)
  expect(open).toMatchObject({ settle_status: 1 })
  const before = settlements.rows.length
  expect(settle(WORKER, open.wait_settle_ids)).toBe('Settled')
  // Settling moves the money from the open wages to the settled ones, so the total must stay as it
  // was.
  expect(rowOf(WORKER)).toMatchObject({
    ...{ settle_status: 2, wait_settle_ids: [], employ_piece_rate_wages: 0 },
    employ_wages_total: open.employ_wages_total,
  })
  // The same ids are sent a second time. They are no longer unsettled, so nothing is left to
  // settle, and no second settlement may appear.
  expect(settle(WORKER, open.wait_settle_ids)).toBe(500)
  expect(settlements.rows).toHaveLength(before + 1)
})

// The cases are functions because the rows must be read after the reset, when the test runs and
// not when it is declared.
it.each<[string, () => unknown]>([
  ['for a worker', () => settle(WORKER, rowOf(WORKER).wait_settle_ids, WORKER)],
  ['the work of somebody else', () => settle(WORKER, rowOf(WORKER + 1).wait_settle_ids)],
  ['nothing', () => ask('/employees/panel/settle', { wait_settles: [] })],
])('refuses to settle %s', (_what, work) => {
  // Text is a snapshot of all rows, which later changes to the stored objects can't alter.
  const before = JSON.stringify(rows())
  expect(work()).toBe(500)
  expect(JSON.stringify(rows())).toBe(before)
})
