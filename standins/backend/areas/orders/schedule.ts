/** How far production is, by day, style and process. */
import { sameId } from '../../../../src/core/ids'
import type { Endpoint, Endpoints } from '../../answers'
import { found } from '../../collection'
import { daysAgo } from '../../factory/dates'
import { orders, progressOf, ticketsOf, withProgress, type Ticket } from '../../factory/orders/orders'
import { finishedBetween, reportsBetween, ticketsMovedBy } from '../../factory/orders/finished'
import { reports } from '../../factory/orders/reports'
import { isOf } from '../../factory/people/people'
import { styles } from '../../factory/styles/styles'

/**
 * Both figures add the pieces of reports, finish_num over what finishedBetween yields and
 * process_num over what reportsBetween yields for the same call.
 */
const finishNum: Endpoint = (call) => ({
  finish_num: finishedBetween(call).reduce((sum, { report }) => sum + report.num, 0),
  process_num: reportsBetween(call).reduce((sum, { report }) => sum + report.num, 0),
})

/**
 * Adds up by style name, so two styles of the same name share one line. Work whose order or style
 * can't be found is gathered under a blank name.
 */
const styleFinishNum: Endpoint = (call) => {
  const sums = new Map<string, number>()
  for (const { report, ticket } of finishedBetween(call)) {
    const name = styles.find(orders.find(ticket.orders_id)?.style_id)?.name ?? ''
    sums.set(name, (sums.get(name) ?? 0) + report.num)
  }
  return [...sums].map(([style_name, finish_qty]) => ({ style_name, finish_qty }))
}

/** Each process of the chosen tickets: what was done in the last three days, and in all. */
const processProgress: Endpoint = ({ body, user }) => {
  const { style_id, order_ids = [], color, dimension, gongfei_ids } = body
  // A filter that wasn't sent lets everything pass. Comparing as strings makes 12 and '12' equal.
  const isEqual = (value: unknown, wanted: unknown) => !wanted || String(value) === String(wanted)
  // Narrows from the company's live orders to the style, then to the tickets. The first of
  // order_ids is compared with desk_no, not with the order's id.
  const chosen = orders.rows
    .filter((order) => isOf(order, user.company_id) && !order.deleted)
    .filter((order) => order.style_id === Number(style_id) && isEqual(order.desk_no, order_ids[0]))
    .flatMap(ticketsOf)
    .filter((ticket) => isEqual(ticket.color, color) && isEqual(ticket.dimension, dimension))
    .filter(({ id }) => !gongfei_ids?.length || gongfei_ids.some((wanted: number) => sameId(id, wanted)))

  // Processes are told apart by name. One that occurs in several tickets gets a single line, at
  // the place where it was first met and with the no of the last ticket that has it.
  const steps = new Map(chosen.flatMap(({ record }) => record.map(({ no, name }) => [name, no] as const)))
  return [...steps].map(([name, no]) => {
    // A ticket counts only if it has this process: of two bundles of 10, one without it, the total
    // is 10. With 0 pieces done the status is 未开始, with 7 it is 未完成, and from 10 on 已完成.
    const total_qty = sum(chosen, ({ num, record }) => (record.some((row) => row.name === name) ? num : 0))
    const finished_qty = sum(chosen, ({ record }) => record.find((row) => row.name === name)?.finish_num ?? 0)
    return {
      ...{ no, name, total_qty, finished_qty },
      two_day_before_qty: doneOn(chosen, name, 2),
      yesterday_qty: doneOn(chosen, name, 1),
      today_qty: doneOn(chosen, name, 0),
      status: !finished_qty ? '未开始' : finished_qty < total_qty ? '未完成' : '已完成',
    }
  })
}

/**
 * Pieces reported for a process on a single day; ago is 0 for today and 1 for yesterday.
 */
function doneOn(chosen: Ticket[], name: string, ago: number) {
  // The first ten characters are the date without the time, which create_time must start with.
  const day = daysAgo(ago).slice(0, 10)
  const ids = new Set(chosen.map(({ id }) => id))
  // A report is counted once, with its whole num, however many of the chosen tickets it moved.
  // Reports with a falsy settle_status are left out.
  const onDay = reports.rows.filter(
    (report) =>
      ticketsMovedBy(report).some(({ id }) => ids.has(id)) &&
      report.step_name === name &&
      report.settle_status &&
      report.create_time.startsWith(day),
  )
  return sum(onDay, ({ num }) => num)
}

function sum<T>(records: T[], count: (record: T) => number) {
  return records.reduce((sum, record) => sum + count(record), 0)
}

/** An order as both sides of an outgoing order follow it. */
const orderProgress: Endpoint = ({ body: { id } }) => {
  // Unlike the lists above, this finds an order in the bin too. step sums up the whole order,
  // gongfeis shows each ticket with its own progress.
  const order = found(orders, id)
  const gongfeis = ticketsOf(order)
  return {
    ...order,
    style: styles.find(order.style_id) ?? null,
    step: progressOf(gongfeis),
    gongfeis: gongfeis.map(withProgress),
  }
}

export const schedule: Endpoints = {
  'POST /garment/product/gongfei/log/finishNum': finishNum,
  'POST /garment/product/gongfei/log/styleFinishNum': styleFinishNum,
  'POST /production/report/processProgress': processProgress,
  'GET /garment/product/orders/order-progress': orderProgress,
}
