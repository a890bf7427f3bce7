/** Work on its way between two companies: what was sent, delivered, taken back, inspected and paid. */
import { OrderOrigin } from '../../../../src/services/orders/codes'
import { OutgoingStatus, OutgoingType, Transport } from '../../../../src/services/outsourcing/codes'
import type { OutgoingBundle, OutgoingOrder } from '../../../../src/services/outsourcing/outgoing-orders'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { orders, ticketsOf, type CuttingOrder, type Ticket } from '../orders/orders'
import { FACTORY, isOf, WORKSHOP } from '../people/people'
import { SENDER } from './companies'

/** An order as it is stored: companies, style and cutting orders are linked by their ids, amounts are worked out. */
export interface StoredOrder extends Omit<
  OutgoingOrder,
  | 'company'
  | 'outgoing_company'
  | 'product_order'
  | 'style'
  | 'price'
  | 'total_amt'
  | 'unsettle_amt'
  | 'un_settle_amt'
  | 'receive_msg'
  | 'gongfeis'
> {
  /** The workshop has seen it. */
  released: boolean
  received_time?: string
  /** The workshop's cutting order. */
  received_order_id?: number
}

/** A bundle as it is stored. What was delivered is counted twice: until it is taken, and until it is inspected. */
export interface StoredBundle extends Omit<
  OutgoingBundle,
  'deliver_num' | 'deliver_status' | 'selected' | 'already_outgoing_num' | 'remaining_outgoing_num'
> {
  outgoing_order_id: number
  to_take: number
  to_inspect: number
}

const { ToRelease, ToAccept, Accepted, ToSettle, Done, Cancelled } = OutgoingStatus

interface AtStart {
  /** The lay that it comes from. */
  desk: number
  status: OutgoingStatus
  process?: number[]
  /** Which share of the bundles is back, which ones wait to be inspected and to be taken, and which one is paid. */
  back?: number
  taken?: number
  waiting?: number
  paid?: number
  hide?: 0 | 1
}

/** How far the factory's orders are when it opens. */
const SENT: AtStart[] = [
  { desk: 3, status: Done, back: 1, paid: 1 },
  { desk: 10, status: Done, back: 1, paid: 1 },
  { desk: 17, status: ToSettle, back: 1, paid: 0.4 },
  { desk: 24, status: Cancelled },
  { desk: 31, status: Accepted, back: 0.5, taken: 0.1, waiting: 0.2, paid: 0.2 },
  { desk: 38, status: ToAccept, process: [9, 10], hide: 1 },
  { desk: 45, status: ToAccept },
]
const TO_SEND: AtStart[] = [
  { desk: 38, status: ToRelease, process: [2, 3] },
  { desk: 33, status: ToRelease },
]

/** Orders that the factory sews for somebody else, by its own lay, and the processes that they are sent for. */
const INCOMING: Pick<AtStart, 'desk' | 'process' | 'paid'>[] = [
  { desk: 26, paid: 0.25 },
  { desk: 35, process: [1, 2, 3, 4] },
  { desk: 44 },
]

/** Orders that it is offered. Their bundles are like those of one of its own lays. */
const OFFERED: AtStart[] = [
  { desk: 36, status: ToAccept },
  { desk: 46, status: ToAccept, process: [2, 3, 4], hide: 1 },
]
/** Tickets of a company whose cutting orders aren't here. */
const ELSEWHERE = 100_000

/** By order. */
const START: Partial<AtStart>[] = [...SENT, ...INCOMING, ...TO_SEND, ...OFFERED]

export const outgoingOrders = new Table<StoredOrder>(() => [
  ...SENT.map(sendOut),
  ...INCOMING.map(({ desk, process: sent = [], paid = 0 }, at): NewRow<StoredOrder> => {
    const order = orders.find(desk)!
    const { style_id, colors, dimensions, create_time } = order
    order.outgoing_order_id = SENT.length + at + 1
    return {
      ...{ style_id, colors, dimensions, create_time, hide: 0 },
      outgoing_type: sent.length ? OutgoingType.ByProcess : OutgoingType.ByPiece,
      process: markSent(order, sent),
      ...{ outgoing_status: Accepted, order_id: 0, received_order_id: desk, received_time: create_time },
      outgoing_no: `HL${create_time.slice(2, 10).replaceAll('-', '')}${at + 1}`,
      company_id: SENDER,
      outgoing_company_id: FACTORY.id,
      delivery_time: daysAgo(-12 + at).slice(0, 10),
      outgoing_time: create_time,
      ...{ logistics_type: Transport.Pickup, pickup_time: '', logistics: [], released: true },
      settled_amt: round(paid * piecesOf(order) * priceOf(order)),
    }
  }),
  ...TO_SEND.map((start, at) => sendOut(start, SENT.length + at)),
  ...OFFERED.map((start, at) => ({
    ...sentOrder(start, at),
    ...{ company_id: SENDER, outgoing_company_id: FACTORY.id, order_id: 0 },
    outgoing_no: `HL${daysAgo(1).slice(2, 10).replaceAll('-', '')}${at + 5}`,
    delivery_time: daysAgo(-20 - at).slice(0, 10),
  })),
])

function sendOut(start: AtStart, at: number) {
  orders.find(start.desk)!.outgoing_status = OrderOrigin.SentOut
  return sentOrder(start, at)
}

