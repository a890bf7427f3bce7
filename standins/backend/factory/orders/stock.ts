/** What has gone into the store of finished garments, and what has left it. */
import { OrderStatus } from '../../../../src/services/orders/codes'
import type { Direction } from '../../../../src/services/orders/stock'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { orders, ticketsOf } from './orders'

interface Movement {
  id: number
  direction: Direction
  style_id: number
  color: string
  dimension: string
  num: number
  staff_id: number
  create_time: string
}

const STOREKEEPER = 3

/** The last orders that were completed lie in the store. Of every other one, half has been sent to the customer. */
export const movements = new Table<Movement>(() =>
  orders.rows
    .filter(({ orders_status, style_id }) => orders_status === OrderStatus.Complete && style_id)
    .slice(-12)
    .flatMap((order, at) => {
      const days = 12 - at
      const move = (direction: Direction, days: number) =>
        order.colors.flatMap((color) =>
          order.dimensions.map((dimension, size): NewRow<Movement> => {
            const bundles = ticketsOf(order).filter(
              (ticket) => ticket.color === color && ticket.dimension === dimension,
            )
            const pieces = bundles.reduce((sum, { num }) => sum + num, 0)
            return {
              ...{ direction, style_id: order.style_id, color, dimension },
              num: direction === 'in' ? pieces : Math.ceil(pieces / 2),
              staff_id: STOREKEEPER,
              create_time: daysAgo(days + size / 50),
            }
          }),
        )
      return at % 2 ? move('in', days) : [...move('in', days), ...move('out', days / 2)]
    })
    .sort((one, other) => (one.create_time < other.create_time ? -1 : 1)),
)

/** The pieces that are there: of a style, or of one of its colours in one size. */
export function inStock(style_id: number, only?: { color: string; dimension: string }) {
  return movements.rows
    .filter((movement) => movement.style_id === style_id)
    .filter(({ color, dimension }) => !only || (color === only.color && dimension === only.dimension))
    .reduce((sum, { direction, num }) => sum + (direction === 'in' ? num : -num), 0)
}
