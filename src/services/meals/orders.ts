/** Who has ordered which meal for which day. */
import type { Work } from '@/core/action'
import { addition } from '@/core/addition'
import { wholeDays } from '@/core/dates'
import { post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import { zero } from '@/core/values'
import { cancelOrder, saying } from './meals'

export interface MealOrder {
  id: number
  meal_date: string
  staff: { realname?: string } | null
  staff_id: number
  meal_id: number
  name: string
  /** Nothing for a meal without one. */
  price: number | null
  /** 1, or the order no longer holds. */
  status: unknown
  /** Somebody has ordered for the staff member. */
  create_by?: Id | null
  create_time: string
}

export const mealOrdersPage = listAt<MealOrder>('/garment/meal/staff/page')

export const isValid = ({ status }: { status: unknown }) => Number(status) === 1

/** Orders that hold, as the rows of a table. */
export const rowsOf = (orders: MealOrder[]) =>
  orders.filter(isValid).map((order) => ({
    ...order,
    date: order.meal_date.slice(0, 10),
    realname: order.staff?.realname ?? '--',
    fee: `￥${order.price ?? 0}`,
  }))

/** As an amount to show. */
export const sumOf = (prices: { price: unknown }[]) =>
  zero(prices.reduce((sum, { price }) => sum + (Number(price) || 0), 0))

export interface ProxyOrder {
  staff_id: Id
  meal_id: Id
  /** YYYY-MM-DD */
  date: string
}

/** The valid orders of one person for one day. */
async function ordersOf(staff_id: Id, date: string): Promise<MealOrder[]> {
  const query = {
    pageNo: 1,
    pageSize: 999,
    filter: { staff_id, status: 1, meal_date: wholeDays(date) },
    op: { meal_date: 'DATE_RANGE' },
  }
  const { rows } = await findRows(mealOrdersPage, query, true)
  return rows.filter(isValid)
}

/** Orders a meal for somebody else. Whoever has chosen another one after a lost answer is told if the first was ordered. */
export const proxyOrdering = (order: ProxyOrder) =>
  addition({
    about: 'meal for somebody else',
    works: [`order meal ${order.meal_id} for ${order.staff_id} on ${order.date}`],
    wish: order,
    send: () => saying(post('/garment/meal/staff/create-by-manager', order)),
    latest: () => ordersOf(order.staff_id, order.date),
    isSent: ({ meal_id }) => sameId(meal_id, order.meal_id),
  })

export const orderCancellation = ({ id, staff_id, meal_date }: MealOrder): Work => ({
  send: () => cancelOrder(id),
  arrived: async () => !(await ordersOf(staff_id, meal_date.slice(0, 10))).some((order) => sameId(order.id, id)),
  about: id,
})
