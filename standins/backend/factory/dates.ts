import dayjs from 'dayjs'

/** A moment of the working day so many days ago, but never one that is yet to come. */
export function daysAgo(days: number, minutesAfterEight: number) {
  const now = dayjs()
  const time = now.startOf('day').subtract(days, 'day').add(8, 'hour').add(minutesAfterEight, 'minute')
  return (time.isAfter(now) ? now : time).format('YYYY-MM-DD HH:mm:ss')
}
