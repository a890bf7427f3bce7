/** What people earn in a period, and settling and paying it out. */
import type { ActionOptions } from '@/core/action'
import { download } from '@/core/download'
import { post, type Rows } from '@/core/http'
import type { Id } from '@/core/ids'
import type { PageQuery } from '@/core/list-query'
import { listAt } from '@/core/paged-list'
import { t } from '@/core/translation'
import type { Amount, WageInfo, WageStatus } from './earnings'
import { newestPayouts, type Payout } from './payouts'
import { newestSettlements, type Settlement } from './settlements'
import { transferOnce } from './transfers'

/** From the first moment to the last. */
export type Times = [start: string, end: string]

/** Whose wages are settled, paid out or exported, for which period and which process. */
export interface WageSelection {
  staff_ids: Id[]
  create_time: Times
  /** The process goes by its name. None stands for all. */
  gongxu?: string | null
}

/** The names of all processes that orders have. */
export const processNamesPage = listAt<{ id: number; name: string }>('/garment/product/process/page')
export const wagesPage = listAt<WageInfo, { staff_id_list?: Id[] }>('/garment/wage/info/page')

/** What one person earns in a period. Asked without a page, the list answers with its rows alone. */
export async function getWage(id: Id, create_time: Times, page: Partial<PageQuery> = {}) {
  const { data } = await post<WageInfo[] | Rows<WageInfo> | null>(wagesPage, { ...page, filter: { id }, create_time })
  return (Array.isArray(data) ? data : data?.rows)?.[0]
}

export interface WageTotals {
  employees_total?: Amount
  wages_total?: Amount
  piece_rate_wage?: Amount
}

/** What everybody earns in a period. */
export async function getTotals(query: object): Promise<WageTotals> {
  return (await post<WageTotals | null>('/employees/panel/total', query)).data ?? {}
}

/** Settles the unsettled piece work of these people. */
export function settleWages(work: WageSelection, reload: () => unknown, question?: ActionOptions) {
  // Of one person, those of others don't count.
  const [only, ...others] = work.staff_ids
  return moveOnce('settle', () => newestSettlements(others.length ? undefined : only), work, reload, question)
}

/** What a payout includes. */
export interface PayoutParts {
  /** Settled piece work. */
  issue: boolean
  unsettled: boolean
  /** Basic pay and everything else that was set for a person. */
  basis: boolean
}

export function payOutWages(work: WageSelection & PayoutParts, reload: () => unknown) {
  return moveOnce('issue', newestPayouts, work, reload)
}

function moveOnce(
  kind: 'settle' | 'issue',
  newest: () => Promise<(Settlement | Payout)[]>,
  work: WageSelection,
  reload: () => unknown,
  question?: ActionOptions,
) {
  const transfer = {
    ...{ about: [kind, ...work.create_time].join(), work, newest },
    send: () => post(`/garment/wage/info/${kind}`, work),
    isMeant: (record: Settlement | Payout) => isOfPeriod(record, work.create_time),
  }
  return transferOnce(transfer, reload, question)
}

/** The back end keeps days here and moments there. */
function isOfPeriod({ start_time, end_time }: Settlement | Payout, [start, end]: Times) {
  return start.startsWith(start_time.slice(0, 10)) && end.startsWith(end_time.slice(0, 10))
}

/** Has the phone app keep the payslips of these people. */
export function downloadPayslips(
  { staff_ids, ...selection }: WageSelection,
  more: { settle_status?: WageStatus; style_id?: Id },
) {
  const query = { filter: { id: staff_ids }, op: { id: 'IN' }, ...selection, ...more }
  download('/garment/wage/info/exportWage2', query, { done: t('salary.Download-completed') })
}
