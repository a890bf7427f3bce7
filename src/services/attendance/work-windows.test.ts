/*
 * Checks how much working time lies between two moments, and whether overtime would touch working
 * hours. A faked clock fixes which day is today, because today's own clocks, the schedule, the
 * group's weekdays and the holidays each apply to different days. The last test runs the loading
 * too, with only the HTTP call replaced, and feeds its result into the same count.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import type { OwnPlan } from './own-plan'
import { getWorkTimes, isWithinWorkHours, workSecondsBetween } from './work-windows'

/**
 * vi.mock is lifted above the imports, so its factory can only use a mock that is hoisted as well.
 */
const { get } = vi.hoisted(() => ({ get: vi.fn() }))
// Everything but get stays real, so the refusal thrown below is of the same ApiFailure class that
// the services know.
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get }))

/**
 * Begins and ends by turns, split at the spaces into records. Every second one closes a period, so
 * this makes two periods of four hours.
 */
const DAY = '08:00 12:00 13:00 17:00'
const NIGHT = '22:00 06:00'
const NONE = ''
const at = (time: string) => `2026-03-${time}`

// A Sunday.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 2, 1, 12) }))
afterEach(() => void vi.useRealTimers())

/**
 * A day with these clocks, of a group that works on weekday mornings, with a night and a free day in a schedule, and with
 * a holiday.
 */
const today = (times: string) => ({
  records: times ? times.split(' ').map((time, at) => ({ type: 1 + (at % 2), time, clock_time: '', status: 2 })) : [],
  rules: {
    id: 1,
    rule_name: '',
    rule_type: '固定时间上下班',
    time_range_vo: {
      week: [1, 2, 3, 4, 5],
      time_range: [
        { type: 2, begin: '09:00', end: '12:00' },
        { type: 2, begin: '00:00', end: '00:00' },
        { type: 4, begin: '13:00', end: '15:00' },
      ],
    },
  },
  plan: { '2026-03-10': [['20:00', '28:00']], '2026-03-11': [] } satisfies OwnPlan,
  holidays: ['2026-03-12'],
})

// Over two nights the count is 180 minutes on the first day, 480 on the second and 120 on the
// third, 780 in all. With 22:00 to 30:00, the span from 05:00 to 23:00 catches the last hour of
// one night and the first of the next, 120. A clock without a partner, or a pair with no fixed
// time, adds nothing. Holidays matter to overtime only, so here that day counts in full.
it.each([
  ['over two nights', DAY, '02 14:00', '04 10:00', 780],
  ['at noon', DAY, '02 12:00', '02 13:00', 0],
  ['with the end before the start', DAY, '02 17:00', '02 08:00', 0],
  ['with a clock too many', '08:00 12:00 13:00', '02 08:00', '02 18:00', 240],
  ['without a fixed time', '08:00 12:00 0 17:00', '02 08:00', '02 18:00', 240],
  ['a quarter of an hour', DAY, '02 08:00', '02 08:15', 15],
  ['over midnight', NIGHT, '02 20:00', '03 08:00', 480],
  ['over midnight, as hours that count on', '22:00 30:00', '03 05:00', '03 23:00', 120],
  ['from a rest day to the next workday', NONE, '01 08:00', '02 18:00', 180],
  ['over a night and a free day in the schedule', DAY, '10 08:00', '11 18:00', 480],
  ['on a holiday', DAY, '12 08:00', '12 17:00', 480],
])('counts working time %s', (_what, times, start, end, minutes) => {
  expect(workSecondsBetween(at(start), at(end), today(times))).toBe(minutes * 60)
})

// Overtime that starts the minute work ends doesn't touch it. Today's clocks go before the group's
// weekdays, so a Sunday with clocks counts as worked. Friday's night runs until 06:00 on Saturday
// and so still meets overtime from 05:00.
it.each([
  ['after work', DAY, '02 17:00', '02 19:00', false],
  ['into the next morning', DAY, '02 18:00', '03 09:00', true],
  ['from before the end of work', DAY, '02 16:00', '02 18:00', true],
  ['on a free Saturday', DAY, '07 08:00', '07 17:00', false],
  ['on a Sunday that is worked today', DAY, '01 08:00', '01 17:00', true],
  ['on a Sunday that is free today', NONE, '01 08:00', '01 17:00', false],
  ['on Monday, from a free Sunday', NONE, '02 08:00', '02 10:00', true],
  ['on a free Saturday, after Friday’s night', NIGHT, '07 05:00', '07 08:00', true],
  ['on a free day in the schedule', DAY, '11 08:00', '11 17:00', false],
  ['on a holiday', DAY, '12 08:00', '12 17:00', false],
])('tells overtime from working hours: %s', (_what, times, start, end, isWithin) => {
  expect(isWithinWorkHours(at(start), at(end), today(times))).toBe(isWithin)
})

it.each([
  ['its group’s own answer', { data: today(NONE).rules }, 180],
  ['nothing, for whoever may not read that', new ApiFailure({ code: 403 }), 0],
])('tells a rest day without its group when others are worked by %s', async (_, answer, minutes) => {
  // Replies are used up in order: first the day, which comes without its group, then the answer
  // about the group.
  get.mockResolvedValueOnce({ data: { records: [] } })
  if (answer instanceof ApiFailure) get.mockRejectedValueOnce(answer)
  else get.mockResolvedValueOnce(answer)
  // The 180 minutes are the group's work from 09:00 to 12:00; its period of two zeros and its
  // overtime don't count. After a refusal no hours are known, so the result is 0 and not an error.
  expect(workSecondsBetween(at('02 08:00'), at('02 18:00'), await getWorkTimes(false))).toBe(minutes * 60)
})
