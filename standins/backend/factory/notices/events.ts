/** What happens in a factory that others should hear of or be able to look up: entries of its log, and messages. */
import { EventCategory, LogType } from '../../../../src/services/notices/codes'
import type { NoticeMessage } from '../../../../src/services/notices/notices'
import { Table, type NewRow } from '../../table'
import { now } from '../dates'
import { orders, tickets, type Ticket } from '../orders/orders'
import { amount, CANCELLED, reports, type Report } from '../orders/reports'
import { headOf, staff, type Owned, type Person } from '../people/people'
import { styles } from '../styles/styles'

/**
 * An entry hangs on a ticket or on a style: price changes carry style_id, the other events here
 * gongfei_id.
 */
export interface StoredLogEntry extends Owned {
  id: number
  log_sub_type: LogType
  /** Plain, or a record as JSON. */
  log_title: string
  /** Who did it. */
  staff_id: number
  gongfei_id?: number
  style_id?: number
  create_time: string
}

/**
 * Pick makes data and the rest mandatory, and staff_see must be a list, so isFor judges such a
 * notice by its names and never by a position.
 */
export interface EventMessage
  extends Owned, Required<Pick<NoticeMessage, 'name' | 'content' | 'create_time' | 'data'>> {
  staff_see: number[]
}

/**
 * Building an event stores nothing. tell adds the entry to the log, and the message to the notices
 * if there is one.
 */
export interface Event {
  entry: NewRow<StoredLogEntry>
  message?: EventMessage
}

type Process = Ticket['record'][number]

/** The figures of a process that an entry is about. */
const figures = (process_name: string, qty: number, unit_price: number, title?: string) =>
  JSON.stringify({ process_name, qty, unit_price, amount: amount(qty, unit_price), title })

/**
 * The company is that of the person who acted. `about` is spread last and holds the link to a
 * ticket or style.
 */
function entry(log_sub_type: LogType, by: Person, log_title: string, about: Partial<StoredLogEntry>, time: string) {
  return { log_sub_type, log_title, staff_id: by.id, company_id: by.company_id, create_time: time, ...about }
}

/** What messages say of a bundle. The workers hear of it, and the head of the company. */
function message(
  name: EventCategory,
  by: Person,
  ticket: Ticket,
  { workers, words, data }: { workers: number[]; words: string; data: object },
  time: string,
): EventMessage {
  // The order must exist. Its style need not: an order cut without one has style_id 0, and the
  // style name becomes empty.
  const { style_id, desk_no } = orders.find(ticket.orders_id)!
  return {
    ...{ name, content: `${desk_no} 床第 ${ticket.bundle_num} 扎：${words}` },
    ...{ company_id: by.company_id, create_time: time },
    staff_see: [headOf(by.company_id)!.id, ...workers],
    data: { desk_no, operator: by.realname, style_name: styles.find(style_id)?.name ?? '', date: time, ...data },
  }
}

/**
 * The ticket must already hold its new quantity, since `num` is read from it; the old one comes as
 * `before`.
 */
export function quantityChanged(ticket: Ticket, before: number, by: Person, time = now()): Event {
  const { id, num, gongfei_no, record } = ticket
  // A cancelled report has settle_status 0 and drops out here, so its worker isn't told. Somebody
  // with two live reports is listed twice, which isFor doesn't mind.
  const work = reports.rows.filter(({ gongfei_id, settle_status }) => gongfei_id === id && settle_status)
  // The first process that is short of the new quantity, else the first of all. At 30 pieces, with
  // 30 and 20 done, it is the second. A ticket without processes gives an empty name.
  const process = record.find(({ finish_num }) => finish_num < num) ?? record[0]
  const words = `数量由 ${before} 件改为 ${num} 件`
  const data = { gongfei_no, original_quantity: before, quantity: num, process_name: process?.name ?? '' }
  const workers = work.map(({ staff_id }) => staff_id)
  return {
    entry: entry(LogType.QuantityChanged, by, words, { gongfei_id: id }, time),
    message: message(EventCategory.QuantityChanged, by, ticket, { workers, words, data }, time),
  }
}

/**
 * Reads the report without changing its state. The same words go into the entry's JSON title and,
 * plain, into the message.
 */
