/** What the canteen offers, and who eats it today. */
import { Power } from '../../../../src/store/permissions'
import { insist, Refusal, type Call, type Endpoint, type Endpoints } from '../../answers'
import { found } from '../../collection'
import {
  carryOutStandingOrders,
  confirmations,
  dayAhead,
  meals as kept,
  orderFor,
  orderOf,
  orders,
  standingOrders,
  type StoredMeal,
} from '../../factory/meals/meals'
import { departments, isOf, mayDo, staff } from '../../factory/people/people'
import { pageOf } from '../../query'
import { idsOf } from '../../table'

const PATH = '/garment/meal/info'

/**
 * Asks for the power on each call, so a change in somebody's powers counts from the next request
 * on.
 */
export const isManager = ({ user }: Call) => mayDo(user, Power.ManageMeals)

/**
 * Wraps an endpoint so that the power is checked before any of its work; a refused call has then
 * changed nothing in it.
 */
export function asCanteenManager(work: Endpoint): Endpoint {
  return (call) => {
    if (!isManager(call)) throw new Refusal(['没有订餐管理权限', 'You may not manage the canteen'])
    return work(call)
  }
}

/** Whatever is asked of the canteen, the orders for every day have been made before. */
export function upToDate(endpoints: Endpoints): Endpoints {
  const prepared =
    (endpoint: Endpoint): Endpoint =>
    (call) => {
      // The standing orders become real orders at the moment somebody asks, so this has to run
      // before the endpoint reads or changes the orders. It runs on every request.
      carryOutStandingOrders()
      return endpoint(call)
    }
  return Object.fromEntries(Object.entries(endpoints).map(([address, endpoint]) => [address, prepared(endpoint)]))
}

/** Today's meals are those that can be ordered; a day ahead, all that there are. */
const page: Endpoint = ({ body, user }) => {
  // The flags of each meal are about this day: today if the request says so, otherwise tomorrow.
  const date = dayAhead(body.today ? 0 : 1)
  const rows = kept.rows
    .filter((meal) => isOf(meal, user.company_id) && (!body.today || meal.enable_status))
    .sort((one, other) => one.mealtime.localeCompare(other.mealtime))
  const show = (meal: StoredMeal) => {
    // Two separate facts about the user: whether there is an order for this one day, with its id
    // for cancelling, and whether the meal is ordered for every day. One can hold without the
    // other, as when a single day was ordered.
    const order = orderOf(meal.id, user.id, date)
    const isStanding = standingOrders.rows.some(({ meal_id, staff_id }) => meal_id === meal.id && staff_id === user.id)
    return { ...meal, is_yu: order ? 1 : 0, yu_id: order?.id ?? null, is_continuous: isStanding ? 1 : 0 }
  }
  return pageOf(rows.map(show), body, ['name'])
}

/**
 * A confirmation belongs to one day, so yesterday's no longer counts today and needn't be cleared.
 */
const confirmationOf = (meal_id: number) =>
  confirmations.rows.find((one) => one.meal_id === meal_id && one.date === dayAhead(0))

const today: Endpoint = ({ body, user }) => {
  const ordersOf = (meal: StoredMeal) =>
    orders.rows.filter(({ meal_id, meal_date }) => meal_id === meal.id && meal_date === dayAhead(0))
  // A meal that was switched off after people had ordered it stays in the list for today, since
  // those orders would otherwise be hidden from the canteen.
  const rows = kept.rows.filter((meal) => isOf(meal, user.company_id) && (meal.enable_status || ordersOf(meal).length))
  const show = (meal: StoredMeal) => ({
    ...meal,
    is_confirm: confirmationOf(meal.id) ? 1 : 0,
    staffs: ordersOf(meal).map(({ id, staff_id, status, create_by }) => {
      // The person or the department may be gone; the order is still listed, with null in their
      // place.
      const person = staff.find(staff_id)
      const dep = departments.find(person?.dep_id)
      return {
        ...{ id, status, create_by: create_by ?? null },
        staff: person ? { realname: person.realname } : null,
        dep: dep ? { name: dep.name } : null,
      }
    }),
  })
  return pageOf(rows.map(show), body)
}

/**
 * Accepts 00:00 to 23:59 with two digits for the hour. Thus 9:30 and 24:00 are refused, and times
 * sort correctly as text, which the page relies on.
 */
const isTime = (text: unknown) => /^([01]\d|2[0-3]):[0-5]\d$/.test(String(text))

