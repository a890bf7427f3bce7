/** The canteen's meals, and ordering them. */
import type { Work } from '@/core/action'
import { addition } from '@/core/addition'
import { layChanges, savingChanges } from '@/core/changes'
import { get, post, refused, type Answer } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import { sendingOnce } from '@/core/sending-once'
import { t } from '@/core/translation'
import { isOn } from '@/core/values'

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

const findMeals = async (query: object) => (await findRows<MealOfDay>(`${MEALS}/page`, query)).rows

export const mealsOf = (day: 'today' | 'tomorrow', query: object = {}) =>
  findMeals({ today: day === 'today', ...query })

export const allMeals = () => findMeals({ pageNo: 1, today: false, pageSize: 99999 })

/** The canteen answers a success with the words for it as its data. Without any, its message is said. */
export async function saying(request: Promise<Answer<unknown>>): Promise<Answer<unknown>> {
  const answer = await request
  const { data, msg } = answer
  return { ...answer, msg: (typeof data === 'string' && data) || msg }
}

/** Without a date, for today. */
export const orderMeal = (meal_id: Id, meal_date?: string) =>
  saying(post(`${ORDERS}/create`, { cancel: false, meal_id, ...(meal_date && { meal_date }) }))

export const cancelOrder = (id: Id) => saying(post(`${ORDERS}/cancel`, { id }))

/** From now on the meal is ordered for every day, or no longer. */
export const orderEveryDay = (id: Id, isOn: boolean) =>
  saying(get(`${MEALS}/${isOn ? 'continuous' : 'cancel-continuous'}`, { id }))

/** A meal in a form, which holds the price as a text and switches as numbers. */
export type MealDraft = Omit<Meal, 'id'> & Typed
type Typed = { price: string; enable_status: number; enable_continuous: number }

export const asTyped = <Row extends Omit<Meal, 'id'>>(meal: Row): Row & Typed => ({
  ...meal,
  price: String(meal.price ?? ''),
  enable_status: Number(meal.enable_status) || 0,
  enable_continuous: Number(meal.enable_continuous) || 0,
})

export const mealAddition = (form: MealDraft) =>
  addition({
    about: `meal ${form.name}`,
    wish: form,
    send: () => saying(post(`${MEALS}/create`, form)),
    latest: allMeals,
    isSent: ({ name }) => name.trim() === form.name.trim(),
  })

/** Saves what has been changed since the meal was listed, over what others have changed meanwhile. */
export function saveMeal(listed: Meal, form: MealDraft) {
  async function read(): Promise<MealDraft> {
    const meal = (await allMeals()).find(({ id }) => sameId(id, listed.id))
    if (!meal) throw refused(t('app.already-deleted'))
    return asTyped(meal)
  }
  const write = (meal: MealDraft) => saying(post(`${MEALS}/edit`, meal))
  return savingChanges({ loaded: asTyped(listed), read, lay: layChanges, write })(form)
}

export const mealRemoval = (id: Id): Work => ({
  send: () => saying(post(`${MEALS}/del`, { ids: [id] })),
  arrived: async () => !(await allMeals()).some((meal) => sameId(meal.id, id)),
  about: id,
})

/** Somebody who has ordered a meal for today. */
export interface Eater {
  staff: { realname?: string } | null
  dep?: { name?: string } | null
  /** 1, or the order no longer holds. */
  status: unknown
  create_by?: Id | null
}

export interface MealToday extends Meal {
  /** Nothing where nobody has ordered. */
  staffs?: Eater[] | null
  /** The canteen has confirmed who eats. */
  is_confirm?: unknown
}

export const todaysMealsPage = listAt<MealToday>(`${MEALS}/today`)

async function isConfirmed(id: Id) {
  const { rows } = await findRows(todaysMealsPage, { pageNo: 1, pageSize: 999, today: true })
  return isOn(rows.find((meal) => sameId(meal.id, id))?.is_confirm)
}

/**
 * Confirms who eats, or takes that back. The back end only turns the state round: somebody else may have done it already.
 */
export function mealConfirmation({ id, is_confirm }: MealToday): Work {
  const arrived = async () => (await isConfirmed(id)) !== isOn(is_confirm)
  return {
    send: sendingOnce([`confirm meal ${id}`], async () =>
      (await arrived()) ? { msg: t('app.has-arrived'), data: undefined } : saying(post(`${MEALS}/confirm`, { id })),
    ),
    arrived,
    about: id,
  }
}
