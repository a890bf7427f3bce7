import { expect, it } from 'vitest'
import { isWithinWorkHours, workSecondsBetween } from './work-windows'

const clocks = (times: string) => times.split(' ').map((time) => ({ time: time === '-' ? '' : time }))
const DAY = '08:00 12:00 13:00 17:00'
const at = (time: string) => `2026-03-${time}`

it.each([
  ['over two nights', DAY, '02 14:00', '04 10:00', 780],
  ['at noon', DAY, '02 12:00', '02 13:00', 0],
  ['with the end before the start', DAY, '02 17:00', '02 08:00', 0],
  ['with a clock too many', '08:00 12:00 13:00', '02 08:00', '02 18:00', 240],
  ['without a fixed time', '08:00 12:00 - 17:00', '02 08:00', '02 18:00', 240],
  ['a quarter of an hour', DAY, '02 08:00', '02 08:15', 15],
  ['over midnight', '22:00 06:00', '02 20:00', '03 08:00', 0],
])('counts working time %s', (_what, times, start, end, minutes) => {
  expect(workSecondsBetween(at(start), at(end), clocks(times))).toBe(minutes * 60)
})

it.each([
  ['after work', '02 17:00', '02 19:00', false],
  ['into the next morning', '02 18:00', '03 09:00', true],
  ['from before the end of work', '02 16:00', '02 18:00', true],
])('tells overtime from working hours: %s', (_what, start, end, isWithin) => {
  expect(isWithinWorkHours(at(start), at(end), clocks(DAY))).toBe(isWithin)
})
