/** The piece work that was reported: what wages are counted from. */
import { sameId } from '../../../../src/core/ids'
import type { PieceworkScanLog } from '../../../../src/services/orders/reports'
import { Table, type NewRow } from '../../table'
import { tickets, type Ticket } from './orders'
import { staff } from '../people/people'

/** A report as it is stored: staff, ticket, order and style are linked by their ids. */
export interface Report extends Omit<
  PieceworkScanLog,
  'staff' | 'style' | 'orders' | 'gongfei' | 'color' | 'dimension'
> {
  /** What it was settled and paid out with. */
  settlement_id?: number
  payout_id?: number
}

/** The states of a report. */
export const CANCELLED = 0
export const UNSETTLED = 1
export const SETTLED = 2
export const PAID = 3

/** Bundles of so many pieces are sewn by two. */
const LARGE = 50

export const reports = new Table<Report>(() => {
  const idOf = new Map(staff.rows.map(({ realname, id }) => [realname, id]))
  return tickets.rows
    .flatMap((ticket) =>
      ticket.record.flatMap((process) => {
        const [realname, time] = process.finish_remark!.split('\n')
        if (!time) return []
        const by = (staff_id: number, num: number) => reportOf(ticket, process, staff_id, num, time)
        const worker = idOf.get(realname!)!
        const { num } = ticket
        if (num < LARGE) return by(worker, num)
        const half = Math.ceil(num / 2)
        const shared = [by(worker - 1, half), by(worker, num - half)]
        // Somebody has counted the whole bundle as his own at first.
        return process.no === 1 ? [{ ...by(worker, num), settle_status: 0 }, ...shared] : shared
      }),
    )
    .sort((one, other) => (one.create_time < other.create_time ? -1 : 1))
})

/** The reports on one process of a ticket, without those that were cancelled. */
export function liveReports(ticket: Ticket, { no }: Pick<Ticket['record'][number], 'no'>) {
  return reports.rows.filter(
    ({ gongfei_id, step_no, settle_status }) => gongfei_id === ticket.id && sameId(step_no, no) && settle_status,
  )
}

/** The processes that people want chosen on their next ticket of a style. */
export const remembered = new Table<{ id: number; staff_id: number; style_id: number; processes: number[] }>(() => [])

/** Corrections that the back end has asked about: sent again, they are meant. */
export const questions = new Table<{ id: number; staff_id: number; list: string }>(() => [])

export const amount = (num: number, price: number) => Number((num * price).toFixed(4))

export function reportOf(
  { id }: Ticket,
  { no, name, price, open }: Ticket['record'][number],
  staff_id: number,
  num: number,
  create_time: string,
  remark = '',
): NewRow<Report> {
  return {
    gongfei_id: id,
    staff_id,
    step_no: String(no),
    step_name: name,
    current_step: name,
    num,
    price: Number(price),
    total: amount(num, Number(price)),
    create_time,
    remark,
    settle_status: 1,
    open_status: open ? 1 : 2,
  }
}
