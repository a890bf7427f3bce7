/** Applications for leave, overtime and missed clock-ins. Each goes from one approver to the next. */
import dayjs from 'dayjs'
import { ApplicationKind, ApplicationStatus } from '../../../../src/services/attendance/codes'
import { Power } from '../../../../src/store/permissions'
import { done, insist, Refusal, type Call, type Endpoint, type Endpoints, type Text } from '../../answers'
import { found } from '../../collection'
import { applications, type StoredApplication } from '../../factory/attendance/applications'
import { groupOf } from '../../factory/attendance/groups'
import { now } from '../../factory/dates'
import { isOf, mayDo, showStaff, staff, type Person } from '../../factory/people/people'
import { pageOf } from '../../query'

const PATH = '/garment/checking/apply'
const { Pending, Approved, Rejected, Withdrawn } = ApplicationStatus

/**
 * Typed by status, so that a new status without a name doesn't compile.
 */
const STATUS_NAMES: Record<ApplicationStatus, Text> = {
  [Pending]: ['审批中', 'Under review'],
  [Approved]: ['已通过', 'Approved'],
  [Rejected]: ['已拒绝', 'Rejected'],
  [Withdrawn]: ['已撤回', 'Withdrawn'],
}

/** Whoever manages attendance can decide on everything, so that nothing waits for somebody who never looks. */
const isApprover = ({ flows, status, approval_id }: StoredApplication, user: Person) =>
  mayDo(user, Power.ManageAttendance) ||
  (status === Pending ? approval_id === user.id : flows.some(({ staff_id }) => staff_id === user.id))

/**
 * The fields after the spread replace stored ones: the kind is kept as a number but sent as text.
 * `can_cancel` follows the same two conditions that `cancel` checks.
 */
function show(application: StoredApplication, { user, translate }: Call) {
  const { apply_type, staff_id, status } = application
  const person = staff.find(staff_id)
  return {
    ...application,
    apply_type: String(apply_type),
    staff: person ? showStaff(person) : null,
    status_label: translate(STATUS_NAMES[status]),
    can_cancel: status === Pending && staff_id === user.id,
  }
}

const page = (call: Call) => {
  const { body, user } = call
  // For "audit" these are the applications the user may decide on or has a part in; otherwise the
  // own ones, or those of everybody for whoever manages attendance.
  const isMeant = (one: StoredApplication) =>
    body.type === 'audit' ? isApprover(one, user) : one.staff_id === user.id || mayDo(user, Power.ManageAttendance)
  // The company is checked first, so a manager's rights end at the own company. Reversing puts the
  // rows added last on top, and does so on the filter's copy.
  const rows = applications.rows.filter((one) => isOf(one, user.company_id) && isMeant(one)).reverse()
  return pageOf(
    rows.map((row) => show(row, call)),
    body,
  )
}

const create: Endpoint = ({ body, user }) => {
  const { start_date, end_date, apply_time, reason, images = [], flows, apply_type } = body
  // The start needs a time: "2025-03-01 08:00" passes, "2025-03-01" doesn't. The two are compared
  // as text, so both must have the same form, and a missing end is refused.
  insist(/:\d\d$/.test(start_date ?? '') && start_date <= end_date, ['时间不正确', 'The times are wrong'])
  insist(reason && flows?.length, ['请填写完整', 'Fill in everything'])
  // `insist` lets everything pass while `judgement.takesEverything` is on, so `flows` may still be
  // missing here and further down.
  insist(
    (flows ?? []).every(({ staff_id }: any) => staff.find(staff_id)),
    ['审批人不存在', "This approver doesn't exist"],
  )
  // Number('') is 0, so an empty duration needs its own check. A missing one becomes NaN and fails
  // the first.
  insist(Number(apply_time) >= 0 && apply_time !== '', ['时长不正确', 'The duration is wrong'])
  if (Number(apply_type) === ApplicationKind.MissedClockIn) insistOnTurnsLeft(user, start_date)
  // The application starts with the first approver of its flow; `approval_id` names whose turn it
  // is from then on.
  applications.add({
    ...{ company_id: user.company_id, staff_id: user.id, apply_type: Number(apply_type), status: Pending },
    ...{ create_time: now(), start_date, end_date, apply_time: Number(apply_time), reason, images, flows, memos: [] },
    approval_id: Number(flows?.[0]?.staff_id),
  })
  return done(['提交成功', 'Submitted'])
}

