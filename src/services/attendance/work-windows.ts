/**
 * When somebody works today, from the clocks that are due. Applications take these hours for every day: what is missed
 * by a leave, and what overtime mustn't touch.
 */
import dayjs from 'dayjs'
import type { ClockRecord } from './days'

type Clock = Pick<ClockRecord, 'time'>
type Span = [from: dayjs.Dayjs, to: dayjs.Dayjs]

/** Minutes after midnight; nothing for a clock without a fixed time. */
function minuteOf({ time }: Clock): number | undefined {
  const [hour, minute] = (time || '').split(':')
  return minute === undefined ? undefined : 60 * Number(hour) + Number(minute)
}

/** The parts of a period in which work was due. */
function overlaps(start: string, end: string, clocks: Clock[]): Span[] {
  const [from, to] = [dayjs(start), dayjs(end)]
  const spans: Span[] = []
  for (let at = 0; at + 1 < clocks.length; at += 2) {
    const [begin, finish] = [minuteOf(clocks[at]!), minuteOf(clocks[at + 1]!)]
    if (begin === undefined || finish === undefined) continue
    for (let day = from.startOf('day'); !day.isAfter(to); day = day.add(1, 'day')) {
      const [opens, closes] = [day.add(begin, 'minute'), day.add(finish, 'minute')]
      const span: Span = [opens.isAfter(from) ? opens : from, closes.isBefore(to) ? closes : to]
      if (span[0].isBefore(span[1])) spans.push(span)
    }
  }
  return spans
}

/** Working time between two moments, in seconds. */
export function workSecondsBetween(start: string, end: string, clocks: Clock[]): number {
  return overlaps(start, end, clocks).reduce((sum, [from, to]) => sum + 60 * to.diff(from, 'minute'), 0)
}

export function isWithinWorkHours(start: string, end: string, clocks: Clock[]): boolean {
  return overlaps(start, end, clocks).length > 0
}
