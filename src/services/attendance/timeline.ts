/** A shift laid out on a line: overtime, work, and the rest between. */
import type { FormPeriod } from './shift-form'
import { parseTimeToMinutes } from './shift-times'

export interface Segment {
  type: 'overtime' | 'work' | 'rest'
  /** Which overtime it is. */
  of?: 'before' | 'after'
  /** Minutes since the shift's first midnight. */
  start: number
  end: number
}

export interface Timeline {
  start: number
  end: number
  segments: Segment[]
}

const DAY = 24 * 60

/**
 * Gives a list of one period, or an empty one when either time is missing. So flatMap passes over
 * unfinished work periods, and taking the first of the list gives undefined for overtime that
 * isn't filled in.
 */
function minutesOf({ start_time, end_time, start_is_next_day, end_is_next_day }: Partial<FormPeriod>) {
  const start = parseTimeToMinutes(start_time, start_is_next_day)
  const end = parseTimeToMinutes(end_time, end_is_next_day)
  return start === undefined || end === undefined ? [] : [{ start, end }]
}

/** Nothing for a shift without a work period. */
export function layTimeline(
  before: Partial<FormPeriod>,
  work: Partial<FormPeriod>[],
  after: Partial<FormPeriod>,
): Timeline | undefined {
  // Only periods that end after they start count as work. They keep the order of the form here;
  // the segments are sorted by start further down.
  const periods = work.flatMap(minutesOf).filter(({ start, end }) => end > start)
  if (!periods.length) return undefined
  const [early] = minutesOf(before)
  const [late] = minutesOf(after)
  // Overtime after work may run past midnight without a mark.
  if (late && !after.end_is_next_day && late.end <= late.start) late.end += DAY

  const segments: Segment[] = early ? [{ type: 'overtime', of: 'before', ...early }] : []
  // Stays undefined without overtime before work, so no rest is laid ahead of the first work
  // period.
  let ended = early?.end
  function restUntil(start: number) {
    // Work until 720 and again from 780 leaves a rest from 720 to 780. Periods that touch or
    // overlap get none.
    if (ended !== undefined && ended < start) segments.push({ type: 'rest', start: ended, end: start })
  }
  for (const { start, end } of periods) {
    restUntil(start)
    segments.push({ type: 'work', start, end })
    ended = end
  }
  if (late) {
    restUntil(late.start)
    segments.push({ type: 'overtime', of: 'after', ...late })
  }

  const joined: Segment[] = []
  for (const segment of segments.sort((one, other) => one.start - other.start)) {
    const last = joined[joined.length - 1]
    // Joins neighbours of one type: work from 480 to 720 and from 720 to 1020 becomes one segment
    // from 480 to 1020.
    if (last?.type === segment.type && last.end === segment.start) last.end = segment.end
    else joined.push(segment)
  }
  const start = (early ?? periods[0]!).start
  const end = (late ? joined[joined.length - 1]! : periods[periods.length - 1]!).end
  return end > start ? { start, end, segments: joined } : undefined
}
