/** The life of an order between two companies, from choosing its bundles to its end. */
import { OrderOrigin, OrderStatus } from '../../../../src/services/orders/codes'
import { OutgoingStatus, OutgoingType } from '../../../../src/services/outsourcing/codes'
import type { OutgoingOrderDraft, Side } from '../../../../src/services/outsourcing/outgoing-orders'
import { done, insist, judgement, Refusal, type Endpoint, type Endpoints, type Text } from '../../answers'
import { found } from '../../collection'
import { now } from '../../factory/dates'
import { processesForTicket } from '../../factory/orders/order-processes'
import { orders, progressOf, tickets, ticketsOf } from '../../factory/orders/orders'
import { companies, workshopsOf } from '../../factory/outsourcing/companies'
import {
  bundlesOf,
  moveOn,
  newBundle,
  offer,
  outgoingBundles,
  outgoingOrders,
  priceOf,
  type StoredOrder,
} from '../../factory/outsourcing/outgoing-orders'
import { isOf } from '../../factory/people/people'
import { styles } from '../../factory/styles/styles'
import { pageOf } from '../../query'
import { countsOf, orderFor, ordersOf, otherSide, showBundle, showOrder, sumsOf } from './show'

const PATH = '/garment/outgoing/order'
/**
 * The code below compares statuses by size as well as by equality: what lies under Accepted can
 * still be changed or cancelled, and Cancelled must not lie under it.
 */
const { ToRelease, ToAccept, Accepted, Cancelled } = OutgoingStatus

/** A scanned text, and the ticket number that it may begin with. */
const codesIn = (text: unknown) => [String(text ?? ''), String(text ?? '').split('~')[0]!]

/** An order's bundles with what can still go out, found by its id or by the ticket of one of them. */
const selectOutgoing: Endpoint = ({ body: { id, gongfei_no }, user }) => {
  // The full text is tried before the part in front of the "~", and the first ticket that is found
  // counts.
  const scanned = codesIn(gongfei_no)
    .map((code) => tickets.rows.find((ticket) => ticket.gongfei_no === code))
    .find(Boolean)
  // An id goes before a scanned ticket. Another company's order gets the same refusal as an
  // unknown one.
  const order = orders.find(id || scanned?.orders_id)
  if (!order || !isOf(order, user.company_id)) throw new Refusal(['没有找到裁床单', 'No cutting order found'])
  // One price, worked out from the order, is suggested for all its bundles.
  const price = priceOf(order)
  return {
    ...order,
    style: styles.find(order.style_id) ?? null,
    gongfeis: ticketsOf(order).map((ticket) => ({ ...offer(ticket), price })),
  }
}

/** What goes out anew of the bundles that were chosen. Nothing goes out twice. */
function checkBundles({ outgoing_type, gongfeis }: OutgoingOrderDraft, own?: number) {
  // Only checks and collects; create and edit write the bundles afterwards.
  insist(gongfeis?.length, ['请选择要外发的扎号', 'Choose the bundles to send out'])
  return gongfeis.map(({ origin_gongfei_id, num, price, record }) => {
    const ticket = found(tickets, origin_gongfei_id)
    // While an order is edited its present bundles are still stored, so edit hands over the
    // order's id as "own".
    const { remaining_outgoing_num, record: offered } = offer(ticket, own)
    const isByProcess = Number(outgoing_type) === OutgoingType.ByProcess
    const free = offered.filter(({ outgoing }) => !outgoing).map(({ no }) => no)
    // Of the processes marked in the request, those count that are still free.
    const processes = (record ?? []).filter(({ no, outgoing }) => outgoing && free.includes(no)).map(({ no }) => no)
    // By process, one free process is enough. Whole pieces need all of them free: if two of five
    // processes are out, the other three can go by process, but the bundle can't go whole.
    const isFree = isByProcess ? processes.length > 0 : free.length === offered.length
    insist(isFree && Number(num) <= remaining_outgoing_num, [
      `${ticket.bundle_num} 扎已经外发`,
      `Bundle ${ticket.bundle_num} is out already`,
    ])
    // An unreadable price becomes 0. An order for whole pieces gets an empty list of processes,
    // whatever was marked.
    return { ticket, price: Number(price) || 0, processes: isByProcess ? processes : [] }
  })
}

