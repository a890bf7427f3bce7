/** Settlements: which reported piece work was settled together, looked into by style, by person and by report. */
import { post } from '@/core/http'
import type { Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import type { Amount } from './earnings'

export interface Settlement {
  id: number
  /** The period whose work was settled. */
  start_time: string
  end_time: string
  create_time?: string
}

export interface SettledStyle {
  style_id: Id
  style_name?: string
  style_no?: string
  settle_amount?: Amount
}

export interface SettledPerson {
  staff_id: Id
  staff_name?: string
  mobile?: string
  settle_amount?: Amount
}

/** What was settled of one cutting order. */
export interface SettledOrder extends Omit<SettledStyle, 'style_id'> {
  orders_id: Id
  desk_no?: string
}

export interface SettledProcess {
  process_no: Id
  process_name?: string
  qty?: number | null
  settle_amount?: Amount
}

/** One settled report. */
export interface SettledReport extends Omit<SettledStyle, 'style_id'>, Omit<SettledPerson, 'staff_id'> {
  log_id: Id
  order_no?: string
  desk_no?: string
  gongfei_no?: string
  bundle_num?: number | string
  process_no?: Id
  process_name?: string
  create_time?: string
  qty?: number | null
  price?: Amount
}

const PATH = '/garment/wage/settle'

export const settlementsPage = listAt<Settlement>(`${PATH}/page`)

/** The latest ones, or those with work of one person, to see whether one more has been made. */
export async function newestSettlements(staff_id?: Id): Promise<Settlement[]> {
  const query = { pageNo: 1, pageSize: 20, filter: {}, op: {}, sort: 'id', order: 'desc', staff_id }
  return (await post<{ rows?: Settlement[] }>(settlementsPage, query)).data?.rows ?? []
}

export const cancelSettlement = (id: Id) => post(`${PATH}/del`, { ids: String(id) })

async function statistic<Row>(name: string, query: { id: Id; staff_id?: Id; style_id?: Id }): Promise<Row[]> {
  const { data } = await post<Row[]>(`${PATH}/${name}`, query)
  return Array.isArray(data) ? data : []
}

/** The styles of a settlement, or of one person's part in it. */
export const settledStyles = (id: Id, staff_id?: Id) =>
  statistic<SettledStyle>('style-statistic', staff_id === undefined ? { id } : { id, staff_id })
export const settledOrders = (id: Id, style_id: Id) => statistic<SettledOrder>('style-statistic', { id, style_id })
export const settledPeople = (id: Id) => statistic<SettledPerson>('staff-statistic', { id })
export const settledProcesses = (id: Id, style_id: Id) =>
  statistic<SettledProcess>('style-process-statistic', { id, style_id })

/** The back end numbers these pages under names of their own. */
export async function findSettledReports(id: Id, page_no: number, page_size = 10) {
  const { data } = await post<{ rows?: SettledReport[]; total?: number }>(`${PATH}/details`, { id, page_no, page_size })
  return { rows: data?.rows ?? [], total: data?.total ?? 0 }
}

/** Takes a part out of a settlement: a style, a person or a single report. */
export const cancelSettled = {
  style: (id: Id, style_id: Id) => post(`${PATH}/cancel-settle-by-style`, { id, style_id }),
  staff: (id: Id, staff_id: Id) => post(`${PATH}/cancel-settle-by-staff`, { id, staff_id }),
  log: (id: Id, log_id: Id) => post(`${PATH}/cancel-settle-by-log`, { id, log_id }),
}
