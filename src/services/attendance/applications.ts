/** Applications for leave, overtime and missed clock-ins, which go from one approver to the next. */
import type { Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import type { ImageList } from '@/services/files'
import type { Staff } from '@/services/people/staff'
import type { ApplicationStatus } from './codes'

export interface Approver {
  staff_id: number
  realname: string
  avatar?: Staff['avatar']
}

export interface AttendanceApplication {
  id: number
  /** An `ApplicationKind`, as a text in answers. */
  apply_type: string | number
  status: ApplicationStatus | string | number
  /** The back end's words for the status, and others for when they are missing. */
  status_label?: string
  status_text?: string
  staff?: Partial<Staff> | null
  staff_id: number
  create_time: string
  /** YYYY-MM-DD HH:mm:ss, as `end_date`. */
  start_date: string
  end_date: string
  /** Seconds. */
  apply_time: number
  reason: string
  images?: ImageList | null
  flows?: Approver[] | null
  /** Whose turn it is, or with whom it has ended. */
  approval_id?: Id
  /** On while the applicant may still withdraw it. */
  can_cancel?: unknown
}

export const PATH = '/garment/checking/apply'

export const applicationsPage = listAt<AttendanceApplication>(`${PATH}/page`)

/** What waits for the signed-in user's decision, or has been decided. */
export async function findForApprover(isDecided: boolean, kind: Id = ''): Promise<AttendanceApplication[]> {
  const { rows } = await findRows(applicationsPage, {
    type: 'audit',
    pageNo: 1,
    pageSize: 999,
    filter: { status: isDecided ? ['3', '4'] : ['2'], ...(kind && { apply_type: String(kind) }) },
    op: { status: 'IN' },
  })
  return rows
}
