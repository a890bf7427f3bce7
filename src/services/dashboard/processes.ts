/** The board of processes: what was sewn in a period, process by process, and the reports behind it. */
import { askTwice } from '@/core/ask-twice'
import { post } from '@/core/http'
import type { Id } from '@/core/ids'
import { findRows } from '@/core/paged-list'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'
import { stylesPage } from '@/services/styles/styles'
import { rowsAt, type BoardPage, type BoardQuery } from '@/services/wages/boards'
import type { Amount } from '@/services/wages/earnings'
import { MOST_LISTED, type ProductionTotals } from './boards'

/** What a process of a style came to in a period. */
export interface ProcessSum {
  id: Id
  /** The process's number within its style. */
  step_no: Id
  style_id: Id
  style_no?: string
  style_name?: string
  step_name?: string
  step_name_list?: string | string[]
  price?: Amount
  num?: Amount
  total_money?: Amount
}

/** One report on a process. */
export interface ProcessReport {
  realname?: string
  mobile?: string
  dep_name?: string
  style_no?: string
  style_name?: string
  desk_no?: string
  bundle_num?: Id
  dimension?: string
  color?: string
  step_no?: Id
  current_step?: string
  price?: Amount
  num?: Amount
  total?: Amount
  create_time?: string
  /** On when the worker may see the price. */
  open_status?: Id
  /** The text "1" when the report is settled. As a number it is that of piece work elsewhere, where 1 is open. */
  settle_status?: Id
}

export interface OfferedProcess {
  /** Its number within the style. */
  id: number
  name: string
}

export interface OfferedStyle {
  id: number
  name: string
  processes: OfferedProcess[]
}

/** What the board is narrowed by, beside its days: the processes in the order of choosing. */
export interface ProcessChoice {
  style?: OfferedStyle
  processes: OfferedProcess[]
}

/** So many styles are offered, and no more. */
export const MOST_OFFERED = 20

export async function offeredStyles(): Promise<OfferedStyle[]> {
  const { rows } = await findRows(stylesPage, { pageNo: 1, pageSize: MOST_OFFERED })
  return rows.map(({ id, name, processs }) => ({
    id,
    name,
    processes: (processs?.process ?? []).map(({ no, name }) => ({ id: no, name })),
  }))
}

/** The choice as the back end is asked with it. */
export function narrowing({ style, processes }: ProcessChoice) {
  return {
    ...(style && { style_id: style.id }),
    ...(processes.length && { step_nos: processes.map(({ id }) => id) }),
  }
}

export async function getProcessTotals({ pageNo: _no, pageSize: _size, ...query }: BoardQuery & BoardPage) {
  return (await askTwice(() => post<ProductionTotals | null>('/data/panel/statisticsStep', query))).data ?? {}
}

export const findProcessSums = rowsAt<ProcessSum>('/data/panel/statisticsStepList')

/** A report with the words for its states. */
export type ShownProcessReport = ProcessReport & { open: string; settled: string }

/** The latest reports on a process. */
export async function findProcessReports(
  query: BoardQuery,
  { style_id, step_no }: ProcessSum,
): Promise<ShownProcessReport[]> {
  const body = { ...query, style_id, step_no, pageNo: 1, pageSize: MOST_LISTED }
  const { rows } = await findRows<ProcessReport>('/data/panel/statisticsStepDetailList', body)
  return rows.map((report) => ({
    ...report,
    open: isOn(report.open_status) ? t('dashboard.public') : t('dashboard.Unpublished'),
    settled: report.settle_status === '1' ? t('salary.Settled') : t('salary.unsettled'),
  }))
}
