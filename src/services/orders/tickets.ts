/** Bundle tickets: a bundle of cut pieces of one colour and size each, with how far its processes have come. */
import type { Work } from '@/core/action'
import { findByIds } from '@/core/find-by-ids'
import { get, post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import type { PlainKey } from '@/core/translation'
import { isOn } from '@/core/values'
import type { ProcessRow } from '@/services/styles/styles'
import type { Order, Share } from './orders'
import type { PieceworkScanLog } from './reports'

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

export const ticketsPage = listAt<Ticket>('/garment/product/gongfei/page')

/** The ticket of a scanned code or of an id; nothing when there is none. */
export async function getTicket(query: { id: Id; staff_id?: Id; receiver_gongfei_no?: string }) {
  const { data } = await get<ScannedTicket | null>('/garment/product/gongfei/get', query)
  // None may come as an empty record or list.
  return data?.id ? data : null
}

/** The back end has a doubt where more than `num` has been reported. */
export const quantityChange = (change: { id: number; num?: number | string; remark?: string }): Work => ({
  send: (isSure) => post('/garment/product/gongfei/changeNum', { ...change, refresh: isSure }),
  about: change.id,
  arrived: async () => sameId((await getTicket({ id: change.id }))?.num, change.num),
})

/** Marks whole tickets as complete, or takes that back. */
export function markTickets(ids: number[], isDone: boolean) {
  return post(`/garment/product/gongfei/${isDone ? 'finish' : 'cancelFinish'}`, { ids })
}

/** The same, for pages that don't list the tickets themselves. */
export const ticketMarking = (ids: number[], isDone: boolean): Work => ({
  about: `mark ${ids}`,
  send: () => markTickets(ids, isDone),
  arrived: async () => (await findByIds(ticketsPage, ids))?.every((ticket) => isFinished(ticket) === isDone),
})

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
  if (!isFinished(ticket) && !ticket.record?.length) return 'scan.no-processes-yet'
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
