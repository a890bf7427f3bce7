/** What becomes of cutting orders: they are locked, completed, deleted, restored, and destroyed. */
import { everyRow } from '@/core/every-row'
import { findByIds } from '@/core/find-by-ids'
import { post } from '@/core/http'
import { among } from '@/core/selection'
import { t } from '@/core/translation'
import { ordersPage, type OrderStatus } from './orders'

export function changeStatus(ids: number[], status: OrderStatus) {
  return post('/garment/product/orders/changeStatus', { id: ids.join(','), status, field: 'orders_status' })
}

/** Gives nothing where the list of orders can't tell. */
export async function haveStatus(ids: number[], status: OrderStatus) {
  return (await findByIds(ordersPage, ids))?.every(({ orders_status }) => Number(orders_status) === status)
}

const IN_BIN = { deleted: true }

/** Those of the orders that lie in the recycle bin, or those that don't. */
async function only(state: 'binned' | 'live', ids: number[]) {
  const found = await findByIds(ordersPage, ids, state === 'binned' ? IN_BIN : {})
  if (found) return found.map(({ id }) => id)
  // The list can't look them up. All that lies in the bin can be read.
  const isBinned = among(await everyRow(ordersPage, IN_BIN))
  return ids.filter((id) => isBinned({ id }) === (state === 'binned'))
}

export const areDeleted = async (ids: number[]) => !(await only('live', ids)).length
export const haveLeftBin = async (ids: number[]) => !(await only('binned', ids)).length

/**
 * Moves orders to the recycle bin. The same request destroys what lies there already, with its tickets and reports,
 * so those that somebody else has deleted meanwhile are left alone.
 */
export async function deleteOrders(ids: number[]) {
  const live = await only('live', ids)
  if (!live.length) return { msg: t('app.already-deleted'), data: undefined }
  return post('/garment/product/orders/del', { ids: live.join(',') })
}

/** Takes orders back out of the recycle bin. */
export function recoverOrders(ids: number[]) {
  return post('/garment/product/orders/recover', { ids })
}

/** Deletes orders for good. Those that somebody has taken out of the recycle bin meanwhile are left alone. */
export async function deleteForGood(ids: number[]) {
  const binned = await only('binned', ids)
  if (!binned.length) return { msg: t('producemng.left-bin'), data: undefined }
  return post('/garment/product/orders/del', { ids: binned })
}