/** What was typed, as the canteen keeps it. */
function readMeal(body: any) {
  // Checks and converts the fields for both adding and editing. A missing name becomes an empty
  // text, so that it ends in the message below and not in an error from trim.
  const { name = '', price, mealtime, deadline, remark = null, enable_status, enable_continuous } = body
  insist(name.trim(), ['请输入餐次名称', 'Enter the name'])
  // The statistics join names by commas.
  insist(!name.includes(','), ['名称不能有逗号', "The name can't have a comma"])
  // Text that isn't a number becomes NaN, and NaN >= 0 is false, so this one comparison refuses
  // both words and negative prices. A price of 0 is allowed.
  insist(Number(price) >= 0, ['价格不正确', "The price isn't a number"])
  insist(isTime(mealtime) && isTime(deadline), ['请选择时间', 'Choose both times'])
  // Forms may send numbers or texts: 1 and '1' become 1, and anything else, a missing value
  // included, becomes 0.
  const flag = (value: unknown) => (Number(value) === 1 ? 1 : 0)
  return {
    ...{ name: name.trim(), price: Number(price) || 0, mealtime, deadline, remark },
    ...({ enable_status: flag(enable_status), enable_continuous: flag(enable_continuous) } as const),
  }
}

const everyDay: Endpoint = ({ body, user, translate }) => {
  const meal = found(kept, body.id)
  insist(meal.enable_continuous, ['这个餐次不能每天都订', "This meal can't be ordered for every day"])
  // The standing order begins with tomorrow, and the same day is used for the first real order
  // below.
  const [meal_id, staff_id, until] = [meal.id, user.id, dayAhead(1)]
  // Asking twice adds no second standing order. The order for tomorrow is checked separately,
  // because it may have been placed by hand before.
  const isOn = standingOrders.rows.some((one) => one.meal_id === meal_id && one.staff_id === staff_id)
  if (!isOn) standingOrders.add({ meal_id, staff_id, until, company_id: user.company_id })
  if (!orderOf(meal_id, staff_id, until)) orderFor(meal, staff_id, until)
  return translate(['已开启每天都订，明天的也订好了', 'Ordered for every day, beginning tomorrow'])
}

const noLongerEveryDay: Endpoint = ({ body, user, translate }) => {
  // Only the user's own standing orders for this meal end. Orders already made from them stay and
  // have to be cancelled one by one. The id is converted to a number because the stored ids are
  // compared strictly.
  const ended = standingOrders.rows.filter(
    ({ meal_id, staff_id }) => meal_id === Number(body.id) && staff_id === user.id,
  )
  standingOrders.remove(ended.map(({ id }) => id))
  return translate(['已关闭每天都订', 'No longer ordered for every day'])
}

export const meals: Endpoints = upToDate({
  [`POST ${PATH}/page`]: page,
  [`POST ${PATH}/today`]: asCanteenManager(today),
  [`GET ${PATH}/continuous`]: everyDay,
  [`GET ${PATH}/cancel-continuous`]: noLongerEveryDay,

  [`POST ${PATH}/create`]: asCanteenManager(({ body, user: { company_id }, translate }) => {
    kept.add({ ...readMeal(body), company_id })
    return translate(['餐次已添加', 'Meal added'])
  }),
  [`POST ${PATH}/edit`]: asCanteenManager(({ body, translate }) => {
    // The input is read in full before anything is assigned, so a refused field leaves the stored
    // meal as it was.
    Object.assign(found(kept, body.id), readMeal(body))
    return translate(['餐次已保存', 'Meal saved'])
  }),
  [`POST ${PATH}/del`]: asCanteenManager(({ body, translate }) => {
    const ids = idsOf(body.ids)
    // Each id is looked up before any is removed, so that a failed lookup stops the deletion as a
    // whole and not halfway.
    for (const id of ids) found(kept, id)
    kept.remove(ids)
    return translate(['餐次已删除', 'Meal deleted'])
  }),
  [`POST ${PATH}/confirm`]: asCanteenManager(({ body, translate }) => {
    const { id } = found(kept, body.id)
    // One address both confirms and undoes. The state before the change is kept, because it also
    // decides which message is sent.
    const before = confirmationOf(id)
    if (before) confirmations.remove([before.id])
    else confirmations.add({ meal_id: id, date: dayAhead(0) })
    return before ? translate(['已取消确认', 'Confirmation undone']) : translate(['已确认', 'Confirmed'])
  }),
})
