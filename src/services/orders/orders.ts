/** Cutting orders: one cutting run of a style, cut into bundles with a ticket each. */
import { get, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import type { ImageList } from '@/services/files'
import type { ProcessRow } from '@/services/styles/styles'
import type { Ticket } from './tickets'

/** An order as the lists show it. Codes may come as numbers or as digit texts. */
export interface Order {
  id: number
  desk_no: string
  order_no: string
  /** Null when the style was deleted. */
  style?: { id?: number; name: string; style_no: string; style_img: ImageList } | null
  orders_num: number
  orders_status: number | string
  outgoing_status: number | string
  /** The sending company's lay number, on orders received from outside. */
  wff_desk_no?: string
  create_time: string
  /** Completed share in percent. */
  progress: number
  /** Departments that produce the order, joined by ",". */
  dep_ids?: string
}

/** An order with its tickets and its own copy of the style's processes. */
export interface FullOrder extends Omit<Order, 'progress'> {
  style_id: number
  colors: string[]
  dimensions: string[]
  process: OrderProcess[]
  gongfeis: Ticket[]
  step?: Share
  company?: { name: string } | null
  remark?: string
}

export interface OrderProcess extends ProcessRow {
  /** Whether the process is priced by size. */
  many?: boolean
}

/** How much of something is done, in percent; the back end writes "NaN" for what has no processes. */
export type Share = number | string | null

export const ordersPage = listAt<Order>('/garment/product/orders/page')

/** Nothing when there is no such order. `progress_by_pcs` counts shares in pieces, `log` tells who did the work. */
export async function getOrder(id?: Id | null, more: { progress_by_pcs?: 1; log?: 1 } = {}) {
  return id ? readOrder('/garment/product/orders/get', { id, ...more }) : undefined
}

/** The order as both companies may follow it, where one sews it for the other. */
export async function getSharedOrder(id?: Id | null) {
  return id ? readOrder('/garment/product/orders/order-progress', { id, log: 1 }) : undefined
}

async function readOrder(address: string, query: object) {
  const { data } = await get<FullOrder | null>(address, query)
  if (!data) return undefined
  const { colors, dimensions, process, gongfeis } = data
  return {
    ...data,
    colors: colors ?? [],
    dimensions: dimensions ?? [],
    process: process ?? [],
    gongfeis: gongfeis ?? [],
  }
}

export function changeDepartments(order: { id: Id; dep_ids: string }) {
  return post('/garment/product/orders/changeDep', order)
}

/** Gives orders the processes that their style has now. The back end has a doubt unless it is `force`d. */
export function syncProcesses(ids: number[], style_id: Id, force: boolean) {
  return post('/garment/product/orders/sync', { ids, style_id, force })
}
