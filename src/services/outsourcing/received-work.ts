/**
 * The cutting order that a workshop gets for an order that it has accepted, and the processes that it sews it with.
 * They are set up once: those that came with the order get their prices, and the workshop adds its own.
 */
import type { Work } from '@/core/action'
import { savingChanges } from '@/core/changes'
import { get, refused } from '@/core/http'
import type { Id } from '@/core/ids'
import { firstRows } from '@/core/list-query'
import { findRows } from '@/core/paged-list'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'
import { syncProcesses, type Order } from '@/services/orders/orders'
import { nextNumber, withTable, type ProcessSource } from '@/services/styles/processes'
import {
  editStyle,
  getLiveStyle,
  stylesPage,
  type ProcessRow,
  type ProcessTable,
  type Style,
} from '@/services/styles/styles'
import { getOutgoingOrder, type OutgoingBundle, type OutgoingOrder } from './outgoing-orders'

/** Both sides of an accepted order. */
export interface ReceivedWork {
  /** The workshop's own cutting order. */
  receive_order?:
    (Pick<Order, 'id'> & { process?: ProcessRow[]; style_id?: Id; style?: Partial<StyleOfOrder> | null }) | null
  outgoing_order?: Partial<Pick<OutgoingOrder, 'gongfeis' | 'hide'>> | null
}
type StyleOfOrder = Pick<Style, 'id' | 'name'> & { many: boolean }

async function getReceivedWork(outgoingOrderId: Id) {
  return (await get<ReceivedWork | null>('/garment/product/orders/get-by-outgoing-order-id', { outgoingOrderId })).data
}

/** A style whose processes are set up. It isn't in the recycle bin. */
async function getStyleToSetUp(id: Id) {
  const { rows } = await findRows(stylesPage, { ...firstRows(), filter: { recycle_bin: 0, id } })
  if (rows[0]) return rows[0]
  throw refused(t('app.already-deleted'))
}

/** What a set-up begins with. */
export interface SetUp {
  /** The style that gets the table. An order may have none. */
  style?: Style
  order?: ReceivedWork['receive_order']
  bundles: Pick<OutgoingBundle, 'price' | 'record'>[]
  isPriceHidden: boolean
}

/** The set-up of an accepted order or, without one, of a style. */
export async function loadSetUp(outgoingOrderId: Id, styleId: Id): Promise<SetUp | undefined> {
  const work = outgoingOrderId ? await getReceivedWork(outgoingOrderId) : {}
  if (!work) return undefined
  const { receive_order: order, outgoing_order } = work
  const id = outgoingOrderId ? order?.style_id || order?.style?.id : styleId
  const style = id ? await getStyleToSetUp(id) : undefined
  const bundles = Array.isArray(outgoing_order?.gongfeis) ? outgoing_order.gongfeis : []
  const hide = outgoing_order?.hide ?? (outgoingOrderId && (await getOutgoingOrder(outgoingOrderId))?.hide)
  return { style, order, bundles, isPriceHidden: isOn(hide) }
}

/** What the editor shows of it. The style's settings hold for the order's processes. */
export function sourceOf({ style, order, bundles }: SetUp): ProcessSource {
  const own = style?.processs
  const process = (order ? order.process : own?.process) ?? []
  const { many } = order?.style ?? {}
  const settings: Partial<ProcessTable> = own ?? {
    type: process[0]?.type,
    mobile_price: process.some(({ open }) => open === true),
    many: typeof many === 'boolean' ? many : !!order,
  }
  return {
    name: order?.style?.name || style?.name || '',
    table: { ...settings, process },
    styleId: style?.id,
    received: namesOut(bundles),
    sizes: style?.dimensions ?? [],
  }
}

/** The processes that the sender has sent out, by name: numbers change when the workshop adds its own. */
function namesOut(bundles: SetUp['bundles']) {
  const sent = bundles.flatMap(({ record }) => record ?? []).filter(({ outgoing }) => outgoing === true)
  return [...new Set(sent.map(({ name }) => name).filter(Boolean))]
}

/** The least that the sender pays for a piece. A bundle with an empty price pays nothing. */
function lowestPrice(bundles: Pick<OutgoingBundle, 'price'>[]): number | undefined {
  const prices = bundles.filter(({ price }) => price !== undefined).map(({ price }) => Number(price))
  const usable = prices.filter((price) => !Number.isNaN(price))
  return usable.length ? Math.min(...usable) : undefined
}

/** Whether a piece costs the workshop more than it is paid for any of them. */
export function costsMore(total: number, { bundles }: Pick<SetUp, 'bundles'>) {
  const lowest = lowestPrice(bundles)
  // Without the dust of binary fractions: 0.1 and 0.2 are not more than 0.3.
  return lowest !== undefined && Number(total.toFixed(8)) > lowest
}

const tableOf = ({ processs }: Style): ProcessTable => ({ ...processs, process: processs?.process ?? [] })

/** The table of a set-up, with the processes that a colleague has put into the style since it was loaded. */
export function withOthers(before: ProcessTable, after: ProcessTable, now: ProcessTable): ProcessTable {
  const known = new Set([...before.process, ...after.process].map(({ name }) => name))
  const process = [...after.process]
  for (const row of now.process) if (!known.has(row.name)) process.push({ ...row, no: nextNumber(process) })
  return { ...now, ...after, process }
}

/** Gives the function that puts a set-up into its style, in the place of the processes there. */
export function savingSetUp({ style }: SetUp) {
  if (!style) return (table: ProcessTable) => editStyle(withTable(table))
  let now: Style
  return savingChanges<ProcessTable>({
    loaded: tableOf(style),
    async read() {
      now = await getLiveStyle(style.id)
      return tableOf(now)
    },
    lay: withOthers,
    write: (table) => editStyle({ ...now, ...withTable(table) }),
  })
}

/** Has the workshop's order sewn with the table that its style has got. */
export const processSync = (
  outgoingOrderId: Id,
  orderId: number,
  styleId: Id,
  { process }: Pick<ProcessTable, 'process'>,
): Work => ({
  about: 'processes',
  send: (isSure) => syncProcesses([orderId], styleId, isSure),
  async arrived() {
    const rows = (await getReceivedWork(outgoingOrderId))?.receive_order?.process ?? []
    const isSame = (row: ProcessRow, at: number) =>
      row.name === process[at]?.name && Number(row.price) === Number(process[at].price)
    return rows.length === process.length && rows.every(isSame)
  },
})
