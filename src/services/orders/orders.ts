/** Cutting orders: one cutting run of a style, cut into bundles with a ticket each. */
import type { ImageList } from '@/services/files'
import { post } from '@/core/http'
import { listAt } from '@/core/paged-list'
import type { Id } from '@/core/ids'

export enum OrderStatus {
  InProgress = 1,
  Locked = 2,
  Cancelled = 3,
  Complete = 4,
}

/** Whether outside workshops are involved in an order's work. */
export enum OrderOrigin {
  SelfProduced = 0,
  SentOut = 1,
  ReceivedFromOutside = 2,
}

/** An order as the lists show it. Codes may come as numbers or as digit texts. */
export interface Order {
  id: number
  desk_no: string
  order_no: string
  style?: { name: string; style_no: string; style_img: ImageList }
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

export const ordersPage = listAt<Order>('/garment/product/orders/page')

export function changeStatus(ids: number[], status: OrderStatus) {
  return post('/garment/product/orders/changeStatus', { id: ids.join(','), status, field: 'orders_status' })
}

/** Moves orders to the recycle bin. */
export function deleteOrders(ids: number[]) {
  return post('/garment/product/orders/del', { ids: ids.join(',') })
}

/** Takes orders back out of the recycle bin. */
export function recoverOrders(ids: number[]) {
  return post('/garment/product/orders/recover', { ids })
}

/** Deletes orders that lie in the recycle bin for good. */
export function deleteForGood(ids: number[]) {
  return post('/garment/product/orders/del', { ids })
}

/** Gives orders the processes that their style has now. The back end has a doubt unless it is `force`d. */
export function syncProcesses(ids: number[], style_id: Id, force: boolean) {
  return post('/garment/product/orders/sync', { ids, style_id, force })
}
