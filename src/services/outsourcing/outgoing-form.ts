/** The form of an outgoing order: what the user decides, which bundles can go out, and what they come to. */
import { layChanges, layList } from '@/core/changes'
import type { Id } from '@/core/ids'
import { decimalNumber } from '@/core/numbers'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'
import { OutgoingType, Transport } from './codes'
import {
  isPriceHidden,
  type Logistics,
  type OutgoingBundle,
  type OutgoingOrder,
  type OutgoingOrderDraft,
  type OutgoingProcess,
} from './outgoing-orders'

type SentBundle = OutgoingOrderDraft['gongfeis'][number]

/** A bundle that an order may take. Its ticket tells it from others. */
export type OfferedBundle = SentBundle &
  Pick<OutgoingBundle, 'remark' | 'already_outgoing_num' | 'remaining_outgoing_num' | 'selected'>

/** What an outgoing order can be made of. */
export interface Offer extends Pick<OutgoingOrder, 'colors' | 'dimensions' | 'process'> {
  style?: { style_no: string } | null
  order_no?: string
  gongfeis: OfferedBundle[]
}

/** All that the user decides. */
export interface OutgoingForm {
  outgoing_company_id: Id
  company: string
  delivery_time: string
  logistics_type: Transport
  pickup_time: string
  logistics: Logistics
  /** Nothing until the user has chosen. */
  outgoing_type?: OutgoingType
  /** The numbers of the chosen processes. */
  processes: Id[]
  hide: boolean
  /** One for all bundles, as typed. */
  price: string
  /** The price that the bundles have got from there. Until then, and for as long as none was typed, each has its own. */
  applied?: number
  /** What all bundles of an order cost that is changed. Those that join them cost as much. */
  common?: number
  /** The tickets of the ticked bundles, in the order of ticking. */
  tickets: number[]
}

export function newForm(): OutgoingForm {
  return {
    outgoing_company_id: '',
    company: '',
    delivery_time: '',
    logistics_type: Transport.Pickup,
    pickup_time: '',
    logistics: newLogistics(),
    processes: [],
    hide: false,
    price: '',
    tickets: [],
  }
}

/** What an order says, to be changed. */
export function formOf(order: OutgoingOrder): OutgoingForm {
  const { outgoing_company_id, outgoing_company, delivery_time, pickup_time, logistics } = order
  const outgoing_type = Number(order.outgoing_type ?? OutgoingType.ByPiece)
  const own = order.gongfeis.filter(({ selected }) => isOn(selected))
  const prices = new Set(own.map(({ price }) => Number(price) || 0))
  const [common] = prices.size === 1 ? prices : []
  return {
    outgoing_company_id,
    company: outgoing_company?.name ?? '',
    delivery_time,
    outgoing_type,
    logistics_type: Number(order.logistics_type),
    pickup_time: pickup_time ?? '',
    logistics: { ...newLogistics(), ...logistics?.[0] },
    processes: outgoing_type === OutgoingType.ByProcess ? chosenOf(order) : [],
    hide: isPriceHidden(order),
    price: String(common ?? ''),
    common,
    tickets: own.map((bundle) => bundle.origin_gongfei_id),
  }
}

function chosenOf({ process, gongfeis }: OutgoingOrder): Id[] {
  const chosen = (process ?? []).filter(({ checked, outgoing }) => checked === true || outgoing === true)
  const rows = chosen.length ? chosen : (gongfeis[0]?.record ?? []).filter(({ outgoing }) => outgoing === true)
  return rows.flatMap((row) => numberOf(row) ?? [])
}

/** What the user has changed on the form, over the order as it stands now. */
export function layForm(before: OutgoingForm, after: OutgoingForm, now: OutgoingForm): OutgoingForm {
  // A text in the field that was never applied is no change.
  const price = String(after.applied ?? before.price)
  const laid = layChanges(before, { ...after, price }, now, {
    logistics: (...parcels) => layChanges(...parcels),
    processes: (...lists) => layList(...lists),
    tickets: (...lists) => layList(...lists),
  })
  // Without a new price, each bundle keeps its own.
  return { ...laid, applied: laid.price === now.price ? undefined : Number(laid.price) }
}

export const newLogistics = (): Logistics => ({
  logistics_company: '',
  sender_name: '',
  sender_mobile: '',
  sender_address: '',
  receiving_name: '',
  receiving_mobile: '',
  receiving_address: '',
})

/**
 * Bundles go out whole as long as no process of theirs has, and by process as long as one hasn't. Those that are on the
 * order already may stay, whatever is left of them.
 */
