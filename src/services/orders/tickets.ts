/**
 * Bundle tickets: a bundle of cut pieces of one colour and size each, and the work that was reported on it. Workers
 * are paid by these reports.
 */
import { get, post, type Rows } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import type { PlainKey } from '@/core/translation'
import { isOn, zero } from '@/core/values'
import type { ProcessRow } from '@/services/styles/styles'
import type { Order, Share } from './orders'

export interface Ticket {
  id: number
  /** What the code on the bundle's label says. */
  gongfei_no: string
  orders_id: number
  /** A text where it was typed. */
  bundle_num: number | string
  color: string
  dimension: string
  /** Pieces in the bundle. */
  num: number
  remark?: string
  /** Whether somebody has marked the whole ticket as complete: true, 1 or "1". */
  finished?: boolean | number | string
  /** Pieces that have been through all processes, where the whole order was asked for. */
  finish_num?: number
  step?: Share
  record?: TicketProcess[]
}

export interface TicketProcess extends ProcessRow {
  /** Pieces reported so far. */
  finish_num: number
  /** Who reported and when, on two lines. */
  finish_remark?: string
  /** Keeps the process on the scanning pages when it is complete. */
  finishd?: boolean | number | string
  /** Whose work it is, on a ticket that was asked for alone. */
  logs?: Pick<PieceworkScanLog, 'id' | 'staff_id' | 'num'>[] | null
}

/** A ticket with what its label says of the order and the style. */
export interface ScannedTicket extends Ticket, Pick<Order, 'order_no' | 'desk_no' | 'outgoing_status' | 'wff_desk_no'> {
  style_id: number
  style_name: string
  style_no: string
  dep_name?: string
  create_time?: string
  /** The sending company's bundle number, on orders received from outside. */
  wff_bundle_no?: string
  receiver_gongfei_list?: ReceivingTicket[]
}

/** Where a bundle's work came from another company in several lots, each lot has a ticket of its own. */
export interface ReceivingTicket {
  origin_gongfei_no: string
  gongfei_no: string
  /** The processes that it covers, as one text. */
  process: string
}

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

export const ticketsPage = listAt<Ticket>('/garment/product/gongfei/page')
export const reportsPage = listAt<PieceworkScanLog>('/garment/product/gongfei/log/page')

/** The ticket of a scanned code or of an id; nothing when there is none. */
export async function getTicket(query: { id: Id; staff_id?: Id; receiver_gongfei_no?: string }) {
  return (await get<ScannedTicket | null>('/garment/product/gongfei/get', query)).data
}

export function reportWork(report: WorkReport) {
  return post('/garment/product/gongfei/log/create', report)
}

/**
 * Whether a report without an answer has arrived, by the ticket as it was before and as it is now: all of its processes
 * have risen by it and name the worker. Gives nothing where a colleague may have done the same.
 */
export function hasArrived(
  before: Pick<Ticket, 'record'>,
  now: Pick<Ticket, 'record'> | null | undefined,
  processes: WorkReport['processes'],
  worker?: string,
): boolean | undefined {
  const find = (ticket: Pick<Ticket, 'record'> | null | undefined, index: Id) =>
    ticket?.record?.find(({ no }) => sameId(no, index))
  const isOurs = processes.map(({ num, index }) => {
    const [old, current] = [find(before, index), find(now, index)]
    if ((current?.finish_num ?? 0) - (old?.finish_num ?? 0) < num) return false
    const remark = current?.finish_remark ?? ''
    return (remark !== (old?.finish_remark ?? '') && !!worker && remark.split('\n')[0] === worker) || undefined
  })
  if (isOurs.includes(false)) return false
  return isOurs.every(Boolean) || undefined
}

/** The numbers of the processes that the signed-in user wants chosen on tickets of this style. */
export async function getRememberedProcesses(style_id: number): Promise<Id[]> {
  const { data } = await post('/garment/product/gongfei/getRememberScanProcess', { style_id })
  return Array.isArray(data) ? data : []
}

/** The back end asks for a confirmation where more than `num` has been reported: send it through `act`. */
export function changeQuantity(change: { id: number; num?: number | string; remark?: string }, isSure: boolean) {
  return post('/garment/product/gongfei/changeNum', { ...change, refresh: isSure })
}

export const hasQuantity = async (id: Id, num?: Id) => sameId((await getTicket({ id }))?.num, num)

export async function getProcessGroups(gongfeiId: Id): Promise<ProcessGroup[]> {
  return (await get<ProcessGroup[] | null>('/garment/product/gongfei/log/processGroup', { gongfeiId })).data ?? []
}

