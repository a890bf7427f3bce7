/** What is written down of bundles on their way back: deliveries, receipts and inspections. */
import type { Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import type { MovementType } from './codes'
import type { Company, OutgoingBundle, OutgoingOrder } from './outgoing-orders'

/** The style as one of the two companies keeps it. */
interface StyleNames {
  style_name?: string
  style_no?: string
}

/** One bundle, delivered or taken. Anything may be missing. */
export interface Movement extends Partial<Pick<OutgoingBundle, 'bundle_num' | 'color' | 'dimension' | 'remark'>> {
  id: Id
  create_time?: string
  staff?: { realname: string } | null
  /** The sender. */
  company?: Company | null
  /** The workshop. */
  outgoing_company?: Company | null
  outgoing_order?: Pick<OutgoingOrder, 'outgoing_no'> | null
  /** The sender's own name for the style, and the workshop's. */
  outgoing_style?: StyleNames | null
  receive_style?: StyleNames | null
  deliver_num?: number
  receive_num?: number
}

/** One inspected bundle. */
export interface Inspected extends Pick<
  OutgoingBundle,
  'id' | 'bundle_num' | 'color' | 'dimension' | 'num' | 'price' | 'remark'
> {
  company?: Company | null
  outgoing_company?: Company | null
  outgoing_order?: Pick<OutgoingOrder, 'id' | 'delivery_time'> | null
  receive_qty: number
  reject_qty: number
  scrap_qty: number
}

/** One page of the records between two times. */
export interface HistoryQuery {
  pageNo: number
  pageSize: number
  start_time: string
  end_time: string
  outgoing_order_id?: Id
  staff_id?: Id
}

/** Of all orders, or of one. */
export const movementsPage = listAt<Movement>('garment/outgoing/operation-log/page')

export function findMovements(query: HistoryQuery & { operation_type: MovementType }) {
  return findRows(movementsPage, query)
}

const inspectedPage = listAt<Inspected>('garment/outgoing/settleLog/settleList')

export function findInspected(query: HistoryQuery & { type: number; company_id?: Id; settle_status?: 0 | 1 }) {
  return findRows(inspectedPage, query)
}
