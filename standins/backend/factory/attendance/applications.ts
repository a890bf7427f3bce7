/** Applications for leave, overtime and missed clock-ins. */
import dayjs from 'dayjs'
import type { ImageList } from '../../../../src/services/files'
import type { Approver } from '../../../../src/services/attendance/applications'
import { ApplicationKind, ApplicationStatus } from '../../../../src/services/attendance/codes'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { garment } from '../pictures'
import { FACTORY, isOf, positions, staff, type Owned } from '../people/people'

export interface StoredApplication extends Owned {
  id: number
  apply_type: ApplicationKind
  status: ApplicationStatus
  staff_id: number
  create_time: string
  start_date: string
  end_date: string
  /**
   * Seconds, less an hour when the time spans lunch: 08:00 to 17:30 is 34200, less 3600 makes
   * 30600. The overtime in days.ts divides this by 60 for its minutes.
   */
  apply_time: number
  reason: string
  images: ImageList
  flows: Approver[]
  approval_id: number
  /** What the approvers have said. */
  memos: string[]
}

/**
 * The id must belong to somebody in the staff table; there is no fallback for an unknown one.
 */
export const approverOf = (id: number): Approver => {
  const { realname, avatar } = staff.find(id)!
  return { staff_id: id, realname, avatar }
}

const { Leave, Overtime, MissedClockIn } = ApplicationKind
const { Pending, Approved, Rejected, Withdrawn } = ApplicationStatus

/** Who, which kind, its state, how many days ago it begins, from and to when, why; the newest first. */
const SAMPLES: [string, ApplicationKind, ApplicationStatus, number, string, string, string][] = [
  ['平车工', Leave, Pending, -2, '08:00', '17:30', '孩子学校开家长会'],
  ['平车工', Overtime, Pending, 0, '18:30', '20:30', '赶出口订单'],
  [
    '包装工',
    Leave,
    Pending,
    -5,
    '08:00',
    '12:00',
    '去医院复查，上午请假半天，下午正常上班，手上的两扎货已经和同组的同事交接好了',
  ],
  ['大烫工', MissedClockIn, Pending, 1, '07:30', '08:30', '早上手机没电，忘记打卡'],
  ['裁剪工', Overtime, Approved, 3, '18:00', '21:00', '新款裁片当晚要送绣花'],
  ['拷边工', Leave, Approved, 6, '13:00', '17:30', '家里装修，师傅上门'],
  ['平车工', MissedClockIn, Approved, 8, '17:00', '18:00', '下班忘记打卡'],
  ['绷缝工', Leave, Rejected, 9, '08:00', '17:30', '朋友来玩'],
  ['仓管员', Overtime, Withdrawn, 12, '18:00', '20:00', '盘点'],
  ['厂长', Leave, Approved, 15, '13:00', '17:30', '去工商局办事'],
]

export const applications = new Table<StoredApplication>(() => {
  // Several samples name the same position, such as 平车工. Remembering who was chosen gives each
  // sample a different person, so there must be as many people with a login in that position as
  // samples that name it.
  const taken = new Set<number>()
  return SAMPLES.map(([position, apply_type, status, ago, from, to, reason], at): NewRow<StoredApplication> => {
    const { id, company_id } = staff.rows.find(
      (person) =>
        isOf(person, FACTORY.id) &&
        person.login_status === 1 &&
        positions.find(person.pos_id)?.name === position &&
        !taken.has(person.id),
    )!
    taken.add(id)
    // A negative number of days lies ahead: -2 is the day after tomorrow. The application itself
    // is still dated half a day ago, because create_time counts such values as 0.
    const day = dayjs().subtract(ago, 'day').format('YYYY-MM-DD')
    const [start_date, end_date] = [`${day} ${from}:00`, `${day} ${to}:00`]
    // Nobody works at lunch.
    const lunch = from < '12:00' && to > '13:00' ? 3600 : 0
    // Staff 2 comes first and staff 1 second. Pending samples at even positions wait for staff 2,
    // and all the others carry staff 1 as approval_id.
    const flows = [2, 1].map(approverOf)
    return {
      ...{ company_id, staff_id: id, apply_type, status, start_date, end_date, reason, flows, memos: [] },
      create_time: daysAgo(Math.max(ago, 0) + 0.5),
      apply_time: dayjs(end_date).diff(start_date, 'second') - lunch,
      images: at % 3 ? [] : [{ url: garment('tee', '4a6fa5') }, { url: garment('shirt', 'd98f5c') }],
      approval_id: flows[status === Pending && at % 2 === 0 ? 0 : 1]!.staff_id,
    }
  }).reverse()
})

/** What has been approved of one kind for somebody. */
export function approvedOf(staff_id: number, kind: ApplicationKind) {
  // The dates are not looked at here, so callers narrow the result to a day themselves, as dayOf
  // and overtimeOn do.
  return applications.rows.filter(
    ({ staff_id: whose, apply_type, status }) => whose === staff_id && apply_type === kind && status === Approved,
  )
}
