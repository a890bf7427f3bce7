/*
 * Lists cutting orders and carries out what can be done to existing ones: changing their status,
 * binning, restoring, and giving them the current processes of their style. Reading goes through
 * brief for rows and detail for a single order, both of which work out progress from the tickets
 * at that moment. The changing endpoints write straight into the records of the shared tables, so
 * they look up and check the orders before they alter the first one. Orders, tickets and reports
 * hang together by id and by process name, which is why del and sync touch more than the order
 * itself.
 */
import { OrderStatus } from '../../../../src/services/orders/codes'
import type { Order } from '../../../../src/services/orders/orders'
import { done, Refusal, type Endpoint, type Text } from '../../answers'
import { found, readOnly } from '../../collection'
import {
  finishedPieces,
  orders as table,
  progressOf,
  tickets,
  ticketsOf,
  withProgress,
  type CuttingOrder,
  type Ticket,
} from '../../factory/orders/orders'
import { processesForOrder, processesForTicket } from '../../factory/orders/order-processes'
import { companyOf } from '../../factory/outsourcing/companies'
import { FACTORY } from '../../factory/people/people'
import { reports } from '../../factory/orders/reports'
import { styles } from '../../factory/styles/styles'
import { idsOf } from '../../table'

const { InProgress, Locked, Complete } = OrderStatus

/** Which status may follow which, and what is said then. */
const CHANGES: Record<string, Text> = {
  [`${InProgress}>${Locked}`]: ['锁定成功', 'Locked'],
  [`${InProgress}>${Complete}`]: ['已设为完成', 'Marked as complete'],
  [`${Locked}>${InProgress}`]: ['解锁成功', 'Unlocked'],
  [`${Complete}>${InProgress}`]: ['已取消完成', 'No longer marked as complete'],
}

/**
 * Leaves the process list out of the row; detail puts it back. style is undefined when the order's
 * style can't be found.
 */
function brief(order: CuttingOrder): Order & { colors: string[]; dimensions: string[] } {
  const { process: _process, ...row } = order
  const style = styles.find(order.style_id)
  return {
    ...row,
    style: style && pick(style, 'id', 'name', 'style_no', 'style_img'),
    progress: progressOf(ticketsOf(order)),
  }
}

function sum<T>(records: T[], count: (record: T) => number) {
  return records.reduce((sum, record) => sum + count(record), 0)
}

function pick<T, K extends keyof T>(record: T, ...fields: K[]) {
  return Object.fromEntries(fields.map((field) => [field, record[field]])) as Pick<T, K>
}

/**
 * An order without a company_id is shown as FACTORY's own.
 */
function detail(order: CuttingOrder) {
  const gongfeis = ticketsOf(order)
  return {
    ...brief(order),
    company: companyOf(order.company_id ?? FACTORY.id),
    process: order.process,
    step: progressOf(gongfeis),
    gongfeis: gongfeis.map(withProgress),
  }
}

/**
 * One change for all: every order must be in a state that CHANGES lets pass to the new status, or
 * none is altered. Locked to complete is not listed, so such an order has to be unlocked first. An
 * empty list of ids is refused too, as there is no changes[0]. The answer uses the words for the
 * first order.
 */
const changeStatus: Endpoint = ({ body: { id, field, status } }) => {
  const orders = idsOf(id).map((id) => found(table, id))
  const changes = orders.map(({ orders_status }) => CHANGES[`${orders_status}>${status}`])
  if (field !== 'orders_status' || !changes[0] || changes.includes(undefined)) {
    throw new Refusal(['裁床单当前状态不能这样修改', "An order in this state can't be changed so"])
  }
  for (const order of orders) order.orders_status = Number(status)
  return done(changes[0])
}

/** Moves live orders into the bin, and those in the bin out of the world. */
const del: Endpoint = ({ body }) => {
  const orders = idsOf(body.ids).map((id) => found(table, id))
  // Has to be worked out before the loop below sets deleted, or orders on their way into the bin
  // would be removed at once.
  const gone = orders.filter(({ deleted }) => deleted).map(({ id }) => id)
  table.remove(gone)
  // Tickets go only with orders that are removed for good; those of a binned order stay, so that
  // recover needs to do no more than clear the flag.
  tickets.remove(tickets.rows.filter(({ orders_id }) => gone.includes(orders_id)).map(({ id }) => id))
  for (const order of orders) order.deleted = true
  return done(['删除成功', 'Deleted'])
}

const recover: Endpoint = ({ body }) => {
  for (const id of idsOf(body.ids)) found(table, id).deleted = false
  return done(['恢复成功', 'Restored'])
}

/** Reports name their process by its number, which may be another one's now. */
function renumber({ id, record }: Ticket) {
  // If P2 was number 2 and is now number 1, a report on P2 changes its step_no from '2' to '1'. A
  // process that the ticket no longer has leaves the number blank.
  for (const report of reports.rows.filter(({ gongfei_id }) => gongfei_id === id)) {
    report.step_no = String(record.find(({ name }) => name === report.step_name)?.no ?? '')
  }
}

/** Gives orders the processes that their style has now. Work that was reported stays with the process of that name. */
const sync: Endpoint = ({ body: { ids, style_id, force } }) => {
  const { processs } = found(styles, style_id)
  const changed = idsOf(ids).map((id) => found(table, id))
  const isReported = changed.some((order) =>
    ticketsOf(order).some(({ record }) => record.some(({ finish_num }) => finish_num > 0)),
  )
  // Asked before anything changes: the caller may send the same request again with force.
  if (isReported && !force) {
    throw new Refusal(['裁床单已有计件记录，确定同步吗？', 'Work has been reported on these orders. Sync them?'], 4000)
  }
  for (const order of changed) {
    order.process = processesForOrder(processs?.process ?? [])
    for (const ticket of ticketsOf(order)) {
      // The old record is passed along so that reported work can be carried over. renumber reads
      // the new record and therefore has to come after this.
      ticket.record = processesForTicket(order.process, ticket.dimension, ticket.record)
      renumber(ticket)
    }
  }
}

export const orders = {
  ...readOnly('/garment/product/orders', table, {
    row: brief,
    detail,
    search: ['desk_no', 'order_no', 'style__name', 'style__style_no'],
    // Both sides become booleans, so a missing flag means the same as false: a request that
    // doesn't mention deleted gets the live orders.
    only: (order, body) => !!order.deleted === !!body.deleted,
    newestFirst: true,
    // orders_num adds the planned pieces of the orders, finished_num the finished pieces of all
    // their tickets.
    sums: (orders: CuttingOrder[]) => ({
      orders_num: sum(orders, ({ orders_num }) => orders_num),
      finished_num: sum(orders.flatMap(ticketsOf), finishedPieces),
    }),
  }),
  'POST /garment/product/orders/changeStatus': changeStatus,
  'POST /garment/product/orders/del': del,
  'POST /garment/product/orders/recover': recover,
  'POST /garment/product/orders/sync': sync,
}
