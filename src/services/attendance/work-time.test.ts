/*
 * Checks the line that describes a shift, and the draft that is built from chosen days and shifts.
 * The second test also goes the other way, from the draft's stored entries back to shifts.
 */
import { expect, it } from 'vitest'
import type { HandedShift } from '@/core/hand-over'
import { shiftLine, shiftsIn, workTimeDraftOf } from './work-time'

const late = { type: 1, begin: '17:00', end: '18:00' }
/**
 * Types come as numbers and as text. The period of type 1 must not show among the work periods,
 * and an end at 30:00 reads as 06:00 on the next day.
 */
const periods = [{ type: 2, begin: '08:00', end: '12:00' }, { type: '2', begin: '22:00', end: '30:00' }, late]

it.each<[string, Partial<HandedShift>, string]>([
  ['its own words', { timeText: '08:00-17:00 8小时', time_range_vo_list: periods }, 'Early 08:00-17:00 8小时'],
  ['its work periods', { time_range: periods }, 'Early 08:00-12:00、22:00-次日 06:00'],
  ['what else is known', { list: [late], time: '08:00', duration: '4小时' }, 'Early 08:00 4小时'],
  ['its words without a name', { name: '', timeText: '08:00' }, '08:00'],
])('shows a shift with %s', (_, shift, line) => {
  expect(shiftLine({ id: 1, name: 'Early', ...shift })).toBe(line)
})

it('keeps the days in the order of choosing, and periods of the next day as such', () => {
  const night = { type: '2', begin: '01:00', end: '05:00', start_is_next_day: true, isNextDay: true }
  const shift = { id: 7, name: 'Night', timeText: '01:00-05:00', time_range_vo_list: [night] }
  const draft = workTimeDraftOf([5, 1, 3], [shift])
  // The start's mark is turned into hours, 01:00 into 25:00, while the end keeps its clock time
  // and its mark.
  const list = [{ type: 2, begin: '25:00', end: '05:00', end_is_next_day: true }]
  expect(draft).toEqual({
    selectDay: [5, 1, 3],
    selectedShifts: [shift],
    flows: { week: [1, 3, 5], time_range: [{ banci_id: 7, name: 'Night', timeText: '01:00-05:00', list }] },
  })
  // Without selected shifts they are rebuilt from the flows, so their periods come back in the
  // converted form.
  expect(shiftsIn({ ...draft, selectedShifts: [] })).toEqual([{ ...shift, time_range_vo_list: list }])
})