function insistOnTurnsLeft(user: Person, date: string) {
  // No group, no number or 0 all mean that there is no limit.
  const most = Number(groupOf(user)?.buka_times) || Infinity
  // Pending ones use up a turn too, while rejected and withdrawn ones give it back. With a limit
  // of 3, one approved, one pending and one rejected make 2 taken, so another may follow. What
  // counts is the month of the missed time, not that of applying.
  const taken = applications.rows.filter(
    ({ staff_id, apply_type, status, start_date }) =>
      staff_id === user.id &&
      apply_type === ApplicationKind.MissedClockIn &&
      [Pending, Approved].includes(status) &&
      dayjs(start_date).isSame(date, 'month'),
  )
  insist(taken.length < most, ['本月补卡次数已用完', 'No more missed clock-ins can be applied for this month'])
}

/** The next approver's turn, unless this was the last one or he refuses. */
function decide({ body, user, translate }: Call, isAgreed: boolean) {
  const application = found(applications, body.id)
  // Thrown rather than insisted on, so that it holds even while everything is taken: a decision is
  // final.
  if (application.status !== Pending) throw new Refusal(['申请已处理', 'This has been decided already'])
  insist(isApprover(application, user), ['还没轮到您审批', "It isn't your turn"])
  // An empty memo is kept as well, so there is one entry for each decision.
  application.memos.push(body.memo ?? '')
  const { flows } = application
  // With approvers 5, 8 and 9 and the turn at 8, the next is 9; after 9 there is none. Agreement
  // by a manager who isn't in the flow also settles just the present step.
  const next = flows[flows.findIndex(({ staff_id }) => staff_id === application.approval_id) + 1]
  // Agreement ends the matter only at the last approver, a refusal at once.
  if (isAgreed && next) application.approval_id = next.staff_id
  else application.status = isAgreed ? Approved : Rejected
  return translate(isAgreed ? ['已同意', 'Agreed'] : ['已拒绝', 'Rejected'])
}

const cancel: Endpoint = ({ body, user, translate }) => {
  const application = found(applications, body.id)
  insist(application.staff_id === user.id, ['只能撤回自己的申请', 'Only the applicant can withdraw this'])
  // Once decided or withdrawn, an application can't be withdrawn, whatever `judgement` says.
  if (application.status !== Pending) throw new Refusal(['申请已处理', 'This has been decided already'])
  application.status = Withdrawn
  return translate(['已撤回', 'Withdrawn'])
}

export const attendanceApplications: Endpoints = {
  [`POST ${PATH}/page`]: page,
  [`GET ${PATH}/get`]: (call) => {
    const application = found(applications, call.body.id)
    // Everybody in the flow may open it at any time, even before their turn, when it isn't in
    // their list yet.
    const isOpen =
      application.staff_id === call.user.id || application.flows.some(({ staff_id }) => staff_id === call.user.id)
    if (!isOpen && !mayDo(call.user, Power.ManageAttendance))
      throw new Refusal(['没有权限', "You don't have the permission"])
    return show(application, call)
  },
  [`POST ${PATH}/create`]: create,
  [`POST ${PATH}/agree`]: (call) => decide(call, true),
  [`POST ${PATH}/refuse`]: (call) => decide(call, false),
  // The status may come as number or text. Anything but "approved" counts as a refusal.
  [`POST ${PATH}/audit`]: (call) => decide(call, String(call.body.status) === String(Approved)),
  [`POST ${PATH}/cancel`]: cancel,
}
