/**
 * Paying workshops for their orders: any amount of one, or of many at once. Nothing is paid twice, neither after a lost
 * answer nor when a colleague was faster: what is settled of the orders tells.
 */
import type { Work } from '@/core/action'
import { handOver, readHandOver, type HandOver } from '@/core/hand-over'
import { inDoubt, isRefusal, nothingIfRefused, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { decimalNumber } from '@/core/numbers'
import { sendingOnce } from '@/core/sending-once'
import { t } from '@/core/translation'
import { money } from '@/core/values'
import { followed, refreshed, tellingLists } from './outgoing-list'
import { getOutgoingOrder, successOf, unsettledAmount, type OutgoingOrder } from './outgoing-orders'
import { listAccepted } from './settling'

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

/**
 * By their ids, the amounts of the orders that were sent to these workshops. One that stands there more than once is left
 * out: each row has only its cutting order's share. Whoever may not read what is settled can pay all the same.
 */
async function listAmounts(workshops: Id[]) {
  const list = (workshop: Id) => listAccepted('outgoing', workshop, true).catch(nothingIfRefused)
  const rows = (await Promise.all(workshops.map(list))).flatMap((rows) => rows ?? [])
  const ids = rows.map(({ order_id }) => String(order_id))
  const amounts = rows.map((row, at) => [ids[at]!, amountsOf(row)] as const)
  return new Map(amounts.filter(([id]) => ids.indexOf(id) === ids.lastIndexOf(id)))
}

/**
 * Read by itself, an order may leave out what it comes to, which its bundles tell, and what is settled of it, which the
 * list of its workshop tells.
 */
async function readOrder(id: Id): Promise<Amounts | undefined> {
  const order: OutgoingOrder | null | undefined = await getOutgoingOrder(id, true).catch(nothingIfRefused)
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

type Sent = HandOver['outgoing_last_payments']
type SentPayment = Sent[Id]

/** The last payments for these orders that were sent from this phone, from whichever page. */
function lastSent(orders: Id[]): (SentPayment | undefined)[] {
  const sent = readHandOver('outgoing_last_payments')
  return orders.map((order) => sent?.[order])
}

/** So many are remembered: those without an answer, and then those for the latest orders. */
const KEPT = 1000

function keep(payments: Payment[], sentOf: (payment: Payment, at: number) => SentPayment | undefined) {
  const sent = payments.map((payment, at) => [payment.order_id, sentOf(payment, at)])
  const all: Partial<Sent> = { ...readHandOver('outgoing_last_payments'), ...Object.fromEntries(sent) }
  const isAnswered = ([, payment]: [string, SentPayment | undefined]) => Number(!payment || !!payment.isPaid)
  const latest = Object.entries(all).reverse()
  const kept = latest.sort((one, other) => isAnswered(one) - isAnswered(other)).slice(0, KEPT)
  handOver('outgoing_last_payments', Object.fromEntries(kept) as Sent)
}

/** Whether an order comes back with what was last paid for it here, as if that was still to be paid. */
export function isPaidAmount(order: Id, amount: unknown) {
  const [last] = lastSent([order])
  return !!last?.isPaid && last.amt === amountOf(amount)
}

/** Pays all of these or none. Where it isn't sure that nothing is paid twice, the user decides by what `reload` shows. */
export function settlement(payments: Payment[], reload: () => unknown): Work {
  const orders = payments.map(({ order_id }) => order_id)
  const readSettled = async () => (await readAmounts(payments)).map((order) => order?.settled_amt)
  let settledBefore: unknown[] = []

  async function look(isSure: boolean) {
    const unanswered = lastSent(orders).map((last) => (last?.isPaid ? undefined : last))
    // What isn't paid now is offered again.
    keep(payments, (_, at) => unanswered[at])
    settledBefore = await readSettled()
    if (isSure) return
    // What got lost on another page may be in the amounts that the user has seen on this one.
    const seen = payments.map((payment, at) => ({
      ...payment,
      settled_amt: unanswered[at]?.settled_amt ?? payment.settled_amt,
    }))
    const msg = doubtAbout(seen, settledBefore)
    if (!msg) return
    // From now on the user knows.
    keep(payments, () => undefined)
    void reload()
    throw inDoubt(msg)
  }

  async function pay() {
    keep(payments, ({ amt }, at) => ({ amt, settled_amt: settledBefore[at] }))
    const settle_item_list = payments.map(({ order_id, amt, remarks }) => ({ order_id, amt, remarks }))
    const answer = await post('garment/outgoing/order/settle', { settle_item_list }).catch((failure) => {
      if (isRefusal(failure)) keep(payments, () => undefined)
      throw failure
    })
    return successOf(answer, { done: t('outgoing.Settlement-successful'), failed: t('outgoing.Settlement-failed') })
  }

  const about = orders.join()
  const work: Work = {
    about,
    send: sendingOnce(
      orders.map((id) => `pay ${id}`),
      pay,
      look,
    ),
    async arrived() {
      const sent = lastSent(orders).flatMap((last, at) => (last ? { ...payments[at]!, ...last } : []))
      // Without an answer to the first question nothing was sent.
      if (sent.length < payments.length) return false
      const settledNow = await readSettled()
      const haveArrived = arePaid(sent, settledNow)
      // Whoever wants another amount by now, or has seen what is settled now, may want to pay once more: sending asks.
      const isSame = payments.every(({ amt }, at) => amt === sent[at]!.amt) && arePaid(payments, settledNow) !== false
      if (haveArrived !== undefined) return haveArrived && isSame
      void reload()
    },
  }
  return tellingLists(
    about,
    followed(work, () => keep(payments, ({ amt, settled_amt }) => ({ amt, settled_amt, isPaid: true }))),
  )
}
