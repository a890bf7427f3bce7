/*
 * Follows times between their stored form, the form's time of day with a mark, minutes and labels,
 * then adds up the working time of whole shifts. The same moment has to give the same minutes and
 * label in either notation.
 */
import { expect, it } from 'vitest'
import { formatTimeForApi, getWorkTimeInfo, parseTimeFromApi, parseTimeToMinutes } from './shift-times'
import { formatTimeLabel, normalizeTime } from './times'

it.each([
  ['7:5', '07:05'],
  [' 07:05:30 ', '07:05'],
  ['25:30', '25:30'],
  ['2026-03-05 18:45:00', '18:45'],
  ['8', ''],
  ['noon', ''],
  [null, ''],
])('reads %j as the time %j', (written, time) => expect(normalizeTime(written)).toBe(time))

// 25:30 is 25 * 60 + 30 = 1530 minutes, and 01:30 with its mark is 90 + 1440, the same.
it.each([
  ['25:30', '01:30', true, 1530, '次日 01:30'],
  ['22:00', '22:00', false, 1320, '22:00'],
  ['00:00', '00:00', false, 0, '00:00'],
])('turns the stored %s into a form and back', (stored, time, isNextDay, minutes, label) => {
  expect(parseTimeFromApi(stored)).toEqual({ time, isNextDay })
  expect(formatTimeForApi(time, isNextDay)).toBe(stored)
  expect([parseTimeToMinutes(stored), parseTimeToMinutes(time, isNextDay)]).toEqual([minutes, minutes])
  expect([formatTimeLabel(stored), formatTimeLabel(time, isNextDay)]).toEqual([label, label])
})

/**
 * `more` is spread last and into every range, so a row can replace the type as well as add marks.
 */
const work = (times: string, more: object = {}) =>
  times.split(' ').map((range) => ({ type: 2, begin: range.split('-')[0]!, end: range.split('-')[1]!, ...more }))

// The unmarked night gives 360 - 1320 = -960 minutes, and a day added makes 480, yet its label
// stays unmarked. A mark on 25:45 adds nothing, since its hour is past 24 already.
it.each([
  ['two periods', work('08:00-12:00 13:00-17:30'), '08:00-12:00、13:00-17:30', '8小时30分钟'],
  ['a night, its hours counted on', work('22:00-30:00'), '22:00-次日 06:00', '8小时'],
  ['a marked night', work('22:00-06:00', { isNextDay: 1 }), '22:00-次日 06:00', '8小时'],
  ['an unmarked night', work('22:00-06:00'), '22:00-06:00', '8小时'],
  ['a whole day', work('08:00-08:00'), '08:00-08:00', '24小时'],
  ['a flag that is off', work('08:00-09:00', { end_is_next_day: '0' }), '08:00-09:00', '1小时'],
  [
    'a time beyond midnight, marked twice',
    work('25:00-25:45', { end_is_next_day: true }),
    '次日 01:00-次日 01:45',
    '45分钟',
  ],
  ['overtime alone', work('18:00-20:00', { type: 4 }), '', ''],
  ['a type as text', work('08:00-09:00', { type: '2' }), '08:00-09:00', '1小时'],
  ['nothing', null, '', ''],
])('tells the working time of %s', (_, ranges, time, duration) => {
  expect(getWorkTimeInfo(ranges)).toEqual({ time, duration })
})
