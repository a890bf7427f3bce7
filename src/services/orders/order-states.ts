/** What becomes of cutting orders: they are locked, completed, put into the recycle bin, restored, and removed for good. */
import type { Work } from '@/core/action'
import { everyRow } from '@/core/every-row'
import { findByIds } from '@/core/find-by-ids'
import { post } from '@/core/http'
import { among } from '@/core/selection'
import { t } from '@/core/translation'
import type { OrderStatus } from './codes'
import { ordersPage } from './orders'

export const statusChange = (ids: number[], status: OrderStatus): Work => ({
  about: `status ${ids}`,
  send: () => post('/garment/product/orders/changeStatus', { id: ids.join(','), status, field: 'orders_status' }),
  async arrived() {
    return (await findByIds(ordersPage, ids))?.every(({ orders_status }) => Number(orders_status) === status)
  },
})

const IN_BIN = { deleted: true }

/** Those of the orders that lie in the recycle bin, or those that don't. */
async function only(state: 'binned' | 'live', ids: number[]) {
  const found = await findByIds(ordersPage, ids, state === 'binned' ? IN_BIN : {})
  if (found) return found.map(({ id }) => id)
  // The list can't look them up. All that lies in the bin can be read.
  const isBinned = among(await everyRow(ordersPage, IN_BIN))
  return ids.filter((id) => isBinned({ id }) === (state === 'binned'))
}

const haveLeftBin = async (ids: number[]) => !(await only('binned', ids)).length

/**
 * Moves orders to the recycle bin. The same request destroys what lies there already, with its tickets and reports,
 * so those that somebody else has deleted meanwhile are left alone.
 */
export const orderBinning = (ids: number[]): Work => ({
  // Whichever they are: with one order more, the first ones would be destroyed while they are on their way to the bin.
  about: 'binning',
  async send() {
    const live = await only('live', ids)
    if (!live.length) return { msg: t('app.already-deleted'), data: undefined }
    return post('/garment/product/orders/del', { ids: live.join(',') })
  },
  arrived: async () => !(await only('live', ids)).length,
})

/** Takes orders back out of the recycle bin. */
export const orderRecovery = (ids: number[]): Work => ({
  about: `recovery ${ids}`,
  send: () => post('/garment/product/orders/recover', { ids }),
  arrived: () => haveLeftBin(ids),
})

/** Removes orders for good. Those that somebody has taken out of the recycle bin meanwhile are left alone. */
export const orderRemoval = (ids: number[]): Work => ({
  // What was taken back a moment ago has left the bin too, but isn't deleted.
  about: 'removal',
  async send() {
    const binned = await only('binned', ids)
    if (!binned.length) return { msg: t('producemng.left-bin'), data: undefined }
    return post('/garment/product/orders/del', { ids: binned })
  },
  arrived: () => haveLeftBin(ids),
})
