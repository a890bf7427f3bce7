/*
 * Tests reporting work on tickets through the endpoints themselves, from cutting an order to the
 * pay that follows. Most cases start from cutOrder, send work with report and then read the order,
 * ticket or log again to see what was kept. With 2 bundles of 10 pieces and 2 processes such an
 * order holds 40 steps, which all the expected percentages rest on. The tables are shared by all
 * endpoints and have to be reset between tests.
 */
import { beforeEach, expect, it } from 'vitest'
import { Answer, Refusal } from '../../answers'
import { staff } from '../../factory/people/people'
import { styles } from '../../factory/styles/styles'
import { resetTables } from '../../table'
import { endpoints } from '..'

// Without this, cutOrder's fixed token would make create answer with the order of an earlier test,
// and changes to styles would linger.
beforeEach(resetTables)

/** What an endpoint answers, or the code with which it refuses. */
function ask(address: string, body: object): any {
  // Refusals come back as a plain code to compare with, while other errors are thrown on, so that
  // a crash can't pass for a refusal.
  try {
    // Each call is made by the same member of staff, and translate picks the first, Chinese text.
    const result = endpoints[address]!({ body, user: staff.rows[9]!, token: '', translate: ([text]) => text })
    return result instanceof Answer ? result.parts.data : result
  } catch (error) {
    if (error instanceof Refusal) return error.code
    throw error
  }
}

const process = (no: number) => ({ no, name: `P${no}`, price: '0.35', open: true })

/** An order of two bundles of 10 pieces with two processes. */
function cutOrder() {
  // With no numbers in customize_data the bundles are numbered 1 and 2.
  const id = ask('POST /garment/product/orders/create', {
    ...{ style_id: 1, colors: ['白色'], dimensions: ['M'], process: [process(1), process(2)], token: 'form' },
    ...{ gongfeis: [{ color: '白色', dimension: 'M', bundle_num: 2, num: 10 }], customize_data: [] },
    ...{ order_no: '', product: '', dep_ids: '3' },
  })
  const order = () => ask('GET /garment/product/orders/get', { id })
  // ticket is taken once, right after cutting, and is good for its id and code; order asks anew
  // each time and shows the current state.
  return { id, order, ticket: order().gongfeis[0] }
}

/**
 * Without further arguments the work goes to process 1. more is spread last, so a test can replace
 * any field, even the list of processes.
 */
function report(gongfei_id: number, num: number, index: number | string = 1, more = {}) {
  const body = { gongfei_id, staff_id: '12', processes: [{ num, index }], remark: '', ...more }
  return ask('POST /garment/product/gongfei/log/create', body)
}

it('adds a report to the ticket, the order and the worker’s wage', () => {
  const { order, ticket } = cutOrder()
  report(ticket.id, 10, '2')
  // 10 of the 40 steps are done.
  expect(order().progress).toBe(25)
  expect(order().gongfeis[0].record[1]).toMatchObject({
    finish_num: 10,
    finish_remark: expect.stringMatching(/^张春梅\n\d{4}-/),
  })
  // The pay is 10 pieces at 0.35, so 3.5. The index was sent as text and the staff id too, yet the
  // log holds the id as a number.
  expect(ask('POST /garment/product/gongfei/log/page', { filter: { gongfei_id: ticket.id } })).toMatchObject([
    { staff_id: 12, step_no: '2', num: 10, total: 3.5, settle_status: 1, gongfei: { gongfei_no: ticket.gongfei_no } },
  ])

  ask('POST /garment/product/gongfei/finish', { ids: [ticket.id] })
  // Finishing the ticket fills in the 10 pieces that process 1 still lacked: 20 of 40 steps.
  expect(order().progress).toBe(50)
  const { gongfeis } = ask('GET /garment/stock/info/get', { id: 1 })
  // The new order's two tickets come last among the style's bundles, so the first of them is
  // second from the end.
  expect([order().gongfeis[0], gongfeis.at(-2)]).toMatchObject([{ finish_num: 10 }, { id: ticket.id, finish_num: 10 }])
  // Nothing remains to be reported, so even one more piece is refused.
  expect(report(ticket.id, 1)).toBe(500)
})

