/** Who has ordered which meal for which day, and what that adds up to. */
import type { MealSummary } from '../../../../src/services/meals/summary'
import { isPast } from '../../../../src/services/meals/deadlines'
import { insist, Refusal, type Call, type Endpoint, type Endpoints } from '../../answers'
import { found } from '../../collection'
import { clock } from '../../factory/dates'
import {
  dayAhead,
  meals,
  orderFor,
  orderOf,
  orders,
  type StoredMeal,
  type StoredOrder,
} from '../../factory/meals/meals'
import { isOf, staff } from '../../factory/people/people'
import { groupBy, pageOf } from '../../query'
import { keep } from '../../../storage/files'
import { asCanteenManager, isManager, upToDate } from './meals'

const PATH = '/garment/meal/staff'

/** The canteen cooks for those who have ordered in time. Its manager can still change that. */
function insistOnTime(call: Call, deadline: string, date: string) {
  // Today is open until the deadline and tomorrow at any hour; every other day is closed. With a
  // deadline of 10:00, at 10:30 only tomorrow can still be ordered or cancelled, except by a
  // manager.
  const isOpen = date === dayAhead(0) ? !isPast(deadline, clock()) : date === dayAhead(1)
  insist(isOpen || isManager(call), ['已过截止时间', 'The deadline has passed'])
}

/**
 * Keeps to one order per meal, person and day. It must run before orderFor, which is called
 * without a further check here.
 */
function insistOnFirst(meal: StoredMeal, staff_id: number, date: string) {
  insist(!orderOf(meal.id, staff_id, date), ['已经订过了', 'This has been ordered already'])
}

const create: Endpoint = (call) => {
  const { body, user, translate } = call
  const meal = found(meals, body.meal_id)
  // Without a date the order is for today, and so falls under today's deadline.
  const date = body.meal_date ?? dayAhead(0)
  insist(meal.enable_status, ['这个餐次没有开放', "This meal can't be ordered"])
  insistOnTime(call, meal.deadline, date)
  insistOnFirst(meal, user.id, date)
  orderFor(meal, user.id, date)
  return translate(['订餐成功', 'Ordered'])
}

/**
 * Orders for somebody else. The deadline isn't checked, since insistOnTime would let a manager
 * through anyway, but a double order is refused here too.
 */
const createByManager: Endpoint = ({ body, user, translate }) => {
  const meal = found(meals, body.meal_id)
  const person = found(staff, body.staff_id)
  // Days are compared as text in the summary, so they have to be written year first with leading
  // zeros.
  insist(/^\d{4}-\d\d-\d\d$/.test(body.date), ['请选择日期', 'Select a date'])
  insistOnFirst(meal, person.id, body.date)
  orderFor(meal, person.id, body.date, user.id)
  return translate([`已为${person.realname}订${meal.name}`, `Ordered ${meal.name} for ${person.realname}`])
}

const cancel: Endpoint = (call) => {
  const order = found(orders, call.body.id)
  // Owners may cancel their own orders and managers those of others. For owners the deadline
  // applies as it does to ordering, so a meal can't be dropped once it has passed.
  if (order.staff_id !== call.user.id && !isManager(call)) {
    throw new Refusal(['只能取消自己的订餐', 'You may only cancel your own orders'])
  }
  if (order.status !== 1) throw new Refusal(['订餐已取消', 'This has been cancelled already'])
  insistOnTime(call, meals.find(order.meal_id)?.deadline ?? '', order.meal_date)
  // The order is marked and not removed: it stays in the lists with its new status, and the
  // summary, which counts status 1 only, leaves it out.
  order.status = 2
  return call.translate(['已取消订餐', 'Order cancelled'])
}

function show(order: StoredOrder) {
  // The department is looked up from the person on each request, so after a move the earlier
  // orders count for the new department as well.
  const person = staff.find(order.staff_id)
  return {
    ...order,
    dep_id: person?.dep_id,
    staff: person ? { id: person.id, realname: person.realname } : null,
  }
}

