/** The office's reports of everybody's attendance, by day and by month, and what it does with a month. */
import type { Work } from '@/core/action'
import { wholeDays, type Month } from '@/core/dates'
import { download } from '@/core/download'
import { post } from '@/core/http'
import type { Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import type { ClockRecord } from './days'

/** One person's day. Times are minutes, `overtime_hours` too. */
export interface DayReport {
  staff_name?: string
  attendance_date?: string
  what_day_text?: string
  pos_name?: string
  rules_name?: string
  rules_id?: Id
  banci_text?: string
  /** A list, a record of them, or the JSON of either. */
  records?: ClockRecord[] | Record<string, ClockRecord> | string | null
  work_time?: Id
  overtime_hours?: Id
  absence?: Id
  normal?: Id
  lateness_num?: Id
  lateness_time?: Id
  early_leave_num?: Id
  early_leave_time?: Id
  lack_num?: Id
  leave_num?: Id
  overtime_wage?: Id
  lock_status?: Id
  lock_status_text?: string
}

/** What one person's days of a month add up to. Times are minutes, `overtime_hours` too. */
export interface MonthReport {
  staff_name?: string
  pos_name?: string
  /** Days with work, and those that were worked. */
  plan_work_days?: Id
  work_days?: Id
  normal_days?: Id
  holiday_days?: Id
  day_off_days?: Id
  absence_days?: Id
  work_time?: Id
  overtime_hours?: Id
  lateness_num?: Id
  lateness_time?: Id
  early_leave_num?: Id
  early_leave_time?: Id
  lack_num?: Id
  leave_num?: Id
  overtime_wage?: Id
  settled_overtime_wage?: Id
  settling_overtime_wage?: Id
}

export type ReportKind = 'day' | 'month'

const PATH = '/garment/checking/statistic-report'

export const reportPages = {
  day: listAt<DayReport>(`${PATH}/day/report/page`),
  month: listAt<MonthReport>(`${PATH}/month/report/page`),
}
export const REPORT_PAGE_SIZE = 20

/** Whom a report is about, and when. Without an id it is about everybody. */
export interface ReportChoice {
  position: Id
  staff: Id
  /** Days of one month. The month report takes all of it. */
  days: Month & { startDate: string; endDate: string }
}

const numbersOf = (id: Id) => (id === '' ? [] : [Number(id)])

/** What the back end finds a report's rows by, besides the page. */
export function reportFilter(kind: ReportKind, { position, staff, days }: ReportChoice) {
  const { year, month, startDate, endDate } = days
  const [start_time, end_time] = wholeDays(startDate, endDate)
  const times = kind === 'day' && { start_time, end_time }
  return { posIds: numbersOf(position), staffIds: numbersOf(staff), month, year, ...times }
}

const firstPage = (kind: ReportKind, choice: ReportChoice) => ({
  ...reportFilter(kind, choice),
  pageNo: 1,
  pageSize: REPORT_PAGE_SIZE,
})

export function exportReport(kind: ReportKind, choice: ReportChoice) {
  download(`${PATH}/${kind}/report/export`, firstPage(kind, choice))
}

/** Works the days out again. */
export function analyse(kind: ReportKind, choice: ReportChoice) {
  return post(`${PATH}/analyse`, firstPage(kind, choice))
}

export enum MonthLock {
  Open = 0,
  Frozen = 1,
  /** Nobody changes anything about it. */
  Fixed = 2,
}

export async function getMonthLock({ year, month }: Month): Promise<MonthLock> {
  return Number((await post<Id>(`${PATH}/lock-status`, { year, month })).data)
}

/** Freezes a month, or lets it be changed again. */
export const freezing = ({ year, month }: Month, isFrozen: boolean): Work => ({
  about: `freeze ${year}-${month}`,
  // The numbers for what is wanted aren't those of the lock.
  send: () => post(`${PATH}/switch_lock_status`, { year, month, status: isFrozen ? 1 : 2 }),
  arrived: async () => ((await getMonthLock({ year, month })) === MonthLock.Frozen) === isFrozen,
})

/** Not only those that a report shows: the back end is told nothing but to delete. */
export function clearRecords() {
  return post('/garment/checking/record/del', {})
}
