/** Paying workshops for their work: any amount of an order, or of many orders at once. */
import { act, type ActionOptions, type Work } from '@/core/action'
import { daysOf, Period, wholeDays } from '@/core/dates'
import { handOver, readHandOver } from '@/core/hand-over'
import { ApiFailure, get, IN_DOUBT, isRefusal, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { decimalNumber } from '@/core/numbers'
import { listAt } from '@/core/paged-list'
import { t } from '@/core/translation'
import { money } from '@/core/values'
import { haveLeft, movement } from './goods'
import { findInspected, type Inspected } from './histories'
import { refreshed } from './outgoing-list'
import { getOutgoingOrder, successOf, unsettledAmount, type Company, type OutgoingOrder } from './outgoing-orders'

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
export const companySumsPage = (side: 'outgoing' | 'receiver') =>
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
export async function listAccepted(side: 'outgoing' | 'receiver', company: Id, isQuiet?: boolean) {
  const address = `garment/outgoing/order/${side}/composite/page`
  const query = side === 'outgoing' ? { received_company_id: company } : { company_id: company }
  const { data } = await post<{ records?: SettleRow[] } | null>(address, query, isQuiet)
  return data?.records ?? []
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
export async function listPayments(side: 'outgoing' | 'receiver', query: PaymentQuery) {
  const address = `garment/outgoing/orderSettleLog/${side}/settle-log/page`
  const { data } = await post<{ records?: PaymentRecord[] } | null>(address, query)
  return data?.records ?? []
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

interface BundlePayment {
  id: Id
  reward_amt?: string
  deduction_amt?: string
}

/** Pays inspected bundles of one order one by one: none that is paid already, or has another price than the user saw. */
export function settleBundles(
  outgoing_order_id: Id,
  gongfei: BundlePayment[],
  seen: Pick<Inspected, 'id' | 'num' | 'price'>[],
  reload: () => unknown,
) {
  const [start_time, end_time] = wholeDays(...daysOf(Period.Unlimited))
  const unsettled = { pageNo: 1, pageSize: 9999, type: Period.Custom, start_time, end_time, settle_status: 0 as const }

  const work = movement({
    order: outgoing_order_id,
    send: () => post('garment/outgoing/settlement/create', { outgoing_order_id, gongfei }),
    haveMoved: async () =>
      haveLeft(seen, (await findInspected({ ...unsettled, outgoing_order_id })).rows, settlementOf),
    reload,
  })
  return act(work, {
    icon: 'success',
    done: t('outgoing.Settlement-successful'),
    otherwise: t('salary.Failed-to-retrieve-data'),
  })
}

export interface Payment {
  order_id: Id
  amt: number
  remarks: string
  /** What was settled of the order when the user decided. */
  settled_amt: unknown
  /** For orders that are paid together: how the user knows this one, and who sews it. */
  outgoing_no?: string
  outgoing_company_id?: Id
}

/** Less than a cent is no difference. */
const CENT = 0.005

/** What wasn't answered is unknown, and not 0. */
const amountOf = (answered: unknown) => decimalNumber(String(answered ?? '')) ?? NaN

/** How much more is settled of each order now than the user saw. */
const risesOf = (payments: Payment[], settledNow: unknown[]) =>
  payments.map(({ settled_amt }, at) => amountOf(settledNow[at]) - amountOf(settled_amt))

/**
 * Whether payments have arrived, by what is settled of their orders now. Nobody can tell where it is something else, or
 * unknown.
 */
export function arePaid(payments: Payment[], settledNow: unknown[]): boolean | undefined {
  const rises = risesOf(payments, settledNow)
  const areRisenBy = (share: number) => payments.every(({ amt }, at) => Math.abs(rises[at]! - share * amt) < CENT)
  if (areRisenBy(0)) return false
  return areRisenBy(1) || undefined
}

type Amounts = Partial<Pick<OutgoingOrder, 'settled_amt' | 'unsettle_amt' | 'un_settle_amt' | 'total_amt'>>

/** What was answered of an order's amounts. All else stays on its card as it is. */
function amountsOf(order: Amounts): Amounts {
  const { settled_amt, total_amt } = order
  const answered = Object.entries({ settled_amt, total_amt, unsettle_amt: unsettledAmount(order) })
  return Object.fromEntries(answered.filter(([, amount]) => !isNaN(amountOf(amount))))
}

/** What an order's card shows after a payment, until it is loaded anew. */
export const amountsAfter = (order: Amounts, paid: number) =>
  amountsOf({
    settled_amt: amountOf(order.settled_amt) + paid,
    unsettle_amt: amountOf(unsettledAmount(order)) - paid,
  })

/** By their ids, the amounts of all orders that were sent to these workshops. */
async function listAmounts(workshops: Id[]) {
  async function list(workshop: Id) {
    try {
      return await listAccepted('outgoing', workshop, true)
    } catch (failure) {
      // Whoever may not read that list can pay all the same.
      if (isRefusal(failure)) return []
      throw failure
    }
  }
  const lists = await Promise.all(workshops.map(list))
  return new Map(lists.flat().map((row) => [String(row.order_id), amountsOf(row)]))
}

/**
 * Read by itself, an order may leave out what it comes to, which its bundles tell, and what is settled of it, which the
 * list of its workshop tells.
 */
async function readOrder(id: Id): Promise<Amounts | undefined> {
  const order: OutgoingOrder | null = await getOutgoingOrder(id)
  if (!order) return
  // Null doesn't mean that nothing was paid.
  const known = { ...order, settled_amt: order.settled_amt ?? undefined }
  const amounts = amountsOf(refreshed(known, known))
  if ('settled_amt' in amounts || !order.outgoing_company_id) return amounts
  return { ...amounts, ...(await listAmounts([order.outgoing_company_id])).get(String(id)) }
}

/** What is paid and owed of orders now. Of hundreds, those of one workshop come in one answer. */
export async function readAmounts(orders: Pick<Payment, 'order_id' | 'outgoing_company_id'>[]) {
  const ids = orders.length > 1 ? orders.map((order) => order.outgoing_company_id) : []
  const listed = await listAmounts([...new Set(ids)].filter((id) => id !== undefined && id !== null))
  return Promise.all(orders.map(({ order_id: id }) => listed.get(String(id)) ?? readOrder(id)))
}

const NAMED = 5

/** Asks about orders that were paid meanwhile: of one it says how much is settled now, of many which they are. */
function doubtAbout(payments: Payment[], settledNow: unknown[]) {
  const rises = risesOf(payments, settledNow)
  const changed = payments.filter((_, at) => Math.abs(rises[at]!) >= CENT)
  if (!changed.length) return
  const question = t('outgoing.settled-meanwhile')
  if (payments.length === 1) return `${t('outgoing.Settled-amount')}：${money(settledNow[0])}\n${question}`
  const numbers = changed.slice(0, NAMED).map(({ outgoing_no }) => outgoing_no)
  return `${numbers.join('、')}${changed.length > NAMED ? '…' : ''}\n${question}`
}

/** What was last paid for each order on this phone, from whichever page. */
const lastPaid = () => readHandOver('outgoing_last_paid') ?? {}

/** Whether an order comes back with what was last paid for it here, as if that was still to be paid. */
export const isPaidAmount = (order: Id, amount: unknown) => lastPaid()[order] === amountOf(amount)

function keepPaid(payments: Payment[], isDone: boolean) {
  const paid = payments.map(({ order_id, amt }) => [order_id, isDone ? amt : undefined])
  handOver('outgoing_last_paid', { ...lastPaid(), ...Object.fromEntries(paid) })
}

/** Payments without an answer, by their orders. These may have been loaded anew before the next tap. */
const unanswered = new Map<string, Payment>()

/**
 * Pays all of these or none, and tells how it went. Nothing is paid twice: not after a lost answer, and not when a
 * colleague has just paid the same; where that isn't sure, the user decides.
 */
export async function settle(
  payments: Payment[],
  { about, ...options }: ActionOptions & Pick<Work, 'about'> = {},
): Promise<boolean> {
  const ids = payments.map(({ order_id }) => String(order_id))
  const readSettled = async () => (await readAmounts(payments)).map((order) => order?.settled_amt)
  /** Where cards don't say what is settled, this serves. */
  const withSettled = (settled: unknown[]) =>
    payments.map((payment, at) => ({ ...payment, settled_amt: payment.settled_amt ?? settled[at] }))
  let settledBefore: unknown[] = []

  async function send(isSure: boolean) {
    ids.forEach((id) => unanswered.delete(id))
    if (!isSure) {
      settledBefore = await readSettled()
      if (arePaid(payments, settledBefore)) return { msg: t('app.has-arrived'), data: undefined }
      const msg = doubtAbout(payments, settledBefore)
      if (msg) throw new ApiFailure({ code: IN_DOUBT, msg })
    }
    const settle_item_list = payments.map(({ order_id, amt, remarks }) => ({ order_id, amt, remarks }))
    const answer = await post('garment/outgoing/order/settle', { settle_item_list })
    return successOf(answer, { done: t('outgoing.Settlement-successful'), failed: t('outgoing.Settlement-failed') })
  }

  async function arrived() {
    // Each payment as its order stood before the first answer got lost.
    const earlier = withSettled(settledBefore).map((payment, at) => unanswered.get(ids[at]!) ?? payment)
    earlier.forEach((payment, at) => unanswered.set(ids[at]!, payment))
    const settledNow = await readSettled()
    const isPaid = arePaid(withSettled(earlier.map(({ settled_amt }) => settled_amt)), settledNow)
    // To orders that were loaded since, what has arrived is no change. It is one to how they stood before.
    const isClear = isPaid || (isPaid === false && arePaid(earlier, settledNow) === false)
    if (isClear) return isPaid
    // Only the user knows whether to pay once more, by how the orders stand now.
    options.beforeDoubt?.()
  }

  const isDone = await act(
    { send, arrived, about: about ?? ids.join() },
    { icon: 'success', otherwise: t('salary.Failed-to-retrieve-data'), ...options },
  )
  // What wasn't paid is offered again.
  keepPaid(payments, isDone)
  return isDone
}
