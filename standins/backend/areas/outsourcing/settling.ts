/** What one company owes another, and what it has paid. */
import { OutgoingStatus } from '../../../../src/services/outsourcing/codes'
import type { Side } from '../../../../src/services/outsourcing/outgoing-orders'
import { done, insist, Refusal, type Endpoint, type Endpoints } from '../../answers'
import { found } from '../../collection'
import { now } from '../../factory/dates'
import { companyOf } from '../../factory/outsourcing/companies'
import {
  bundlesOf,
  moveOn,
  outgoingOrders,
  round,
  totalOf,
  unsettledOf,
  type StoredOrder,
} from '../../factory/outsourcing/outgoing-orders'
import { bundleSettlements, inspections, payments, type Payment } from '../../factory/outsourcing/records'
import { staff } from '../../factory/people/people'
import { select } from '../../query'
import { aboutBundle } from './goods'
import { countsOf, enteredLast, orderFor, ordersOf, otherSide, sidesOf, styleNames, sumsOf } from './show'

/**
 * Decides both what can be paid and what withCompany lists. A finished order passes as well; when
 * nothing is owed on it, settle turns it down by the amount.
 */
const isAccepted = ({ outgoing_status }: StoredOrder) =>
  [OutgoingStatus.Accepted, OutgoingStatus.ToSettle, OutgoingStatus.Done].includes(outgoing_status)

/** All or none, and never more than is owed. */
const settle: Endpoint = ({ body: { settle_item_list }, user }) => {
  // Every item is checked before the loop below pays the first, so a refusal on the third leaves
  // the first two unpaid too.
  const items = (settle_item_list as any[]).map(({ order_id, amt, remarks = '' }) => {
    const order = orderFor(user, order_id, 'sender')
    const amount = Number(amt)
    if (!isAccepted(order)) throw new Refusal(['外发单还不能结算', "This order can't be settled yet"])
    // Also catches text that isn't a number: Number gives NaN, and NaN > 0 is false.
    insist(amount > 0, ['请输入结算金额', 'Enter the amount to settle'])
    if (amount > unsettledOf(order))
      throw new Refusal([`未结金额只有 ${unsettledOf(order)}`, `Only ${unsettledOf(order)} is owed`])
    return { order, amount, remarks }
  })
  for (const { order, amount, remarks } of items) pay(order, amount, remarks, user.id)
  return done(['结算成功', 'Settled'])
}

/**
 * Both ways of settling end here, which keeps the order's settled sum and the payment log in step.
 * The sum is rounded because decimal fractions don't add up exactly, and moveOn comes last so that
 * it sees the new sum.
 */
function pay(order: StoredOrder, amt: number, remarks: string, staff_id: number) {
  order.settled_amt = round(order.settled_amt + amt)
  payments.add({ outgoing_order_id: order.id, amt, remarks, staff_id, create_time: now() })
  moveOn(order)
}

/** One row for each workshop or, on the other side, for each sender: how far their orders are and what they come to. */
function byCompany(side: Side): Endpoint {
  return ({ body, user }) => {
    // Times are compared as strings. The empty string sorts before any date and '~' after the
    // digits, so leaving both out sets no limit.
    const { start_time = '', end_time = '~', outgoingCompanyId, pageNo, pageSize } = body
    const groups = new Map<number, StoredOrder[]>()
    for (const order of ordersOf(user, side)) {
      // An order without an outgoing_time is placed by when it was created, so it still falls into
      // a period.
      const { outgoing_time = order.create_time } = order
      if (outgoing_time < start_time || outgoing_time > end_time || order.outgoing_status === OutgoingStatus.Cancelled)
        continue
      const id = otherSide(order, side)
      groups.set(id, [...(groups.get(id) ?? []), order])
    }
    // The groups are keyed by number, hence the conversion of the id asked for. Paging comes
    // before the counts and sums, which are then worked out only for the companies on the page.
    const rows = [...groups].filter(([id]) => !outgoingCompanyId || id === Number(outgoingCompanyId))
    return select(rows, { pageNo, pageSize }).rows.map(([id, orders]) => ({
      company_id: id,
      company_name: companyOf(id)?.name,
      total_order_count: orders.length,
      ...countsOf(orders),
      ...sumsOf(orders),
    }))
  }
}

