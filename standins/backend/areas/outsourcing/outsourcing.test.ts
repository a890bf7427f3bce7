/*
 * Plays an outsourced order through from both companies by calling the endpoint handlers directly,
 * with no server between. One caller acts for the company that gives work out, the other for the
 * workshop, and a helper drafts an order from bundles that still have pieces to send. The tests
 * then take that draft through release, receipt, delivery and payment, and compare the figures.
 * Orders and tickets live in shared tables that the tests change, so these are reset before each
 * one.
 */
import { beforeEach, expect, it } from 'vitest'
import { Answer, Refusal } from '../../answers'
import { now } from '../../factory/dates'
import { tickets } from '../../factory/orders/orders'
import { staff } from '../../factory/people/people'
import { resetTables } from '../../table'
import { endpoints } from '..'

beforeEach(resetTables)

/** Asks as one of the two companies: the answer's data, or the code with which it refuses. */
const as = (company: number) => (address: string, body: object) => {
  const user = staff.rows.find(({ company_id }) => company_id === company)!
  try {
    const result: any = endpoints[address]!({ body, user, token: '', translate: ([text]) => text })
    // Some endpoints return an Answer and others plain data; both come out as plain data here, so
    // a test needn't know which kind it called.
    return result instanceof Answer ? result.parts.data : result
  } catch (error) {
    // Only a Refusal becomes a value, which lets a test expect 500. Any other error is thrown on
    // and fails the test.
    if (error instanceof Refusal) return error.code
    throw error
  }
}
const factory = as(1)
const workshop = as(2)

const PATH = '/garment/outgoing/order'
const LAY = 47

/** Sends the first bundles of an order out, whole or for one process, at a price of 5. */
function send(count: number, processes: number[] = []) {
  const source: any = factory('GET /garment/product/orders/selectOutgoing', { id: LAY, gongfei_no: '' })
  const gongfeis = source.gongfeis
    .filter(({ remaining_outgoing_num }: any) => remaining_outgoing_num)
    .slice(0, count)
    .map(({ id, remaining_outgoing_num, record }: any) => ({
      ...{ origin_gongfei_id: id, num: remaining_outgoing_num, price: 5 },
      record: record.map((row: any) => ({ ...row, outgoing: row.outgoing || processes.includes(row.no) })),
    }))
  const draft = {
    order_id: LAY,
    outgoing_company_id: 2,
    outgoing_type: processes.length ? 1 : 0,
    process: source.process,
  }
  // The returned bundles keep their process rows even when the order goes out whole and is created
  // with empty records, so a test can send them again.
  return {
    gongfeis,
    id: factory(`POST ${PATH}/create`, {
      ...draft,
      gongfeis: processes.length ? gongfeis : gongfeis.map((row: any) => ({ ...row, record: [] })),
    }),
  }
}

const order = (id: number) => factory(`GET ${PATH}/get`, { id })

it('takes an order from its release to its end, with the same figures on both sides', () => {
  const { id } = send(2)
  // Until its release the order is refused to the workshop, though it is already named on it.
  expect(workshop(`GET ${PATH}/get`, { id })).toBe(500)
  factory(`POST ${PATH}/release`, { id })
  workshop(`POST ${PATH}/receive`, { id })
  const { gongfeis, total_amt } = order(id)
  const num = gongfeis[0].num

  const deliver = (quantity: number, at = 0) =>
    workshop('POST /garment/outgoing/delivery/create', {
      ...{ outgoing_order_id: id, deliver: [{ outgoing_gongfei_id: gongfeis[at].id, quantity }] },
    })
  expect(deliver(num + 1)).toBe(500)
  deliver(num)
  factory(`POST ${PATH}/confirmReceipt`, { id, gongfeis: [{ id: gongfeis[0].id, qty: num - 1 }] })
  // With a bundle of 20: 20 are delivered, 19 confirmed, then 17 accepted and 2 rejected. The 3
  // still to deliver are the one not confirmed and the two rejected.
  const way = { outgoing_gongfei_id: gongfeis[0].id, receive_way: 2, receive_qty: num - 3, reject_qty: 2, scrap_qty: 0 }
  factory(`POST ${PATH}/deliverCheck`, { outgoing_order_id: id, gongfeis: [way] })
  expect(order(id).gongfeis[0]).toMatchObject({
    receive_num: num - 3,
    remaining_num: 3,
    reject_num: 2,
    finish_num: num - 3,
  })

  deliver(3)
  deliver(gongfeis[1].num, 1)
  const take = gongfeis.map((bundle: any, at: number) => ({ id: bundle.id, qty: at ? bundle.num : 3 }))
  factory(`POST ${PATH}/confirmReceipt`, { id, gongfeis: take })
  expect(order(id).outgoing_status).toBe(3)

  const settle = (amt: number) => factory(`POST ${PATH}/settle`, { settle_item_list: [{ order_id: id, amt }] })
  expect(settle(total_amt + 1)).toBe(500)
  // Two part payments that add up to the total; only the second brings the order to its end.
  settle(total_amt - 1)
  settle(1)
  expect(workshop(`GET ${PATH}/get`, { id })).toMatchObject({
    outgoing_status: 4,
    settled_amt: total_amt,
    unsettle_amt: 0,
  })
})

it('sends nothing out twice: neither a bundle nor a process of it', () => {
  const { id, gongfeis } = send(1, [1, 2])
  // A function, because the ticket has to be read again after the order is deleted.
  const ticket = () => factory('GET /garment/product/orders/selectOutgoing', { id: LAY }).gongfeis[0]
  expect(
    ticket()
      .record.map(({ outgoing }: any) => outgoing)
      .slice(0, 3),
  ).toEqual([true, true, false])
  expect(factory(`POST ${PATH}/create`, { order_id: LAY, outgoing_company_id: 2, outgoing_type: 0, gongfeis })).toBe(
    500,
  )
  // The refused second order must leave the first as it was, with its two processes.
  expect(order(id).gongfeis[0].record.filter(({ outgoing }: any) => outgoing)).toHaveLength(2)
  factory(`POST ${PATH}/del`, { ids: id })
  expect(ticket().record.some(({ outgoing }: any) => outgoing)).toBe(false)
})

it('counts the workshop’s work on the sender’s ticket, and among what was finished that day', () => {
  // The number of rows serves as the number of the last process, which relies on processes being
  // numbered from 1 without gaps.
  const last = tickets.rows.find(({ orders_id }) => orders_id === LAY)!.record.length
  const { id, gongfeis } = send(1, [last])
  factory(`POST ${PATH}/release`, { id })
  workshop(`POST ${PATH}/receive`, { id })
  const { receive_order } = workshop('GET /garment/product/orders/get-by-outgoing-order-id', { outgoingOrderId: id })
  const own = tickets.rows.find(({ orders_id }) => orders_id === receive_order.id)!
  const today = now().slice(0, 10)
  const finished = () =>
    factory('POST /garment/product/gongfei/log/finishNum', { start_time: today, end_time: today }).finish_num
  // Taken before the work is logged, so that the test checks the increase of 4 and doesn't depend
  // on what the day already holds.
  const before = finished()
  workshop('POST /garment/product/gongfei/log/create', {
    gongfei_id: own.id,
    staff_id: 0,
    processes: [{ index: last, num: 4 }],
  })
  expect(tickets.find(gongfeis[0].origin_gongfei_id)!.record.at(-1)!.finish_num).toBe(4)
  expect(finished()).toBe(before + 4)
  expect(workshop(`POST ${PATH}/cancelReceive`, { id })).toBe(500)
})
