/** Cutting orders in every state, and their bundles with what has been sewn of them. */
import { OrderOrigin, OrderStatus } from '../../../../src/services/orders/codes'
import type { Order } from '../../../../src/services/orders/orders'
import type { ProcessRow } from '../../../../src/services/styles/styles'
import type { Ticket as Shown, TicketProcess } from '../../../../src/services/orders/tickets'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { processesForOrder, processesForTicket } from './order-processes'
import { isOf, FACTORY, staff, type Owned } from '../people/people'
import { styles } from '../styles/styles'

/** An order as it is stored: its style is linked by id, its progress comes from its tickets. */
export interface CuttingOrder extends Omit<Order, 'style' | 'progress'>, Owned {
  /** 0 when the order was cut without a style. */
  style_id: number
  colors: string[]
  dimensions: string[]
  /** Copied from the style when the order was made. */
  process: ProcessRow[]
  /** Of the form that it was made with. */
  token?: string
  deleted?: boolean
  /** The order of another company that this one was made for. */
  outgoing_order_id?: number
}

/** A ticket as it is stored: order and style are linked by their ids. */
export interface Ticket extends Shown, Owned {
  remark: string
  finished: boolean
  record: TicketProcess[]
  /** The sender's ticket, on work that another company sent. */
  origin_gongfei_id?: number
}

const COUNT = 47

/** What stands out of the rest, by the order's number. */
const SPECIAL: Record<number, { style?: number; pieces?: number; bundles?: number }> = {
  45: { style: 12, pieces: 50, bundles: 6 },
  42: { style: 0 },
}

/** Days since an order was made: none for the last two, some six weeks for the first. */
const age = (number: number) => (COUNT - number) * 0.927 + 0.05

function statusAtStart(number: number) {
  if (number % 11 === 5) return OrderStatus.Cancelled
  if (number % 6 === 1) return OrderStatus.Locked
  return number < 34 || number === 41 ? OrderStatus.Complete : OrderStatus.InProgress
}

function originAtStart(number: number) {
  if (number % 7 === 3) return OrderOrigin.SentOut
  return number % 9 === 8 ? OrderOrigin.ReceivedFromOutside : OrderOrigin.SelfProduced
}

export const orders = new Table<CuttingOrder>(() =>
  Array.from({ length: COUNT }, (_, at): NewRow<CuttingOrder> => {
    const number = at + 1
    const { style: styleId = ((number * 5 + 4) % styles.rows.length) + 1 } = SPECIAL[number] ?? {}
    const style = styles.find(styleId)
    const { colors, dimensions, processs } = style ?? styles.rows[0]!
    const create_time = daysAgo(age(number))
    const outgoing_status = originAtStart(number)
    const cut = { colors: colors.slice(0, 1 + (number % 3)), dimensions }
    return {
      ...cut,
      style_id: styleId,
      desk_no: String(number),
      order_no: `CJ${create_time.slice(5, 10).replace('-', '')}-${1 + (number % 3)}`,
      orders_num: bundles(number, cut).reduce((sum, { num }) => sum + num, 0),
      orders_status: statusAtStart(number),
      outgoing_status,
      wff_desk_no: outgoing_status === OrderOrigin.ReceivedFromOutside ? String(number * 3 + 100) : '',
      create_time,
      dep_ids: String(3 + (number % 2)),
      process: processesForOrder(processs!.process),
    }
  }),
)

/** Size by size, the colours in turn. */
function bundles(number: number, { colors, dimensions }: Pick<CuttingOrder, 'colors' | 'dimensions'>) {
  const { pieces = 20 + (number % 4) * 5, bundles = 2 + (number % 2) } = SPECIAL[number] ?? {}
  return dimensions.flatMap((dimension) =>
    Array.from({ length: bundles }, () => colors.map((color) => ({ color, dimension, num: pieces }))).flat(),
  )
}

/** Somebody sewed at a colleague's machine until she left, and is still due the last of it. */
const LEAVER = { realname: '余晓玲', colleague: '曹文娟', left: 9 }

/** Who sat at somebody's machine at a moment. */
function workerAt(realname: string, time: string) {
  return realname === LEAVER.colleague && time < daysAgo(LEAVER.left) ? LEAVER.realname : realname
}

/** Days from the first process of an order to the last. */
const LONGEST = 14

/** The share of an order's work that is done when the factory opens. */
function workAtStart({ id, orders_status }: CuttingOrder) {
  if (orders_status === OrderStatus.Complete) return 1
  if (orders_status === OrderStatus.Cancelled) return 0
  return Math.min((COUNT - id - 1) / 14, 0.95)
}

export const tickets = new Table<Ticket>(() => orders.rows.flatMap(ticketsAtStart))

function ticketsAtStart(order: CuttingOrder): NewRow<Ticket>[] {
  const { id, process } = order
  const cut = bundles(id, order)
  const work = workAtStart(order)
  const workers = staff.rows.filter(
    (person) => isOf(person, FACTORY.id) && String(person.dep_id) === order.dep_ids && person.login_status === 1,
  )
  const days = Math.min(age(id), LONGEST)
  const times = process.map((_, at) => daysAgo(age(id) - (days * at) / process.length))

  return cut.map((bundle, at) => {
    // The first bundles are ahead of the last ones.
    const stepsDone = Math.round(process.length * Math.min(1.5 * work - (0.5 * at) / cut.length, 1))
    return {
      ...bundle,
      orders_id: id,
      bundle_num: at + 1,
      gongfei_no: `GF${id}-${at + 1}`,
      remark: '',
      finished: order.orders_status === OrderStatus.Complete,
      record: processesForTicket(process, bundle.dimension).map((row, step) => {
        const isDone = step < stepsDone
        const { realname } = workers[(at + step) % workers.length]!
        return {
          ...row,
          finish_num: isDone ? bundle.num : 0,
          finish_remark: isDone ? `${workerAt(realname, times[step]!)}\n${times[step]}` : '',
        }
      }),
    }
  })
}

export function ticketsOf({ id }: CuttingOrder) {
  return tickets.rows.filter(({ orders_id }) => orders_id === id)
}

/** Percent of all pieces of all processes. A ticket that was marked finished counts whole. */
export function progressOf(tickets: Ticket[]) {
  let done = 0
  let all = 0
  for (const { num, finished, record } of tickets) {
    all += num * record.length
    for (const { finish_num } of record) done += finished ? num : Math.min(finish_num, num)
  }
  return all && Math.round((10_000 * done) / all) / 100
}

/** Pieces of a bundle that have been through all processes. A ticket that was marked finished counts whole. */
export function finishedPieces({ num, finished, record }: Ticket) {
  if (finished) return num
  return record.length ? Math.min(...record.map(({ finish_num }) => finish_num)) : 0
}

/** A ticket with its figures. Without processes it has no progress, which the back end writes as a text. */
export function withProgress(ticket: Ticket) {
  return {
    ...ticket,
    finish_num: finishedPieces(ticket),
    step: ticket.record.length ? progressOf([ticket]) : 'NaN',
  }
}
