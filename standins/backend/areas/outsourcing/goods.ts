/** Bundles on their way back: delivered by the workshop, taken and inspected by the sender. */
import { MovementType, OutgoingStatus, Verdict } from '../../../../src/services/outsourcing/codes'
import { Answer, done, insist, type Endpoint, type Endpoints } from '../../answers'
import { found } from '../../collection'
import { now } from '../../factory/dates'
import { companyOf } from '../../factory/outsourcing/companies'
import { moveOn, outgoingBundles, outgoingOrders, type StoredBundle } from '../../factory/outsourcing/outgoing-orders'
import { inspections, movements, type Inspection, type Movement } from '../../factory/outsourcing/records'
import { staff } from '../../factory/people/people'
import { select } from '../../query'
import { bundleFor, orderFor, pieces, showOrder, sidesOf, styleNames } from './show'

/**
 * Moves pieces from remaining_num to to_take. From there take moves them on to to_inspect, and
 * inspect settles where they end.
 */
const deliver: Endpoint = ({ body: { outgoing_order_id, deliver }, user }) => {
  const order = orderFor(user, outgoing_order_id, 'workshop')
  insist([OutgoingStatus.Accepted, OutgoingStatus.ToSettle].includes(order.outgoing_status), [
    '请先接单',
    'Accept the order first',
  ])
  // Checks all bundles before the first one is changed, so a refusal leaves the entire delivery
  // undone.
  const moves = (deliver as any[]).map(({ outgoing_gongfei_id, quantity, remark = '' }) => {
    const bundle = bundleFor(order, outgoing_gongfei_id)
    const num = pieces(quantity)
    insist(num, ['请输入交货数量', 'Enter how many pieces to deliver'])
    // Only pieces that are still with the workshop can be delivered. With 30 remaining, a delivery
    // of 20 leaves 10 and puts 20 up for receipt.
    insist(num <= bundle.remaining_num, [
      `${bundle.bundle_num} 扎只剩 ${bundle.remaining_num} 件`,
      `Bundle ${bundle.bundle_num} has ${bundle.remaining_num} left`,
    ])
    return { bundle, num, remark }
  })
  for (const { bundle, num, remark } of moves) {
    bundle.remaining_num -= num
    bundle.to_take += num
    write(MovementType.Delivery, bundle, num, remark, user.id)
  }
  return done(['交货成功', 'Delivered'])
}

/**
 * Adds one movement per bundle and call; the bundle's own counters are left to the caller.
 */
function write(operation_type: MovementType, { id }: StoredBundle, num: number, remark: string, staff_id: number) {
  movements.add({ operation_type, outgoing_gongfei_id: id, num, remark, staff_id, create_time: now() })
}

/** What was delivered but not taken goes back to the workshop. */
const take: Endpoint = ({ body: { id, gongfeis }, user }) => {
  // Receiving is for the sender's side, as delivering is for the workshop's.
  const order = orderFor(user, id, 'sender')
  const moves = (gongfeis as any[]).map(({ id, qty, remark = '' }) => {
    const bundle = bundleFor(order, id)
    const num = pieces(qty)
    // Something must be waiting, but 0 may be received of it: the whole delivery then goes back.
    insist(bundle.to_take && num <= bundle.to_take, [
      `${bundle.bundle_num} 扎待收 ${bundle.to_take} 件`,
      `${bundle.to_take} pieces of bundle ${bundle.bundle_num} to receive`,
    ])
    return { bundle, num, remark }
  })
  for (const { bundle, num, remark } of moves) {
    // Must run before to_take is cleared. Of 20 delivered pieces with 18 taken, 2 return to
    // remaining_num and 18 wait for inspection.
    bundle.remaining_num += bundle.to_take - num
    bundle.to_take = 0
    bundle.to_inspect += num
    bundle.receive_num += num
    write(MovementType.Receipt, bundle, num, remark, user.id)
  }
  // Runs once, after all bundles have their new counts.
  moveOn(order)
  return done(['收货成功', 'Received'])
}

const waiting: Endpoint = ({ body: { id, deliver_status }, user }) => {
  // The filter needs the shown bundles, since it goes by the deliver_status they carry there.
  const order = showOrder(orderFor(user, id, 'sender'))
  return { ...order, gongfeis: order.gongfeis.filter((bundle) => bundle.deliver_status === Number(deliver_status)) }
}

/** All, some, none or thrown away. What is sent back can be delivered again. */
const inspect: Endpoint = ({ body: { outgoing_order_id, gongfeis }, user }) => {
  const order = orderFor(user, outgoing_order_id, 'sender')
  const results = (gongfeis as any[]).map(({ outgoing_gongfei_id, receive_way, remark = '', ...typed }) => {
    const bundle = bundleFor(order, outgoing_gongfei_id)
    // An inspection covers all that is waiting for it; a bundle can't be inspected in part.
    const all = bundle.to_inspect
    insist(all, [`${bundle.bundle_num} 扎没有待验的货`, `Nothing of bundle ${bundle.bundle_num} to inspect`])
    // The three plain verdicts set the quantities themselves and ignore typed ones. With another
    // verdict the typed quantities count, each read by pieces.
    const [receive_qty, reject_qty, scrap_qty] =
      {
        [Verdict.AllAccepted]: [all, 0, 0],
        [Verdict.AllReturned]: [0, all, 0],
        [Verdict.AllScrapped]: [0, 0, all],
      }[Number(receive_way)] ?? [typed.receive_qty, typed.reject_qty, typed.scrap_qty].map(pieces)
    // No piece may be left without a result: for 20 waiting, 15 accepted, 3 returned and 2
    // scrapped will do, 15 and 3 alone won't.
    insist(receive_qty! + reject_qty! + scrap_qty! === all, [
      '合计要等于待验数量',
      `The quantities must come to ${all}`,
    ])
    return { bundle, remark, receive_qty: receive_qty!, reject_qty: reject_qty!, scrap_qty: scrap_qty! }
  })
  for (const { bundle, remark, receive_qty, reject_qty, scrap_qty } of results) {
    // The record takes its quantity from to_inspect, so it has to be written before that is set to
    // 0.
    inspections.add({
      ...{ outgoing_gongfei_id: bundle.id, num: bundle.to_inspect, receive_qty, reject_qty, scrap_qty, remark },
      ...{ settle_status: 0, staff_id: user.id, create_time: now() },
    })
    bundle.to_inspect = 0
    bundle.finish_num += receive_qty
    bundle.reject_num += reject_qty
    bundle.scrap_num += scrap_qty
    // Returned pieces no longer count as received and are the workshop's again. In the example of
    // 15, 3 and 2, receive_num falls by 3 and remaining_num rises by 3; scrapped pieces stay
    // received.
    bundle.receive_num -= reject_qty
    bundle.remaining_num += reject_qty
  }
  moveOn(order)
  return done(['验货成功', 'Inspected'])
}