/** The orders with one company that are accepted, with both sides' numbers. */
function withCompany(side: Side): Endpoint {
  // The other company may come under either name. With neither given the comparison is with NaN,
  // which equals nothing, and the list is empty.
  return ({ body: { received_company_id, company_id }, user }) => ({
    records: ordersOf(user, side)
      .filter(isAccepted)
      .filter((order) => otherSide(order, side) === Number(received_company_id ?? company_id))
      .map((order) => {
        // The price shown is that of the first bundle, or 0 for an order without bundles, while
        // the pieces are summed over all of them.
        const bundles = bundlesOf(order)
        return {
          ...bothSides(order),
          ...{ order_id: order.id, outgonging_no: order.outgoing_no, ...enteredLast(order) },
          bundle_count: bundles.length,
          total_pcs: bundles.reduce((sum, { num }) => sum + num, 0),
          price: bundles[0]?.price ?? 0,
          hide: order.hide,
          // Only the workshop is told what an order comes to.
          ...(side === 'receiver' && { total_amt: totalOf(order) }),
          settled_amt: order.settled_amt,
          unsettle_amt: unsettledOf(order),
          outgoing_time: order.outgoing_time,
          received_time: order.received_time,
        }
      })
      .reverse(),
  })
}

/**
 * Until the workshop has received the order there is no order on its side; null is given then, so
 * that the field is still there in the answer.
 */
function bothSides(order: StoredOrder) {
  const { sent, received } = sidesOf(order)
  const lay = (side: typeof sent) => side && { id: side.id, order_no: side.order_no, desk_no: side.desk_no }
  return {
    outgoing_style: styleNames(order.style_id),
    outgoing_product_orders: lay(sent) ?? null,
    outgoing_company: companyOf(order.company_id),
    receiver_style: styleNames(received?.style_id),
    receiver_product_orders: lay(received) ?? null,
    receiver_company: companyOf(order.outgoing_company_id),
  }
}

/**
 * The side is given as the order's own field that must hold the user's company: company_id for the
 * sender, outgoing_company_id for the workshop.
 */
function paymentLog(side: 'company_id' | 'outgoing_company_id'): Endpoint {
  return ({ body, user }) => {
    const { start_time = '', end_time = '~', outgoing_no = '', order_id, pageNo, pageSize } = body
    // Payments don't carry the companies or the order's number, so each is paired with its order
    // before filtering. The latest payment comes first.
    const rows = payments.rows
      .map((payment) => ({ payment, order: found(outgoingOrders, payment.outgoing_order_id) }))
      .filter(
        ({ payment, order }) =>
          Number(order[side]) === user.company_id &&
          (!order_id || order.id === Number(order_id)) &&
          order.outgoing_no.includes(outgoing_no) &&
          payment.create_time >= start_time &&
          payment.create_time <= end_time,
      )
      .sort((one, other) => (one.payment.create_time < other.payment.create_time ? 1 : -1))
      .map(({ payment, order }) => showPayment(payment, order))
    // A page number means nothing without a page size, so it is passed on only together with one.
    return { records: select(rows, { pageNo: pageSize && pageNo, pageSize }).rows }
  }
}

/**
 * The staff id is taken out of the row and a name put in its place, empty when no such person is
 * found.
 */
function showPayment({ staff_id, ...payment }: Payment, order: StoredOrder) {
  return {
    ...payment,
    ...bothSides(order),
    outgoing_no: order.outgoing_no,
    staff_name: staff.find(staff_id)?.realname ?? '',
  }
}

