/** An application in words: what it is for, how long, and how far its approvers are. */
import { sameId, type Id } from '@/core/ids'
import { t } from '@/core/translation'
import type { Approver, AttendanceApplication } from './applications'
import { ApplicationKind } from './codes'

const KIND_NAMES = {
  [ApplicationKind.Leave]: () => t('attendance.leave'),
  [ApplicationKind.Overtime]: () => t('attendance.work-overtime'),
  [ApplicationKind.MissedClockIn]: () => t('attendance.card-replacement'),
}

/** Nothing for a kind that nobody knows. */
export function applicationKindName(kind: unknown): string | undefined {
  return KIND_NAMES[Number(kind) as ApplicationKind]?.()
}

/** What an application is called where it stands alone. One of an unknown kind counts as a missed clock-in. */
export const applicationTitle = ({ apply_type }: AttendanceApplication) =>
  applicationKindName(apply_type) ?? t('attendance.card-replacement')

const turnOf = ({ flows, approval_id }: AttendanceApplication) =>
  (flows ?? []).map(({ staff_id }) => sameId(staff_id, approval_id)).lastIndexOf(true)

/** Whose turn it is. Nobody's where the back end names none of the approvers. */
export const currentApprover = (application: AttendanceApplication): Approver | undefined =>
  application.flows?.[turnOf(application)]

/**
 * A line that says whose turn it is, where that isn't the user's: whoever manages attendance also sees what waits for
 * others, such as the approver after him.
 */
export function turnOfAnother(application: AttendanceApplication, userId?: Id): string {
  const approver = currentApprover(application)
  if (!approver || !userId || sameId(approver.staff_id, userId)) return ''
  return t('attendance.turn-of-another', { name: approver.realname || '--' }) + '\n'
}

export const decisionQuestion = (isAgreed: boolean) =>
  isAgreed ? t('attendance.confirm-agree-apply') : t('attendance.confirm-reject-apply')

/** With those before, and those after the one whose turn it is; he has the back end's own words. */
export function approvalsOf(application: AttendanceApplication) {
  const { flows, status_label, status_text } = application
  const current = turnOf(application)
  return (flows ?? []).map((approver, at) => ({
    approver,
    text:
      at === current
        ? status_label || status_text
        : at < current
          ? t('attendance.Approved1')
          : t('attendance.Pending-approval'),
  }))
}

/** Hours with one decimal. */
export const hoursOf = (seconds: unknown) => ((Number(seconds) || 0) / 3600).toFixed(1)

export const durationOf = ({ apply_time }: AttendanceApplication) => `${hoursOf(apply_time)} ${t('attendance.hour')}`
