/** Bundle tickets, and the work that is reported on them. */
import { sameId } from '../../../../src/core/ids'
import { OrderOrigin, OrderStatus } from '../../../../src/services/orders/codes'
import type { PieceworkScanLog, ProcessGroup, WorkReport } from '../../../../src/services/orders/reports'
import type { ScannedTicket } from '../../../../src/services/orders/tickets'
import { done, insist, Refusal, type Call, type Endpoint, type Endpoints, type Text } from '../../answers'
import { found, readOnly } from '../../collection'
import { now } from '../../factory/dates'
import { finishedByHand, quantityChanged, reportCancelled, reportedForOther } from '../../factory/notices/events'
import { tell } from '../../factory/notices/notices'
import { orders, tickets as table, withProgress, type Ticket } from '../../factory/orders/orders'
import { departments, staff } from '../../factory/people/people'
import {
  amount,
  CANCELLED,
  liveReports,
  questions,
  remembered,
  reportOf,
  reports,
  UNSETTLED,
  type Report,
} from '../../factory/orders/reports'
import { styles } from '../../factory/styles/styles'
import { linksOf } from '../../factory/wages/earnings'
import { idsOf } from '../../table'

/**
 * The report routes hang under this path as well, at its "/log".
 */
const PATH = '/garment/product/gongfei'

/** A ticket with what its label says of the order and the style. */
function withOrder(ticket: Ticket): ScannedTicket {
  // The order has to exist, because its fields are read without a check. The style may be gone:
  // name and number then fall back to empty text, and the ticket is still shown.
  const order = found(orders, ticket.orders_id)
  const { style_id, desk_no, order_no, outgoing_status, wff_desk_no, dep_ids, create_time } = order
  const { name = '', style_no = '' } = styles.find(style_id) ?? {}
  return {
    ...withProgress(ticket),
    ...{ style_id, desk_no, order_no, outgoing_status, wff_desk_no, style_no, create_time },
    style_name: name,
    dep_name: idsOf(dep_ids)
      .map((id) => departments.find(id)?.name)
      .join('、'),
    wff_bundle_no: outgoing_status === OrderOrigin.ReceivedFromOutside ? String(ticket.bundle_num) : '',
  }
}

/** Work that another company sent comes in two lots. Whoever reports it sees one of them, at first one with work left. */
function asLot(ticket: ScannedTicket, wanted?: string): ScannedTicket {
  // A ticket of the company's own work, or one with fewer than two processes, comes back whole.
  // Otherwise the first lot takes the odd process: with five processes, Math.ceil(2.5) puts three
  // in the first and two in the second. The numbers get "-1" and "-2" behind the ticket's own.
  const { gongfei_no, outgoing_status, record = [] } = ticket
  if (outgoing_status !== OrderOrigin.ReceivedFromOutside || record.length < 2) return ticket
  const half = Math.ceil(record.length / 2)
  const lots = [record.slice(0, half), record.slice(half)].map((record, at) => ({
    gongfei_no: `${gongfei_no}-${at + 1}`,
    record,
  }))
  // A lot is open while one of its processes has fewer pieces finished than the bundle holds. The
  // lot asked for by number goes before the open one, and the first lot is the answer when both
  // are done. Its number and processes replace those of the ticket.
  const open = lots.find(({ record }) => record.some(({ finish_num }) => finish_num < ticket.num))
  return {
    ...ticket,
    ...(lots.find((lot) => lot.gongfei_no === wanted) ?? open ?? lots[0]),
    receiver_gongfei_list: lots.map((lot) => ({
      origin_gongfei_no: gongfei_no,
      gongfei_no: lot.gongfei_no,
      process: lot.record.map(({ name }) => name).join('、'),
    })),
  }
}

/** Finds a ticket by what its code says, which may go on after a "~", or by its id. */
const get: Endpoint = ({ body: { id, staff_id, receiver_gongfei_no } }) => {
  const withNumber = (no: string) => table.rows.find(({ gongfei_no }) => gongfei_no === no)
  // The whole text is tried as a ticket number first, then as an id, and last the part before the
  // "~". So "GF12-3~x" ends at ticket "GF12-3", while a number that matches in full is not cut.
  const ticket = withNumber(String(id)) ?? table.find(id) ?? withNumber(String(id).split('~')[0]!)
  if (!ticket) return null
  // A staff id in the request asks for the view for reporting, which is narrowed to one lot.
  // Without it the answer keeps the full list of processes and adds the reports that stand on
  // each.
  if (staff_id !== undefined) return asLot(withOrder(ticket), receiver_gongfei_no)
  return {
    ...withOrder(ticket),
    record: ticket.record.map((process) => ({ ...process, logs: logsOf(ticket, process) })),
  }
}