/** Pays inspected bundles one by one, with what is added and taken off. Nothing stays owed for them. */
const settleBundles: Endpoint = ({ body: { outgoing_order_id, gongfei }, user }) => {
  const order = orderFor(user, outgoing_order_id, 'sender')
  // As in settle, all bundles are checked first. One that is settled already stops the whole
  // request before any is marked.
  const rows = (gongfei as any[]).map(({ id, reward_amt, deduction_amt }) => {
    const inspection = found(inspections, id)
    insist(!inspection.settle_status, ['已经结算过了', 'Already settled'])
    const { price, bundle_num } = aboutBundle(inspection)
    // A field that is missing, empty or not a number counts as 0.
    const [reward, deduction] = [Number(reward_amt) || 0, Number(deduction_amt) || 0]
    return { inspection, price, bundle_num, reward, deduction }
  })
  insist(rows.length, ['请选择要结算的扎号', 'Choose the bundles to settle'])
  const settlement_log = rows.map(({ inspection, price, reward, deduction }) => {
    inspection.settle_status = 1
    // What is really paid for the bundle: 10 pieces at 5 with 3 added and 2 taken off make 51.
    // This figure stays in the settlement log.
    const autal_settle_amt = round(inspection.num * price + reward - deduction)
    const log = {
      settle_log_id: inspection.id,
      num: inspection.num,
      price,
      reward_amt: reward,
      deduction_amt: deduction,
    }
    return { ...log, autal_settle_amt }
  })
  // The order is credited with the plain worth of the bundles, 50 in that example, so a deduction
  // doesn't remain as a debt and a reward doesn't pay for other bundles. If only 30 is still owed,
  // because part was paid through settle, the payment is 30.
  const owed = settlement_log.reduce((sum, { num, price }) => sum + num * price, 0)
  pay(order, round(Math.min(owed, unsettledOf(order))), '', user.id)
  // The new id goes back with the answer; bundleSettlement looks a settlement up by it.
  const { id } = bundleSettlements.add({
    outgoing_order_id: order.id,
    settlement_log,
    staff_id: user.id,
    create_time: now(),
  })
  return done(['结算成功', 'Settled'], id)
}

/**
 * Here company is the sender and outgoing_company the workshop. No side is passed to orderFor,
 * whereas paying asks for the sender.
 */
const bundleSettlement: Endpoint = ({ body: { id }, user }) => {
  const settlement = found(bundleSettlements, id)
  const order = orderFor(user, settlement.outgoing_order_id)
  const { outgoing_no, outgoing_time, delivery_time, received_time } = order
  return {
    ...settlement,
    outgoing_order: { outgoing_no, outgoing_time, delivery_time, received_time },
    company: companyOf(order.company_id),
    outgoing_company: companyOf(order.outgoing_company_id),
  }
}

const PATH = '/garment/outgoing'

/**
 * Most routes come in pairs, one for each side, built by the same function; a change to byCompany,
 * withCompany or paymentLog therefore reaches both companies.
 */
export const outgoingSettling: Endpoints = {
  [`POST ${PATH}/order/settle`]: settle,
  [`GET ${PATH}/order/outgoing/company/settle/statistic`]: byCompany('outgoing'),
  [`GET ${PATH}/order/receiver/company/settle/statistic`]: byCompany('receiver'),
  [`POST ${PATH}/order/outgoing/composite/page`]: withCompany('outgoing'),
  [`POST ${PATH}/order/receiver/composite/page`]: withCompany('receiver'),
  [`POST ${PATH}/orderSettleLog/outgoing/settle-log/page`]: paymentLog('company_id'),
  [`POST ${PATH}/orderSettleLog/receiver/settle-log/page`]: paymentLog('outgoing_company_id'),
  [`POST ${PATH}/settlement/create`]: settleBundles,
  [`GET ${PATH}/settlement/get`]: bundleSettlement,
}
