/** Times of the canteen's day, by the clock of the device. */
import dayjs, { type Dayjs } from 'dayjs'

/** Whether a time of day (HH:MM) is over: it lasts as long as its minute. Without one there is nothing to miss. */
export function isPast(time: string | null | undefined, now: Dayjs = dayjs()): boolean {
  if (!time) return false
  const [hour, minute] = time.split(':').map((part) => parseInt(part)) as [number, number]
  return now.hour() > hour || (now.hour() === hour && now.minute() > minute)
}

/** As YYYY-MM-DD. */
export const dateOf = (day: 'today' | 'tomorrow', now: Dayjs = dayjs()) =>
  now.add(day === 'today' ? 0 : 1, 'day').format('YYYY-MM-DD')
