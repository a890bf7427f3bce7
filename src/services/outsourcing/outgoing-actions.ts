/** What a sender does with an outgoing order, and when. */
import type { Work } from '@/core/action'
import { refused } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findRows } from '@/core/paged-list'
import { t } from '@/core/translation'
import { OutgoingStatus, OutgoingType } from './codes'
import {
  deleteOutgoingOrder,
  editOutgoingOrder,
  getOrderWithBundles,
  getOutgoingOrder,
  isPriceHidden,
  moveOutgoingOrder,
  outgoingOrdersPage,
  successOf,
  type OutgoingOrder,
} from './outgoing-orders'

const { ToRelease, Accepted, ToSettle, Cancelled } = OutgoingStatus

export type OutgoingAction = 'settle' | 'release' | 'edit' | 'price' | 'take' | 'cancel' | 'delete'

/** What an order's state allows, in the order of its buttons. */
export function outgoingActions(order: Pick<OutgoingOrder, 'outgoing_status' | 'outgoing_type' | 'unsettle_amt'>) {
  const status = Number(order.outgoing_status)
  const isAccepted = status >= Accepted
  const isOwed = Number(order.unsettle_amt ?? NaN) !== 0
  const allowed: Record<OutgoingAction, boolean> = {
    settle: (status === Accepted || status === ToSettle) && isOwed,
    release: status === ToRelease,
    edit: !isAccepted && Number(order.outgoing_type) === OutgoingType.ByPiece,
    price: status !== Cancelled,
    take: isAccepted,
    cancel: !isAccepted,
    delete: status === Cancelled,
  }
  return (Object.keys(allowed) as OutgoingAction[]).filter((action) => allowed[action])
}

/** An order that is gone was cancelled before. */
async function statusOf(id: Id) {
  const order: OutgoingOrder | null = await getOutgoingOrder(id)
  return order ? Number(order.outgoing_status) : Cancelled
}

/** Sends an order to its workshop. One that a colleague has cancelled or sent already stays as it is. */
export const release = ({ id }: OutgoingOrder): Work => ({
  async send() {
    const status = await statusOf(id)
    if (status === Cancelled) throw refused(t('outgoing.closed-meanwhile'))
    if (status > ToRelease) return { msg: '', data: undefined }
    return successOf(await moveOutgoingOrder('release', id), { failed: t('outgoing.outsourced-fail') })
  },
  about: `release ${id}`,
  arrived: async () => ![ToRelease, Cancelled].includes(await statusOf(id)),
})

/** The request would remove an order that somebody else has cancelled already, so its state is read just before. */
export const cancellation = ({ id }: OutgoingOrder): Work => ({
  async send() {
    const status = await statusOf(id)
    if (status === Cancelled) return { msg: t('app.has-arrived'), data: undefined }
    if (status >= Accepted) throw refused(t('outgoing.accepted-meanwhile'))
    const [done, failed] = [t('outgoing.Cancelled'), t('app.request-failed')]
    return successOf(await deleteOutgoingOrder(id), { done, failed })
  },
  about: `cancel ${id}`,
  arrived: async () => (await statusOf(id)) === Cancelled,
})

/**
 * Takes an order back that its workshop hasn't accepted yet. One that is sent out by process is cancelled instead. No page
 * offers it yet.
 */
export function recall(order: OutgoingOrder): Work {
  const { id, outgoing_type } = order
  if (Number(outgoing_type) === OutgoingType.ByProcess) return cancellation(order)
  const [done, failed] = [t('outgoing.outsourced-cancel-success'), t('outgoing.outsourced-cancel')]
  return {
    send: async () => successOf(await moveOutgoingOrder('cancelRelease', id), { done, failed }),
    about: `call back ${id}`,
    arrived: async () => (await statusOf(id)) === ToRelease,
  }
}

/** Removes a cancelled order for good. */
export const removal = (order: OutgoingOrder): Work => ({
  async send() {
    if (!(await isCancelled(order))) return { msg: '', data: undefined }
    return successOf(await deleteOutgoingOrder(order.id), { failed: t('model.Delete-failed') })
  },
  about: `remove ${order.id}`,
  arrived: async () => !(await isCancelled(order)),
})

/** Whether an order lies among the cancelled ones. One that is gone can't be asked for by itself. */
async function isCancelled({ id, outgoing_no }: OutgoingOrder) {
  const query = { pageNo: 1, pageSize: 100, outgoingNo: outgoing_no || undefined, outgoingStatus: Cancelled }
  const { rows } = await findRows(outgoingOrdersPage, query)
  return rows.some((row) => sameId(row.id, id))
}

export interface NewPrice {
  /** Of every bundle. Without it each keeps its own. */
  price?: number
  hide: boolean
}

/** The order as it stands, with another price. */
export function repriced(order: OutgoingOrder, { price, hide }: NewPrice): OutgoingOrder {
  const gongfeis = order.gongfeis.map((bundle) => ({ ...bundle, price: price ?? bundle.price }))
  return { ...order, hide: hide ? 1 : 0, gongfeis }
}

/** Lays the new price over the order as it stands now, since others may have changed it. */
export const repricing = (id: Id, change: NewPrice): Work => ({
  async send() {
    const answer = await editOutgoingOrder(repriced(await getOrderWithBundles(id), change))
    return successOf(answer, { done: t('steadywork.update-success'), failed: t('steadywork.update-error') })
  },
  about: `price ${id}`,
  async arrived() {
    const order = await getOrderWithBundles(id)
    const hasPrice = change.price === undefined || order.gongfeis.every(({ price }) => Number(price) === change.price)
    return hasPrice && isPriceHidden(order) === change.hide
  },
})
