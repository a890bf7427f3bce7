/** What workshops are owed and were paid: by company, by order and by bundle. Inspected bundles are paid here, too. */
import { daysOf, Period, wholeDays } from '@/core/dates'
import { get, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { findAllRows, listAt } from '@/core/paged-list'
import { haveLeft, movement } from './goods'
import { findInspected, type Inspected } from './histories'
import type { Company, OutgoingOrder, Side } from './outgoing-orders'

/** How far the orders with one company are, and what they come to. */
export interface CompanySums {
  company_id: Id
  company_name: string
  total_order_count: number
  standby_count: number
  received_count: number
  settling_count: number
  completed_count: number
  total_amt: number
  settled_amt: number
  un_settle_amt: number
}

/** By workshop for the sender, by sender for the workshop. */
export const companySumsPage = (side: Side) =>
  listAt<CompanySums>(`garment/outgoing/order/${side}/company/settle/statistic`)

/** An accepted order with both companies' numbers for it, and what it comes to. */
export interface SettleRow {
  order_id: Id
  /** The order's number; the back end spells it so. */
  outgonging_no?: string
  outgoing_style?: { style_no: string; style_name: string } | null
  /** The style as the workshop keeps it. */
  receiver_style?: { style_no: string; style_name: string } | null
  receiver_company?: Company | null
  /** The workshop's cutting order. */
  receiver_product_orders?: { id: Id; desk_no: string } | null
  price: number
  /** On hides prices and amounts from the workshop. */
  hide?: OutgoingOrder['hide']
  bundle_count: number
  total_pcs: number
  total_amt: number
  settled_amt: number
  unsettle_amt: number
  outgoing_time?: string
  received_time?: string
  remarks?: string
  current_settle_amount?: string
}

/** All orders that a workshop has accepted or, on the other side, that it has accepted from one sender. */
export async function listAccepted(side: Side, company: Id, isQuiet?: boolean) {
  const address = listAt<SettleRow>(`garment/outgoing/order/${side}/composite/page`)
  const query = side === 'outgoing' ? { received_company_id: company } : { company_id: company }
  return findAllRows(address, query, isQuiet)
}

/** An order stands in such a list once for each cutting order that the workshop has made for it. */
export const keyOfAccepted = ({ order_id, receiver_product_orders, outgonging_no }: SettleRow) =>
  `${order_id}_${receiver_product_orders?.id ?? outgonging_no}`

/** Inspected bundles of one order that were paid one by one. */
export interface BundleSettlement {
  id: number
  create_time: string
  outgoing_order?: (Pick<OutgoingOrder, 'outgoing_no' | 'outgoing_time' | 'delivery_time'> & ReceivedAt) | null
  company?: Company | null
  outgoing_company?: Company | null
  settlement_log: {
    num: number
    price: number
    reward_amt: number
    deduction_amt: number
    /** What was paid; the back end spells it so. */
    autal_settle_amt: number
  }[]
}

interface ReceivedAt {
  /** When the workshop has accepted the order. */
  received_time?: string
}

export async function getBundleSettlement(id: Id) {
  return (await get<BundleSettlement | null>('garment/outgoing/settlement/get', { id })).data
}

/** What one side of a paid order calls its style and its cutting order. */
export interface PaidSide {
  style?: { style_name?: string; style_no?: string } | null
  order?: { order_no?: string; desk_no?: string | number } | null
  company?: { name?: string } | null
}

/** One payment for one order, as both companies find it in their log. */
export interface PaymentRecord {
  id: Id
  outgoing_no?: string
  amt: number | string
  staff_name?: string
  create_time?: string
  remarks?: string
  /** Here `outgoing` is the sender, and `receiver` the workshop. */
  outgoing_style?: PaidSide['style']
  outgoing_product_orders?: PaidSide['order']
  outgoing_company?: PaidSide['company']
  receiver_style?: PaidSide['style']
  receiver_product_orders?: PaidSide['order']
  receiver_company?: PaidSide['company']
}

interface PaymentQuery {
  start_time: string
  end_time: string
  /** The period's number. */
  type: number
  outgoing_no?: string
}

/** The payments between two times, which come all at once. */
export async function listPayments(side: Side, query: PaymentQuery) {
  return findAllRows(listAt<PaymentRecord>(`garment/outgoing/orderSettleLog/${side}/settle-log/page`), query)
}

/** The payments for one order, the latest first. */
export const paymentsPage = listAt<PaymentRecord>('garment/outgoing/orderSettleLog/outgoing/settle-log/page')

/** What is paid for an inspected bundle, with the typed amounts that are added and taken off. */
export function settlementOf({
  num,
  price,
  reward_amt,
  deduction_amt,
}: Pick<Inspected, 'num' | 'price'> & { reward_amt?: string; deduction_amt?: string }) {
  return (num * price || 0) + (Number(reward_amt) || 0) - (Number(deduction_amt) || 0)
}

interface PaidBundle {
  id: Id
  reward_amt?: string
  deduction_amt?: string
}

/** Pays inspected bundles of one order one by one: none that is paid already, or has another price than the user saw. */
export function bundlePayment(
  outgoing_order_id: Id,
  gongfei: PaidBundle[],
  seen: Pick<Inspected, 'id' | 'num' | 'price'>[],
  reload: () => unknown,
) {
  const [start_time, end_time] = wholeDays(...daysOf(Period.Unlimited))
  const unsettled = { pageNo: 1, pageSize: 9999, type: Period.Custom, start_time, end_time, settle_status: 0 as const }

  return movement({
    order: outgoing_order_id,
    works: [`pay ${outgoing_order_id}`],
    wish: gongfei,
    send: () => post('garment/outgoing/settlement/create', { outgoing_order_id, gongfei }),
    haveMoved: async () =>
      haveLeft(seen, (await findInspected({ ...unsettled, outgoing_order_id })).rows, settlementOf),
    reload,
  })
}
