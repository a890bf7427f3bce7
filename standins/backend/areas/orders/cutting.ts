/** New cutting orders and the tickets of their bundles. */
import { OrderOrigin, OrderStatus } from '../../../../src/services/orders/codes'
import type { BundleNumber, Cell, NewOrder } from '../../../../src/services/orders/cutting'
import { done, Refusal, type Endpoint, type Endpoints } from '../../answers'
import { found } from '../../collection'
import { now } from '../../factory/dates'
import { processesForOrder, processesForTicket } from '../../factory/orders/order-processes'
import { orders, tickets, type CuttingOrder } from '../../factory/orders/orders'

/** An order of more bundles than this is a mistake. */
const MOST_BUNDLES = 10_000

/**
 * Refuses before anything is stored, then adds the order first, because the tickets need its id
 * and its processes.
 */
const create: Endpoint = ({ body, user: { company_id } }) => {
  const { token, style_id, colors, dimensions, order_no, dep_ids, gongfeis }: NewOrder = body
  // A form sent twice carries the same token, so the second sending gets the first order's id and
  // adds nothing. Orders without a token never match.
  const known = orders.rows.find((order) => order.token && order.token === token)
  if (known) return done(['添加成功', 'Added'], known.id)

  // Cells left at zero drop out here. Later steps rely on cut having at least one cell, which the
  // check of count ensures.
  const cut = gongfeis.filter(({ bundle_num, num }) => bundle_num > 0 && num > 0)
  const count = cut.reduce((sum, { bundle_num }) => sum + bundle_num, 0)
  if (!count) throw new Refusal(['请填写扎数和数量', 'Enter bundles and quantities'])
  if (count > MOST_BUNDLES) throw new Refusal(['扎数太多', 'Too many bundles'])

  // desk_no is one above the highest so far, counting orders in the bin too: after 7 and 12 comes
  // 13, and the first order gets 1. orders_num counts pieces, so 2 bundles of 10 and 1 of 5 make
  // 25.
  const order = orders.add({
    company_id,
    style_id,
    colors: [...new Set(colors)],
    dimensions,
    order_no: order_no.trim(),
    dep_ids,
    token,
    desk_no: String(1 + Math.max(0, ...orders.rows.map(({ desk_no }) => Number(desk_no)))),
    orders_num: cut.reduce((sum, { bundle_num, num }) => sum + bundle_num * num, 0),
    orders_status: OrderStatus.InProgress,
    outgoing_status: OrderOrigin.SelfProduced,
    create_time: now(),
    process: processesForOrder(body.process),
  })
  makeTickets(order, cut, body.customize_data)
  return done(['添加成功', 'Added'], order.id)
}

/** One ticket per bundle: size by size, the colours in turn, with the numbers that were given by hand. */
function makeTickets({ id, process, company_id, dimensions }: CuttingOrder, cut: Cell[], numbers: BundleNumber[]) {
  // One round for each bundle of the largest cell. A colour with fewer bundles sits out the later
  // rounds.
  const rounds = Array.from({ length: Math.max(...cut.map(({ bundle_num }) => bundle_num)) }, (_, round) => round)
  // With 2 white and 1 black bundles in M the rounds give white, black, white, numbered 1, 2, 3.
  // The Set keeps a size that was sent twice from getting its tickets twice.
  const bundles = [...new Set(dimensions)].flatMap((size) => {
    const colours = cut.filter(({ dimension }) => dimension === size)
    return rounds.flatMap((round) => colours.filter(({ bundle_num }) => round < bundle_num))
  })
  // A copy, since each number given by hand is taken out once used and the request's own list
  // should stay whole.
  const waiting = [...numbers]

  bundles.forEach(({ color, dimension, num }, at) => {
    // If white M has the single number 7, its first bundle gets 7 and its next one falls back to
    // its place in the sequence. gongfei_no follows that place in either case.
    const given = waiting.findIndex((number) => number.color === color && number.dimension === dimension)
    tickets.add({
      company_id,
      ...{ color, dimension, num },
      orders_id: id,
      bundle_num: given < 0 ? at + 1 : waiting.splice(given, 1)[0]!.bundle_num,
      gongfei_no: `GF${id}-${at + 1}`,
      remark: '',
      finished: false,
      record: processesForTicket(process, dimension),
    })
  })
}

/** Only the page speaks of a taken number, hence a code without a toast. */
const checkOrderNo: Endpoint = ({ body }) => {
  // Both sides are trimmed, so blanks around a number don't make it a new one. An order in the bin
  // doesn't hold its number, and a free number is answered with nothing.
  const wanted = String(body.order_no).trim()
  const isTaken = orders.rows.some(({ order_no, deleted }) => !deleted && order_no.trim() === wanted)
  if (isTaken) throw new Refusal(['裁床编号已存在', 'This cutting number is taken'], 1001)
}

const changeDep: Endpoint = ({ body: { id, dep_ids } }) => {
  found(orders, id).dep_ids = dep_ids
  return done(['修改成功', 'Saved'])
}

export const cutting: Endpoints = {
  'POST /garment/product/orders/create': create,
  'POST /garment/product/orders/check-order-no': checkOrderNo,
  'POST /garment/product/orders/changeDep': changeDep,
}
