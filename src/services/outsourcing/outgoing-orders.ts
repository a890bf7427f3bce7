/**
 * Outgoing orders: bundles of a cutting order, or single processes of them, that one company sends to another. Sender
 * and workshop see the same record. On it, `company` is the sender and `outgoing_company` the workshop; on quantity
 * changes, settlement logs and the rows of one company's settlement it is the other way round.
 */
import { askTwice } from '@/core/ask-twice'
import { get, post, refused, type Answer, type Rows } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findAllRows, listAt } from '@/core/paged-list'
import { distinct } from '@/core/selection'
import { t, type TextKey } from '@/core/translation'
import { isOn } from '@/core/values'
import type { Order } from '@/services/orders/orders'
import type { TicketProcess } from '@/services/orders/tickets'
import type { ProcessRow } from '@/services/styles/styles'
import { OutgoingStatus, Transport, Waiting, type OutgoingType } from './codes'

export const STATUS_NAMES = {
  [OutgoingStatus.ToRelease]: 'outgoing.To-be-released',
  [OutgoingStatus.ToAccept]: 'outgoing.Pending-orders',
  [OutgoingStatus.Accepted]: 'outgoing.Received-order',
  [OutgoingStatus.ToSettle]: 'outgoing.Pending-settlement',
  [OutgoingStatus.Done]: 'outgoing.Completed',
  [OutgoingStatus.Cancelled]: 'outgoing.Cancelled',
} as const satisfies Record<OutgoingStatus, TextKey>

const TRANSPORT_NAMES = {
  [Transport.Pickup]: 'outgoing.Self-pickup',
  [Transport.Courier]: 'outgoing.logistics',
} as const satisfies Record<Transport, TextKey>

/** Nothing for a way that isn't known. */
export function transportName(transport: Transport) {
  const name = TRANSPORT_NAMES[transport]
  return name && t(name)
}

/** From where orders are seen: by the company that sends them (`outgoing`), or by the workshop that sews them. */
export type Side = 'outgoing' | 'receiver'

export interface Company {
  id: Id
  name: string
  /** A customer's registered company, where a list gives customers. */
  cooperate_company_id?: Id
  cooperate_company_name?: string
}

/** Who sends a parcel to whom, and with which courier. */
export interface Logistics {
  id?: number
  outgoing_order_id?: number
  /** The courier's value in the list of couriers. */
  logistics_company: string
  sender_name: string
  sender_mobile: string
  sender_address: string
  receiving_name: string
  receiving_mobile: string
  receiving_address: string
}

/** A process of a bundle that is sent out, or could be. */
export type OutgoingProcess = Pick<TicketProcess, 'no' | 'name' | 'price' | 'open' | 'multiple'> & {
  id?: Id
  finish_num?: number
  /** True when an outgoing order sends it out. */
  outgoing?: boolean
}

/** One bundle of an outgoing order. */
export interface OutgoingBundle {
  id: number
  /** The ticket that it was made from. */
  origin_gongfei_id: number
  gongfei_no: string
  bundle_num: number | string
  color: string
  dimension: string
  /** Pieces sent out. */
  num: number
  /** Per piece. */
  price: number
  company_id?: number
  record: OutgoingProcess[]
  remark?: string
  /** Accepted at inspection. */
  finish_num: number
  /** Delivered by the workshop and waiting: in state 1 to be taken, in state 2 to be inspected. */
  deliver_num: number
  deliver_status: 0 | 1 | 2
  /** Taken back by the sender. */
  receive_num: number
  /** Not delivered yet. */
  remaining_num: number
  reject_num: number
  scrap_num: number
  /** While an order is edited: 1 for the bundles that are on it. */
  selected?: 0 | 1
  already_outgoing_num?: number
  /** Pieces of the ticket that may still go out. */
  remaining_outgoing_num?: number
}

export interface OutgoingOrder {
  id: number
  outgoing_no: string
  outgoing_status: OutgoingStatus
  outgoing_type: OutgoingType
  company_id: number
  company?: Company | null
  outgoing_company_id: Id
  outgoing_company?: Company | null
  /** The sender's cutting order. */
  order_id: number
  product_order?: Pick<Order, 'id' | 'desk_no' | 'order_no'> | null
  style_id: number
  style?: { id: number; name: string; style_no: string } | null
  colors: string[]
  dimensions: string[]
  delivery_time: string
  outgoing_time?: string
  create_time: string
  logistics_type: Transport
  pickup_time: string
  logistics: Logistics[]
  /** 1 hides prices and amounts from whoever looks at lists. */
  hide: 0 | 1 | '0' | '1'
  price: number
  total_amt: number
  settled_amt: number
  unsettle_amt?: number | string
  un_settle_amt?: number
  /** What was typed for the settlement that the order waits for. */
  current_settle_amount?: string
  remarks?: string
  /** Pieces that wait to be taken. */
  receive_msg?: string | number
  process: (ProcessRow & { outgoing?: boolean; checked?: boolean })[]
  gongfeis: OutgoingBundle[]
}

