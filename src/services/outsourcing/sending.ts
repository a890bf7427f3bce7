/** Makes outgoing orders of what their form says, and changes them. */
import type { Work } from '@/core/action'
import { attempt } from '@/core/attempt'
import { savingChanges } from '@/core/changes'
import { get, refused } from '@/core/http'
import type { Id } from '@/core/ids'
import { t } from '@/core/translation'
import type { FullOrder } from '@/services/orders/orders'
import { OutgoingStatus, OutgoingType, Transport } from './codes'
import {
  canGoOut,
  chosenProcesses,
  dropTaken,
  formOf,
  isGone,
  layForm,
  newlyOut,
  numberOf,
  piecesOf,
  priceOf,
  tickedBundles,
  type Offer,
  type OfferedBundle,
  type OutgoingForm,
} from './outgoing-form'
import { tellingLists } from './outgoing-list'
import {
  createOutgoingOrder,
  editOutgoingOrder,
  getOutgoingOrderToEdit,
  withBundles,
  type Logistics,
  type OutgoingOrder,
  type OutgoingOrderDraft,
  type OutgoingProcess,
} from './outgoing-orders'

/** How the goods travel, as the page that asks for it hands it back. */
export interface LogisticsChoice extends Partial<Logistics> {
  logistics_type: Transport
  /** Only of what is fetched. */
  pickup_time?: string
}

/** A cutting order, to send bundles of it out. */
export type SendableOrder = Offer & Pick<FullOrder, 'id' | 'style_id' | 'desk_no'>

/** A cutting order by its id or, without one, by the ticket of one of its bundles. */
export async function getOrderToSend(id: Id, gongfei_no: string): Promise<SendableOrder> {
  const { data } = await get<SendableOrder | null>('/garment/product/orders/selectOutgoing', { id, gongfei_no })
  if (!data?.gongfeis || !data.colors || !data.dimensions) throw refused()
  const gongfeis = data.gongfeis.map(({ id, ...bundle }) => ({ ...bundle, origin_gongfei_id: id! }))
  return { ...data, process: data.process ?? [], gongfeis }
}

/** Sends the ticked bundles out. When others have been faster, `onChanged` is to show what is left. */
export function orderAddition(
  order: SendableOrder,
  form: OutgoingForm,
  onChanged: (now: SendableOrder) => unknown,
): Work {
  const draft = newOrder(order, form)
  const sent = { ...form }
  const free = (order: SendableOrder) => tickedBundles(order, sent).map(freePart).join()
  const before = free(order)
  const read = () => getOrderToSend(order.id, '')
  return attempt({
    about: 'order',
    works: draft.gongfeis.map(({ origin_gongfei_id }) => `send out ${origin_gongfei_id}`),
    wish: draft,
    async look() {
      const now = await read()
      if (free(now) !== before) {
        const processes = takenText(now, sent)
        onChanged(now)
        throw refused(goneText(processes))
      }
      return async () => tickedBundles(await read(), sent).every((bundle) => isGone(bundle, sent))
    },
    send: () => createOutgoingOrder(draft),
    reload: async () => onChanged(await read()),
  })
}

/** Takes the ticks off bundles of which other orders have taken all that would go out, and says so. */
export function dropGone(offer: Offer, form: OutgoingForm): string | undefined {
  const ticked = tickedBundles(offer, form)
  const gone = ticked.filter((bundle) => isGone(bundle, form))
  if (!gone.length) return undefined
  const processes = takenText(offer, form)
  // Where nothing would stay ticked, other processes are to be chosen, not other bundles.
  if (processes && gone.length === ticked.length) return processes
  dropTaken(offer, form)
  return goneText(processes)
}

const goneText = (processes: string) => [processes, t('outgoing.already-sent')].filter(Boolean).join('\n')

/** Says which of the chosen processes other orders have taken from the ticked bundles, if any. */
function takenText(offer: Offer, form: OutgoingForm): string {
  const records = tickedBundles(offer, form).flatMap(({ record }) => record ?? [])
  const taken = chosenProcesses(records, form.processes).filter(({ outgoing }) => outgoing === true)
  const processes = [...new Set(taken.map((row) => row.name || numberOf(row)))].join('、')
  return processes && t('outgoing.processes-already-sent', { processes })
}

/** What could still go out of a bundle, as a text to compare. */
function freePart({ origin_gongfei_id, remaining_outgoing_num, record }: OfferedBundle) {
  const free = (record ?? []).filter(({ outgoing }) => outgoing !== true).map(numberOf)
  return [origin_gongfei_id, Number(remaining_outgoing_num), ...free].join(' ')
}

/** What new and changed orders say alike. */
function termsOf(form: OutgoingForm) {
  const { outgoing_company_id, delivery_time, logistics_type, pickup_time, logistics, hide } = form
  const isCourier = logistics_type === Transport.Courier
  return {
    outgoing_company_id,
    delivery_time,
    logistics_type,
    hide: hide ? (1 as const) : (0 as const),
    pickup_time: isCourier ? '' : pickup_time,
    logistics: isCourier ? [logistics] : [],
  }
}

