/** Lists of outgoing orders for their sender. */
import { shallowRef, watch } from 'vue'
import { tellFailure } from '@/core/action'
import { sameId, type Id } from '@/core/ids'
import { usePagedList } from '@/core/paged-list'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'
import {
  getOutgoingOrder,
  listCompanies,
  outgoingOrdersPage,
  withCompany,
  type Company,
  type OutgoingOrder,
} from './outgoing-orders'

/** The paged list, with the workshops to filter by and to name, and a way to read one order again. */
export function useOutgoingOrders() {
  const list = usePagedList(outgoingOrdersPage, { flat: true })
  const { rows } = list
  const companies = shallowRef<Company[]>([])

  listCompanies('outgoing').then(
    (found) => (companies.value = found),
    (failure) => tellFailure(failure, t('salary.Failed-to-retrieve-data')),
  )
  // The names may come after the rows.
  watch([rows, companies], () => {
    for (const row of rows.value) row.outgoing_company = withCompany(row, companies.value).outgoing_company
  })

  /** Shows an order as it stands now, in its place. Resolves false when it can't be read. */
  async function reread(id: Id): Promise<boolean> {
    const order = await getOutgoingOrder(id).catch(() => undefined)
    const at = rows.value.findIndex((row) => sameId(row.id, id))
    if (!order || at < 0) return false
    const row = rows.value[at]!
    rows.value[at] = withCompany(refreshed(row, order), companies.value, row)
    return true
  }

  return { ...list, companies, reread }
}

/** A row after its order was read again: what that leaves out stays, and its amounts are those of its bundles. */
export function refreshed(row: OutgoingOrder, order: OutgoingOrder): OutgoingOrder {
  const { gongfeis } = order
  const now = {
    ...row,
    ...order,
    product_order: order.product_order ?? row.product_order,
    style: order.style ?? row.style,
  }
  if (!gongfeis?.length) return now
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