/** A record about a bundle, with its order and both companies. */
export function aboutBundle({ outgoing_gongfei_id, staff_id }: { outgoing_gongfei_id: number; staff_id: number }) {
  // Bundle and order are needed here, while a person who is gone just becomes null. The received
  // style is the workshop's own one, or the sender's as long as the workshop has none.
  const { outgoing_order_id, bundle_num, color, dimension, price } = found(outgoingBundles, outgoing_gongfei_id)
  const order = found(outgoingOrders, outgoing_order_id)
  const person = staff.find(staff_id)
  return {
    ...{ bundle_num, color, dimension, price, outgoing_order_id },
    staff: person ? { realname: person.realname } : null,
    company: companyOf(order.company_id),
    outgoing_company: companyOf(order.outgoing_company_id),
    outgoing_order: { id: order.id, outgoing_no: order.outgoing_no, delivery_time: order.delivery_time },
    outgoing_style: styleNames(order.style_id),
    receive_style: styleNames(sidesOf(order).received?.style_id ?? order.style_id),
  }
}

/** Records between two times, newest first, of the bundles that the signed-in company has to do with. */
export function logPage<Row extends Movement | Inspection>(
  rows: Row[],
  { body, user }: Parameters<Endpoint>[0],
  matches: (row: Row) => boolean,
) {
  // Times are compared as text. Without limits, empty text sorts before every time and "~" after
  // all digits, so both comparisons hold.
  const { start_time = '', end_time = '~', outgoing_order_id, staff_id, pageNo, pageSize } = body
  const found = rows
    .filter((row) => {
      // A record whose bundle or order has been removed finds no order here and is left out by
      // isMine, so aboutBundle is called only for records that have both.
      const order = outgoingOrders.find(outgoingBundles.find(row.outgoing_gongfei_id)?.outgoing_order_id)
      const isMine = order && [order.company_id, Number(order.outgoing_company_id)].includes(user.company_id)
      const isOrder = !outgoing_order_id || order?.id === Number(outgoing_order_id)
      const isPerson = !staff_id || row.staff_id === Number(staff_id)
      return (
        isMine && isOrder && isPerson && row.create_time >= start_time && row.create_time <= end_time && matches(row)
      )
    })
    .sort((one, other) => (one.create_time < other.create_time ? 1 : -1))
  // The record's own fields are spread last and win over those of the bundle. Conditions and order
  // are settled by now, so select is given just the page.
  const { rows: data, total } = select(
    found.map((row) => ({ ...aboutBundle(row), ...row })),
    { pageNo, pageSize },
  )
  return { data, total }
}

const movementLog: Endpoint = (call) => {
  const { operation_type, filter_company_id } = call.body
  const { data, total } = logPage(movements.rows, call, (row) => {
    const { company, outgoing_company } = aboutBundle(row)
    // The filter is for the company at the other end: for deliveries the one that gave the order,
    // for receipts the workshop.
    const other = Number(operation_type) === MovementType.Delivery ? company : outgoing_company
    return (
      row.operation_type === Number(operation_type) && (!filter_company_id || other?.id === Number(filter_company_id))
    )
  })
  // The same quantity goes out under a name that depends on the kind of movement, beside num.
  const quantity = Number(operation_type) === MovementType.Delivery ? 'deliver_num' : 'receive_num'
  return new Answer({ data: data.map((row) => ({ ...row, [quantity]: row.num })), totalCount: total })
}

const inspectionLog: Endpoint = (call) => {
  const { company_id, settle_status } = call.body
  const { data, total } = logPage(inspections.rows, call, (row) => {
    const isCompany = !company_id || aboutBundle(row).outgoing_company?.id === Number(company_id)
    // Compared with undefined, because 0 is a status that inspections start with and must work as
    // a condition.
    return isCompany && (settle_status === undefined || row.settle_status === Number(settle_status))
  })
  return new Answer({ data, totalCount: total })
}

const PATH = '/garment/outgoing'

/**
 * The two logs are added to the steps that write them: deliver and take fill the movements,
 * inspect the inspections.
 */
export const outgoingGoods: Endpoints = {
  [`POST ${PATH}/delivery/create`]: deliver,
  [`GET ${PATH}/order/getDeliverById`]: waiting,
  [`POST ${PATH}/order/confirmReceipt`]: take,
  [`POST ${PATH}/order/deliverCheck`]: inspect,
  [`POST ${PATH}/operation-log/page`]: movementLog,
  [`POST ${PATH}/settleLog/settleList`]: inspectionLog,
}
