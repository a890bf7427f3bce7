/** The canteen's meals, and ordering them. */
import { get, post, type Answer } from '@/core/http'
import type { Id } from '@/core/ids'

export interface Meal {
  id: number
  name: string
  /** Of one portion. Forms send it as it was typed. */
  price: number | string | null
  /** When it is served, HH:MM. */
  mealtime: string
  /** Until when it can be ordered and cancelled on its day, HH:MM. */
  deadline: string
  remark?: string | null
  /** It can be ordered. */
  enable_status: unknown
  /** It can be ordered for every day at once. */
  enable_continuous: unknown
}

/** A meal of one day, as the signed-in user finds it. */
export interface MealOfDay extends Meal {
  /** The user has ordered it. */
  is_yu?: unknown
  /** His order. */
  yu_id?: Id | null
  /** He has ordered it for every day. */
  is_continuous?: unknown
}

const MEALS = '/garment/meal/info'
const ORDERS = '/garment/meal/staff'

/** Only what can be ordered. */
export const OFFERED = { filter: { enable_status: 1 }, op: { enable_status: 'EQ' } }

async function findMeals(query: object): Promise<MealOfDay[]> {
  const { data } = await post<{ rows?: MealOfDay[] } | null>(`${MEALS}/page`, query)
  return data?.rows ?? []
}

export const mealsOf = (day: 'today' | 'tomorrow', query: object = {}) =>
  findMeals({ today: day === 'today', ...query })

export const allMeals = () => findMeals({ pageNo: 1, today: false, pageSize: 99999 })

/** Successes come with the words for them as their data. */
export async function saying(request: Promise<Answer<unknown>>): Promise<Answer<unknown>> {
  const answer = await request
  return { ...answer, msg: typeof answer.data === 'string' && answer.data ? answer.data : answer.msg }
}

/** Without a date, for today. */
export const orderMeal = (meal_id: Id, meal_date?: string) =>
  saying(post(`${ORDERS}/create`, { cancel: false, meal_id, ...(meal_date && { meal_date }) }))

export const cancelOrder = (id: Id) => saying(post(`${ORDERS}/cancel`, { id }))

/** From now on the meal is ordered for every day, or no longer. */
export const orderEveryDay = (id: Id, isOn: boolean) =>
  saying(get(`${MEALS}/${isOn ? 'continuous' : 'cancel-continuous'}`, { id }))
