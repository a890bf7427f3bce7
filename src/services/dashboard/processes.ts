/** The board of processes: what was sewn in a period, process by process, and the reports behind it. */
import { post, type Rows } from '@/core/http'
import type { Id } from '@/core/ids'
import { t } from '@/core/translation'
import { stylesPage, type Style } from '@/services/styles/styles'
import type { Amount } from '@/services/wages/earnings'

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
  /** "1" when the worker may see the price. */
  open_status?: string
  /** "1" when the report is settled, unlike on reports elsewhere. */
  settle_status?: string
}

/** What the board is narrowed by, beside its days. */
export interface ProcessChoice {
  style_id?: Id
  step_nos?: Id[]
}

const OFFERED = 20

/** The styles to choose from, each with its processes. */
export async function offeredStyles() {
  const { data } = await post<Rows<Style> | null>(stylesPage, { pageNo: 1, pageSize: OFFERED })
  return (data?.rows ?? []).map(({ id, name, processs }) => ({
    ...{ id, name },
    processes: (processs?.process ?? []).map(({ no, name }) => ({ id: no, name })),
  }))
}

export async function findProcessSums(query: object) {
  return (await post<Rows<ProcessSum> | null>('/data/panel/statisticsStepList', query)).data?.rows
}

/** The reports on a process, as the rows of a table. */
export async function findProcessReports(query: object, { style_id, step_no }: ProcessSum) {
  const body = { ...query, style_id, step_no, pageNo: 1, pageSize: 100 }
  const { data } = await post<Rows<ProcessReport> | null>('/data/panel/statisticsStepDetailList', body)
  return (data?.rows ?? []).map((report) => ({
    ...report,
    open: report.open_status === '1' ? t('dashboard.public') : t('dashboard.Unpublished'),
    settled: report.settle_status === '1' ? t('salary.Settled') : t('salary.unsettled'),
  }))
}
