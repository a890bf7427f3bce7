/** What the tickets of an order need to be printed: which ones, in which order, with which parts and remark. */
import type { Id } from '@/core/ids'
import { getOrder, type FullOrder } from '@/services/orders/orders'
import type { Ticket } from '@/services/orders/tickets'
import { hasCode, type LabelRow } from './label-templates'
import type { Paper } from './print-job'

export interface PrintableOrder extends FullOrder {
  /** Of the company, as labels show it. */
  name: string
  style: NonNullable<FullOrder['style']>
}

/** How labels look: one of the built-in layouts, by the name that the user read, or a template of the factory. */
export type LabelChoice =
  | { tplType: 'system'; styles: string; style: string; size: Paper }
  | { tplType: 'custom'; tplId: Id; tplName: string; size: Paper; style?: undefined }

export async function getPrintableOrder(id?: Id | null): Promise<PrintableOrder | undefined> {
  const order = await getOrder(id)
  return order && { ...order, name: order.company?.name || ' ', style: order.style ?? NO_STYLE }
}
const NO_STYLE = { name: '', style_no: '', style_img: [] }

/** The garment parts that the order's processes name, each once. */
export function partsOf({ process }: Partial<Pick<PrintableOrder, 'process'>>): string[] {
  const names = (process ?? []).flatMap(({ part }) => (part ?? '').replace(/\s/g, '').split(','))
  return [...new Set(names)].filter(Boolean)
}

const MARK = '[!-/:-@[-`{-~，。、；：？！…∶｜]'
const MARK_AFTER_OTHER = new RegExp(`([^${MARK.slice(1)})${MARK}`, 'gu')
const LONGEST_REMARK = 8

/** Cuts a remark to what fits on a label. A punctuation mark takes no room behind another character. */
export function fitRemark(remark: string): string {
  const { length } = [...remark.replace(MARK_AFTER_OTHER, '$1')]
  return length > LONGEST_REMARK ? [...remark].slice(0, LONGEST_REMARK).join('') : remark
}

export function sortByColor<T extends Pick<Ticket, 'color'>>(tickets: T[], colors: string[]): T[] {
  const place = new Map(colors.map((color, at) => [color, at]))
  const placeOf = ({ color }: T) => place.get(color) ?? -1
  return [...tickets].sort((one, other) => placeOf(one) - placeOf(other))
}

/** On a ticket, a code says the ticket's number unless the template wants something else. */
export function rowsForTickets(rows: LabelRow[]): LabelRow[] {
  return rows.map((row) => (hasCode(row) ? { ...row, qrField: row.qrField || 'quality.gongfei' } : row))
}