/** Takes a whole report or nothing of it: every piece is paid once. */
const report: Endpoint = ({ body, user }) => {
  const { gongfei_id, staff_id, processes, remark, remember, style_id } = body as WorkReport
  const ticket = found(table, gongfei_id)
  // A staff id that is missing, 0 or not a number means that the signed-in person reports their
  // own work.
  const worker = Number(staff_id) ? found(staff, staff_id) : user
  insist(!ticket.finished, ['这扎已全部完成', 'This bundle is finished'])
  const { orders_status, deleted } = found(orders, ticket.orders_id)
  insist(Number(orders_status) === OrderStatus.InProgress && !deleted, [
    '裁床单不在生产中，不能上报',
    "This order isn't in progress",
  ])
  // A missing list and an empty one are both refused here, so the loops below have at least one
  // process.
  insist(processes?.length, ['请选择工序', 'Choose a process'])

  // This pass only checks. A refusal for the third process must leave the first two untouched, so
  // nothing is written until the whole list has passed.
  const work = processes.map(({ index, num }, at) => {
    // The index that is sent is compared with the process's own number, not with its position in
    // the list.
    const process = ticket.record.find(({ no }) => sameId(no, index))
    if (!process) throw new Refusal(['工序不存在', 'This process is unknown'])
    // findIndex gives the first place of a number, so its second appearance fails. Each entry is
    // checked against the same rest: with 10 pieces left, two entries of 8 for one process would
    // both pass below and add up to 16.
    insist(processes.findIndex((other) => sameId(other.index, index)) === at, ['工序重复', 'A process is named twice'])
    // The finished count can be above the bundle's size after changeNum or manualAdjustment, and
    // the rest is then 0 instead of negative.
    const left = Math.max(0, ticket.num - process.finish_num)
    insist(Number.isInteger(num) && num > 0, ['数量要大于 0', 'The quantity must be above 0'])
    insist(num <= left, [`“${process.name}”只剩 ${left} 件`, `${left} pieces left of “${process.name}”`])
    return { process, num }
  })

  // One time for all processes of the call, so that their reports carry the same moment.
  const time = now()
  for (const { process, num } of work) {
    process.finish_num += num
    process.finish_remark = `${worker.realname}\n${time}`
    // This comes after the remark is set, since tellSender copies the new remark to the other
    // ticket.
    tellSender(ticket, process, num)
    reports.add(reportOf(ticket, process, worker.id, num, time, remark))
    if (worker !== user) tell(reportedForOther(ticket, process, num, worker, user))
  }
  // The choice belongs to the person who is signed in, not to the worker the report is for.
  // Without "remember" an empty list is stored, which clears an earlier choice. Without a style
  // nothing is touched.
  if (style_id) keepChoice(user.id, Number(style_id), remember ? work.map(({ process }) => process.no) : [])
  return done(['上报成功', 'Reported'])
}

/** Work on what another company sent moves that company's ticket, too. It is paid here. */
function tellSender({ origin_gongfei_id }: Ticket, { name, finish_remark }: Ticket['record'][number], num: number) {
  // A ticket whose origin isn't found, or has no process of this name, is left at that. The two
  // tickets are matched by process name. The quantity may be negative: cancelReports takes pieces
  // back this way.
  const process = table.find(origin_gongfei_id)?.record.find((row) => row.name === name)
  if (process) Object.assign(process, { finish_num: process.finish_num + num, finish_remark })
}

/**
 * sameId compares the style, because the caller may pass it on just as the request brought it.
 */
function choiceOf(person: number, style: unknown) {
  return remembered.rows.find(({ staff_id, style_id }) => staff_id === person && sameId(style_id, style as number))
}

/**
 * Replaces the list of a person and style that are known already, so there stays one row for each
 * such pair and choiceOf finds the latest choice.
 */
function keepChoice(staff_id: number, style_id: number, processes: number[]) {
  const known = choiceOf(staff_id, style_id)
  if (known) known.processes = processes
  else remembered.add({ staff_id, style_id, processes })
}

