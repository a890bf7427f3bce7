/*
 * Runs the wage endpoints directly, without a server, against tables that are reset before each
 * test. The helper ask calls an endpoint as a chosen person and turns its answer or refusal into a
 * plain value to compare. All tests start from the same two unsettled reports, worth 22 together,
 * and monthly items of 3200, so the expected sums follow from these. They cover settling, paying,
 * cancelling, commission and who may see or do what.
 */
import { beforeEach, expect, it } from 'vitest'
import { Power } from '../../../../src/store/permissions'
import { Answer, Refusal } from '../../answers'
import { now } from '../../factory/dates'
import { reports } from '../../factory/orders/reports'
import { mayDo, staff } from '../../factory/people/people'
import { resetTables } from '../../table'
import { endpoints } from '..'

/**
 * These are ids in the staff table that the reset fills. The tests need the owner to manage wages
 * and the worker not to.
 */
const OWNER = 1
const WORKER = 12
const COLLEAGUE = 13
/**
 * The first and last second of today, as text in the format that reports use for create_time.
 */
const TODAY = ['00:00:00', '23:59:59'].map((time) => `${now().slice(0, 10)} ${time}`)

/** What an endpoint answers, or the code with which it refuses. */
function ask(path: string, body: object, who = OWNER): any {
  // A path with a space in it is a full key with its method; a short one is completed as a POST
  // under the wage path.
  const address = path.includes(' ') ? path : `POST /garment/wage/${path}`
  try {
    const result = endpoints[address]!({ body, user: staff.find(who)!, token: '', translate: ([text]) => text })
    // Data goes before the message. Of a message the second text is taken, which is why the tests
    // expect English words such as "Settled".
    return result instanceof Answer ? (result.parts.data ?? result.parts.msg![1]) : result
  } catch (error) {
    // Only refusals turn into codes. Any other error goes on and fails the test.
    if (error instanceof Refusal) return error.code
    throw error
  }
}

const work = { create_time: TODAY, staff_ids: [WORKER] }
/**
 * The worker's line in the wage list, or undefined if the person asking may not see it.
 */
const row = (who = OWNER) => ask('info/page', { filter: { id: WORKER }, create_time: TODAY }, who)[0]
const total = () =>
  ask('POST /employees/panel/total', { start_time: TODAY[0], end_time: TODAY[1], staff_ids: [WORKER] })

/** Only this is reported: 10 pieces at 1.2, whose rate the worker sees, and 5 at 2. */
beforeEach(() => {
  resetTables()
  // One report is kept as a pattern before the table is emptied, so the new ones still point to an
  // existing order and ticket.
  const [one] = reports.rows
  reports.remove(reports.rows.map(({ id }) => id))
  // The state and both links are cleared, so the pattern's own history can't leak into the tests.
  const report = { ...one!, staff_id: WORKER, create_time: now(), settle_status: 1, settlement_id: undefined }
  reports.add({ ...report, payout_id: undefined, step_name: '合肩', num: 10, price: 1.2, total: 12 })
  reports.add({ ...report, payout_id: undefined, step_name: '上领', num: 5, price: 2, total: 10 })
  // One amount is sent as text and one as a number; both have to count in the sums.
  ask('settings/create', { staff_id: WORKER, basic_pay: '3000', five_fund: 200 })
})

it('pays every piece once, and each cancellation leads back to exactly the state before', () => {
  // Used as a stack: each cancellation must bring back the snapshot on top. JSON leaves out
  // undefined fields, so a cleared link looks the same as one that was never set.
  const states = [JSON.stringify(reports.rows)]
  const keepState = () => states.push(JSON.stringify(reports.rows))

  expect(row()).toMatchObject({ open_price: 22, settle_price: 0 })
  expect(ask('info/settle', { ...work, gongxu: '合肩' })).toBe('Settled')
  expect(row()).toMatchObject({ open_price: 10, settle_price: 12 })
  // The 12 are settled already, so a second attempt finds nothing and is refused.
  expect(ask('info/settle', { ...work, gongxu: '合肩' })).toBe(500)
  keepState()

  // All three sources at once: the settled 12, the open 10 and the monthly items.
  const parts = { issue: true, unsettled: true, basis: true }
  expect(ask('info/issue', { ...work, ...parts })).toBe('Paid out')
  expect(ask('info/issue', { ...work, ...parts })).toBe(500)
  // The settlement holds a paid report now, so it can't be cancelled until the payout is.
  expect(ask('settle/del', { ids: String(ask('settle/page', {})[0].id) })).toBe(500)
  const [payout] = ask('issue/page', {})
  expect(payout.records).toMatchObject([
    { staff: { id: WORKER }, piecework_num: 15, piecework_wage: 22, custom: [{ wage: 3000 }, { wage: 200 }] },
  ])
  // 22 for pieces, 3000 basic pay and 200 more make 3222.
  expect(total()).toEqual({ employees_total: 1, wages_total: 3222, piece_rate_wage: 22 })

  ask('issue/del', { ids: payout.id })
  expect(JSON.stringify(reports.rows)).toBe(states.pop())
  const [{ id }] = ask('settle/page', {})
  // This settlement has a single report, so cancelling that one also makes the settlement
  // disappear.
  const [log] = ask('settle/details', { id, page_no: 1, page_size: 10 })
  ask('settle/cancel-settle-by-log', { id, log_id: log.log_id })
  expect(JSON.stringify(reports.rows)).toBe(states.pop())
  expect(ask('settle/page', {}).map((settlement: { id: number }) => settlement.id)).not.toContain(id)
})

