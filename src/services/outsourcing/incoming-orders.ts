/** Orders that other companies send to this one: their lists, and accepting them or giving them back, once each. */
import type { Work } from '@/core/action'
import { refused } from '@/core/http'
import type { Id } from '@/core/ids'
import { usePagedList } from '@/core/paged-list'
import { t } from '@/core/translation'
import { OutgoingStatus } from './codes'
import { rereadRow, tellingLists } from './outgoing-list'
import {
  getOutgoingOrder,
  incomingOrdersPage,
  moveOutgoingOrder,
  successOf,
  type IncomingOrder,
} from './outgoing-orders'

const { ToAccept, Accepted, ToSettle, Done, Cancelled } = OutgoingStatus

/** The paged list, with a way to read one order again. */
export function useIncomingOrders(filter?: Record<string, unknown>) {
  const list = usePagedList(incomingOrdersPage, { flat: true, filter })
  return { ...list, reread: (id: Id) => rereadRow(list.rows, id, refreshed) }
}

/** A row after its order was read again, which may leave out what the list had. */
export function refreshed(row: IncomingOrder, order: IncomingOrder): IncomingOrder {
  return {
    ...row,
    ...order,
    company: order.company ?? row.company,
    style: order.style ?? row.style,
    colors: order.colors?.length ? order.colors : row.colors,
    dimensions: order.dimensions?.length ? order.dimensions : row.dimensions,
    desk_no: order.desk_no || (order.product_order?.desk_no ?? row.desk_no),
    order_no: order.order_no || (order.product_order?.order_no ?? row.order_no),
  }
}

export type IncomingAction = 'accept' | 'giveBack' | 'deliver'

/** Goods have gone back or money has come: without the order, what is still owed would drop out of all sums. */
function isDeliveredOrPaid({ settled_amt, gongfeis }: Partial<IncomingOrder>) {
  const has = (amount: unknown) => Number(amount) > 0
  return has(settled_amt) || !!gongfeis?.some(({ deliver_num, receive_num }) => has(deliver_num) || has(receive_num))
}

/** What an order's state allows its workshop, in the order of its buttons. */
export function incomingActions(order: IncomingOrder) {
  const status = Number(order.outgoing_status)
  const allowed: Record<IncomingAction, boolean> = {
    accept: status === ToAccept,
    // An order that doesn't say how far it is may be in work.
    giveBack: status === Accepted && Number(order.step) <= 0 && !isDeliveredOrPaid(order),
    deliver: status !== ToAccept,
  }
  return (Object.keys(allowed) as IncomingAction[]).filter((action) => allowed[action])
}

const ALREADY_DONE = { msg: '', data: undefined }

/** How an order stands now. One that is gone was cancelled before. */
async function stateOf(id: Id) {
  const order: Partial<IncomingOrder> = (await getOutgoingOrder(id)) ?? {}
  const status = Number(order.outgoing_status ?? Cancelled)
  return { order, status, isAccepted: [Accepted, ToSettle, Done].includes(status) }
}

/** Accepting makes a cutting order, so one that a colleague has accepted isn't accepted again. */
export const acceptance = (id: Id) =>
  tellingLists(id, {
    about: `accept ${id}`,
    async send() {
      const { status, isAccepted } = await stateOf(id)
      if (isAccepted) return ALREADY_DONE
      if (status !== ToAccept) throw refused(t('outgoing.withdrawn-meanwhile'))
      return successOf(await moveOutgoingOrder('receive', id), { failed: t('outgoing.Order-accepted-error') })
    },
    arrived: async () => (await stateOf(id)).isAccepted,
  })

/** Giving an order back removes its cutting order, so nobody may have begun to work on it meanwhile, or been paid. */
export const givingBack = (id: Id): Work => ({
  about: `give back ${id}`,
  async send() {
    const { order, status, isAccepted } = await stateOf(id)
    if (!isAccepted) return ALREADY_DONE
    if (isDeliveredOrPaid(order)) throw refused(t('outgoing.delivered-or-paid'))
    if (status !== Accepted || Number(order.step) > 0) throw refused(t('outgoing.begun-meanwhile'))
    return successOf(await moveOutgoingOrder('cancelReceive', id), { failed: t('outgoing.Cancel-order-error') })
  },
  arrived: async () => !(await stateOf(id)).isAccepted,
})