const changeNum: Endpoint = ({ body: { id, num, remark, refresh }, user }) => {
  const ticket = found(table, id)
  const order = found(orders, ticket.orders_id)
  // Text such as "12" is taken as a number. Empty text becomes 0 and is refused, as is 12.5.
  const pieces = Number(num)
  insist(Number.isInteger(pieces) && pieces > 0, ['数量要大于 0', 'The quantity must be above 0'])
  // The same quantity is let through for such a bundle, so its remark can still be changed.
  insist(order.outgoing_status !== OrderOrigin.ReceivedFromOutside || pieces === ticket.num, [
    '外接的扎要向发出方申请改数',
    'Ask the sender for another quantity of this bundle',
  ])
  // The process that is furthest along decides. The leading 0 serves a ticket without processes,
  // for which Math.max would otherwise give minus infinity.
  const most = Math.max(0, ...ticket.record.map(({ finish_num }) => finish_num))
  // Fewer pieces than are reported needs a second call with "refresh" set. Until then nothing has
  // been written.
  if (!refresh && most > pieces) {
    throw new Refusal(
      [`已上报 ${most} 件，确定要改吗？`, `${most} pieces are reported already. Change it anyway?`],
      4000,
    )
  }
  const before = ticket.num
  // The order's total moves by the difference: from 20 to 18 pieces it loses 2. The old quantity
  // must be read before the ticket is overwritten, for this line and for the notice.
  order.orders_num += pieces - before
  // An empty remark keeps the one that is there.
  Object.assign(ticket, { num: pieces, remark: remark || ticket.remark })
  if (pieces !== before) tell(quantityChanged(ticket, before, user))
  return done(['修改成功', 'Saved'])
}

/**
 * Passes on three fields of each report, so price and total stay out of the ticket's view.
 */
function logsOf(ticket: Ticket, process: Ticket['record'][number]) {
  return liveReports(ticket, process).map(({ id, staff_id, num }) => ({ id, staff_id, num }))
}

const processGroup: Endpoint = ({ body }): ProcessGroup[] => {
  const ticket = found(table, body.gongfeiId)
  // flatMap drops a process for which an empty list is returned, so those without a live report
  // don't appear. A process counts as "many" by its own setting or once two different people have
  // reported on it; two reports of one person don't make it so.
  return ticket.record.flatMap((process) => {
    const logs = liveReports(ticket, process)
    if (!logs.length) return []
    return {
      name: process.name,
      many: process.multiple || new Set(logs.map(({ staff_id }) => staff_id)).size > 1,
      finish_num: process.finish_num,
      gongfei_log_list: logs.map(({ id, num, staff_id }) => ({
        ...{ id, num },
        staff: { realname: found(staff, staff_id).realname },
      })),
    }
  })
}

/** Corrects reports, all or none. What comes to more than a bundle has is taken when the same list is sent again. */
const manualAdjustment: Endpoint = ({ body, user }) => {
  // Keyed by the report itself, so an id that is sent twice counts once, with its last quantity.
  // The new figures wait here until all checks are through.
  const changes = new Map<Report, number>()
  for (const { id, num } of body.list) {
    insist(Number.isInteger(num) && num >= 0, ['数量要是整数', 'Quantities must be whole numbers'])
    changes.set(found(reports, id), num)
  }
  // Works out what each touched process will come to, with new figures where there are some and
  // the stored ones elsewhere. Reports of 10 and 8 pieces, the second changed to 5, give 15. Two
  // changed reports of one process yield two equal groups, which does no harm, as the sum is
  // assigned below and not added.
  const groups = [...changes.keys()].flatMap(({ gongfei_id, step_no }) => {
    const ticket = found(table, gongfei_id)
    const process = ticket.record.find(({ no }) => sameId(no, step_no))
    if (!process) return []
    const pieces = liveReports(ticket, process).reduce((sum, report) => sum + (changes.get(report) ?? report.num), 0)
    return { ticket, process, pieces }
  })

  const list = JSON.stringify(body.list)
  // The question is tied to the person and to the exact text of the list. Another quantity, or the
  // same entries in another order, is a new list and is asked about anew.
  const question = questions.rows.find((question) => question.staff_id === user.id && question.list === list)
  const tooMany = groups.find(({ ticket, pieces }) => pieces > ticket.num)
  // The first call stores the question and is refused; the same call again finds it and goes on.
  // Apart from the question, nothing has been written yet.
  if (tooMany && !question) {
    questions.add({ staff_id: user.id, list })
    const { process, pieces, ticket } = tooMany
    throw new Refusal(
      [
        `“${process.name}”共 ${pieces} 件，这扎只有 ${ticket.num} 件，确定要改吗？`,
        `“${process.name}” comes to ${pieces} pieces, and the bundle has ${ticket.num}. Save it anyway?`,
      ],
      4000,
    )
  }
  // The answer is good for one time. Sending the same list later asks again if it is still too
  // much.
  if (question) questions.remove([question.id])

  // The total follows the new quantity at the price that the report already has.
  for (const [report, num] of changes) Object.assign(report, { num, total: amount(num, report.price) })
  // The finished count is set to the sum of the live reports, whatever it was before.
  for (const { process, pieces } of groups) process.finish_num = pieces
  return done(['修改成功', 'Saved'])
}

/**
 * Makes the endpoints for both directions. The flag matters to the report endpoint, which refuses
 * a finished ticket, so taking it off opens the bundle for reports again.
 */