function sentOrder({ desk, status, process = [], paid = 0, hide = 0 }: AtStart, at: number): NewRow<StoredOrder> {
  const order = orders.find(desk)!
  const { style_id, colors, dimensions, create_time } = order
  return {
    ...{ style_id, colors, dimensions, create_time, hide, order_id: desk, outgoing_status: status },
    outgoing_no: `WF${create_time.slice(2, 10).replaceAll('-', '')}${String(at + 1).padStart(3, '0')}`,
    outgoing_type: process.length ? OutgoingType.ByProcess : OutgoingType.ByPiece,
    company_id: FACTORY.id,
    outgoing_company_id: at % 3 === 1 ? 4 : WORKSHOP.id,
    delivery_time: daysAgo(-9 + 2 * at).slice(0, 10),
    outgoing_time: status === ToRelease ? undefined : create_time,
    received_time: [Accepted, ToSettle, Done].includes(status) ? create_time : undefined,
    ...{ logistics_type: Transport.Pickup, pickup_time: '', logistics: [] },
    process: markSent(order, process),
    settled_amt: round(paid * piecesOf(order) * priceOf(order)),
    released: status !== Cancelled && status !== ToRelease,
  }
}

function markSent({ process }: CuttingOrder, sent: number[]) {
  return process.map((row) => ({ ...row, ...(sent.includes(row.no) && { outgoing: true }) }))
}

const piecesOf = (order: CuttingOrder) => ticketsOf(order).reduce((sum, { num }) => sum + num, 0)

/** What all processes of a piece are paid, and a bit more for whoever sews elsewhere. */
export function priceOf({ process }: Pick<CuttingOrder, 'process'>) {
  return round(process.reduce((sum, { price }) => sum + Number(price), 0) * 1.1, 2)
}

export const round = (amount: number, decimals = 8) => Number(amount.toFixed(decimals))

export const outgoingBundles = new Table<StoredBundle>(() =>
  outgoingOrders.rows.flatMap((order) => {
    const { back = 0, taken = 0, waiting = 0, process, desk } = START[order.id - 1] ?? {}
    const own = orders.find(order.order_id || order.received_order_id)
    const source = own ?? orders.find(desk)!
    return ticketsOf(source).map((ticket, at, all) => {
      const bundle = newBundle(order.id, own ? ticket : elsewhere(ticket), priceOf(source), process)
      const { num } = ticket
      if (at < all.length * back) return { ...bundle, remaining_num: 0, receive_num: num, finish_num: num }
      if (at < all.length * (back + taken)) return { ...bundle, remaining_num: 0, receive_num: num, to_inspect: num }
      return at < all.length * (back + taken + waiting) ? { ...bundle, remaining_num: 0, to_take: num } : bundle
    })
  }),
)

const elsewhere = (ticket: Ticket): Ticket => ({
  ...ticket,
  id: ELSEWHERE + ticket.id,
  gongfei_no: ticket.gongfei_no.replace('GF', 'HL'),
  company_id: SENDER,
})

/** A ticket as it leaves, whole or for some of its processes. */
export function newBundle(
  outgoing_order_id: number,
  { id, gongfei_no, bundle_num, color, dimension, num, record, company_id }: Ticket,
  price: number,
  processes: number[] = [],
): NewRow<StoredBundle> {
  return {
    ...{ outgoing_order_id, gongfei_no, bundle_num, color, dimension, num, price, company_id, remark: '' },
    origin_gongfei_id: id,
    // Who has sewn what is nobody else's business.
    record: record.map(({ no, name, open, price, multiple, finish_num }) => ({
      ...{ no, name, open, price, multiple, finish_num },
      outgoing: processes.includes(no),
    })),
    ...{ to_take: 0, to_inspect: 0, finish_num: 0, receive_num: 0, remaining_num: num, reject_num: 0, scrap_num: 0 },
  }
}

export function bundlesOf({ id }: Pick<StoredOrder, 'id'>) {
  return outgoingBundles.rows.filter(({ outgoing_order_id }) => outgoing_order_id === id)
}

export function totalOf(order: Pick<StoredOrder, 'id'>) {
  return round(bundlesOf(order).reduce((sum, { price, num }) => sum + price * num, 0))
}

export function unsettledOf(order: StoredOrder) {
  return round(totalOf(order) - order.settled_amt)
}

/** An accepted order waits for its settlement when all pieces are back, and is done when all is paid as well. */
export function moveOn(order: StoredOrder) {
  if (order.outgoing_status < Accepted || order.outgoing_status === Cancelled) return
  const isBack = bundlesOf(order).every(({ remaining_num, to_take }) => !remaining_num && !to_take)
  order.outgoing_status = !isBack ? Accepted : unsettledOf(order) > 0 ? ToSettle : Done
}

/** What of a ticket other orders have taken: all of it, or some processes. */
export function takenOf(ticket: Ticket, except?: number) {
  const live = outgoingBundles.rows.filter(({ origin_gongfei_id, outgoing_order_id }) => {
    const order = outgoingOrders.find(outgoing_order_id)
    const isOther = origin_gongfei_id === ticket.id && outgoing_order_id !== except
    return isOther && order && order.outgoing_status !== Cancelled && isOf(order, ticket.company_id ?? FACTORY.id)
  })
  const isWhole = live.some(({ record }) => !record.some(({ outgoing }) => outgoing))
  const processes = ticket.record.filter(
    ({ no }) => isWhole || live.some(({ record }) => record.some((row) => row.no === no && row.outgoing)),
  )
  const isAllOut = isWhole || (!!ticket.record.length && processes.length === ticket.record.length)
  return { processes: processes.map(({ no }) => no), remaining: isAllOut ? 0 : ticket.num }
}

/** A bundle of a cutting order with what can still be sent of it. */
export function offer(ticket: Ticket, except?: number) {
  const { processes, remaining } = takenOf(ticket, except)
  return {
    ...ticket,
    already_outgoing_num: ticket.num - remaining,
    remaining_outgoing_num: remaining,
    record: ticket.record.map((row) => ({ ...row, outgoing: processes.includes(row.no) })),
  }
}