/** The order as the workshop's lists show it: with the numbers of its own cutting order. */
export interface IncomingOrder extends OutgoingOrder {
  desk_no?: string
  order_no?: string
  /** The sender's lay number. */
  wff_desk_no?: string
  /** The workshop's own cutting order. */
  product_orders_id?: number
  /** How far it is, in percent. */
  step?: number
}

/** The record that makes or changes an order. */
export type OutgoingOrderDraft = Pick<
  OutgoingOrder,
  | 'outgoing_no'
  | 'outgoing_type'
  | 'outgoing_company_id'
  | 'order_id'
  | 'style_id'
  | 'colors'
  | 'dimensions'
  | 'delivery_time'
  | 'logistics_type'
  | 'pickup_time'
  | 'logistics'
  | 'process'
> & {
  id?: number
  hide: 0 | 1
  gongfeis: (Pick<
    OutgoingBundle,
    | 'origin_gongfei_id'
    | 'gongfei_no'
    | 'bundle_num'
    | 'color'
    | 'dimension'
    | 'num'
    | 'price'
    | 'company_id'
    | 'record'
  > & { id?: number })[]
}

export const outgoingOrdersPage = listAt<OutgoingOrder>('garment/outgoing/order/page')
export const incomingOrdersPage = listAt<IncomingOrder>('garment/outgoing/order/receivePage')

export async function getOutgoingOrder(id: Id, isQuiet?: boolean) {
  return (await get<IncomingOrder>('garment/outgoing/order/get', { id }, isQuiet)).data
}

export const getOrderWithBundles = async (id: Id) => withBundles(await getOutgoingOrder(id))

/** An answer without bundles, which isn't the same as one with none, says nothing of an order's goods. */
export function withBundles<Order extends OutgoingOrder>(order: Order): Order {
  if (Array.isArray(order?.gongfeis)) return order
  throw refused(order ? t('salary.Failed-to-retrieve-data') : t('app.already-deleted'))
}

/** The order with all bundles that it could hold, those on it `selected`. */
export async function getOutgoingOrderToEdit(id: Id) {
  return (await get<OutgoingOrder & { order_no?: string }>('garment/outgoing/order/get', { id, edit: 1 })).data
}

/** Workshops that this company sends work to, or companies that send work to it. */
export async function listCompanies(side: Side): Promise<Company[]> {
  return findAllRows(listAt<Company>(`garment/outgoing/order/${side}/company/list`), {})
}

/** To choose from: the companies that a page has loaded or, while it has none, how the sheet finds them itself. */
export function companyChoices(side: Side, loaded: Company[] = []) {
  if (loaded.length) return loaded
  return async (search: string): Promise<Rows<Company>> => {
    const rows = (await listCompanies(side)).filter(({ name }) => name?.includes(search))
    return { rows, total: rows.length }
  }
}

export async function listCouriers() {
  const { data } = await get<{ label: string; value: string }[]>('/garment/outgoing/order/getLogisticsCompanyList')
  return data ?? []
}

/** Where the company has its goods fetched. */
export const savedAddressesPage = listAt<{ id: number; name: string; mobile: string; address: string }>(
  'garment/outgoing/address/page',
)

export function createOutgoingOrder(draft: OutgoingOrderDraft) {
  return post('/garment/outgoing/order/create', draft)
}

export function editOutgoingOrder(draft: OutgoingOrderDraft | OutgoingOrder) {
  return post('/garment/outgoing/order/edit', draft)
}

/** An empty answer doesn't say that anything was done. */
export function successOf(answer: Answer<unknown>, { done = '', failed = '' } = {}) {
  if (answer.code === 200) return { ...answer, msg: answer.msg || done }
  throw refused(answer.msg || failed)
}

/** The steps that move an order on, or back. */
export type OrderStep = 'release' | 'cancelRelease' | 'receive' | 'cancelReceive'

export function moveOutgoingOrder(step: OrderStep, id: Id) {
  return post(`garment/outgoing/order/${step}`, { id })
}

/** Cancels an order that isn't accepted yet, and removes a cancelled one for good: read its status first. */
export function deleteOutgoingOrder(id: Id) {
  return post('garment/outgoing/order/del', { ids: id })
}

