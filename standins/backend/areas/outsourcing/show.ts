/** Orders between two companies as pages see them. */
import { OutgoingStatus, Waiting } from '../../../../src/services/outsourcing/codes'
import type { IncomingOrder, OutgoingBundle, Side } from '../../../../src/services/outsourcing/outgoing-orders'
import { insist, judgement, Refusal } from '../../answers'
import { found } from '../../collection'
import { orders, progressOf, ticketsOf } from '../../factory/orders/orders'
import { companyOf } from '../../factory/outsourcing/companies'
import {
  bundlesOf,
  outgoingBundles,
  outgoingOrders,
  round,
  totalOf,
  unsettledOf,
  type StoredBundle,
  type StoredOrder,
} from '../../factory/outsourcing/outgoing-orders'
import { payments } from '../../factory/outsourcing/records'
import type { Person } from '../../factory/people/people'
import { styles } from '../../factory/styles/styles'

/**
 * Pieces still to be taken win over those to be inspected. With to_take 3 and to_inspect 5, the
 * page gets ToBeTaken and 3, and the 5 don't appear until to_take is 0; then it gets ToBeInspected
 * and 5. With both at 0, status and number are 0. The two raw counts are left out of the result.
 */
export function showBundle({ to_take, to_inspect, ...bundle }: StoredBundle): OutgoingBundle {
  const deliver_status = to_take ? Waiting.ToBeTaken : to_inspect ? Waiting.ToBeInspected : 0
  return { ...bundle, deliver_status, deliver_num: to_take || to_inspect }
}

/** The cutting orders on both sides: the sender's, and the one that the workshop has made for it. */
export function sidesOf({ order_id, received_order_id }: StoredOrder) {
  // Either order may be absent, so showOrder reads both through optional chaining and has a
  // fallback for each field.
  return { sent: orders.find(order_id), received: orders.find(received_order_id) }
}

/**
 * Joins the stored order with its companies, style, bundles and both cutting orders. Amounts and
 * progress are worked out on each call, so nothing here has to be kept in step with the tables. An
 * order without bundles shows price 0, and otherwise the price of its first bundle stands for all.
 */
export function showOrder(order: StoredOrder): IncomingOrder {
  // Taken out by name so that the spread below doesn't send this flag to pages.
  const { released: _released, ...shown } = order
  const bundles = bundlesOf(order)
  const { sent, received } = sidesOf(order)
  // Becomes receive_msg, where 0 turns into an empty string: bundles with 2, 0 and 4 to take give
  // 6.
  const waiting = bundles.reduce((sum, { to_take }) => sum + to_take, 0)
  return {
    ...shown,
    company: companyOf(order.company_id),
    outgoing_company: companyOf(order.outgoing_company_id),
    style: styleOf(order.style_id),
    product_order: sent ? { id: sent.id, desk_no: sent.desk_no, order_no: sent.order_no } : null,
    price: bundles[0]?.price ?? 0,
    total_amt: totalOf(order),
    unsettle_amt: unsettledOf(order),
    ...enteredLast(order),
    receive_msg: waiting || '',
    gongfeis: bundles.map(showBundle),
    desk_no: received?.desk_no ?? '',
    order_no: received?.order_no ?? '',
    wff_desk_no: sent?.desk_no ?? received?.wff_desk_no ?? '',
    product_orders_id: received?.id,
    step: received ? progressOf(ticketsOf(received)) : 0,
  }
}

/** The real back end may bring back what was entered for the latest payment, though that has been made. */
export function enteredLast({ id }: StoredOrder) {
  // The latest is the last matching row in the table, not the one with the greatest date. It is
  // undefined for an order without payments, which then gets the two empty fields.
  const latest = payments.rows.filter(({ outgoing_order_id }) => outgoing_order_id === id).at(-1)
  const isKept = judgement.takesEverything && latest
  return isKept
    ? { current_settle_amount: String(latest.amt), remarks: latest.remarks }
    : { current_settle_amount: '', remarks: '' }
}

/**
 * An unknown id gives null, and a style without a number gets an empty one, so callers need to
 * check for null but not for a missing style_no.
 */
export function styleOf(id: unknown) {
  const style = styles.find(id)
  return style ? { id: style.id, name: style.name, style_no: style.style_no ?? '' } : null
}

/** The style under the names that the records between companies use. */
export function styleNames(id: unknown) {
  const style = styleOf(id)
  return style ? { style_name: style.name, style_no: style.style_no } : null
}

/** An order of which the signed-in company is the sender or the workshop. */
export function orderFor({ company_id }: Person, id: unknown, side: 'sender' | 'workshop' | 'both' = 'both') {
  const order = found(outgoingOrders, id)
  const isSender = order.company_id === company_id
  // The workshop has no access until the order is released. The id goes through Number because it
  // is compared strictly with a numeric company id.
  const isWorkshop = order.released && Number(order.outgoing_company_id) === company_id
  // The side narrows who passes: 'sender' turns the workshop away, 'workshop' turns the sender
  // away, and 'both' lets either in.
  if ((isSender && side !== 'workshop') || (isWorkshop && side !== 'sender')) return order
  throw new Refusal(['没有权限操作这张外发单', 'This order belongs to another company'])
}

export function bundleFor(order: StoredOrder, id: unknown) {
  const bundle = found(outgoingBundles, id)
  // orderFor checks the order alone. Without this comparison, a bundle id from another order could
  // be used together with an order that the company does have access to.
  if (bundle.outgoing_order_id !== order.id)
    throw new Refusal(['扎号不在这张外发单里', 'This bundle is on another order'])
  return bundle
}

/** A quantity as pages send it: typed or not. */
export function pieces(value: unknown) {
  // An empty string, null or undefined counts as 0. Text such as 'abc' becomes NaN, which fails
  // the integer check below, as do 2.5 and -1.
  const number = Number(value || 0)
  insist(Number.isInteger(number) && number >= 0, ['数量要是整数', 'Quantities must be whole numbers'])
  return number
}

/** Those that a company sends, or those that it sews. */
export function ordersOf({ company_id }: Person, side: Side) {
  // The same rule as in orderFor, so that a workshop's list has no orders which that function
  // would then refuse to open. Change both together.
  return outgoingOrders.rows.filter((order) =>
    side === 'outgoing'
      ? order.company_id === company_id
      : order.released && Number(order.outgoing_company_id) === company_id,
  )
}

export function otherSide(order: StoredOrder, side: Side) {
  // Seen from the sender, the other side is the workshop; seen from the workshop, it is the
  // sender.
  return Number(side === 'outgoing' ? order.outgoing_company_id : order.company_id)
}

export function countsOf(orders: StoredOrder[]) {
  // An order with a status other than the four below is counted nowhere, so the counts needn't add
  // up to the length of the list.
  const count = (status: OutgoingStatus) => orders.filter(({ outgoing_status }) => outgoing_status === status).length
  return {
    standby_count: count(OutgoingStatus.ToAccept),
    received_count: count(OutgoingStatus.Accepted),
    settling_count: count(OutgoingStatus.ToSettle),
    completed_count: count(OutgoingStatus.Done),
  }
}

export function sumsOf(orders: StoredOrder[]) {
  // Sums of decimals drift, as 0.1 + 0.2 gives 0.30000000000000004, so rounding is applied once,
  // to the finished sum.
  const sum = (amount: (order: StoredOrder) => number) => round(orders.reduce((sum, order) => sum + amount(order), 0))
  return {
    total_amt: sum(totalOf),
    settled_amt: sum(({ settled_amt }) => settled_amt),
    un_settle_amt: sum(unsettledOf),
  }
}
