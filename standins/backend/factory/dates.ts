import dayjs from 'dayjs'

const OPENS = 8
const HOURS = 10
const FORMAT = 'YYYY-MM-DD HH:mm:ss'

let ahead = 0

/** The company's time, which tests can set. */
export const clock = () => dayjs().add(ahead, 'ms')

/** Sets the clock, or puts it right again. */
export function setClock(time?: string) {
  ahead = time ? dayjs(time).diff(dayjs()) : 0
}

export function now() {
  return clock().format(FORMAT)
}

/** A moment of a working day, never one that is yet to come. Half a day more is earlier on the same day. */
export function daysAgo(days: number) {
  const now = dayjs()
  const sinceOpening = (1 - (days % 1)) * HOURS * 60
  const time = now
    .startOf('day')
    .subtract(Math.floor(days), 'day')
    .add(OPENS * 60 + sinceOpening, 'minute')
  return (time.isAfter(now) ? now : time).format(FORMAT)
}

/** From when to when: today, yesterday, this month, last month, or always. */
export function periodOf(type: unknown): [from: string, to: string] {
  const [unit, ago] =
    (
      [
        ['day', 0],
        ['day', 1],
        ['month', 0],
        ['month', 1],
      ] as const
    )[Number(type ?? NaN)] ?? []
  if (!unit) return ['', '~']
  const date = dayjs().subtract(ago!, unit)
  return [date.startOf(unit).format(FORMAT), date.endOf(unit).format(FORMAT)]
}
