/** Lists of orders between companies: those that this one sends, and what both sides' lists have in common. */
import { computed, watch, type Ref } from 'vue'
import type { Send, Work } from '@/core/action'
import { handOver } from '@/core/hand-over'
import { sameId, type Id } from '@/core/ids'
import { usePagedList } from '@/core/paged-list'
import { useRecord } from '@/core/record'
import { isOn } from '@/core/values'
import {
  getOutgoingOrder,
  listCompanies,
  outgoingOrdersPage,
  withCompany,
  type IncomingOrder,
  type OutgoingOrder,
  type Side,
} from './outgoing-orders'

/** The companies on the other side, to choose from. */
export function useCompanies(side: Side) {
  const { record } = useRecord(() => listCompanies(side))
  return computed(() => record.value ?? [])
}

/** Shows an order of a list as it stands now, in its place. Resolves false when it can't be read. */
export async function rereadRow<Row extends OutgoingOrder>(
  rows: Ref<Row[]>,
  id: Id,
  refresh: (row: Row, order: IncomingOrder) => Row,
): Promise<boolean> {
  const order = await getOutgoingOrder(id).catch(() => undefined)
  const at = rows.value.findIndex((row) => sameId(row.id, id))
  if (!order || at < 0) return false
  rows.value[at] = refresh(rows.value[at]!, order)
  return true
}

/**
 * Work, and what follows as soon as it has succeeded, after a lost answer too, and also where the user wants something
 * else by then. `begin` comes before it is sent.
 */
export function followed({ send, arrived, ...work }: Work, follow: () => unknown, begin?: () => unknown): Work {
  const sendFirst: Send = async (isSure) => {
    begin?.()
    const answer = await send(isSure)
    follow()
    return answer
  }
  // It is set only while something is sent.
  sendFirst.found = () => send.found?.()
  return {
    ...work,
    send: sendFirst,
    arrived:
      arrived &&
      (async () => {
        const isDone = await arrived()
        if (isDone) follow()
        return isDone
      }),
  }
}

/**
 * Work that changes an order: the first list of such orders that shows afterwards loads anew. Also where nobody learns how
 * it went: the list is where to look.
 */
export function tellingLists(order: Id, work: Work): Work {
  const tell = () => handOver('outgoing_list_patch_id', String(order))
  return followed(work, tell, tell)
}

/** The paged list, with the workshops to filter by and to name, and a way to read one order again. */
export function useOutgoingOrders() {
  const list = usePagedList(outgoingOrdersPage, { flat: true })
  const { rows } = list
  const companies = useCompanies('outgoing')
  // The names may come after the rows.
  watch([rows, companies], () => {
    for (const row of rows.value) row.outgoing_company = withCompany(row, companies.value).outgoing_company
  })

  const reread = (id: Id) =>
    rereadRow(rows, id, (row, order) => withCompany(refreshed(row, order), companies.value, row))

  return { ...list, companies, reread }
}

/** A row after its order was read again: what that leaves out stays, and its amounts are those of its bundles. */
export function refreshed(row: OutgoingOrder, order: OutgoingOrder): OutgoingOrder {
  const { gongfeis } = order
  const now = {
    ...row,
    ...order,
    // The workshop may be another one now.
    outgoing_company: order.outgoing_company,
    product_order: order.product_order ?? row.product_order,
    style: order.style ?? row.style,
    settled_amt: order.settled_amt ?? row.settled_amt,
  }
  if (!gongfeis?.length || gongfeis.some(({ price }) => price === undefined)) return now
  const { price } = gongfeis.find(({ selected }) => isOn(selected)) ?? gongfeis[0]!
  const total_amt = exact(gongfeis.reduce((sum, { price, num }) => sum + (price * num || 0), 0))
  const unsettled = exact(total_amt - Number(now.settled_amt))
  return {
    ...now,
    price: String(price ?? '') ? price : now.price,
    total_amt,
    ...(!isNaN(unsettled) && { unsettle_amt: unsettled, un_settle_amt: unsettled }),
  }
}

/** Without the dust of binary fractions: what is fully paid must come to 0. */
const exact = (amount: number) => Number(amount.toFixed(8))
