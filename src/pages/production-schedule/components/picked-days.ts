import type { TimePickResult } from '@/components/dates/w-time-pick.vue'

/** The picked days as the wheels stand, which is how the schedule sends and shows them: 2026-3-5. */
export function pickedDays({ data }: TimePickResult) {
  return data!.map((fields) => fields.slice(0, 3).join('-')) as [first: string, last: string]
}
