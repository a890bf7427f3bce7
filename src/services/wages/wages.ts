/** What people earn in a period, and settling and paying it out. */
import type { Work } from '@/core/action'
import { askTwice } from '@/core/ask-twice'
import { download } from '@/core/download'
import { post } from '@/core/http'
import type { Id } from '@/core/ids'
import { firstRows, type PageQuery } from '@/core/list-query'
import { findRows, listAt } from '@/core/paged-list'
import { rowsIn, type Listed } from '@/core/rows-in'
import { among } from '@/core/selection'
import { t } from '@/core/translation'
import { sum, type Amount, type WageInfo, type WageStatus } from './earnings'
import { payment } from './paying'
import { paysAny, type Payout } from './payouts'

/** From the first moment to the last. */
export type Times = [start: string, end: string]

/** Whose wages are settled, paid out or exported, for which period and which process. */
export interface WageSelection {
  staff_ids: Id[]
  create_time: Times
  /** The process goes by its name. None stands for all. */
  gongxu?: string | null
}

/** For which days, process and how many people money moves. Clock times stand where they aren't those of whole days. */
export function selectionText({ create_time: [start, end], gongxu, staff_ids }: WageSelection) {
  const length = start.endsWith('00:00:00') && end.endsWith('23:59:59') ? 10 : 16
  const days = new Set([start, end].map((time) => time.slice(0, length)))
  return [[...days].join(' ~ '), gongxu, t('salary.people', { count: staff_ids.length })].filter(Boolean).join(' · ')
}

/** The names of all processes that orders have. */
export const processNamesPage = listAt<{ id: number; name: string }>('/garment/product/process/page')
export const wagesPage = listAt<WageInfo, { staff_id_list?: Id[] }>('/garment/wage/info/page')

/** What one person earns in a period. Asked without a page, the list answers with its rows alone. */
export async function getWage(id: Id, create_time: Times, page: Partial<PageQuery> = {}) {
  const { data } = await post<Listed<WageInfo>>(wagesPage, { ...page, filter: { id }, create_time })
  return rowsIn(data)[0]
}

export interface WageTotals {
  employees_total?: Amount
  wages_total?: Amount
  piece_rate_wage?: Amount
}

/** What everybody earns in a period. */
export async function getTotals(query: object): Promise<WageTotals> {
  return (await askTwice(() => post<WageTotals | null>('/employees/panel/total', query))).data ?? {}
}

/** Settles the open piece work of these people. It takes only what is open, so that it can be sent again. */
export function wageSettlement(work: WageSelection): Work {
  return {
    send: () => post('/garment/wage/info/settle', work),
    arrived: async () => areSettled(await findWages(work), work.staff_ids),
    about: JSON.stringify(work),
  }
}

/** What these people, and maybe others, earn by the wage list. */
async function findWages({ staff_ids: [only, ...others], create_time, gongxu }: WageSelection) {
  const filter = others.length ? {} : { id: only }
  const query = { ...firstRows(), pageSize: 9999, page: 'yes', filter, create_time, gongxu: gongxu ?? undefined }
  return (await findRows(wagesPage, query)).rows
}

/** Whether none of these people has open piece work. Gives nothing where the wage list doesn't say so. */
export function areSettled(rows: WageInfo[], staffIds: Id[]): boolean | undefined {
  const people = rows.filter(among(staffIds.map((id) => ({ id }))))
  if (people.some(({ open_price, unopen_price }) => sum([open_price, unopen_price]))) return false
  return (people.length > 0 && people.every(({ open_price }) => open_price !== undefined)) || undefined
}

/** What a payout includes. */
export interface PayoutParts {
  /** Settled piece work. */
  issue: boolean
  unsettled: boolean
  /** Basic pay and everything else that was set for a person. */
  basis: boolean
}

export function wagePayout(work: WageSelection & PayoutParts, reload: () => unknown) {
  const [start, end] = work.create_time
  // The back end keeps days here and moments there.
  const isDay = (time: string, day?: string | null) => time.startsWith(day?.slice(0, 10) ?? '')
  return payment(
    {
      // By the month: today lies within it, and whoever is paid for both is paid twice for one of them.
      about: `issue ${start.slice(0, 7)}`,
      works: work.staff_ids.map((id) => `pay wages of ${id}`),
      wish: work,
      send: () => post('/garment/wage/info/issue', work),
      isSuch: (payout: Payout) =>
        isDay(start, payout.start_time) && isDay(end, payout.end_time) && paysAny(payout, work.staff_ids),
    },
    reload,
  )
}

/** Has the phone app keep the payslips of these people. */
export function downloadPayslips(
  { staff_ids, ...selection }: WageSelection,
  more: { settle_status?: WageStatus; style_id?: Id },
) {
  const query = { filter: { id: staff_ids }, op: { id: 'IN' }, ...selection, ...more }
  download('/garment/wage/info/exportWage2', query, { done: t('salary.Download-completed') })
}