export function newOrder(order: SendableOrder, form: OutgoingForm): OutgoingOrderDraft {
  const isByProcess = form.outgoing_type === OutgoingType.ByProcess
  const chosen = new Set(isByProcess ? chosenProcesses(order.process, form.processes) : [])
  return {
    ...termsOf(form),
    order_id: order.id,
    style_id: order.style_id,
    colors: order.colors,
    dimensions: order.dimensions,
    // The back end numbers the order.
    outgoing_no: '',
    outgoing_type: form.outgoing_type!,
    process: order.process.map((row) => (chosen.has(row) ? { ...row, outgoing: true } : row)),
    gongfeis: tickedBundles(order, form).map((bundle) => ({
      ...sentBundle(bundle, form),
      record: isByProcess ? sentRecord(bundle, form) : [],
    })),
  }
}

function sentBundle(bundle: OfferedBundle, form: OutgoingForm) {
  const { origin_gongfei_id, bundle_num, color, company_id, dimension, gongfei_no } = bundle
  return {
    origin_gongfei_id,
    bundle_num,
    color,
    company_id,
    dimension,
    gongfei_no,
    num: piecesOf(bundle),
    price: priceOf(bundle, form),
  }
}

function sentRecord(bundle: OfferedBundle, form: OutgoingForm): OutgoingProcess[] {
  const isNew = new Set(newlyOut(bundle, form))
  return (bundle.record ?? []).map((row) => ({
    ...sentProcess(row),
    outgoing: isNew.has(row) || row.outgoing,
  }))
}

function sentProcess(row: OutgoingProcess): OutgoingProcess {
  const { name, open, price, multiple, finish_num } = row
  return { no: numberOf(row) as number, name, open, price, multiple, finish_num }
}

/** An outgoing order with all bundles and processes that it could hold. */
export async function getOrderToChange(id: Id): Promise<OutgoingOrder & Offer> {
  const order = withBundles(await getOutgoingOrderToEdit(id))
  const gongfeis = order.gongfeis.map((bundle) => ({ ...bundle, price: bundle.price || 0 }))
  const process = order.process?.length ? order.process : (gongfeis[0]?.record ?? [])
  // Of a cutting order that was deleted, only the bundles still tell.
  const colors = order.colors ?? [...new Set(gongfeis.map(({ color }) => color))]
  const dimensions = order.dimensions ?? [...new Set(gongfeis.map(({ dimension }) => dimension))]
  const order_no = order.order_no || order.product_order?.order_no
  return { ...order, order_no, colors, dimensions, gongfeis, process }
}

/** Gives the work that changes an order until somebody has accepted it. What others have changed meanwhile stays. */
export function savingOrder(order: OutgoingOrder & Offer) {
  let now = order
  const save = savingChanges({
    loaded: formOf(order),
    async read() {
      now = await getOrderToChange(order.id)
      return formOf(now)
    },
    lay: layForm,
    async write(form) {
      if (Number(now.outgoing_status) >= OutgoingStatus.Accepted) {
        throw refused(t('outgoing.closed-meanwhile'))
      }
      const gone = tickedBundles(now, form).filter((bundle) => !canGoOut(bundle, form.outgoing_type))
      if (gone.length) {
        const bundles = gone.map(({ bundle_num }) => bundle_num).join('、')
        throw refused(t('outgoing.bundles-already-sent', { bundles }))
      }
      return editOutgoingOrder(changedOrder(now, form))
    },
  })
  return (form: OutgoingForm) => tellingLists(order.id, { about: 'order', send: () => save(form) })
}

export function changedOrder(order: OutgoingOrder & Offer, form: OutgoingForm): OutgoingOrderDraft {
  const { id, outgoing_no, outgoing_type, order_id, style_id, colors, dimensions, process } = order
  const isByProcess = form.outgoing_type === OutgoingType.ByProcess
  const chosen = chosenProcesses(process, form.processes)
  return {
    ...termsOf(form),
    id,
    outgoing_no,
    outgoing_type,
    order_id,
    style_id,
    colors,
    dimensions,
    process: isByProcess ? chosen.map((row) => ({ ...row, checked: true })) : process,
    gongfeis: tickedBundles(order, form).map((bundle) => ({
      ...(Number(bundle.selected) !== 0 && { id: bundle.id }),
      ...sentBundle(bundle, form),
      record: isByProcess ? changedRecord(bundle, process, chosen) : [],
    })),
  }
}

/** All that could go out of a bundle. What isn't chosen stays, also where another order has taken it. */
function changedRecord({ record }: OfferedBundle, process: OutgoingProcess[], chosen: OutgoingProcess[]) {
  const own = new Map((record ?? []).map((row) => [String(numberOf(row)), row]))
  return process.map((row) => ({
    ...sentProcess(own.get(String(numberOf(row))) ?? row),
    outgoing: chosen.includes(row),
  }))
}