function fieldsOf(draft: OutgoingOrderDraft) {
  const { outgoing_type, outgoing_company_id, delivery_time, logistics_type, pickup_time, logistics, hide } = draft
  // The numbers of all processes that are marked on at least one bundle.
  const chosen = new Set(
    draft.gongfeis.flatMap(({ record }) => (record ?? []).filter((row) => row.outgoing)).map(({ no }) => no),
  )
  // The fields are named one by one, so that others in the draft, such as its id or status, don't
  // reach the stored order.
  const fields = { outgoing_company_id, delivery_time, logistics_type, pickup_time, logistics, hide }
  // The real back end may keep the marks as they were sent.
  if (judgement.takesEverything) return { ...fields, process: draft.process ?? [] }
  // The sent marks are removed and set anew from the bundles, so a process is marked only if one
  // of them sends it. accept relies on this: it gives the workshop just the marked processes.
  const process = (draft.process ?? []).map(({ outgoing: _outgoing, checked: _checked, ...row }) => row)
  return {
    ...fields,
    process: process.map((row) =>
      Number(outgoing_type) === OutgoingType.ByProcess && chosen.has(row.no) ? { ...row, outgoing: true } : row,
    ),
  }
}

const create: Endpoint = ({ body: draft, user }) => {
  const body: OutgoingOrderDraft = draft
  const source = found(orders, body.order_id)
  // The workshop must be one that the signed-in company works with.
  insist(
    workshopsOf(user.company_id).some(({ id }) => id === Number(body.outgoing_company_id)),
    ['请选择承接方', 'Choose a workshop'],
  )
  // Comes before the order is added, so that a refused bundle doesn't leave an order without
  // bundles behind.
  const chosen = checkBundles(body)
  // Without a typed number the order gets one: "WF", two digits each for year, month and day, and
  // the row count plus one.
  const order = outgoingOrders.add({
    ...fieldsOf(body),
    ...{ outgoing_type: body.outgoing_type, order_id: source.id, style_id: source.style_id },
    ...{ colors: source.colors, dimensions: source.dimensions },
    outgoing_no: body.outgoing_no || `WF${now().slice(2, 10).replaceAll('-', '')}${outgoingOrders.rows.length + 1}`,
    outgoing_status: ToRelease,
    company_id: user.company_id,
    create_time: now(),
    settled_amt: 0,
    released: false,
  })
  // The bundles need the id of the new order, so they follow it.
  for (const { ticket, price, processes } of chosen) outgoingBundles.add(newBundle(order.id, ticket, price, processes))
  source.outgoing_status = OrderOrigin.SentOut
  return done(['外发单已创建', 'Order created'], order.id)
}

/** Until the workshop has accepted it everything can change, after that only the price. */
const edit: Endpoint = ({ body: draft, user }) => {
  const body: OutgoingOrderDraft = draft
  const order = orderFor(user, body.id, 'sender')
  const bundles = bundlesOf(order)
  // Has to come first: a cancelled order isn't under Accepted and would otherwise reach the part
  // where prices can change.
  if (order.outgoing_status === Cancelled) throw new Refusal(['外发单已取消', 'This order is cancelled'])
  if (order.outgoing_status < Accepted) {
    // The new bundles are checked while the old ones are still there, so a refusal leaves the
    // order as it was.
    const chosen = checkBundles(body, order.id)
    Object.assign(order, fieldsOf(body))
    // All bundles are replaced, also those that stay the same.
    outgoingBundles.remove(bundles.map(({ id }) => id))
    for (const { ticket, price, processes } of chosen)
      outgoingBundles.add(newBundle(order.id, ticket, price, processes))
    return done(['修改成功', 'Saved'])
  }
  // Equal in number, and each with a known id and its old quantity. A bundle that was added, left
  // out or resized makes this false.
  const isSame =
    body.gongfeis.length === bundles.length &&
    body.gongfeis.every(({ id, num }) => bundles.some((bundle) => bundle.id === id && bundle.num === Number(num)))
  insist(isSame && Number(body.outgoing_company_id) === Number(order.outgoing_company_id), [
    '承接方已接单，只能修改单价',
    'The workshop has accepted: only the price can change',
  ])
  // Whether something is hidden can change as well as the price.
  order.hide = body.hide
  // Each id is known to exist here, because isSame has matched them all.
  for (const { id, price } of body.gongfeis) bundles.find((bundle) => bundle.id === id)!.price = Number(price) || 0
  moveOn(order)
  return done(['修改成功', 'Saved'])
}

