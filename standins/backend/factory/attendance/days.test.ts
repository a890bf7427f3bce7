/*
 * Checks how fillClocks spreads a day's punches over the clocks that are due, with both written as
 * times and the outcome as one word for each clock.
 */
import { expect, it } from 'vitest'
import { ClockKind } from '../../../../src/services/attendance/codes'
import { fillClocks } from './days'

/**
 * Hours may pass 24: "30:00" is minute 1800, six in the morning after.
 */
const at = (time: string) => 60 * parseInt(time) + parseInt(time.slice(3))
const DAY = '08:00 12:00 13:00 17:30'
const NIGHT = '22:00 30:00'

/** A row of clocks, each as "kept", "late", "early" or "-" for none. */
function result(due: string, punches: string) {
  const clocks = due.split(' ').map((time, place) => ({ type: place % 2 ? ClockKind.Out : ClockKind.In, at: at(time) }))
  const minutes = punches ? punches.split(' ').map(at) : []
  return fillClocks(clocks, minutes)
    .map(({ type, status }) => ['', 'kept', '-', type === ClockKind.In ? 'late' : 'early'][status])
    .join(' ')
}

// In "came only after noon", 12:50 is too late for the first clock but before 13:00, so it fills
// the clock-out of 12:00. Then 18:00 is past 17:30 and goes to the last clock.
it.each([
  ['all in time', DAY, '07:55 12:00 12:58 17:31', 'kept kept kept kept'],
  ['late, and home too early', DAY, '08:01 12:05 13:00 17:00', 'late kept kept early'],
  ['nobody came', DAY, '', '- - - -'],
  ['forgotten at noon', DAY, '07:50 17:35', 'kept - - kept'],
  ['forgotten in the evening', DAY, '07:50 12:00 12:59', 'kept kept kept -'],
  ['came only after noon', DAY, '12:50 18:00', '- kept - kept'],
  ['more punches than clocks', DAY, '07:50 12:00 12:59 17:30 17:32', 'kept kept kept kept'],
  ['a night', NIGHT, '21:58 30:02', 'kept kept'],
  ['home before the night was over', NIGHT, '21:58 29:00', 'kept early'],
])('%s', (_what, due, punches, expected) => {
  expect(result(due, punches)).toBe(expected)
})
