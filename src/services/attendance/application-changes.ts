/**
 * Applying for leave, overtime and missed clock-ins, and deciding on it. The clock page, which has to be there at once,
 * only counts what waits, and does without this file.
 */
import type { Work } from '@/core/action'
import { addition, findNewest } from '@/core/addition'
import { get, nothingIfRefused, post, refused } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { ownMark } from '@/core/login'
import { sendingOnce } from '@/core/sending-once'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'
import type { ImageList } from '@/services/files'
import { signedInStaff } from '@/store/user'
import { saying } from './answers'
import { applicationsPage, PATH, type Approver, type AttendanceApplication } from './applications'
import { ApplicationStatus, type ApplicationKind } from './codes'

export async function getApplication(id: Id, isQuiet?: boolean): Promise<AttendanceApplication | null> {
  return (await get<AttendanceApplication | null>(`${PATH}/get`, { id }, isQuiet)).data
}

/** What the applicant decides. */
export type ApplicationDraft = Pick<AttendanceApplication, 'start_date' | 'end_date' | 'reason'> & {
  apply_type: ApplicationKind
  apply_time: number
  images: ImageList
  flows: Approver[]
}

export const submission = (draft: ApplicationDraft) =>
  addition({
    about: 'application',
    works: [`apply for ${draft.apply_type} on ${draft.start_date.slice(0, 10)} by ${ownMark()}`],
    wish: draft,
    send: () => post(`${PATH}/create`, draft),
    latest: async () => findNewest(applicationsPage, { filter: { staff_id: (await signedInStaff()).id } }),
    isSent: ({ apply_type, start_date, end_date, reason }) =>
      Number(apply_type) === draft.apply_type &&
      start_date === draft.start_date &&
      end_date === draft.end_date &&
      reason === draft.reason,
  })

interface Decision {
  isAgreed: boolean
  /** The comment, where the page has a field for it. */
  memo?: string
}

/**
 * Whether an application that waits has gone on to the next approver since it was read. Lists may leave out for whom it
 * waits: then nobody can tell.
 */
function hasMovedOn(now: AttendanceApplication, { approval_id }: AttendanceApplication): boolean | undefined {
  return now.approval_id && approval_id ? !sameId(now.approval_id, approval_id) : undefined
}

/** Whether an application no longer waits for the approver for whom it waited when it was read. */
async function isDecided(application: AttendanceApplication) {
  const now = await getApplication(application.id, true).catch(nothingIfRefused)
  // Where the back end doesn't tell, it judges by itself.
  if (!now?.status) return false
  return Number(now.status) !== ApplicationStatus.Pending || hasMovedOn(now, application)
}

/**
 * An approver agrees or refuses, but not in the place of the next one, if a colleague was faster. That has arrived where
 * the application has ended so or, agreed to, waits for the next approver. Where it has gone another way, `reload` shows
 * that.
 */
export function decision(
  application: AttendanceApplication,
  { isAgreed, memo }: Decision,
  reload: () => unknown,
): Work {
  const { id, approval_id } = application
  async function look() {
    if (!(await isDecided(application))) return
    void reload()
    throw refused(t('onboarding.decided'))
  }
  function decide() {
    if (memo === undefined) return post(`${PATH}/audit`, { id, status: isAgreed ? '3' : '4' })
    return saying(post(`${PATH}/${isAgreed ? 'agree' : 'refuse'}`, { id, memo }))
  }
  return {
    // The next approver's turn is another decision.
    about: `${id} ${approval_id}`,
    send: sendingOnce([`decide on application ${id}`], decide, look),
    async arrived() {
      const now = await getApplication(id)
      const status = Number(now?.status)
      const isPending = status === ApplicationStatus.Pending
      if (isPending) {
        const isNext = hasMovedOn(now!, application)
        if (isNext === undefined) void reload()
        if (!isNext) return isNext
      }
      const isMeant = isAgreed
        ? isPending || status === ApplicationStatus.Approved
        : status === ApplicationStatus.Rejected
      if (isMeant) return true
      void reload()
      return t('onboarding.decided')
    },
  }
}

/** An approver may have been faster. */
export const withdrawal = (id: number): Work => ({
  about: `withdraw ${id}`,
  send: () => saying(post(`${PATH}/cancel`, { id })),
  async arrived() {
    const now = await getApplication(id)
    if (isOn(now?.can_cancel)) return false
    const isDecided = [ApplicationStatus.Approved, ApplicationStatus.Rejected].includes(Number(now?.status))
    return !isDecided || t('onboarding.decided')
  },
})