// The fourth value is who asks, the owner if left out. The cases with the worker fail for lack of
// the right, the others for what they ask.
it.each<[string, string, object, number?]>([
  ['to settle nobody’s work', 'info/settle', { ...work, staff_ids: [] }],
  ['to settle where there is no work', 'info/settle', { ...work, staff_ids: [COLLEAGUE] }],
  ['to settle for a worker', 'info/settle', work, WORKER],
  ['to pay out nothing', 'info/issue', { ...work, issue: false, unsettled: false, basis: false }],
  ['to pay settled work before it is settled', 'info/issue', { ...work, issue: true }],
  ['to pay out for a worker', 'info/issue', { ...work, unsettled: true }, WORKER],
  ['to cancel a payout that isn’t there', 'issue/del', { ids: 99 }],
  ['to set wages for nobody', 'settings/create', { staff_id: '', basic_pay: 1 }],
  ['commission before it is set', 'commission/issue', { month: 1 }],
])('refuses %s', (_what, path, body, who) => {
  // A refusal must also leave nothing half done, so the reports are compared as a whole.
  const before = JSON.stringify(reports.rows)
  expect(ask(path, body, who)).toBe(500)
  expect(JSON.stringify(reports.rows)).toBe(before)
})

it('shows a worker only his own wages', () => {
  const rows = (who: number) => ask('info/page', { filter: {}, create_time: TODAY }, who)
  expect(rows(WORKER).map(({ id }: { id: number }) => id)).toEqual([WORKER])
  expect(row(COLLEAGUE)).toBeUndefined()
  expect(rows(OWNER).length).toBeGreaterThan(20)

  const paid = (who: number) => ask('issue/page', {}, who)[0].records.map(({ staff }: any) => staff.id)
  expect(paid(WORKER)).toEqual([WORKER])
  expect(paid(OWNER).length).toBeGreaterThan(10)
})

it('lets whoever manages attendance set the wages of overtime, also without a right to all wages', () => {
  // The person is picked by rights, not by id, so the test needs somebody in the staff table who
  // has the first right and lacks the second.
  const manager = staff.rows.find(
    (person) => mayDo(person, Power.ManageAttendance) && !mayDo(person, Power.ManageWages),
  )!
  const group = { group_name: '夜班', overtime_hourly: 25, staff_ids: [WORKER] }
  const add = (who: number) => ask('group/create', group, who)
  expect([add(manager.id), add(WORKER)]).toEqual(['Saved', 500])
})

it('takes cancelled reports off the ticket, and none of them when one is settled', () => {
  const cancel = (id: unknown) => ask('POST /garment/product/gongfei/log/cancel', { id })
  const [one, other] = reports.rows.map(({ id }) => id)
  // Settles the second report and leaves the first open, so the list below mixes both states.
  ask('info/settle', { ...work, gongxu: '上领' })
  expect(cancel([one, other])).toBe(500)
  // Still 12 and 10: the open report was not cancelled on its own when the list was refused.
  expect(row()).toMatchObject({ open_price: 12, settle_price: 10 })
  expect(cancel(one)).toBe('Report cancelled')
  expect(row()).toMatchObject({ open_price: 0, settle_price: 10 })
})

it('pays a month’s commission once to those who have earned it', () => {
  ask('commission/create', { price: '20', type: '2', rate: '10' })
  const month = { month: Number(TODAY[0]!.slice(5, 7)) }
  expect([ask('commission/issue', month), ask('commission/issue', month)]).toEqual(['Commission paid out', 500])
  // Earnings of 22 reach the limit of 20, and 10 percent of them is 2.2.
  expect(ask('issue/page', {})[0].records).toMatchObject([{ staff: { id: WORKER }, custom: [{ wage: 2.2 }] }])
})
