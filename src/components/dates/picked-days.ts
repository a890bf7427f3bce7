/** The first and the last day of a range that was picked on the wheels. */
import type { Days } from '@/core/dates'
import type { TimePickResult } from './w-time-pick.vue'

export function pickedDays({ times: [first, last] }: Pick<TimePickResult, 'times'>): Days {
  return [first.date.slice(0, 10), last.date.slice(0, 10)]
}

/** As the wheels stand, without zeros before a digit, which is how some lists are asked and say it: 2026-3-5. */
export function wheelDays({ data }: TimePickResult): Days {
  const [first, last] = data!.map((fields) => fields.slice(0, 3).join('-'))
  return [first!, last!]
}