export function reportCancelled(ticket: Ticket, report: Report, by: Person, time = now()): Event {
  const { staff_id, step_no, step_name, num, price } = report
  const staff_name = staff.find(staff_id)?.realname ?? ''
  const words = `撤销${staff_name}登记的“${step_name}”${num} 件`
  const data = { quantity: num, process_no: step_no, process_name: step_name, staff_name }
  return {
    entry: entry(LogType.ReportCancelled, by, figures(step_name, num, price, words), { gongfei_id: ticket.id }, time),
    message: message(EventCategory.ReportCancelled, by, ticket, { workers: [staff_id], words, data }, time),
  }
}

/**
 * `by` is logged as the one who acted; the worker appears just in the title. Nobody gets a
 * message.
 */
export function reportedForOther(
  ticket: Ticket,
  { name, price }: Process,
  num: number,
  worker: Person,
  by: Person,
  time = now(),
): Event {
  const title = figures(name, num, Number(price), `替 ${worker.realname} 扫菲登记`)
  return { entry: entry(LogType.ReportedForOther, by, title, { gongfei_id: ticket.id }, time) }
}

export function finishedByHand(ticket: Ticket, by: Person, time = now()): Event {
  return { entry: entry(LogType.FinishedByHand, by, '整扎设为完成', { gongfei_id: ticket.id }, time) }
}

/**
 * Belongs to a style, not a bundle, so the JSON has neither quantity nor amount.
 */
export function priceChanged(style_id: number, name: string, from: unknown, to: unknown, by: Person, time = now()) {
  const title = JSON.stringify({ process_name: name, title: `单价由 ${from} 元改为 ${to} 元` })
  return { entry: entry(LogType.PriceChanged, by, title, { style_id }, time) }
}

const HEAD = '陈国强'
const FOREMEN = ['沈建华', '王秀英', '朱爱华']
const SAMPLES = 64

/** Some of what has happened before the factory opened, the latest at the end. It clings to work that was reported. */
export function pastEvents(): Event[] {
  const work = reports.rows.filter(({ settle_status }) => settle_status !== CANCELLED)
  // The names above must match a realname in staff exactly, or building the entry fails on a
  // missing person.
  const called = (name: string) => staff.rows.find(({ realname }) => realname === name)!

  // Reports are sorted by time, so a higher `at` never picks an earlier one. Of 1001 reports, at =
  // 0 takes index 24, at = 31 index 647 and at = 63 the last, index 1000.
  return Array.from({ length: SAMPLES }, (_, at) => {
    // Most of it lies in the last days.
    const report = work[work.length - 1 - Math.floor((work.length - 1) * ((SAMPLES - 1 - at) / SAMPLES) ** 1.5)]!
    const ticket = tickets.find(report.gongfei_id)!
    // A report keeps its step number as text, hence the conversion before comparing.
    const process = ticket.record.find(({ no }) => String(no) === report.step_no)!
    const { style_id } = orders.find(ticket.orders_id)!
    // Passed on to every event, which would otherwise be dated now.
    const time = report.create_time
    const foreman = called(FOREMEN[at % FOREMEN.length]!)
    // Remainders 4 and 5 share the default, so work reported for others comes up twice in six.
    // Just the first two cases yield messages: 22 of the 64.
    switch (at % 6) {
      case 0:
        return quantityChanged(ticket, ticket.num + 1 + (at % 3), foreman, time)
      case 1:
        // The copy gets its own number of pieces, at = 7 giving 8, while the stored report stays
        // as it is.
        return reportCancelled(ticket, { ...report, num: 1 + (at % 9) }, called(HEAD), time)
      case 2:
        return priceChanged(style_id, process.name, process.price, Number(process.price) + 0.05, called(HEAD), time)
      case 3:
        return finishedByHand(ticket, foreman, time)
      default:
        return reportedForOther(ticket, process, report.num, staff.find(report.staff_id)!, foreman, time)
    }
  })
}

/**
 * Takes the entries alone; the notices call pastEvents themselves for the messages.
 */
export const operationLog = new Table<StoredLogEntry>(() => pastEvents().map(({ entry }) => entry))