/** What all orders of one side come to. */
export interface OutgoingSums {
  received: number
  standby: number
  settling: number
  completed: number
  total_amt: number
  settled_amt: number
  un_settle_amt: number
  company_count: number
  total_outgoing_count: number
}

export async function getOutgoingSums(side: Side): Promise<OutgoingSums> {
  const [counts, money] = await Promise.all([
    askTwice(() => get<Partial<OutgoingSums>>(`garment/outgoing/order/${side}/statistic`)),
    askTwice(() => post<Partial<OutgoingSums>>(`garment/outgoing/order/${side}/settle/statistic`)),
  ])
  const sums: Partial<OutgoingSums> = { ...counts.data, ...money.data }
  const number = (name: keyof OutgoingSums) => Number(sums[name]) || 0
  return {
    received: number('received'),
    standby: number('standby'),
    settling: number('settling'),
    completed: number('completed'),
    total_amt: number('total_amt'),
    settled_amt: number('settled_amt'),
    un_settle_amt: number('un_settle_amt'),
    company_count: number('company_count'),
    total_outgoing_count: number('total_outgoing_count'),
  }
}

type WithProcesses = Pick<OutgoingOrder, 'process' | 'gongfeis'>

/** The processes that are sent out, of the order first and then of each bundle. Without a number they don't count. */
function processesOut({ process, gongfeis }: WithProcesses) {
  const rows = [...(process ?? []), ...(gongfeis ?? []).flatMap(({ record }) => record ?? [])]
  return rows.filter((row) => row?.outgoing === true && String(row.no ?? '') !== '')
}

/** Their numbers, such as "2、3、10"; empty where whole bundles are sent out. */
export function processNumbers(order: WithProcesses): string {
  const numbers = processesOut(order).map(({ no }) => no)
  return [...new Set(numbers)].sort((one, other) => Number(one) - Number(other)).join('、')
}

/** Each of them once, as it first comes. */
export function listProcessesOut(order: WithProcesses) {
  return distinct(processesOut(order), 'no').sort((one, other) => Number(one.no) - Number(other.no))
}

/** The workshop's name where the order lacks it: that of the company list, or the one that the row had before. */
export function withCompany<Row extends OutgoingOrder>(order: Row, companies: Company[], before?: Row): Row {
  if (order.outgoing_company?.name) return order
  const { outgoing_company_id: id } = order
  const known = companies.find((company) => sameId(company.id, id) || sameId(company.cooperate_company_id, id))
  if (known) {
    const { id = known.cooperate_company_id!, name, cooperate_company_name = '' } = known
    return { ...order, outgoing_company: { id, name: name || cooperate_company_name } }
  }
  const isSame = !id || sameId(before?.outgoing_company?.id, id) || sameId(before?.outgoing_company_id, id)
  return before?.outgoing_company && isSame ? { ...order, outgoing_company: before.outgoing_company } : order
}

function sum(order: Pick<OutgoingOrder, 'gongfeis'>, count: (bundle: OutgoingBundle) => number): number | '--' {
  const { gongfeis } = order
  if (!gongfeis?.length) return '--'
  return gongfeis.reduce((sum, bundle) => sum + (Number(count(bundle)) || 0), 0)
}

/** Pieces that the sender has taken back. */
export const takenPieces = (order: Pick<OutgoingOrder, 'gongfeis'>) => sum(order, ({ receive_num }) => receive_num)

export const undeliveredPieces = (order: Pick<OutgoingOrder, 'gongfeis'>) =>
  sum(order, ({ remaining_num }) => remaining_num)

/** What of a bundle waits to be taken. What was taken waits for its inspection. */
export const toBeTaken = ({ deliver_status, deliver_num }: Pick<OutgoingBundle, 'deliver_status' | 'deliver_num'>) =>
  Number(deliver_status) === Waiting.ToBeInspected ? 0 : deliver_num

/** Pieces that the workshop has delivered and the sender hasn't taken yet. A bundle that doesn't say its state has none. */
export const waitingPieces = (order: Pick<OutgoingOrder, 'gongfeis'>) =>
  sum(order, ({ deliver_status, deliver_num }) => (['0', '1'].includes(String(deliver_status)) ? deliver_num : 0))

/** What is still owed for an order; answers name it in two ways. */
export function unsettledAmount({
  unsettle_amt,
  un_settle_amt,
}: Pick<OutgoingOrder, 'unsettle_amt' | 'un_settle_amt'>) {
  return unsettle_amt === undefined || unsettle_amt === null || unsettle_amt === '' ? un_settle_amt : unsettle_amt
}

export function isPriceHidden({ hide }: Partial<Pick<OutgoingOrder, 'hide'>>) {
  return isOn(hide)
}
