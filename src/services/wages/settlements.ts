/** Settlements: which reported piece work was settled together, looked into by style, by person and by report. */
import { post } from '@/core/http'
import type { Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import { t } from '@/core/translation'
import { zero } from '@/core/values'
import { sum, type Amount } from './earnings'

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

/** How many people a settlement is for, and what it comes to. Empty where that can't be read. */
export async function settledText(id: Id): Promise<string> {
  const amounts = (await settledPeople(id, true).catch(() => [])).map(({ settle_amount }) => settle_amount)
  if (!amounts.length) return ''
  const people = t('salary.people', { count: amounts.length })
  return amounts.includes(undefined) ? people : `${people} · ￥${zero(sum(amounts))}`
}

/** Takes a whole settlement back: all of its work is unsettled again. */
export const cancelSettlement = (id: Id) => post(`${PATH}/del`, { ids: String(id) })

async function statistic<Row>(
  name: string,
  query: { id: Id; staff_id?: Id; style_id?: Id },
  isQuiet?: boolean,
): Promise<Row[]> {
  const { data } = await post<Row[]>(`${PATH}/${name}`, query, isQuiet)
  return Array.isArray(data) ? data : []
}

/** The styles of a settlement, or of one person's part in it. */
export const settledStyles = (id: Id, staff_id?: Id) =>
  statistic<SettledStyle>('style-statistic', staff_id === undefined ? { id } : { id, staff_id })
export const settledOrders = (id: Id, style_id: Id) => statistic<SettledOrder>('style-statistic', { id, style_id })
export const settledPeople = (id: Id, isQuiet?: boolean) => statistic<SettledPerson>('staff-statistic', { id }, isQuiet)
export const settledProcesses = (id: Id, style_id: Id) =>
  statistic<SettledProcess>('style-process-statistic', { id, style_id })

/** Asked for under names of its own. */
export const settledReportsPage = listAt<SettledReport>(`${PATH}/details`)

/** The process by its number and name, as far as it has them. */
export function processText({ process_no, process_name }: Pick<SettledReport, 'process_no' | 'process_name'>) {
  return [process_no, process_name].filter(Boolean).join('·') || '-'
}

/** Takes a part out of a settlement: its work is unsettled again. */
export const cancelSettled = (id: Id, by: 'style' | 'staff' | 'log', part: Id) =>
  post(`${PATH}/cancel-settle-by-${by}`, { id, [`${by}_id`]: part })
