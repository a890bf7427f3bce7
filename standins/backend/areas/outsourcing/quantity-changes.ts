/** A workshop that got more or fewer pieces than its order says asks the sender to correct it. */
import { ChangeStatus } from '../../../../src/services/outsourcing/codes'
import type { Side } from '../../../../src/services/outsourcing/outgoing-orders'
import { done, insist, type Endpoint, type Endpoints } from '../../answers'
import { found } from '../../collection'
import { now, periodOf } from '../../factory/dates'
import { orders, tickets } from '../../factory/orders/orders'
import { companyOf } from '../../factory/outsourcing/companies'
import { moveOn, outgoingBundles, outgoingOrders } from '../../factory/outsourcing/outgoing-orders'
import { quantityChanges, type QuantityChange } from '../../factory/outsourcing/records'
import { staff } from '../../factory/people/people'
import { pageOf } from '../../query'
import { orderFor, pieces, sidesOf, styleNames } from './show'

/**
 * A request stores only its bundle, so the order is reached through that. Asking for just the one
 * field lets apply use this before a request exists.
 */
function about({ outgoing_gongfei_id }: Pick<QuantityChange, 'outgoing_gongfei_id'>) {
  const bundle = found(outgoingBundles, outgoing_gongfei_id)
  return { bundle, order: found(outgoingOrders, bundle.outgoing_order_id) }
}

/**
 * Only files the request. The bundle keeps its number until audit agrees.
 */
const apply: Endpoint = ({ body: { outgoing_gongfei_id, num }, user }) => {
  const { bundle, order } = about({ outgoing_gongfei_id })
  orderFor(user, order.id, 'workshop')
  const wanted = pieces(num)
  // One open request for a bundle at a time; those refused, agreed or withdrawn don't block a new
  // one.
  const isWaiting = quantityChanges.rows.some(
    (change) => change.outgoing_gongfei_id === bundle.id && change.approval_status === ChangeStatus.Waiting,
  )
  insist(!isWaiting, ['这扎已有待审批的申请', 'A request for this bundle is waiting already'])
  // What is no longer remaining counts as delivered. For a bundle of 20 with 3 remaining that is
  // 17, so 17 passes and 16 is refused. Zero is refused even when nothing has been delivered.
  insist(wanted && wanted >= bundle.num - bundle.remaining_num, [
    '数量不能少于已交数量',
    "The quantity can't be less than what is delivered",
  ])
  // The old number is kept as before_num, because the bundle's own is overwritten on agreement.
  quantityChanges.add({
    ...{ outgoing_gongfei_id: bundle.id, before_num: bundle.num, num: wanted },
    ...{ approval_status: ChangeStatus.Waiting, remarks: '', staff_id: user.id, create_time: now() },
  })
  return done(['申请已提交', 'Request sent'])
}

/**
 * Both cancel and audit go through here, so a request is decided once. Without this a repeated
 * audit could overwrite an earlier decision.
 */
function waiting(id: unknown) {
  const change = found(quantityChanges, id)
  insist(change.approval_status === ChangeStatus.Waiting, ['申请已处理', 'This request is decided already'])
  return change
}

const cancel: Endpoint = ({ body: { id } }) => {
  waiting(id).approval_status = ChangeStatus.Withdrawn
  return done(['申请已撤回', 'Request withdrawn'])
}

/** With the sender's consent both sides' bundles change, and with them what is owed. */
const audit: Endpoint = ({ body: { id, approval_status, remarks = '' }, user }) => {
  const change = waiting(id)
  const { bundle, order } = about(change)
  orderFor(user, order.id, 'sender')
  // Decision, remark and decider are stored before the branch, so a refusal records them too. It
  // then returns without touching any quantity.
  Object.assign(change, { approval_status: Number(approval_status), remarks, approval_staff_id: user.id })
  if (change.approval_status !== ChangeStatus.Agreed) return done(['已拒绝', 'Refused'])
  // Must be worked out before bundle.num changes. It is negative when pieces are taken away: from
  // 20 to 18 with 3 remaining gives -2, which leaves 18 and 1, and the 17 delivered stay 17.
  const more = change.num - bundle.num
  bundle.num += more
  bundle.remaining_num += more
  // The sender's original ticket and the workshop's copy of it move by the same difference, and so
  // does the total of the order each belongs to. A ticket that isn't found is skipped.
  for (const ticket of [
    tickets.find(bundle.origin_gongfei_id),
    receivedTicket(bundle.origin_gongfei_id, order.received_order_id),
  ]) {
    if (!ticket) continue
    ticket.num += more
    found(orders, ticket.orders_id).orders_num += more
  }
  // Comes after the changes so that it works from the new figures: cutting 20 to 17 with 3
  // remaining leaves nothing to deliver.
  moveOn(order)
  return done(['已同意', 'Agreed'])
}