// Each case runs after 4 pieces were reported on process 1, which leaves 6 there and 10 on process
// 2. One process twice sends 3 and 3, which would fit into the 6, so it is the repetition that is
// refused. In the mixed case 7 pieces fit process 2 but not process 1.
it.each<[string, (ticket: { id: number }, order: number) => unknown]>([
  ['more than remains', ({ id }) => report(id, 7)],
  ['no pieces', ({ id }) => report(id, 0)],
  ['a part of a piece', ({ id }) => report(id, 1.5)],
  ['an unknown process', ({ id }) => report(id, 1, 3)],
  ['no process', ({ id }) => report(id, 1, 1, { processes: [] })],
  ['one process twice', ({ id }) => report(id, 1, 1, { processes: [1, '1'].map((index) => ({ num: 3, index })) })],
  [
    'a good process beside a bad one',
    ({ id }) => report(id, 1, 1, { processes: [2, 1].map((index) => ({ num: 7, index })) }),
  ],
  [
    'work on an order that is locked',
    ({ id }, order) => {
      ask('POST /garment/product/orders/changeStatus', { id: order, status: 2, field: 'orders_status' })
      return report(id, 1)
    },
  ],
  [
    'work on an order in the recycle bin',
    ({ id }, order) => {
      ask('POST /garment/product/orders/del', { ids: [order] })
      return report(id, 1)
    },
  ],
])('refuses %s, and keeps nothing of it', (_what, tryToReport) => {
  const { id, order, ticket } = cutOrder()
  report(ticket.id, 4)
  expect(tryToReport(ticket, id)).toBe(500)
  // Still the first 4 of 40 steps. In the mixed case this shows that the good half wasn't kept
  // either.
  expect(order().progress).toBe(10)
})

it('remembers the processes of a report for its sender and style, until one is sent without', () => {
  const { ticket } = cutOrder()
  const remembered = () => ask('POST /garment/product/gongfei/getRememberScanProcess', { style_id: 1 })
  report(ticket.id, 1, 2, { remember: 'Y', style_id: 1 })
  // A report that says nothing about remembering changes nothing; only the empty remember further
  // down clears the list.
  report(ticket.id, 1, 1)
  expect(remembered()).toEqual([2])
  report(ticket.id, 1, 1, { remember: '', style_id: 1 })
  expect(remembered()).toEqual([])
})

// Code 4000 is a question rather than a final no: the same change goes through once refresh is
// true. The orders' total then falls from 20 to 15, as the other bundle keeps its 10.
it('asks before a bundle gets smaller than what was reported on it', () => {
  const { order, ticket } = cutOrder()
  report(ticket.id, 8)
  const change = { id: ticket.id, num: 5, remark: '', refresh: false }
  expect(ask('POST /garment/product/gongfei/changeNum', change)).toBe(4000)
  expect(order().orders_num).toBe(20)
  ask('POST /garment/product/gongfei/changeNum', { ...change, refresh: true })
  expect(order()).toMatchObject({ orders_num: 15, gongfeis: [{ num: 5 }, { num: 10 }] })
})

it('leaves the quantity of work from outside to its sender', () => {
  const { id, num } = ask('GET /garment/product/gongfei/get', { id: 'GF35-2' })
  // refresh is already true here, so this is a plain refusal and not the question from the test
  // above.
  expect(ask('POST /garment/product/gongfei/changeNum', { id, num: num - 1, refresh: true })).toBe(500)
})

