/** The cutting orders of a period by style, order by order, and who has worked on one of them. */
import { askTwice } from '@/core/ask-twice'
import { post, type Rows } from '@/core/http'
import type { Id } from '@/core/ids'
import { rowsAt, type BoardQuery } from '@/services/wages/boards'
import { sum, type Amount } from '@/services/wages/earnings'
import { MOST_LISTED, type ProductionTotals } from './boards'

export interface StyleStatistics {
  /** Missing for orders that were cut without a style. */
  style_id?: number
  style_name?: string
  style_no?: string
  total_bed?: number
  total_num?: number
  total_price?: Amount
  finish_money?: Amount
  no_finish_money?: Amount
}

export interface StyleOrder {
  orders_id?: number
  order_no?: string
  desk_no?: string
  style_name?: string
  style_no?: string
  num?: number
  total_price?: Amount
  finish_money?: Amount
  no_finish_money?: Amount
  total_money?: Amount
  create_time?: string
}

/** An order's own figures, as one page hands them to another. */
export interface OrderFigures extends Pick<
  StyleOrder,
  'desk_no' | 'style_no' | 'num' | 'style_name' | 'total_price' | 'order_no'
> {
  total?: Amount
}

/** What one person has done of one process. */
export interface StaffWork {
  realname?: string
  mobile?: string
  step_no?: number | string
  num?: number
  total?: Amount
  style_name?: string
  style_no?: string
  desk_no?: string
}

export async function getStyleTotals({ type, start_time, end_time, company_id }: BoardQuery) {
  const query = { type, start_time, end_time, company_id }
  return (await askTwice(() => post<ProductionTotals | null>('/data/panel/statisticsStyle', query))).data ?? {}
}

export const findStyles = rowsAt<StyleStatistics, { style_search: string }>('/data/panel/statisticsStyleList')

/** Nothing comes where the answer holds no list. */
export async function findOrdersOf(style_id: Id, query: BoardQuery) {
  const page = { ...query, style_id, pageNo: 1, pageSize: MOST_LISTED }
  return (await post<Rows<StyleOrder> | null>('/data/panel/statisticsStyleDetailList', page)).data?.rows
}

/** An order as the page of its workers shows it, from its row or from what that page was given. */
export function orderFigures(order: StyleOrder & OrderFigures): OrderFigures {
  const { desk_no, style_no, num, style_name, total_price, order_no, total_money, total = total_money } = order
  return {
    desk_no: desk_no || '',
    style_no: style_no || '',
    num: num || 0,
    style_name: style_name || '',
    total_price: total_price || '',
    order_no: order_no || '',
    total: total || '0',
  }
}

/** Nothing comes where the answer holds no list. */
export async function findStaffOf(orders_id: Id, { type, start_time, end_time, company_id }: BoardQuery) {
  const query = { type, start_time, end_time, company_id, orders_id }
  const { data } = await post<StaffWork[] | null>('/data/panel/staffStyleDetailList', query)
  return Array.isArray(data) ? data : undefined
}

/** Where nothing was handed over, what the lines tell of their order. */
export function figuresFrom(lines: StaffWork[], handed: OrderFigures): OrderFigures {
  const [first] = lines
  if (handed.style_name || !first) return handed
  const { style_name, style_no, desk_no } = first
  return {
    ...handed,
    style_name,
    style_no,
    desk_no,
    num: Math.round(sum(lines.map(({ num }) => num))),
    total: sum(lines.map(({ total }) => total)).toFixed(2),
  }
}
