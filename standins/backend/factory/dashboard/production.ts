/** The cutting orders of a period: those that were cut in it, and those on which somebody has worked in it. */
import { sameId } from '../../../../src/core/ids'
import type { ProductionTotals } from '../../../../src/services/dashboard/boards'
import { OrderStatus } from '../../../../src/services/orders/codes'
import type { Call } from '../../answers'
import { groupBy } from '../../query'
import { finishedBetween } from '../orders/finished'
import { finishedPieces, orders, ticketsOf, type CuttingOrder } from '../orders/orders'
import { amount, type Report } from '../orders/reports'
import { isOf } from '../people/people'
import { linksOf, pieceWork, visibleStaff } from '../wages/earnings'
import { sumOf } from '../wages/settlements'

export interface OrderWork {
  order: CuttingOrder
  /** What was reported on it in the period. */
  reports: Report[]
}

/** The latest first, of one style where it is named. */
export function ordersOf({ body, user }: Call): OrderWork[] {
  const { start_time, end_time, style_id } = body
  const work = groupBy(pieceWork(visibleStaff(user), body), (report) => linksOf(report).order?.id)
  const isCut = ({ create_time, deleted, orders_status }: CuttingOrder) =>
    create_time >= start_time && create_time <= end_time && !deleted && orders_status !== OrderStatus.Cancelled
  return orders.rows
    .filter((order) => work.has(order.id) || (isOf(order, user.company_id) && isCut(order)))
    .filter((order) => !style_id || sameId(order.style_id, style_id))
    .map((order) => ({ order, reports: work.get(order.id) ?? [] }))
    .reverse()
}

/** What was earned on an order in the period, what is still to do on it today, and what all of it comes to. */
export function moneyOf({ order, reports }: OrderWork) {
  const tickets = ticketsOf(order).map((ticket) => ({ ...ticket, left: ticket.finished ? 0 : ticket.num }))
  return {
    total_price: sumOf(order.process, ({ price }) => Number(price)),
    finish_money: sumOf(reports, ({ total }) => total),
    no_finish_money: sumOf(tickets, ({ left, record }) =>
      sumOf(record, ({ price, finish_num }) => amount(Math.max(left - finish_num, 0), Number(price))),
    ),
    total_money: sumOf(tickets, ({ num, record }) => sumOf(record, ({ price }) => amount(num, Number(price)))),
  }
}

/** The pieces that were finished in the period, and those that are still to do today. */
export function productionTotals(call: Call): ProductionTotals {
  const { style_id } = call.body
  const work = ordersOf(call)
  const tickets = work.flatMap(({ order }) => ticketsOf(order))
  const finished = finishedBetween(call).filter(
    ({ ticket }) => !style_id || sameId(orders.find(ticket.orders_id)?.style_id, style_id),
  )
  return {
    total_bed_num: work.length,
    total_piece_num: sumOf(tickets, ({ num }) => num),
    finish_piece_num: sumOf(finished, ({ report }) => report.num),
    no_finish_piece_num: sumOf(tickets, (ticket) => ticket.num - finishedPieces(ticket)),
  }
}