it('corrects reports with the figures that follow from them, and more than the bundle has only when sent twice', () => {
  const { order, ticket } = cutOrder()
  report(ticket.id, 4)
  report(ticket.id, 6, 1, { staff_id: '13' })
  report(ticket.id, 10, 2)
  const groups = () => ask('GET /garment/product/gongfei/log/processGroup', { gongfeiId: ticket.id })
  const [one, other] = groups()[0].gongfei_log_list
  // Process 1 has two reports, 4 and 6, hence many; process 2 has one.
  expect(groups()).toMatchObject([{ many: true, finish_num: 10 }, { many: false }])

  // Gives the figures to the two reports of process 1 by position.
  const adjust = (...nums: unknown[]) => {
    const list = nums.map((num, at) => ({ num, id: [one, other][at].id }))
    return ask('POST /garment/product/gongfei/log/manualAdjustment', { list })
  }
  // The calls run from left to right. A blank figure is refused outright, and the 1 beside it
  // isn't kept. 5 and 6 make 11, above the bundle's 10, so the first sending only asks; 6 and 6
  // are other figures and are asked about anew. The sum is still 10 after all three.
  expect([adjust(1, ''), adjust(5, 6), adjust(6, 6), groups()[0].finish_num]).toEqual([500, 4000, 4000, 10])
  // The same figures for the second time count as a yes.
  adjust(5, 6)
  expect(groups()[0].finish_num).toBe(11)
  // That yes is used up: the next sending is asked about again.
  expect(adjust(5, 6)).toBe(4000)
  adjust(1, 2)
  // 1 and 2 on process 1 and 10 on process 2 make 13 of 40 steps.
  expect(order().progress).toBe(32.5)
  const [, log] = ask('POST /garment/product/gongfei/log/page', { filter: { gongfei_id: ticket.id } })
  // The pay follows the corrected number: 2 pieces at 0.35.
  expect(log).toMatchObject({ num: 2, total: 0.7 })
})

it('leaves reports with their process when the order gets the processes in another sequence', () => {
  const { id, ticket } = cutOrder()
  report(ticket.id, 7, 2)
  // The names change places: P2 is now number 1, while the work was reported on it as number 2.
  styles.find(1)!.processs!.process = [
    { ...process(1), name: 'P2' },
    { ...process(2), name: 'P1' },
  ]
  // force is needed because work has been reported; without it sync would refuse with 4000.
  ask('POST /garment/product/orders/sync', { ids: [id], style_id: 1, force: true })
  // One group and no more: the 7 pieces followed the name P2, and none stayed behind with the
  // number 2.
  expect(ask('GET /garment/product/gongfei/log/processGroup', { gongfeiId: ticket.id })).toMatchObject([
    { name: 'P2', finish_num: 7 },
  ])
})

it('lists work with its pay also when its order was deleted for good', () => {
  const { id, ticket } = cutOrder()
  report(ticket.id, 10)
  // The first call moves the order into the bin, the second removes it together with its tickets.
  for (const _step of ['into the bin', 'out of it']) ask('POST /garment/product/orders/del', { ids: [id] })
  expect(ask('POST /garment/product/gongfei/log/page', { filter: { gongfei_id: ticket.id } })).toMatchObject([
    { total: 3.5, orders: null, gongfei: null },
  ])
})

it('finds a ticket by its id and by its code, and gives work from outside in lots', () => {
  const get = (query: object) => ask('GET /garment/product/gongfei/get', query)
  // A code may carry more parts after a ~; the ticket is found by the part before them.
  const { id } = get({ id: 'GF35-2~M~20' })
  expect(get({ id: String(id) }).gongfei_no).toBe('GF35-2')
  // An unknown code is answered with null, not refused.
  expect(get({ id: 'GF0-0' })).toBeNull()

  const [first, second] = get({ id: 'GF35-2', staff_id: 1 }).receiver_gongfei_list
  const lot = get({ id: first.origin_gongfei_no, staff_id: 1, receiver_gongfei_no: second.gongfei_no })
  // The lot keeps the id of the ticket it belongs to but shows its own code, and its record holds
  // just the processes listed for that lot.
  expect(lot).toMatchObject({ id, gongfei_no: second.gongfei_no })
  expect(lot.record.map(({ name }: { name: string }) => name).join('、')).toBe(second.process)
})
