/** The factory's canteen: its meals, and who eats what. */
import dayjs from 'dayjs'
import type { Meal } from '../../../../src/services/meals/meals'
import { Table, type NewRow } from '../../table'
import { clock } from '../dates'
import { FACTORY, headOf, isOf, staff, type Owned } from '../people/people'

export interface StoredMeal extends Meal, Owned {
  price: number
  enable_status: 0 | 1
  enable_continuous: 0 | 1
}

export interface StoredOrder extends Owned {
  id: number
  meal_id: number
  /** Name and price as they were when it was ordered. */
  name: string
  price: number
  staff_id: number
  /** YYYY-MM-DD */
  meal_date: string
  /** 2 where it was cancelled. */
  status: 1 | 2
  /** The manager who has ordered for somebody else. */
  create_by?: number
  create_time: string
}

const BREAKFAST = 1
const LUNCH = 2
const HALAL = 3
const SUPPER = 4

export const meals = new Table<StoredMeal>(() =>
  (
    [
      ['早餐', 4, '07:10', '06:30', '豆浆或白粥，加一个鸡蛋', 1, 1],
      ['午餐', 12, '12:00', '10:00', '两荤一素一汤，米饭不限量', 1, 1],
      ['清真午餐（二楼窗口）', 13.5, '12:00', '09:30', '牛肉或鸡肉，单独烹饪、单独餐具，请凭工牌到二楼窗口领取', 1, 1],
      ['晚餐', 10.5, '17:40', '15:00', null, 1, 1],
      ['加班夜宵', 0, '21:00', '19:00', '只给当天加班的同事，公司请客', 1, 0],
      ['周末加餐', 18, '12:00', '10:00', '', 0, 0],
    ] as const
  ).map(([name, price, mealtime, deadline, remark, enable_status, enable_continuous]): NewRow<StoredMeal> => ({
    ...{ name, price, mealtime, deadline, remark, enable_status, enable_continuous, company_id: FACTORY.id },
  })),
)

/** How many of ten people have a meal on a usual day. */
const SHARES = { [BREAKFAST]: 4, [LUNCH]: 8, [SUPPER]: 5 }
const DAYS = 45
/** Who has lunch every day. */
const REGULARS = [1, 12, 13, 17]

/** Since last month, tomorrow included. On Sundays nobody cooks. */
export const orders = new Table<StoredOrder>(() => {
  const people = staff.rows.filter((person) => isOf(person, FACTORY.id) && person.login_status === 1)
  const rows: NewRow<StoredOrder>[] = []

  function add(staff_id: number, meal_id: number, date: dayjs.Dayjs, luck: number) {
    const { name, price } = meals.find(meal_id)!
    rows.push({
      ...{ meal_id, name, price, staff_id, meal_date: date.format('YYYY-MM-DD'), company_id: FACTORY.id },
      status: luck % 23 ? 1 : 2,
      ...(luck % 19 === 0 && { create_by: headOf(FACTORY.id)!.id }),
      create_time: date
        .subtract(1, 'day')
        .hour(16)
        .minute(luck % 60)
        .second(0)
        .format('YYYY-MM-DD HH:mm:ss'),
    })
  }

  for (let ago = DAYS; ago >= -1; ago--) {
    const date = dayjs().subtract(ago, 'day')
    if (!date.day()) continue
    people.forEach(({ id }, at) => {
      for (const [meal, share] of Object.entries(SHARES)) {
        const luck = id * 7 + date.date() * 3 + Number(meal) * 5 + ((id * date.date()) % 11)
        const isHalal = at % 17 === 5 && Number(meal) === LUNCH
        const isRegular = Number(meal) === LUNCH && REGULARS.includes(id)
        if (isRegular || luck % 10 < share) add(id, isHalal ? HALAL : Number(meal), date, isRegular ? 1 : luck)
      }
    })
  }
  return rows
})

interface StandingOrder extends Owned {
  id: number
  meal_id: number
  staff_id: number
  /** The last day that it has been carried out for. */
  until: string
}

/** Meals that somebody has ordered for every day. */
export const standingOrders = new Table<StandingOrder>(() =>
  REGULARS.map((staff_id) => ({
    ...{ meal_id: LUNCH, staff_id, company_id: FACTORY.id },
    until: dayjs().add(1, 'day').format('YYYY-MM-DD'),
  })),
)

/** The days on which the canteen has confirmed who eats a meal. */
export const confirmations = new Table<{ id: number; meal_id: number; date: string }>(() => [
  { meal_id: BREAKFAST, date: dayjs().format('YYYY-MM-DD') },
])

export function orderOf(meal_id: unknown, staff_id: number, date: string) {
  return orders.rows.find(
    (order) =>
      order.meal_id === Number(meal_id) &&
      order.staff_id === staff_id &&
      order.meal_date === date &&
      order.status === 1,
  )
}

export const dayAhead = (days: number) => clock().add(days, 'day').format('YYYY-MM-DD')

/** Orders what is wanted every day, up to tomorrow. An order that was cancelled isn't made again. */
export function carryOutStandingOrders() {
  for (const standing of standingOrders.rows) {
    const meal = meals.find(standing.meal_id)
    for (let date = dayjs(standing.until); date.format('YYYY-MM-DD') < dayAhead(1);) {
      date = date.add(1, 'day')
      standing.until = date.format('YYYY-MM-DD')
      const isMade = orderOf(standing.meal_id, standing.staff_id, standing.until)
      if (meal?.enable_status && !isMade) orderFor(meal, standing.staff_id, standing.until)
    }
  }
}

export function orderFor(meal: StoredMeal, staff_id: number, meal_date: string, create_by?: number) {
  orders.add({
    ...{ meal_id: meal.id, name: meal.name, price: meal.price, staff_id, meal_date, company_id: meal.company_id },
    ...{ status: 1, create_by, create_time: clock().format('YYYY-MM-DD HH:mm:ss') },
  })
}
