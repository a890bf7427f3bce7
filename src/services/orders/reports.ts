/** The work that was reported on bundles. Workers are paid by these reports. */
import type { Work } from '@/core/action'
import { layChanges, savingChanges } from '@/core/changes'
import { findByIds } from '@/core/find-by-ids'
import { groupBy } from '@/core/group-by'
import { get, post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import { zero } from '@/core/values'
import type { Order } from './orders'
import type { Ticket } from './tickets'

export interface WorkReport {
  gongfei_id: number
  /** Whose work it is; 0 is the signed-in user's own. */
  staff_id: Id
  processes: { num: number; index: Id }[]
  remark: string
  /** "Y" when these processes are to be chosen on the next ticket of the style, empty when none are. */
  remember?: 'Y' | ''
  style_id?: number
}

/** One process of a report, as the back end keeps it. */
export interface PieceworkScanLog {
  id: number
  gongfei_id: number
  staff_id: number
  /** The process number. */
  step_no: string
  step_name: string
  /** On some reports, what belongs to the step. */
  step_name_list?: unknown
  current_step: string
  num: number
  price: number
  total: number
  create_time: string
  remark: string
  /** 0 once it was cancelled. */
  settle_status: number
  settle_status_text?: string
  open_status_text?: string
  /** 1 when the worker may see the price, 2 when not. */
  open_status: 1 | 2
  /** These four are null when their record was deleted. */
  staff: { realname: string } | null
  style: { name: string; style_no: string } | null
  orders: Pick<Order, 'desk_no' | 'order_no'> | null
  gongfei: Pick<Ticket, 'bundle_num' | 'gongfei_no'> | null
  color: string
  dimension: string
}

/** What several workers have reported on one process of a ticket. */
export interface ProcessGroup {
  name: string
  /** Whether several workers share the process. */
  many?: boolean
  finish_num: number
  gongfei_log_list: { id: number; num: number | ''; staff?: { realname: string } }[]
}

export const reportsPage = listAt<PieceworkScanLog>('/garment/product/gongfei/log/page')

export function reportWork(report: WorkReport) {
  return post('/garment/product/gongfei/log/create', report)
}

type Reading = Pick<Ticket, 'record'> | null | undefined

const processOf = (ticket: Reading, index: Id) => ticket?.record?.find(({ no }) => sameId(no, index))

/** How many pieces of a process were reported between two readings of its ticket. */
export function reportedBetween(before: Reading, now: Reading, index: Id) {
  return (processOf(now, index)?.finish_num ?? 0) - (processOf(before, index)?.finish_num ?? 0)
}

/**
 * Whether a report without an answer has arrived, by the ticket as it was before and as it is now: all of its processes
 * have risen by it and name the worker. Gives nothing where a colleague may have done the same.
 */
export function hasArrived(
  before: Reading,
  now: Reading,
  processes: WorkReport['processes'],
  worker?: string,
): boolean | undefined {
  const isOurs = processes.map(({ num, index }) => {
    if (reportedBetween(before, now, index) < num) return false
    const remark = processOf(now, index)?.finish_remark ?? ''
    const isNew = remark !== (processOf(before, index)?.finish_remark ?? '')
    return (isNew && !!worker && remark.split('\n')[0] === worker) || undefined
  })
  if (isOurs.includes(false)) return false
  return isOurs.every(Boolean) || undefined
}

/** The numbers of the processes that the signed-in user wants chosen on tickets of this style. */
export async function getRememberedProcesses(style_id: number): Promise<Id[]> {
  const { data } = await post('/garment/product/gongfei/getRememberScanProcess', { style_id })
  return Array.isArray(data) ? data : []
}

export async function getProcessGroups(gongfeiId: Id): Promise<ProcessGroup[]> {
  const { data } = await get<ProcessGroup[] | null>('/garment/product/gongfei/log/processGroup', { gongfeiId })
  // A process that nobody has reported yet may come without a list.
  return (data ?? []).map((group) => ({ ...group, gongfei_log_list: group.gongfei_log_list ?? [] }))
}

/** How many pieces each report says, by its id. */
type Quantities = Record<string, number | ''>

function quantitiesOf(groups: ProcessGroup[]): Quantities {
  const reports = groups.flatMap(({ gongfei_log_list }) => gongfei_log_list)
  return Object.fromEntries(reports.map(({ id, num }) => [id, num === '' ? num : Number(num)]))
}

/**
 * Gives the function that corrects how much was reported on a ticket. What was touched is sent whole, so that the back
 * end can compare a process with its bundle; it has a doubt where that holds less. What colleagues have corrected
 * meanwhile stays.
 */
export function savingReports(gongfeiId: Id, groups: ProcessGroup[]) {
  let ids: number[] = []
  const save = savingChanges({
    loaded: quantitiesOf(groups),
    read: async () => quantitiesOf(await getProcessGroups(gongfeiId)),
    lay: layChanges,
    write(quantities) {
      const list = ids.filter((id) => id in quantities).map((id) => ({ num: quantities[id], id }))
      return post('/garment/product/gongfei/log/manualAdjustment', { list })
    },
  })
  return (touched: ProcessGroup[]) => {
    ids = touched.flatMap(({ gongfei_log_list }) => gongfei_log_list).map(({ id }) => id)
    return save(quantitiesOf(touched))
  }
}

/** What a report is worth, as a text. */
export function amountOf({ price, num }: Pick<PieceworkScanLog, 'price' | 'num'>) {
  return zero(price * num || 0)
}

/** Takes reports back, one or several: they no longer count towards wages. */
export function reportCancellation(id: number | number[]): Work {
  const ids = [id].flat()
  return {
    send: () => post('/garment/product/gongfei/log/cancel', { id }),
    about: ids.join(),
    arrived: async () => (await findByIds(reportsPage, ids))?.every(isCancelled),
  }
}

/** Whether somebody has taken a report back. */
export function isCancelled({ settle_status }: Pick<PieceworkScanLog, 'settle_status'>) {
  return sameId(settle_status, 0)
}

/** The reports of each process, in the order of the processes. */
export function groupByProcess<Report extends Pick<PieceworkScanLog, 'step_no'>>(reports: Report[]): Report[][] {
  return groupBy(reports, ({ step_no }) => String(step_no))
    .map(([, group]) => group)
    .sort(([one], [other]) => Number(one!.step_no) - Number(other!.step_no))
}

/** How much a group of reports comes to. Parts of a piece don't count. */
export function piecesOf(reports: { num: number | '' }[]) {
  return reports.reduce((sum, { num }) => sum + Math.trunc(Number(num)), 0)
}