const get: Endpoint = ({ body: { id, edit }, user }) => {
  // No side is named, as both companies open an order this way.
  const order = orderFor(user, id)
  const shown = showOrder(order)
  if (!edit) return shown
  const bundles = bundlesOf(order)
  // For editing, all tickets of the cutting order are listed, also those that aren't in this
  // order, so that they can be chosen. They are told apart by "selected".
  const gongfeis = ticketsOf(found(orders, order.order_id)).map((ticket) => {
    const own = bundles.find(({ origin_gongfei_id }) => origin_gongfei_id === ticket.id)
    const offered = offer(ticket, order.id)
    // A ticket that isn't chosen yet suggests the price of the order's first bundle, or 0 if there
    // is none.
    return own
      ? { ...showBundle(own), ...pickOffer(offered), selected: 1 }
      : { ...offered, origin_gongfei_id: ticket.id, price: bundles[0]?.price ?? 0, selected: 0 }
  })
  return { ...shown, gongfeis }
}

/**
 * Only what is still on offer is laid over a chosen bundle. The whole offer would also replace
 * fields that the bundle has itself, such as its price or quantity where both carry them.
 */
function pickOffer({ already_outgoing_num, remaining_outgoing_num, record }: ReturnType<typeof offer>) {
  return { already_outgoing_num, remaining_outgoing_num, record }
}

/** Which status each step leaves and which it leads to. */
const STEPS: Record<
  string,
  {
    /**
     * The one status in which the step is possible.
     */
    from: OutgoingStatus
    to: OutgoingStatus
    /**
     * The company that may take the step; orderFor is asked for the order from this side.
     */
    side: 'sender' | 'workshop'
    msg: Text
    /**
     * Runs before the status changes. If it throws, the order stays in the status it had.
     */
    run?: (order: StoredOrder) => void
  }
> = {
  release: {
    ...{ from: ToRelease, to: ToAccept, side: 'sender', msg: ['已外发', 'Sent to the workshop'] },
    // Calling an order back changes the status only, so "released" stays set from the first time
    // on.
    run: (order) => Object.assign(order, { released: true, outgoing_time: now() }),
  },
  cancelRelease: { from: ToAccept, to: ToRelease, side: 'sender', msg: ['已撤回', 'Called back'] },
  receive: { from: ToAccept, to: Accepted, side: 'workshop', msg: ['接单成功', 'Order accepted'], run: accept },
  cancelReceive: {
    ...{ from: Accepted, to: ToAccept, side: 'workshop', msg: ['已取消接单', 'Acceptance cancelled'] },
    run: giveBack,
  },
}

/**
 * Builds the endpoint for one entry of STEPS.
 */
function step(name: string): Endpoint {
  const { from, to, side, msg, run } = STEPS[name]!
  return ({ body, user }) => {
    const order = orderFor(user, body.id, side)
    // A step that is sent twice is refused the second time, since the first has already moved the
    // order on. That keeps accept from making a second cutting order.
    if (order.outgoing_status !== from)
      throw new Refusal(['外发单状态已改变，请刷新', 'This order has changed. Load it again'])
    // Must stay ahead of the new status: giveBack refuses once work has begun, and the order then
    // remains accepted.
    run?.(order)
    order.outgoing_status = to
    return done(msg)
  }
}

/**
 * The workshop gets a style, a cutting order and tickets of its own for the work. What it pays for the processes that
 * were sent is its own affair; where whole pieces were sent, so is how it sews them.
 */
