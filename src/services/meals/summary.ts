/** What everybody has eaten, by day or by month, and what it costs. */
import dayjs from 'dayjs'
import type { Days } from '@/core/dates'
import { post } from '@/core/http'
import type { Id } from '@/core/ids'

export interface MealSummary {
  /** The meals that have a column. */
  meals: { name: string }[]
  rows: {
    staff: { realname?: string } | null
    /** Names of meals and their portions, joined by "," and paired by position. */
    name: string
    num: string
    price: number
    /** YYYY-MM-DD, or YYYY-MM of a whole month. */
    day: string
  }[]
}

export interface SummaryQuery {
  type: 'day' | 'month'
  times?: Days
  meal_id?: Id
  dep_id?: Id
  staff_id?: Id
}

const PATH = '/garment/meal/staff/summary'
export const SUMMARY_EXPORT = `${PATH}/export`

/** What the sheet is made from as well. */
export const wholeSummary = (query: SummaryQuery) => ({ pageNo: 1, pageSize: 999999999, ...query })

export async function getSummary(query: SummaryQuery): Promise<MealSummary> {
  const { data } = await post<Partial<MealSummary> | null>(PATH, wholeSummary(query))
  return { meals: data?.meals ?? [], rows: data?.rows ?? [] }
}

export interface SummaryRow {
  realname: string
  price: number
  create_time: string
  /** The portions of each meal, by its column. */
  [count: `name${number}`]: string | number
}

/** The earliest day first. Days beyond those that were asked for are left out, and months outside of theirs. */
export function summaryRows({ meals, rows }: MealSummary, { type, times }: SummaryQuery): SummaryRow[] {
  const dateOf = (day: string) => dayjs(day).format('YYYY-MM-DD')
  const [first, last] = (times ?? []).map((day) => (type === 'month' ? `${day.slice(0, 7)}-01` : day))
  return rows
    .map(({ staff, name, num, price, day }) => {
      const [names, portions] = [name, num].map((list) => String(list ?? '').split(',')) as [string[], string[]]
      const counts = meals.map((meal, at) => {
        const count = portions[names.indexOf(meal.name)]
        return [`name${at}`, count && parseInt(count) > 0 ? count : 0]
      })
      const row: SummaryRow = {
        realname: staff?.realname ?? '--',
        price,
        create_time: day,
        ...Object.fromEntries(counts),
      }
      return { date: dateOf(day), row }
    })
    .filter(({ date }) => !first || !last || (first <= date && date <= last))
    .reverse()
    .sort((one, other) => (one.date < other.date ? -1 : Number(one.date > other.date)))
    .map(({ row }) => row)
}