/** Everybody sees the own orders, and the canteen's manager all. The newest come first. */
const page: Endpoint = (call) => {
  const { body, user } = call
  const rows = orders.rows.filter(
    (order) => isOf(order, user.company_id) && (order.staff_id === user.id || isManager(call)),
  )
  return pageOf(rows.map(show).reverse(), body, ['name'])
}

/** For each person and day, or month, what was eaten and what it costs. */
function summaryOf({ body, user }: Call): MealSummary {
  // Without a period everything counts: '~' sorts after the digits, so no day lies beyond it.
  const [from = '', to = '~'] = body.times ?? []
  // An empty choice lets everything through. The comparison is loose on purpose, so that an id
  // sent as the text '3' matches the stored number 3.
  const isWanted = (field: 'meal_id' | 'dep_id' | 'staff_id', value: unknown) => !body[field] || value == body[field]
  const wanted = orders.rows
    .filter((order) => isOf(order, user.company_id) && order.status === 1)
    .filter(({ meal_date }) => from <= meal_date && meal_date <= to)
    .map(show)
    .filter(
      ({ meal_id, dep_id, staff_id }) =>
        isWanted('meal_id', meal_id) && isWanted('dep_id', dep_id) && isWanted('staff_id', staff_id),
    )
  // Sorting works in place, so a copy is sorted. The groups below keep the order of wanted, and
  // only the list of meal names follows the meal ids.
  const byMeal = [...wanted].sort((one, other) => one.meal_id - other.meal_id)
  // The first seven characters are the year and month, so a monthly summary puts all days of a
  // month into one row per person.
  const dayOf = ({ meal_date }: StoredOrder) => (body.type === 'month' ? meal_date.slice(0, 7) : meal_date)
  const groups = [...groupBy(wanted, (order) => `${dayOf(order)} ${order.staff_id}`).values()]
  return {
    meals: [...new Set(byMeal.map(({ name }) => name))].map((name) => ({ name })),
    rows: groups.map((group) => {
      // The names and the counts come from the same map and so are in the same order: two lunches
      // and one dinner give "lunch,dinner" and "2,1". A comma within a name would break this
      // pairing. Prices are added in cents, so 12.5 and 8.3 make 2080 and then 20.8.
      const eaten = groupBy(group, ({ name }) => name)
      return {
        ...{ day: dayOf(group[0]!), staff: group[0]!.staff },
        name: [...eaten.keys()].join(','),
        num: [...eaten.values()].map(({ length }) => length).join(','),
        price: Math.round(group.reduce((sum, { price }) => sum + 100 * price, 0)) / 100,
      }
    }),
  }
}

const exportSummary: Endpoint = (call) => {
  // The names and counts contain commas themselves and need the quotes; without them "2,1" would
  // fill two columns. The order of the values has to match the heading line below.
  const lines = summaryOf(call).rows.map(({ staff, name, num, price, day }) =>
    [staff?.realname, `"${name}"`, `"${num}"`, price, day].join(),
  )
  const content = ['\uFEFF姓名,餐次,份数,餐费,日期', ...lines].join('\r\n')
  return { url: keep(`exports/meals-${Date.now()}.csv`, { type: 'text/csv; charset=utf-8', content }) }
}

/**
 * The standing orders are carried out before each of these endpoints, and for the last three even
 * before the manager's power is checked, since that wrapper lies inside.
 */
export const mealOrders: Endpoints = upToDate({
  [`POST ${PATH}/create`]: create,
  [`POST ${PATH}/cancel`]: cancel,
  [`POST ${PATH}/page`]: page,
  [`POST ${PATH}/create-by-manager`]: asCanteenManager(createByManager),
  [`POST ${PATH}/summary`]: asCanteenManager(summaryOf),
  [`POST ${PATH}/summary/export`]: asCanteenManager(exportSummary),
})