function accept(order: StoredOrder) {
  const company_id = Number(order.outgoing_company_id)
  // Only the marked processes go along, with their prices emptied. An order for whole pieces has
  // none marked, so the workshop starts with an empty list.
  const process = order.process
    .filter(({ outgoing }) => outgoing)
    .map((row) => ({ ...row, price: 0, size_price: [], outgoing: undefined }))
  const source = styles.find(order.style_id)
  // A style that the workshop got for an earlier order of the same source style is used again;
  // otherwise a copy is made that remembers where it came from.
  const style =
    styles.rows.find((style) => isOf(style, company_id) && style.origin_style_id === order.style_id) ??
    styles.add({
      ...source!,
      ...{ company_id, origin_style_id: order.style_id, create_time: now() },
      processs: { ...source!.processs!, process, work: process.length },
    })
  // The new cutting order gets the number after the workshop's highest: after 4 and 9 comes 10,
  // and the first one gets 1.
  const lays = orders.rows.filter((row) => isOf(row, company_id)).map(({ desk_no }) => Number(desk_no))
  // outgoing_order_id points back to the order between the companies, and received_order_id, set
  // at the end, points here.
  const own = orders.add({
    ...{ company_id, style_id: style.id, process, outgoing_order_id: order.id },
    ...{ colors: order.colors, dimensions: order.dimensions, dep_ids: '', create_time: now() },
    ...{ orders_status: OrderStatus.InProgress, outgoing_status: OrderOrigin.ReceivedFromOutside },
    desk_no: String(1 + Math.max(0, ...lays)),
    order_no: order.outgoing_no,
    wff_desk_no: orders.find(order.order_id)?.desk_no ?? '',
    orders_num: bundlesOf(order).reduce((sum, { num }) => sum + num, 0),
  })
  // Each ticket keeps the id of the sender's ticket in origin_gongfei_id. Reports on it use that
  // link to move the sender's count, too.
  for (const { origin_gongfei_id, bundle_num, color, dimension, num } of bundlesOf(order)) {
    tickets.add({
      ...{ company_id, origin_gongfei_id, bundle_num, color, dimension, num, remark: '', finished: false },
      orders_id: own.id,
      gongfei_no: `GF${own.id}-${bundle_num}`,
      record: processesForTicket(process, dimension),
    })
  }
  Object.assign(order, { received_order_id: own.id, received_time: now() })
}

/**
 * Undoes accept except for the style, which stays and is found again when the order is accepted
 * once more.
 */
function giveBack(order: StoredOrder) {
  const own = found(orders, order.received_order_id)
  // Comes before anything is removed. A single reported piece means that the order can't be given
  // back.
  insist(progressOf(ticketsOf(own)) <= 0, ['已经开始生产，不能取消接单', 'Work on it has begun'])
  tickets.remove(ticketsOf(own).map(({ id }) => id))
  orders.remove([own.id])
  // Without this the order would go on pointing to a cutting order that no longer exists.
  Object.assign(order, { received_order_id: undefined, received_time: undefined })
}

/** Cancels what isn't accepted yet, and removes what is cancelled. */
const del: Endpoint = ({ body, user }) => {
  // The request calls it "ids", but it is used as the id of one order.
  const order = orderFor(user, body.ids, 'sender')
  // It takes two calls to get rid of an order: the first cancels it and keeps it in the lists, the
  // second removes it.
  if (order.outgoing_status < Accepted) {
    order.outgoing_status = Cancelled
    return done(['已取消外发', 'Order cancelled'])
  }
  insist(order.outgoing_status === Cancelled, ['承接方已接单，不能取消', 'The workshop has accepted this order'])
  // The bundles go along with the order, as they belong to it alone.
  outgoingBundles.remove(bundlesOf(order).map(({ id }) => id))
  outgoingOrders.remove([order.id])
  return done(['删除成功', 'Deleted'])
}

/** Lists of orders take flat conditions, each under a name of its own. */
function page(side: Side): Endpoint {
  return ({ body, user }) => {
    const { pageNo, pageSize, deskNo, styleId, styleName, outgoingNo, gongfeiNo } = body
    // With an empty search both codes are empty, and the condition on tickets is skipped.
    const codes = codesIn(gongfeiNo)
    // Only the day counts, the first ten characters, and both limits are included. An order that
    // has no such day yet falls out as soon as a start is given.
    const isIn = (day = '', from?: string, to?: string) =>
      (!from || day.slice(0, 10) >= from) && (!to || day.slice(0, 10) <= to)
    // Undefined and empty text set no condition, but 0 does. Both sides are compared as text, so 3
    // matches "3".
    const isEqual = (value: unknown, wanted: unknown) =>
      wanted === undefined || wanted === '' || String(value) === String(wanted)
    const contains = (value = '', wanted = '') => value.toLowerCase().includes(String(wanted).trim().toLowerCase())
    // The orders are filtered as they are shown, because style, bundles and the cutting order's
    // number are put in by showOrder. Paging comes last, so that the total covers all that
    // matched.
    const rows = ordersOf(user, side)
      .map(showOrder)
      .filter(
        (order) =>
          isEqual(order.outgoing_company_id, body.outgoingCompanyId) &&
          isEqual(order.company_id, body.companyId) &&
          isEqual(order.logistics_type, body.logisticsType) &&
          isEqual(order.outgoing_status, body.outgoingStatus) &&
          isEqual(order.product_order?.desk_no ?? order.desk_no, deskNo) &&
          isEqual(order.style?.id, styleId) &&
          contains(order.style?.name, styleName) &&
          contains(order.outgoing_no, outgoingNo) &&
          (!codes[0] || order.gongfeis.some(({ gongfei_no }) => codes.includes(gongfei_no))) &&
          isIn(order.outgoing_time, body.outgoingTimeStart, body.outgoingTimeEnd) &&
          isIn(order.delivery_time, body.deliveryTimeStart, body.deliveryTimeEnd),
      )
      .reverse()
    return pageOf(rows, { pageNo, pageSize })
  }
}