/**
 * The workshop's ticket is known by the sender's ticket it came from together with the order it
 * belongs to. Before the order is received there is no order_id, and nothing matches.
 */
function receivedTicket(origin: number, order_id?: number) {
  return tickets.rows.find(({ origin_gongfei_id, orders_id }) => origin_gongfei_id === origin && orders_id === order_id)
}

/**
 * The bundle's figures are read at the time of asking. After agreement outgoing_gongfei_num is
 * therefore the new number, while before_num still gives the old one. The approver's name stays
 * undefined until someone has decided.
 */
function show(change: QuantityChange) {
  const { bundle, order } = about(change)
  const { sent, received } = sidesOf(order)
  const style = styleNames(order.style_id)
  return {
    ...change,
    created_staff_realname: staff.find(change.staff_id)?.realname,
    approval_staff_realname: staff.find(change.approval_staff_id)?.realname,
    ...{ outgoing_no: order.outgoing_no, outgoing_style_name: style?.style_name, outgoing_style_no: style?.style_no },
    outgoing_company_name: companyOf(order.company_id)?.name,
    receiver_company_name: companyOf(order.outgoing_company_id)?.name,
    ...{ outgoing_desk_no: sent?.desk_no, outgoing_order_no: sent?.order_no, outgoing_bundle_num: bundle.bundle_num },
    ...{ receiver_desk_no: received?.desk_no, receiver_order_no: received?.order_no },
    receiver_bundle_num: receivedTicket(bundle.origin_gongfei_id, received?.id)?.bundle_num,
    ...{ outgoing_gongfei_no: bundle.gongfei_no, outgoing_gongfei_num: bundle.num },
    ...{ outgoing_finish_num: bundle.finish_num, outgoing_total_outgoing_num: bundle.num },
  }
}

/**
 * The same list serves both companies. The side settles which company on the order must be the
 * user's own, and which one the company filter is compared with.
 */
function page(side: Side): Endpoint {
  return ({ body, user }) => {
    const [from, to] = body.start_time ? [body.start_time, body.end_time] : periodOf(body.type)
    const company = side === 'outgoing' ? body.outgoingCompanyId : body.outgoing_company_id
    // A filter left out or empty lets every row through. Comparing as strings makes 1 and '1'
    // equal.
    const isEqual = (value: unknown, wanted: unknown) =>
      wanted === undefined || wanted === '' || String(value) === String(wanted)
    // Rows of other companies drop out before show runs; the remaining filters need the names and
    // numbers that show adds. Style name and number are joined by a line break, so that a keyword
    // can't match across the end of one and the start of the other.
    const rows = quantityChanges.rows
      .filter((change) => {
        const { order } = about(change)
        const [mine, other] = [Number(order.company_id), Number(order.outgoing_company_id)]
        const isMine = (side === 'outgoing' ? mine : other) === user.company_id
        return isMine && isEqual(side === 'outgoing' ? other : mine, company)
      })
      .map(show)
      .filter(
        (row) =>
          isEqual(row.approval_status, body.approval_status) &&
          isEqual(row.outgoing_desk_no, body.outgoing_desk_no) &&
          isEqual(row.receiver_desk_no, body.receiver_desk_no) &&
          isEqual(row.outgoing_gongfei_no, body.outgoing_gongfei_no) &&
          `${row.outgoing_style_name}\n${row.outgoing_style_no}`.includes(body.outgoing_style_keyword ?? '') &&
          row.create_time >= from &&
          row.create_time <= to,
      )
      .reverse()
    return pageOf(rows, { pageNo: body.pageNo, pageSize: body.pageSize })
  }
}

const PATH = '/garment/outgoing/changeNumFlow'

export const quantityChangeRequests: Endpoints = {
  [`POST ${PATH}/apply`]: apply,
  [`POST ${PATH}/cancel`]: cancel,
  [`POST ${PATH}/audit`]: audit,
  [`POST ${PATH}/page`]: page('receiver'),
  [`POST ${PATH}/outgoingPageList`]: page('outgoing'),
}
