/** What one person has earned in a period: report by report, day by day, and summed up. */
import { askTwice } from '@/core/ask-twice'
import { post, type Rows } from '@/core/http'
import type { Id } from '@/core/ids'
import type { Period } from '@/core/dates'
import { rowsIn, type Listed } from '@/core/rows-in'
import { reportsPage, type PieceworkScanLog } from '@/services/orders/reports'
import type { Amount } from './earnings'

/**
 * Sent flat, as the fields of the request itself; only `findUnsettledWork` turns it into filters.
 */
export interface BoardQuery {
  /** -1 for days that are no period. */
  type: Period | -1
  start_time: string
  end_time: string
  company_id: Id
  /** Missing on boards that show everybody. */
  staff_id?: Id
}

export interface BoardPage {
  pageNo: number
  pageSize: number
}

export interface PayrollDetail {
  id?: number
  desk_no?: string
  style_name?: string
  style_no?: string
  color?: string
  dimension?: string
  step_name?: string
  step_name_list?: string | string[]
  bundle_num?: number | string
  gongfei_no?: string
  num?: number
  price?: Amount
  total?: Amount
  create_time?: string
}

/**
 * Every field may be missing, because `getPayrollStatistics` gives an empty record where the
 * answer has no data.
 */
export interface PayrollStatistics {
  total_count?: number
  total_num?: number
  total_amount?: Amount
}

/**
 * The same sums for a single day, so a day's row and the totals of a period can be read alike.
 */
export interface DailySalary extends PayrollStatistics {
  daily_date: string
}

export interface WageSummary {
  employ_id: number
  employ_name?: string
  dept_name?: string
  employ_phone?: string
  amount_total?: Amount
  works: {
    style_no?: string
    style_name?: string
    step_name?: string
    step_name_list?: string | string[]
    price?: Amount
    num?: number
    total?: Amount
    remark?: string
  }[]
}

/**
 * The page fields are taken out before sending, so callers can pass the same query as for the
 * lists, and the sums are asked for without a page.
 */
export async function getPayrollStatistics({ pageNo: _no, pageSize: _size, ...query }: BoardQuery & BoardPage) {
  return (await askTwice(() => post<PayrollStatistics | null>('/data/panel/salaryStatistics', query))).data ?? {}
}

/**
 * Makes a finder for one path. `Row` can't be inferred from the path, so it has to be named, and
 * `More` adds fields to the query for boards that need them. The finder gives rows alone: a total
 * in the answer is lost.
 */
export const rowsAt =
  <Row, More = unknown>(path: string) =>
  async (query: BoardQuery & BoardPage & More): Promise<Row[]> =>
    rowsIn((await post<Listed<Row>>(path, query)).data)

export const findPayrollDetails = rowsAt<PayrollDetail>('/data/panel/salaryDetailList')
export const findDailySalaries = rowsAt<DailySalary>('/data/panel/dailySalaryList')

/**
 * `works` is optional here, so the compiler makes `findWageSummaries` fill it before a
 * `WageSummary` is handed out.
 */
const findSummaries = rowsAt<Omit<WageSummary, 'works'> & Partial<Pick<WageSummary, 'works'>>>(
  '/employees/panel/wageGather',
)

/** Whoever has done nothing may come without a list of works. */
export async function findWageSummaries(query: BoardQuery & BoardPage): Promise<WageSummary[]> {
  return (await findSummaries(query)).map((summary) => ({ ...summary, works: summary.works ?? [] }))
}

/** Reported work that isn't settled yet. */
export async function findUnsettledWork({ pageNo, pageSize, start_time, end_time, staff_id }: BoardQuery & BoardPage) {
  // Each field in `filter` needs its operator under the same name in `op`. `type` and `company_id`
  // of the query aren't sent.
  const { data } = await post<Rows<PieceworkScanLog> | null>(reportsPage, {
    pageNo,
    pageSize,
    filter: { create_time: [start_time, end_time], staff_id, settle_status: '1' },
    op: { create_time: 'DATE_RANGE', staff_id: 'EQ', settle_status: 'EQ' },
  })
  // An answer without data stays `null` and is not turned into an empty page, so callers have to
  // handle both. Within a page, missing rows become an empty list and a missing total 0.
  return data && { rows: data.rows ?? [], total: data.total ?? 0 }
}