export function canGoOut({ remaining_outgoing_num, record, selected }: OfferedBundle, type?: OutgoingType): boolean {
  if (isOn(selected)) return true
  if (!Number(remaining_outgoing_num)) return false
  if (type === undefined) return true
  const isOut = (record ?? []).map(({ outgoing }) => outgoing)
  return type === OutgoingType.ByPiece ? !isOut.includes(true) : isOut.includes(false)
}

export const numberOf = ({ no, id }: { no?: Id; id?: Id }) => no ?? id

/** Those processes of a list whose numbers are chosen. The back end writes 2 here and "2" there. */
export function chosenProcesses<Row extends { no?: Id; id?: Id }>(list: Row[], numbers: Id[]): Row[] {
  const chosen = new Set(numbers.map(String))
  return list.filter((row) => chosen.has(String(numberOf(row))))
}

/** What goes out of a bundle now: of the chosen processes those that no other order has taken. */
export function newlyOut({ record }: OfferedBundle, { outgoing_type, processes }: OutgoingForm): OutgoingProcess[] {
  if (outgoing_type !== OutgoingType.ByProcess) return []
  return chosenProcesses(record ?? [], processes).filter(({ outgoing }) => outgoing !== true)
}

/** There is nothing of the bundle to send: other orders have its pieces, or all of the chosen processes. */
export function isGone(bundle: OfferedBundle, form: OutgoingForm) {
  return form.outgoing_type === OutgoingType.ByProcess
    ? !newlyOut(bundle, form).length
    : !Number(bundle.remaining_outgoing_num)
}

/** Money on these forms: halves of a cent go up, as they come out in binary. Lists show it through `money`. */
export function roundMoney(amount: number) {
  return Math.round((amount || 0) * 100) / 100
}

export function priceOf({ price, selected }: OfferedBundle, { applied, common }: OutgoingForm) {
  return applied ?? (isOn(selected) ? price : (common ?? price))
}

/** The pieces of a bundle that go out: what is left of it or, where it is on the order already, as many as before. */
export function piecesOf({ num, remaining_outgoing_num, selected }: OfferedBundle) {
  return isOn(selected) && !Number(remaining_outgoing_num) ? num : remaining_outgoing_num!
}

export function amountOf(bundle: OfferedBundle, form: OutgoingForm) {
  return roundMoney((parseFloat(String(priceOf(bundle, form))) || 0) * Number(bundle.num))
}

/** The ticked bundles, in the order of ticking. */
export function tickedBundles({ gongfeis }: Offer, { tickets }: OutgoingForm): OfferedBundle[] {
  const byTicket = new Map(gongfeis.map((bundle) => [bundle.origin_gongfei_id, bundle]))
  // A copy: entry by entry, a reactive list of hundreds takes its time.
  return [...tickets].flatMap((ticket) => byTicket.get(ticket) ?? [])
}

/** Takes the ticks off bundles that can't go out, or not in this way. */
export function dropTaken(offer: Offer, form: OutgoingForm) {
  const free = tickedBundles(offer, form).filter(
    (bundle) => canGoOut(bundle, form.outgoing_type) && !isGone(bundle, form),
  )
  form.tickets = free.map(({ origin_gongfei_id }) => origin_gongfei_id)
}

/** Gives all bundles the typed price, shown or not. They keep theirs where it is none, and this says so. */
export function applyPrice(form: OutgoingForm): string {
  if (!form.price.trim()) return ''
  const price = decimalNumber(form.price)
  if (price === undefined || price < 0) return t('outgoing.valid-unit-price')
  if (price !== (form.applied ?? form.common)) form.applied = price
  return ''
}

/** What to ask before work goes out for nothing, or at prices that nobody has typed. */
export function priceQuestion(offer: Offer, form: OutgoingForm): string | undefined {
  if (form.hide) return undefined
  const bundles = tickedBundles(offer, form)
  const prices = bundles.map((bundle) => parseFloat(String(priceOf(bundle, form))))
  if (!prices.every((price) => price > 0)) return t('outgoing.unit-price-empty-or-zero-confirm')
  if (decimalNumber(form.price)) return undefined

  const pieces = bundles.map((bundle) => Number(piecesOf(bundle)))
  const sum = (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0)
  return t('outgoing.old-price-confirm', {
    price: [...new Set([Math.min(...prices), Math.max(...prices)])].join(' ~ '),
    pieces: sum(pieces),
    amount: roundMoney(sum(pieces.map((number, at) => number * prices[at]!))).toFixed(2),
  })
}
