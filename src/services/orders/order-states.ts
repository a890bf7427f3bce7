/** What becomes of cutting orders: they are locked, completed, deleted, restored, and destroyed. */
import { areGone, findByIds } from '@/core/find-by-ids'
import { post } from '@/core/http'
import { t } from '@/core/translation'
import { ordersPage, type OrderStatus } from './orders'

export function changeStatus(ids: number[], status: OrderStatus) {
  return post('/garment/product/orders/changeStatus', { id: ids.join(','), status, field: 'orders_status' })
}

/** Gives nothing where the list of orders can't tell, as do the two below. */
export async function haveStatus(ids: number[], status: OrderStatus) {
  return (await findByIds(ordersPage, ids))?.every(({ orders_status }) => Number(orders_status) === status)
}

const IN_BIN = { deleted: true }

export const areDeleted = (ids: number[]) => areGone(ordersPage, ids)
export const haveLeftBin = (ids: number[]) => areGone(ordersPage, ids, IN_BIN)

/**
 * Moves orders to the recycle bin. The same request destroys what lies there already, with its tickets and reports,
 * so those that somebody else has deleted meanwhile are left alone.
 */
export async function deleteOrders(ids: number[]) {
  const live = await findByIds(ordersPage, ids)
  if (live?.length === 0) return { msg: t('app.already-deleted'), data: undefined }
  return post('/garment/product/orders/del', { ids: (live?.map(({ id }) => id) ?? ids).join(',') })
}

/** Takes orders back out of the recycle bin. */
export function recoverOrders(ids: number[]) {
  return post('/garment/product/orders/recover', { ids })
}

/** Deletes orders for good. Those that somebody has taken out of the recycle bin meanwhile are left alone. */
export async function deleteForGood(ids: number[]) {
  const binned = await findByIds(ordersPage, ids, IN_BIN)
  if (binned?.length === 0) return { msg: t('producemng.left-bin'), data: undefined }
  return post('/garment/product/orders/del', { ids: binned?.map(({ id }) => id) ?? ids })
}
