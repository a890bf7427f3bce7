/** The form of an outgoing order: what the user decides, which bundles can go out, and what they come to. */
import { layChanges, layList } from '@/core/changes'
import type { Id } from '@/core/ids'
import { toast } from '@/core/navigation'
import { decimalNumber } from '@/core/numbers'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'
import {
  isPriceHidden,
  OutgoingType,
  Transport,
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
  /** The tickets of the ticked bundles, in the order of ticking. */
  tickets: number[]
}

export function newForm(): OutgoingForm {
  return {
    ...{ outgoing_company_id: '', company: '', delivery_time: '' },
    ...{ logistics_type: Transport.Pickup, pickup_time: '', logistics: newLogistics() },
    ...{ processes: [], hide: false, price: '', tickets: [] },
  }
}

/** What an order says, to be changed. Of its bundles those are ticked that can still go out. */
export function formOf(order: OutgoingOrder): OutgoingForm {
  const { outgoing_company_id, outgoing_company, delivery_time, pickup_time, logistics } = order
  const outgoing_type = Number(order.outgoing_type ?? OutgoingType.ByPiece)
  const own = order.gongfeis.filter(({ selected }) => isOn(selected))
  return {
    ...{ outgoing_company_id, company: outgoing_company?.name ?? '', delivery_time, outgoing_type },
    ...{ logistics_type: Number(order.logistics_type), pickup_time: pickup_time ?? '' },
    logistics: { ...newLogistics(), ...logistics?.[0] },
    processes: outgoing_type === OutgoingType.ByProcess ? chosenOf(order) : [],
    hide: isPriceHidden(order),
    price: own.length ? String(Number(own[own.length - 1]!.price) || 0) : '',
    tickets: own.filter((bundle) => canGoOut(bundle, outgoing_type)).map((bundle) => bundle.origin_gongfei_id),
  }
}

function chosenOf({ process, gongfeis }: OutgoingOrder): Id[] {
  const chosen = (process ?? []).filter(({ checked, outgoing }) => checked === true || outgoing === true)
  const rows = chosen.length ? chosen : (gongfeis[0]?.record ?? []).filter(({ outgoing }) => outgoing === true)
  return rows.flatMap((row) => numberOf(row) ?? [])
}

/** What the user has changed on the form, over the order as it stands now. */
export function layForm(before: OutgoingForm, after: OutgoingForm, now: OutgoingForm): OutgoingForm {
  const price = String(decimalNumber(after.price) ?? after.price)
  const laid = layChanges(before, { ...after, price }, now, {
    logistics: (...parcels) => layChanges(...parcels),
    processes: (...lists) => layList(...lists),
    tickets: (...lists) => layList(...lists),
  })
  return { ...laid, applied: undefined }
}

export const newLogistics = (): Logistics => ({
  ...{ logistics_company: '', sender_name: '', sender_mobile: '', sender_address: '' },
  ...{ receiving_name: '', receiving_mobile: '', receiving_address: '' },
})

/** Bundles go out whole as long as no process of theirs has, and by process as long as one hasn't. */
export function canGoOut({ remaining_outgoing_num, record }: OfferedBundle, type?: OutgoingType): boolean {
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

export function priceOf({ price }: OfferedBundle, { applied }: OutgoingForm) {
  return applied ?? price
}

export function amountOf(bundle: OfferedBundle, form: OutgoingForm) {
  return roundMoney((parseFloat(String(priceOf(bundle, form))) || 0) * Number(bundle.num))
}

/** The ticked bundles, in the order of ticking. */
export function tickedBundles({ gongfeis }: Offer, { tickets }: OutgoingForm): OfferedBundle[] {
  const byTicket = new Map(gongfeis.map((bundle) => [bundle.origin_gongfei_id, bundle]))
  return [...tickets].flatMap((ticket) => byTicket.get(ticket) ?? [])
}

/** Takes the ticks off bundles that can't go out, or not in this way. */
export function dropTaken(offer: Offer, form: OutgoingForm) {
  const free = tickedBundles(offer, form).filter(
    (bundle) => canGoOut(bundle, form.outgoing_type) && !isGone(bundle, form),
  )
  form.tickets = free.map(({ origin_gongfei_id }) => origin_gongfei_id)
}

/** Gives all bundles the typed price, shown or not. */
export function applyPrice(form: OutgoingForm) {
  if (!form.price.trim()) return
  const price = decimalNumber(form.price)
  if (price === undefined || price < 0) toast(t('outgoing.valid-unit-price'))
  else form.applied = price
}

/** Whether the workshop would see that it works for nothing. */
export function isPriceMissing(offer: Offer, form: OutgoingForm): boolean {
  if (form.hide) return false
  const prices = tickedBundles(offer, form).map((bundle) => parseFloat(String(priceOf(bundle, form))))
  return !decimalNumber(form.price) || !prices.every((price) => price > 0)
}
