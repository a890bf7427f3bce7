/** Who eats today, as the canteen wants to know it. */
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
  const groups = new Map<string, string[]>()
  for (const eater of askedFor(meal)) {
    const name = eater.dep?.name ?? t('orderfood.unassigned-dept')
    const people = groups.get(name) ?? []
    groups.set(name, isValid(eater) ? [...people, nameOf(eater)] : people)
  }
  return [...groups].map(([name, people]) => ({ name, people }))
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