function mark(finished: boolean): Endpoint {
  return ({ body, user }) => {
    // All ids are looked up before the first ticket is changed.
    const chosen = idsOf(body.ids).map((id) => found(table, id))
    insist(chosen.length, ['请选择工菲', 'Choose a ticket'])
    for (const ticket of chosen) {
      ticket.finished = finished
      // Only finishing is announced; taking it back is silent.
      if (finished) tell(finishedByHand(ticket, user))
    }
    return done(finished ? ['已设为完成', 'Marked as complete'] : ['已取消完成', 'No longer marked as complete'])
  }
}

/** Takes reports back, all or none: their pieces can then be reported again. */
const cancelReports: Endpoint = ({ body, user }) => {
  const chosen = idsOf(body.id).map((id) => found(reports, id))
  insist(chosen.length, ['请选择计件记录', 'Choose a report'])
  // One settled report stops the whole call. A report that was cancelled earlier isn't unsettled
  // either, so its pieces can't be given back by a later call.
  const isOpen = chosen.every(({ settle_status }) => settle_status === UNSETTLED)
  insist(isOpen, ['只能取消未结算的记录', 'Only unsettled reports can be cancelled'])
  for (const report of chosen) {
    // The report is cancelled even if its ticket or process no longer exists; only the counting
    // below is then skipped.
    report.settle_status = CANCELLED
    const ticket = table.find(report.gongfei_id)
    if (ticket) tell(reportCancelled(ticket, report, user))
    const process = ticket?.record.find(({ no }) => sameId(no, report.step_no))
    if (!ticket || !process) continue
    // Stays at 0 at the least, because the count may have been changed apart from this report.
    process.finish_num = Math.max(0, process.finish_num - report.num)
    // With no pieces left, the name and time of the last report go too. This has to come before
    // tellSender, which copies the remark to the sender's ticket.
    if (!process.finish_num) process.finish_remark = ''
    tellSender(ticket, process, -report.num)
  }
  return done(['计件记录已取消', 'Report cancelled'])
}

/**
 * The position is the settle_status of a report, so the order of these rows must not change:
 * status 2 reads as settled.
 */
const STATES: Text[] = [
  ['已取消', 'Cancelled'],
  ['未结算', 'Unsettled'],
  ['已结算', 'Settled'],
  ['已发放', 'Paid out'],
]

/** Work stays what it was paid for, also when its order was deleted for good. */
function showReport(report: Report, { translate }: Call): PieceworkScanLog & { staff: { username?: string } | null } {
  // Each linked record may be missing. The report's own fields remain, colour and size become
  // empty text, and the linked objects become null.
  const { ticket, order, style, person } = linksOf(report)
  return {
    ...report,
    color: ticket?.color ?? '',
    dimension: ticket?.dimension ?? '',
    settle_status_text: translate(STATES[report.settle_status]!),
    open_status_text: translate(report.open_status === 1 ? ['公开', 'Shown'] : ['不公开', 'Hidden']),
    staff: person ? { realname: person.realname, username: person.username } : null,
    style: style ? { name: style.name, style_no: style.style_no } : null,
    orders: order ? { desk_no: order.desk_no, order_no: order.order_no } : null,
    gongfei: ticket ? { bundle_num: ticket.bundle_num, gongfei_no: ticket.gongfei_no } : null,
  }
}

/**
 * Lists go out through withOrder and showReport. The search names of the log follow the nested
 * fields that showReport builds, staff__username for the username in staff, so the two should be
 * changed together.
 */
export const tickets: Endpoints = {
  ...readOnly(PATH, table, { row: withOrder, search: ['gongfei_no'] }),
  [`GET ${PATH}/get`]: get,
  [`POST ${PATH}/changeNum`]: changeNum,
  [`POST ${PATH}/finish`]: mark(true),
  [`POST ${PATH}/cancelFinish`]: mark(false),

  ...readOnly(`${PATH}/log`, reports, {
    row: showReport,
    search: [
      ...['staff__username', 'staff__realname', 'style__name', 'style__style_no'],
      ...['orders__order_no', 'gongfei__bundle_num', 'gongfei__gongfei_no'],
    ],
    newestFirst: true,
  }),
  [`POST ${PATH}/log/create`]: report,
  [`POST ${PATH}/log/cancel`]: cancelReports,
  [`GET ${PATH}/log/processGroup`]: processGroup,
  [`POST ${PATH}/log/manualAdjustment`]: manualAdjustment,
  // Someone without a stored choice for the style gets an empty list.
  [`POST ${PATH}/getRememberScanProcess`]: ({ body, user }) => choiceOf(user.id, body.style_id)?.processes ?? [],
}
