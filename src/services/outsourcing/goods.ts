/**
 * Bundles on their way back: delivered by the workshop, then taken and inspected by the sender. Nothing of this happens
 * twice, neither after a lost answer nor when a colleague was faster.
 */
import type { Work } from '@/core/action'
import { attempt, type Attempt } from '@/core/attempt'
import { get, post, refused } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { among } from '@/core/selection'
import { t } from '@/core/translation'
import { Waiting, type Verdict } from './codes'
import { tellingLists } from './outgoing-list'
import {
  getOrderWithBundles,
  successOf,
  toBeTaken,
  withBundles,
  type OutgoingBundle,
  type OutgoingOrder,
} from './outgoing-orders'

/** The order with only those of its bundles that wait for this. */
export async function getWaitingBundles(id: Id, deliver_status: Waiting) {
  const { data } = await get<OutgoingOrder>('garment/outgoing/order/getDeliverById', { id, deliver_status })
  // An empty list may come as null.
  return withBundles(data?.gongfeis === null ? { ...data, gongfeis: [] } : data)
}

interface Movement extends Pick<Attempt, 'works' | 'wish' | 'send'> {
  /** The order whose bundles move. */
  order: Id
  /** Whether the bundles have moved since the user saw them. Gives nothing where that isn't plain. */
  haveMoved: () => Promise<boolean | undefined>
  /** Shows how the bundles stand now. */
  reload: () => unknown
}

/** Moves bundles on, if they are as the user saw them. */
export function movement({ order, send, haveMoved, ...moved }: Movement): Work {
  const work = attempt({
    about: 'bundles',
    ...moved,
    async look() {
      if ((await haveMoved()) === false) return haveMoved
      await moved.reload()
      throw refused(t('outgoing.goods-moved'))
    },
    send: async () =>
      successOf(await send(), { done: t('salary.Operation-successful'), failed: t('salary.Operation-failed') }),
  })
  return tellingLists(order, work)
}

type Seen = Pick<OutgoingBundle, 'id' | 'num' | 'receive_num' | 'deliver_num' | 'deliver_status' | 'remaining_num'>

/** Whether bundles don't wait any more. Nobody can tell when only some do, or when another number of them counts now. */
export function haveLeft<Bundle extends { id: Id }>(
  seen: Bundle[],
  waiting: Bundle[],
  count: (bundle: Bundle) => unknown,
) {
  if (!waiting.some(among(seen))) return true
  const number = (bundle: Bundle) => Number(count(bundle)) || 0
  const isSame = seen.every((before) =>
    waiting.some((now) => sameId(now.id, before.id) && number(now) === number(before)),
  )
  return isSame ? false : undefined
}

const delivered = ({ deliver_num }: Pick<Seen, 'deliver_num'>) => deliver_num

/** What is taken of a bundle. Without a word typed, there is no remark. */
export interface Receipt {
  id: number
  qty: number
  remark?: string
}

export function receipt(id: Id, gongfeis: Receipt[], seen: Seen[], reload: () => unknown) {
  return movement({
    order: id,
    works: gongfeis.map((bundle) => `take ${bundle.id}`),
    wish: gongfeis,
    send: () => post('/garment/outgoing/order/confirmReceipt', { id, gongfeis }),
    haveMoved: async () => haveLeft(seen, (await getWaitingBundles(id, Waiting.ToBeTaken)).gongfeis, delivered),
    reload,
  })
}

/** What a workshop may deliver of a bundle next. What it has delivered may wait to be taken. */
export function leftToDeliver({ num, receive_num, remaining_num }: Partial<OutgoingBundle>): number {
  return Math.min(num! - (receive_num ?? 0), Number(remaining_num ?? Infinity))
}

export interface Delivery {
  outgoing_gongfei_id: number
  quantity: number | string
  remark: string
}

const untaken = (bundle: Seen) => Number(toBeTaken(bundle) ?? 0)

/** What isn't delivered of a bundle. An answer may leave that out, as it may the numbers that are 0. */
const undelivered = (bundle: Seen) =>
  Number(bundle.remaining_num ?? bundle.num - (bundle.receive_num ?? 0) - untaken(bundle))

/**
 * Whether deliveries have arrived, by what remains of their bundles. Back ends may take off only what was taken: until then
 * it waits.
 */
export function areDelivered(deliver: Delivery[], seen: Seen[], now: Seen[]): boolean | undefined {
  const moves = deliver.map(({ outgoing_gongfei_id: id, quantity }) => {
    const [before, after] = [seen, now].map((bundles) => bundles.find((bundle) => sameId(bundle.id, id)))
    if (!before || !after) return undefined
    const fallen = undelivered(before) - undelivered(after)
    const added = untaken(after) - untaken(before)
    if (!fallen && added <= 0) return false
    // What has fallen may only be what waited before, and was taken since.
    const taken = (after.receive_num ?? 0) - (before.receive_num ?? 0)
    if (added < 0 && fallen === taken) return undefined
    return [fallen, added].includes(Number(quantity)) || undefined
  })
  return moves.every((move) => move === moves[0]) ? moves[0] : undefined
}

export function delivery(order: OutgoingOrder, deliver: Delivery[], reload: () => unknown) {
  const { id, style_id, company_id, outgoing_company_id } = order
  return movement({
    order: id,
    works: deliver.map(({ outgoing_gongfei_id }) => `deliver ${outgoing_gongfei_id}`),
    wish: deliver,
    send: () =>
      post('/garment/outgoing/delivery/create', {
        style_id,
        outgoing_order_id: id,
        company_id,
        outgoing_company_id,
        deliver,
      }),
    haveMoved: async () => areDelivered(deliver, order.gongfeis, (await getOrderWithBundles(id)).gongfeis),
    reload,
  })
}

/** How a bundle was found. The quantities count only where some of it is accepted, and are 0 otherwise. */
export interface Inspection {
  receive_way: Verdict
  receive_qty: number
  reject_qty: number
  scrap_qty: number
  remark: string
}

export function inspection(id: Id, result: Inspection, seen: Seen[], reload: () => unknown) {
  const gongfeis = seen.map((bundle) => ({ outgoing_gongfei_id: bundle.id, ...result }))
  return movement({
    order: id,
    works: seen.map((bundle) => `inspect ${bundle.id}`),
    wish: gongfeis,
    send: () => post('garment/outgoing/order/deliverCheck', { outgoing_order_id: id, gongfeis }),
    haveMoved: async () => haveLeft(seen, (await getWaitingBundles(id, Waiting.ToBeInspected)).gongfeis, delivered),
    reload,
  })
}
