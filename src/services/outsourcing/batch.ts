/** Outgoing orders that are chosen on one page and settled together on another. */
import { forgetHandOver, handOver, readHandOver } from '@/core/hand-over'
import { listProcessesOut, takenPieces, undeliveredPieces, waitingPieces, type OutgoingOrder } from './outgoing-orders'

export interface ChosenOrder extends OutgoingOrder {
  settleAmount?: string
}

/**
 * What the two pages show of an order. Storage has room for hundreds of these, but not for all their bundles: one with
 * the sums stands for them.
 */
function brief(order: ChosenOrder): ChosenOrder {
  const { id, outgoing_no, outgoing_company_id, outgoing_company, style, product_order } = order
  const { delivery_time, outgoing_time, logistics_type, hide, price } = order
  const { total_amt, settled_amt, unsettle_amt, un_settle_amt, settleAmount, remarks } = order
  const bundles = {
    receive_num: takenPieces(order),
    remaining_num: undeliveredPieces(order),
    deliver_num: waitingPieces(order),
    deliver_status: 1,
  }
  return {
    id,
    outgoing_no,
    outgoing_company_id,
    delivery_time,
    outgoing_time,
    logistics_type,
    hide,
    price,
    total_amt,
    settled_amt,
    unsettle_amt,
    un_settle_amt,
    settleAmount,
    remarks,
    outgoing_company: outgoing_company && { id: outgoing_company.id, name: outgoing_company.name },
    style: style && { id: style.id, name: style.name },
    product_order: product_order && { desk_no: product_order.desk_no, order_no: product_order.order_no },
    process: listProcessesOut(order).map(({ no }) => ({ no, outgoing: true })),
    gongfeis: order.gongfeis?.length ? [bundles] : [],
  } as ChosenOrder
}

const CHOICE = 'bath_settle_selected_orders'

export function readChoice(): ChosenOrder[] | undefined {
  const orders = readHandOver(CHOICE)
  return Array.isArray(orders) ? (orders as ChosenOrder[]) : undefined
}

export const keepChoice = (orders: ChosenOrder[]) => handOver(CHOICE, orders.map(brief))

export const forgetChoice = () => forgetHandOver(CHOICE)
