/**
 * Applying for leave, overtime and missed clock-ins, and deciding on it. The clock page, which has to be there at once,
 * only counts what waits, and does without this file.
 */
import { post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findRows } from '@/core/paged-list'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'
import type { ImageList } from '@/services/files'
import { saying } from './answers'
import { applicationsPage, getApplication, PATH, type Approver, type AttendanceApplication } from './applications'
import { ApplicationStatus, type ApplicationKind } from './codes'

/** What the applicant decides. */
export type ApplicationDraft = Pick<AttendanceApplication, 'start_date' | 'end_date' | 'reason'> & {
  apply_type: ApplicationKind
  apply_time: number
  images: ImageList
  flows: Approver[]
}

export function apply(draft: ApplicationDraft) {
  return post(`${PATH}/create`, draft)
}

/**
 * Whether an application has arrived as it was `sent`, and nobody has decided on it. Where the user wants another one by
 * now, the words that tell him of the first.
 */
export async function hasApplied(staffId: Id, sent: ApplicationDraft, draft: ApplicationDraft) {
  const { rows } = await findRows(applicationsPage, { pageNo: 1, pageSize: 20, filter: { staff_id: staffId } })
  const isThere = rows.some(
    ({ status, apply_type, start_date, end_date, reason }) =>
      Number(status) === ApplicationStatus.Pending &&
      Number(apply_type) === sent.apply_type &&
      start_date === sent.start_date &&
      end_date === sent.end_date &&
      reason === sent.reason,
  )
  const isSame = JSON.stringify(sent) === JSON.stringify(draft)
  return isThere && (isSame || t('salary.earlier-arrived'))
}

/** Decides from the list, or with a comment from the application's own page. */
export function decide(id: number, isAgreed: boolean, memo?: string) {
  if (memo === undefined) return post(`${PATH}/audit`, { id, status: isAgreed ? '3' : '4' })
  return saying(post(`${PATH}/${isAgreed ? 'agree' : 'refuse'}`, { id, memo }))
}

/**
 * Whether a decision has arrived since an application was read: it has ended so or, agreed to, waits for the next
 * approver. Where it has gone another way, `reload` shows that, and these are the words for it.
 */
export async function isDecided(
  { id, approval_id }: AttendanceApplication,
  isAgreed: boolean,
  reload: () => unknown,
): Promise<boolean | string> {
  const now = await getApplication(id)
  const status = Number(now?.status)
  const isPending = status === ApplicationStatus.Pending
  if (isPending && sameId(now!.approval_id, approval_id)) return false
  const isMeant = isAgreed ? isPending || status === ApplicationStatus.Approved : status === ApplicationStatus.Rejected
  if (isMeant) return true
  void reload()
  return t('onboarding.decided')
}

export function withdraw(id: number) {
  return saying(post(`${PATH}/cancel`, { id }))
}

/** Whether an application is withdrawn. Where an approver was faster, the words for that. */
export async function isWithdrawn(id: Id) {
  const now = await getApplication(id)
  if (isOn(now?.can_cancel)) return false
  const isDecided = [ApplicationStatus.Approved, ApplicationStatus.Rejected].includes(Number(now?.status))
  return !isDecided || t('onboarding.decided')
}
