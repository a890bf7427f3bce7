/** Faulty pieces: found by an inspector, sewn anew by the worker, and looked at once more. */
import { sameId } from '../../../../src/core/ids'
import { ReworkStatus } from '../../../../src/services/quality/codes'
import type { Rework } from '../../../../src/services/quality/reworks'
import { done, insist, type Call, type Endpoint, type Endpoints, type Text } from '../../answers'
import { found, readOnly } from '../../collection'
import { now } from '../../factory/dates'
import { orders, tickets } from '../../factory/orders/orders'
import { liveReports } from '../../factory/orders/reports'
import { companyOf } from '../../factory/outsourcing/companies'
import { departments, isOf, staff } from '../../factory/people/people'
import { reworks, type StoredRework } from '../../factory/quality/reworks'
import { styles } from '../../factory/styles/styles'
import { groupBy, pageOf, select } from '../../query'
import { idsOf } from '../../table'

const PATH = '/garment/qc/rework'
/**
 * A double underscore leads into a nested object: style__name is the name in style. These fields
 * exist on the rows that show builds, not on the stored ones.
 */
const SEARCHED = ['desk_no', 'gongfei__gongfei_no', 'style__name', 'style__style_no', 'staff__realname', 'current_step']

const STATUS_NAMES: Record<ReworkStatus, Text> = {
  [ReworkStatus.ToRework]: ['待返工', 'To rework'],
  [ReworkStatus.ToConfirm]: ['待确认', 'To confirm'],
  [ReworkStatus.Reworked]: ['返工完成', 'Reworked'],
  [ReworkStatus.Scrapped]: ['已报废', 'Scrapped'],
  [ReworkStatus.Cancelled]: ['已取消', 'Cancelled'],
}

/**
 * Joins a stored rework with its ticket, order, process, style and people. Ticket and order are
 * required; a missing style, department or person becomes null, and a missing process gives price
 * 0 and an empty name.
 */
function show(rework: StoredRework, { translate }: Pick<Call, 'translate'>): Rework {
  const { gongfei_id, step_no, staff_id, quality_id, status } = rework
  const ticket = found(tickets, gongfei_id)
  const { style_id, desk_no, dep_ids } = found(orders, ticket.orders_id)
  const process = ticket.record.find(({ no }) => sameId(no, step_no))
  const style = styles.find(style_id)
  // An order may name several departments; the first one is shown.
  const dep = departments.find(idsOf(dep_ids)[0])
  const personOf = (id: unknown) => {
    const person = staff.find(id)
    return person ? { realname: person.realname } : null
  }
  // The num shown below is what this worker reported for this step of the bundle, not the faulty
  // quantity, which stays in rework_num. Reports of 10 and 15 pieces give 25.
  const logs = liveReports(ticket, { no: step_no }).filter((log) => log.staff_id === staff_id)
  return {
    ...rework,
    staff_id: staff_id ?? undefined,
    status_text: translate(STATUS_NAMES[status]),
    ...{ desk_no, bundle_num: ticket.bundle_num, color: ticket.color, dimension: ticket.dimension },
    num: logs.reduce((sum, { num }) => sum + num, 0),
    price: process?.price ?? 0,
    current_step: process?.name ?? '',
    gongfei: { gongfei_no: ticket.gongfei_no },
    style: style ? { name: style.name, style_no: style.style_no } : null,
    dep: dep ? { name: dep.name } : null,
    company: { name: companyOf(rework.company_id!)!.name },
    staff: personOf(staff_id),
    quality: personOf(quality_id),
  }
}

/** Neither lost pieces nor what was cancelled. */
const COUNTED = [ReworkStatus.ToRework, ReworkStatus.ToConfirm, ReworkStatus.Reworked]

/** Sums over the records that a page's filters leave. */
function summary(keyOf: (rework: Rework) => unknown, row: (first: Rework) => object): Endpoint {
  // Records are narrowed to the user's company and the counted statuses, turned into page rows,
  // filtered, and then grouped. Filtering has to come after show, because the searched fields come
  // from there, and before grouping, so that the sums cover just what the filters leave.
  return (call) => {
    const { body, user } = call
    const own = reworks.rows.filter((rework) => isOf(rework, user.company_id) && COUNTED.includes(rework.status))
    const shown = own.map((rework) => show(rework, call)).reverse()
    const groups = groupBy(select(shown, body, SEARCHED).found, keyOf)
    // Each group becomes one row, described by its first record: reworks of 2 and 3 pieces on the
    // same key give a rework_num of 5.
    const sums = [...groups.values()].map((group) => ({
      ...row(group[0]!),
      rework_num: group.reduce((sum, { rework_num }) => sum + Number(rework_num), 0),
    }))
    // Just the page number and size are passed on. The filters in the body were meant for single
    // records and have been applied already.
    return pageOf(sums, { pageNo: body.pageNo, pageSize: body.pageSize })
  }
}