/** What all orders of a side come to. */
function sums(side: Side): Endpoint {
  return ({ user }) => {
    // Cancelled orders count neither towards the amounts nor towards the companies and pieces.
    const live = ordersOf(user, side).filter(({ outgoing_status }) => outgoing_status !== Cancelled)
    const bundles = live.flatMap(bundlesOf)
    // A company with several orders is counted once. The pieces are those sent out, finished or
    // not.
    return {
      ...sumsOf(live),
      company_count: new Set(live.map((order) => otherSide(order, side))).size,
      total_outgoing_count: bundles.reduce((sum, { num }) => sum + num, 0),
    }
  }
}

function counts(side: Side): Endpoint {
  return ({ user }) => {
    // Takes four of the counts and gives them the shorter names that this route answers with.
    const { standby_count, received_count, settling_count, completed_count } = countsOf(ordersOf(user, side))
    return { standby: standby_count, received: received_count, settling: settling_count, completed: completed_count }
  }
}

/** The cutting order that the workshop has made for an order, beside it. */
const ownOrder: Endpoint = ({ body: { outgoingOrderId }, user }) => {
  const order = orderFor(user, outgoingOrderId, 'workshop')
  // The link is there only between accepting the order and giving it back.
  const own = found(orders, order.received_order_id)
  return { receive_order: { ...own, style: styles.find(own.style_id) ?? null }, outgoing_order: showOrder(order) }
}

const senders: Endpoint = ({ user }) => {
  // The set names each sender once, however many orders it has sent, and the answer keeps the
  // order of the companies table.
  const ids = new Set(ordersOf(user, 'receiver').map(({ company_id }) => company_id))
  return companies.rows.filter(({ id }) => ids.has(id)).map(({ id, name }) => ({ id, name }))
}

/**
 * Each code comes from the position, "C1" for the first, so a new courier belongs at the end: in
 * between, it would shift the codes after it.
 */
const COURIERS = ['顺丰速运', '中通快递', '圆通速递', '德邦快递', '跨越速运']

/**
 * Each key of STEPS becomes a route of its own, so renaming a step changes its address. The lists
 * and counts are made once for each side from the same functions.
 */
export const outgoingOrderLife: Endpoints = {
  'GET /garment/product/orders/selectOutgoing': selectOutgoing,
  'GET /garment/product/orders/get-by-outgoing-order-id': ownOrder,
  [`GET ${PATH}/get`]: get,
  [`POST ${PATH}/create`]: create,
  [`POST ${PATH}/edit`]: edit,
  [`POST ${PATH}/del`]: del,
  ...Object.fromEntries(Object.keys(STEPS).map((name) => [`POST ${PATH}/${name}`, step(name)])),
  [`POST ${PATH}/page`]: page('outgoing'),
  [`POST ${PATH}/receivePage`]: page('receiver'),
  [`GET ${PATH}/outgoing/statistic`]: counts('outgoing'),
  [`GET ${PATH}/receiver/statistic`]: counts('receiver'),
  [`POST ${PATH}/outgoing/settle/statistic`]: sums('outgoing'),
  [`POST ${PATH}/receiver/settle/statistic`]: sums('receiver'),
  [`POST ${PATH}/outgoing/company/list`]: ({ user }) =>
    workshopsOf(user.company_id).map(({ id, name }) => ({ id, name })),
  [`POST ${PATH}/receiver/company/list`]: senders,
  [`GET ${PATH}/getLogisticsCompanyList`]: () => COURIERS.map((label, at) => ({ label, value: `C${at + 1}` })),
}
