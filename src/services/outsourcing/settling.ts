/** Paying workshops for their work: any amount of an order, or of many orders at once. */
import { act, IN_DOUBT, type ActionOptions } from '@/core/action'
import { ApiFailure, post, type Answer } from '@/core/http'
import type { Id } from '@/core/ids'
import { t } from '@/core/translation'
import { getOutgoingOrder } from './outgoing-orders'

export interface Payment {
  order_id: Id
  amt: number
  remarks: string
  /** What was settled of the order when the user decided. */
  settled_amt: unknown
}

/** Less than a cent is no difference. */
const isSameAmount = (one: number, other: number) => Math.abs(one - other) < 0.005

/** Whether payments have arrived, by what is settled of their orders now. Nobody can tell where it is something else. */
export function arePaid(payments: Payment[], settledNow: unknown[]): boolean | undefined {
  const isRisenBy = (share: number) =>
    payments.every(({ settled_amt, amt }, at) =>
      isSameAmount(Number(settledNow[at]) || 0, (Number(settled_amt) || 0) + share * amt),
    )
  if (isRisenBy(0)) return false
  return isRisenBy(1) || undefined
}

/** An empty answer doesn't say that anything was done. */
export function successOf(answer: Answer<unknown>, { done, failed }: { done: string; failed: string }) {
  if (answer.code === 200) return { ...answer, msg: answer.msg || done }
  throw new ApiFailure({ code: 1000, msg: answer.msg || failed })
}

/**
 * Pays all of these or none, and tells how it went. Nothing is paid twice: not after a lost answer, and not when a
 * colleague has just paid the same; where that isn't sure, the user decides.
 */
export function settle(payments: Payment[], options?: ActionOptions): Promise<boolean> {
  async function arrived() {
    const orders = await Promise.all(payments.map(({ order_id }) => getOutgoingOrder(order_id)))
    return arePaid(
      payments,
      orders.map((order) => order?.settled_amt),
    )
  }

  async function send(isSure: boolean) {
    const isPaid = !isSure && (await arrived())
    if (isPaid) return { msg: t('app.has-arrived'), data: undefined }
    if (isPaid === undefined) throw new ApiFailure({ code: IN_DOUBT, msg: t('outgoing.settled-meanwhile') })
    const settle_item_list = payments.map(({ order_id, amt, remarks }) => ({ order_id, amt, remarks }))
    const answer = await post('garment/outgoing/order/settle', { settle_item_list })
    return successOf(answer, { done: t('outgoing.Settlement-successful'), failed: t('outgoing.Settlement-failed') })
  }

  return act(send, {
    arrived,
    about: payments.map(({ order_id }) => order_id).join(),
    otherwise: t('salary.Failed-to-retrieve-data'),
    ...options,
  })
}