/**
 * Leads from a rework through its ticket to the cutting order. The order summary groups by this
 * order's id, so total_num is the same for the whole group.
 */
const orderOf = ({ gongfei_id }: Rework) => found(orders, found(tickets, gongfei_id).orders_id)

const create: Endpoint = ({ body, user }) => {
  const { gongfei_id, step_no, rework_num, staff_id, remark = '', images = [], status } = body
  const ticket = found(tickets, gongfei_id)
  const pieces = Number(rework_num)
  // sameId is used because the step number may arrive in another form than the ticket has it; it
  // is stored as a number below.
  insist(
    ticket.record.some(({ no }) => sameId(no, step_no)),
    ['工序不存在', 'This process is unknown'],
  )
  // A rework starts as one of these two. ToConfirm and Reworked are reached through confirm and
  // finish.
  insist([ReworkStatus.ToRework, ReworkStatus.Scrapped].includes(status), ['状态不正确', 'This status makes no sense'])
  insist(Number.isInteger(pieces) && pieces > 0, ['数量要大于 0', 'The quantity must be above 0'])
  // The limit is the size of the bundle: with 20 pieces, 20 pass and 21 are refused.
  insist(pieces <= ticket.num, [`这扎只有 ${ticket.num} 件`, `This bundle has only ${ticket.num} pieces`])
  // The id comes from the ticket that was found, not from the request. An empty staff_id becomes
  // null, and the user who registers becomes quality_id, which finish checks later.
  const { id } = reworks.add({
    ...{ company_id: user.company_id, gongfei_id: ticket.id, step_no: Number(step_no), rework_num: pieces },
    ...{ staff_id: Number(staff_id) || null, quality_id: user.id, remark, images, status, create_time: now() },
  })
  return done(['登记成功', 'Registered'], { id })
}

const cancel: Endpoint = ({ body }) => {
  const rework = found(reworks, body.id)
  // Any other status can be cancelled, a finished one included. The record stays in the table, but
  // the summaries no longer count it.
  insist(rework.status !== ReworkStatus.Cancelled, ['已经取消了', 'This was cancelled already'])
  rework.status = ReworkStatus.Cancelled
  return done(['已取消', 'Cancelled'])
}

const confirm: Endpoint = ({ body, user }) => {
  const rework = found(reworks, body.id)
  // A rework registered without a worker has staff_id null, so nobody passes here.
  insist(rework.staff_id === user.id, ['只能由返工的员工确认', 'Only the worker can say that this is done'])
  // Checked so that the step can't be repeated or skipped: ToRework leads to ToConfirm, and from
  // there finish leads to Reworked.
  insist(rework.status === ReworkStatus.ToRework, ['不是待返工状态', 'This is not waiting for rework'])
  rework.status = ReworkStatus.ToConfirm
  return done(['返工已完成，等待质检确认', 'Done. The inspector will look at it'])
}

const finish: Endpoint = ({ body, user }) => {
  const rework = found(reworks, body.id)
  // Approval belongs to the person who registered the fault, not to any other inspector.
  insist(rework.quality_id === user.id, ['只能由登记的质检员确认', 'Only the inspector can approve this'])
  insist(rework.status === ReworkStatus.ToConfirm, ['不是待确认状态', 'This is not waiting for approval'])
  rework.status = ReworkStatus.Reworked
  return done(['已确认合格', 'Approved'])
}

export const qualityReworks: Endpoints = {
  ...readOnly(PATH, reworks, { row: show, search: SEARCHED, newestFirst: true }),
  [`POST ${PATH}/orderSummary`]: summary(
    (rework) => orderOf(rework).id,
    (rework) => ({ style: rework.style, desk_no: rework.desk_no, total_num: orderOf(rework).orders_num }),
  ),
  [`POST ${PATH}/staffSummary`]: summary(
    ({ staff_id }) => staff_id,
    ({ staff }) => ({ staff }),
  ),
  [`POST ${PATH}/create`]: create,
  [`POST ${PATH}/cancel`]: cancel,
  [`POST ${PATH}/confirm`]: confirm,
  [`POST ${PATH}/finish`]: finish,
}
