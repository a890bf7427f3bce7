/** Who eats today, as the canteen wants to know it. */
import { groupBy } from '@/core/group-by'
import { t } from '@/core/translation'
import type { Eater, MealToday } from './meals'
import { isValid } from './orders'

const nameOf = ({ staff }: Eater) => staff?.realname || '--'

/** Whoever has ordered, also if the order no longer holds. */
const askedFor = ({ staffs }: MealToday) => staffs ?? []

export const hasOrders = (meal: MealToday) => askedFor(meal).length > 0

export const eatersOf = (meal: MealToday) => askedFor(meal).filter(isValid).map(nameOf)

/** In the order in which departments first come up. One whose people have all cancelled is there, too. */
export function byDepartment(meal: MealToday) {
  return groupBy(askedFor(meal), ({ dep }) => dep?.name ?? t('orderfood.unassigned-dept')).map(([name, eaters]) => ({
    name,
    people: eaters.filter(isValid).map(nameOf),
  }))
}

/** All orders as a text to send on. */
export function orderText(meals: MealToday[]) {
  const lines = meals.filter(hasOrders).flatMap((meal) => [
    `>>>>>${meal.name}<<<<<`,
    ...askedFor(meal)
      .filter(isValid)
      .map((eater) => {
        const department = eater.dep?.name ? `${eater.dep.name}-` : ''
        return `${department}${nameOf(eater)}  X 1${eater.create_by ? t('orderfood.proxy-suffix') : ''}`
      }),
  ])
  return lines.map((line) => `${line}\n`).join('')
}