/** Corrects how much was reported. The back end asks for a confirmation where that is more than the bundle holds. */
export function adjustReports(list: { num: number | ''; id: number }[]) {
  return post('/garment/product/gongfei/log/manualAdjustment', { list })
}

/** Whether a ticket's reports are as they were corrected. */
export async function areAdjusted(gongfeiId: Id, list: { num: number | ''; id: number }[]) {
  const reports = (await getProcessGroups(gongfeiId)).flatMap(({ gongfei_log_list }) => gongfei_log_list)
  return list.every(({ id, num }) => reports.some((report) => report.id === id && Number(report.num) === Number(num)))
}

/** What a report is worth, as a text. */
export function amountOf({ price, num }: Pick<PieceworkScanLog, 'price' | 'num'>) {
  return zero(price * num || 0)
}

/** Takes reports back, one or several: they no longer count towards wages. */
export function cancelReports(id: number | number[]) {
  return post('/garment/product/gongfei/log/cancel', { id })
}

/** Whether somebody has taken a report back. */
export function isCancelled({ settle_status }: Pick<PieceworkScanLog, 'settle_status'>) {
  return sameId(settle_status, 0)
}

/** Whether none of these reports counts any more. */
export async function areCancelled(ids: number[]) {
  const query = { pageNo: 1, pageSize: ids.length, filter: { id: ids }, op: { id: 'IN' } }
  const { data } = await post<Rows<PieceworkScanLog>>(reportsPage, query)
  return data.rows.every(isCancelled)
}

export function finishTickets(ids: number[]) {
  return post('/garment/product/gongfei/finish', { ids })
}

export function reopenTickets(ids: number[]) {
  return post('/garment/product/gongfei/cancelFinish', { ids })
}

/** Whether all of these tickets are marked as complete now, or none of them. */
export async function areMarked(ids: number[], isDone: boolean) {
  const query = { pageNo: 1, pageSize: ids.length, filter: { id: ids }, op: { id: 'IN' } }
  const { data } = await post<Rows<Ticket>>(ticketsPage, query)
  return data.rows.every((ticket) => isFinished(ticket) === isDone)
}

/** Whether somebody has marked the ticket as a whole. Its processes are complete when nothing of them remains. */
export function isFinished({ finished }: Pick<Ticket, 'finished'>) {
  return isOn(finished)
}

/** Below 0 when more was reported than the bundle holds. */
export function remaining({ num }: Pick<Ticket, 'num'>, process?: Pick<TicketProcess, 'finish_num'>) {
  return num - (process?.finish_num || 0)
}

/** The name of a process for a narrow place: cut after so many characters. */
export function shortName(name: string | null, longest = Infinity) {
  const text = name ?? '--'
  return text.length > longest ? `${text.slice(0, longest)}...` : text
}

/** The processes that can still be reported. */
export function listedProcesses(ticket: Pick<Ticket, 'num' | 'record'>) {
  return (ticket.record ?? []).filter((process) => remaining(ticket, process) !== 0 || isOn(process.finishd))
}

/** Why a scanned ticket has nothing to report, where it hasn't. */
export function whyNothingLeft(ticket?: Pick<Ticket, 'num' | 'record' | 'finished'> | null): PlainKey | undefined {
  if (!ticket) return 'changenum.not-find'
  if (isFinished(ticket) || !listedProcesses(ticket).length) return 'scan.gongfei-finished-warning'
}

/** The bundles, each with as many pieces as remain of one process. */
export function bundlesToReport(tickets: Ticket[], no?: Id): Ticket[] {
  return tickets.map((ticket) => ({
    ...ticket,
    num: remaining(
      ticket,
      ticket.record?.find((process) => sameId(process.no, no)),
    ),
  }))
}

/** The reports of each process, in the order of the processes. */
export function groupByProcess<Report extends Pick<PieceworkScanLog, 'step_no'>>(reports: Report[]): Report[][] {
  const groups = new Map<string, Report[]>()
  for (const report of reports) {
    const no = String(report.step_no)
    groups.set(no, [...(groups.get(no) ?? []), report])
  }
  return [...groups.values()].sort(([one], [other]) => Number(one!.step_no) - Number(other!.step_no))
}

/** How much a group of reports comes to. Parts of a piece don't count. */
export function piecesOf(reports: { num: number | '' }[]) {
  return reports.reduce((sum, { num }) => sum + Math.trunc(Number(num)), 0)
}

/** What was typed into a field for whole numbers: empty without a digit, and nothing at all with a decimal point. */
export function readWholeNumber(text: string): number | '' | undefined {
  if (text.includes('.')) return undefined
  const digits = text.replace(/\D/g, '')
  return digits && Number(digits)
}
