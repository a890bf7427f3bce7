/** How far the processes of cutting orders are: by bundle, by process and by colour. */
import { askTwice } from '@/core/ask-twice'
import type { Days } from '@/core/dates'
import { groupBy } from '@/core/group-by'
import { post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findAllRows, findRows, listAt } from '@/core/paged-list'
import type { FullOrder, Order, Share } from './orders'
import type { Ticket, TicketProcess } from './tickets'

/** What all orders of a list come to. */
export interface OrderSums {
  orders_num: number
  finished_num: number
}

export const ordersInWorkPage = listAt<Order, OrderSums>('/garment/product/orders/page')

/** Pieces and processes that were done between two days. */
export async function countFinished([start_time, end_time]: Days) {
  const path = '/garment/product/gongfei/log/finishNum'
  const count = () => post<{ finish_num: number; process_num: number }>(path, { start_time, end_time })
  return (await askTwice(count)).data
}

export async function countFinishedByStyle([start_time, end_time]: Days) {
  const days = { start_time, end_time }
  const path = '/garment/product/gongfei/log/styleFinishNum'
  return (await post<{ style_name: string; finish_qty: number }[] | null>(path, days)).data ?? []
}

export interface ProcessReport {
  no: Id
  name: string
  two_day_before_qty: number
  yesterday_qty: number
  today_qty: number
  total_qty: number
  finished_qty: number
  /** In Chinese, as in "未开始". */
  status: string
}

export interface ReportQuery {
  style_id: Id
  /** Lay numbers, whatever the name says. */
  order_ids: Id[]
  color: string
  dimension: string
  gongfei_ids?: Id[]
}

export async function reportProcesses(query: ReportQuery) {
  return (await post<ProcessReport[] | null>('/production/report/processProgress', query)).data ?? []
}

/** How much of a process is done, in whole percent. */
export function reportedShare({ total_qty, finished_qty }: Pick<ProcessReport, 'total_qty' | 'finished_qty'>) {
  const { total, done } = count(total_qty, finished_qty)
  return `${done > 0 && total ? Math.round((done / total) * 100) : 0}%`
}

/** The lays that a style was cut in. */
export async function listLays({ id, name }: { id: Id; name: string }) {
  const filter = { style__name: name, style__id: id }
  const rows = await findAllRows(laysPage, { filter, op: { style__name: 'LIKE', style__id: 'EQ' } })
  return [...new Set(rows.map(({ desk_no }) => String(desk_no ?? '')).filter((desk) => desk.trim()))]
}

/** A lay's order, found by its number. */
export async function findOrdersOfLay(desk_no: Id, style_id: Id) {
  const [filter, op] = [{ desk_no }, { desk_no: 'LIKE' }]
  const { rows, total } = await findRows(laysPage, { filter, op })
  const found = ordersOfLay(rows, desk_no, style_id)
  if (rows.length >= total && found.length < 2) return found
  // Of all styles there may be thousands with a 1 in it, and they may not say which style they are of.
  const ofStyle = { filter: { ...filter, style__id: style_id }, op: { ...op, style__id: 'EQ' } }
  const further = await findAllRows(laysPage, ofStyle, true).catch(() => [])
  return further.length ? ordersOfLay(further, desk_no, style_id) : found
}

/** Numbers that only contain the lay's, and other styles' lays, don't count. */
function ordersOfLay(rows: Lay[], desk_no: Id, style_id: Id) {
  const own = rows.filter((row) => {
    const id = row.style_id ?? row.style?.id
    return !id || sameId(id, style_id)
  })
  // Where rows don't say which lay they are, the first one has to do.
  if (own.every((row) => row.desk_no === undefined)) return own.slice(0, 1)
  return own.filter((row) => sameId(row.desk_no, desk_no))
}

type Lay = Order & { style_id?: Id; colors: string[]; dimensions: string[] }
const laysPage = listAt<Lay>('/garment/product/orders/page')

interface Pieces {
  total: number
  done: number
  left: number
}

/** Quantities may come as texts, or not at all. */
function count(num: unknown, finish_num: unknown): Pieces {
  const [total, done] = [Number(num) || 0, Number(finish_num) || 0]
  return { total, done, left: total - done }
}

function sumOf(parts: Pieces[]) {
  return parts.reduce((sum, part) => count(sum.total + part.total, sum.done + part.done), count(0, 0))
}

/** Each bundle with what is done of it, and all of them together. */
export function byBundle(tickets: Ticket[]) {
  const rows = tickets.map((ticket) => {
    const pieces = count(ticket.num, ticket.finish_num)
    const percent = pieces.total ? Math.round((pieces.done / pieces.total) * 10_000) / 100 : 0
    return { ticket, percent, ...pieces }
  })
  return { rows, sum: sumOf(rows) }
}

/** The bundles of each colour, with what is done of them. */
export function byColour(tickets: Ticket[]) {
  return groupBy(tickets, ({ color }) => color).map(([color, group]) => ({ color, ...byBundle(group) }))
}

/** The pieces of a process that are done on a ticket, if it has that process. */
export function doneOf({ record }: Pick<Ticket, 'record'>, name: string) {
  return record?.find((process) => process.name === name)?.finish_num
}

/** Each process of an order with its share, over all bundles and by colour. */
export function processShares({ process, gongfeis }: Pick<FullOrder, 'process' | 'gongfeis'>) {
  return process.map(({ name }) => {
    const colours = groupBy(gongfeis, ({ color }) => color).map(([color, group]) => ({
      color,
      ...sumOf(group.map((ticket) => count(ticket.num, doneOf(ticket, name)))),
    }))
    const all = sumOf(colours)
    return { name, ...all, percent: all.total ? Math.round((all.done / all.total) * 100) : 0, colours }
  })
}

/** Each process with the pieces of the bundles that have it. */
export function processTotals(tickets: Pick<Ticket, 'num' | 'record'>[]) {
  const entries = tickets.flatMap(({ num, record }) => (record ?? []).map((process) => ({ ...process, num })))
  return groupBy(entries, ({ name }) => name)
    .map(([name, group]) => ({
      name,
      no: group[group.length - 1]!.no,
      ...sumOf(group.map(({ num, finish_num }) => count(num, finish_num))),
    }))
    .sort((one, other) => one.no - other.no)
}

/** A share as lists show it: 37.3%, 50%; what has no processes is done. */
export function percentText(step?: Share) {
  const percent = Number(step ?? NaN)
  return `${Number.isNaN(percent) ? 100 : Math.round(percent * 10) / 10}%`
}

/** What a worker has done of a process: name and quantity on the first line, the time on the second. */
export function reportText({ finish_remark, finish_num }: TicketProcess, quantity: string) {
  return (finish_remark ?? '').replace('\n', `   ${quantity} ${finish_num ?? 0}\n`)
}
