/*
 * Lays stored ranges out as a timeline by way of the shift form, and compares the segments as
 * text. Gaps show up as rest, and work periods that touch become one segment.
 */
import { expect, it } from 'vitest'
import { fillFormFromDetail } from './shift-form'
import { formatTimeForApi } from './shift-times'
import { layTimeline } from './timeline'

const KINDS: Record<string, number> = { before: 1, work: 2, after: 4 }
/**
 * Hours run on past midnight: 1560 minutes give "26:0", which is padded to 26:00.
 */
const clock = (minutes: number) => formatTimeForApi(`${Math.floor(minutes / 60)}:${minutes % 60}`)

it.each([
  ['work 08:00-12:00 work 13:00-17:00', 'work 08:00-12:00 rest 12:00-13:00 work 13:00-17:00'],
  ['work 08:00-12:00 work 12:00-17:00', 'work 08:00-17:00'],
  ['before 06:00-08:00 work 08:00-12:00', 'overtime 06:00-08:00 work 08:00-12:00'],
  ['work 09:00-17:00 after 18:00-02:00', 'work 09:00-17:00 rest 17:00-18:00 overtime 18:00-26:00'],
  ['work 22:00-30:00', 'work 22:00-30:00'],
  ['before 06:00-08:00 after 18:00-20:00', undefined],
])('lays out %s', (shift, line) => {
  const ranges = [...shift.matchAll(/(\w+) (\S+)-(\S+)/g)].map(([, kind, begin, end]) => ({
    type: KINDS[kind!]!,
    begin: begin!,
    end: end!,
  }))
  const { preOvertime, clockingTimeList, postOvertime } = fillFormFromDetail(ranges)
  const timeline = layTimeline(preOvertime, clockingTimeList, postOvertime)
  const segments = timeline?.segments.map(({ type, start, end }) => `${type} ${clock(start)}-${clock(end)}`)
  expect(segments?.join(' ')).toBe(line)
  // `pop` shortens the list, which does no harm here because the segments were turned into text
  // before.
  if (timeline)
    expect([timeline.start, timeline.end]).toEqual([timeline.segments[0]!.start, timeline.segments.pop()!.end])
})

// The period skips fillFormFromDetail, which would have marked 08:00 for the next day, so its end
// stays before its start.
it('has no line for periods that end before they start', () => {
  const period = { start_time: '12:00', end_time: '08:00' }
  expect(layTimeline({}, [period], {})).toBeUndefined()
})
