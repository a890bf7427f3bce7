/*
 * Checks that shifts, rest and cycles land on the right days of one person's week, and that the
 * finished plan is summed up for sending. The laying cases start from a week full of shift C and
 * read the result back as a string of seven letters, so a day changed by mistake shows as well as
 * one that was missed.
 */
import { expect, it } from 'vitest'
import { buildSchedulePayload, layChoice, shiftAt, withRest, type Choice, type PlannedShift } from './week-plan'

const shift = (id: number, name: string): PlannedShift => ({ id, name, bh: name, time: '06:00-14:00' })
const [a, b, c] = [shift(1, 'A'), shift(2, 'B'), shift(3, 'C')]
const shifts = withRest([a, b, c])
const rest = shifts[3]!
const week = ['02', '03', '04', '05', '06', '07', '08'].map((day) => `2026-03-${day}`)
/**
 * Carries shift C besides the cycle, which must have no effect while tab is 1 and a cycle is
 * there.
 */
const cycle = (...shifts: (PlannedShift | null)[]): Choice => ({
  tab: 1,
  shift: c,
  period: { id: 1, name: '', days: shifts.length, shifts, desc: '' },
})

// A cycle stops at the week's end: from Friday, index 4, three shifts fill the last three days.
// Empty days of a cycle are skipped, so A, null, B alternates as A and B.
it.each<[string, number, Choice, string]>([
  ['a cycle of three on Friday', 4, cycle(a, b, c), 'CCCCABC'],
  ['a cycle of three on Sunday', 6, cycle(a, b, c), 'CCCCCCA'],
  ['a cycle of two on Monday', 0, cycle(a, null, b), 'ABABABA'],
  ['an empty cycle', 0, cycle(), 'CCCCCCC'],
  ['a shift, whatever cycle was looked at', 1, { ...cycle(b), tab: 0, shift: a }, 'CACCCCC'],
  ['rest', 1, { tab: 0, shift: rest }, 'C-CCCCC'],
  ['no cycle', 2, { tab: 1, shift: a, period: null }, 'CC-CCCC'],
])('lays %s', (_, day, choice, expected) => {
  const full = layChoice({}, 7, week[0]!, cycle(c), week)
  const cells = layChoice(full, 7, week[day]!, choice, week)
  const names = week.map((date) => shiftAt(cells, 7, date, shifts)).map((one) => (one?.isRest ? '-' : one?.name))
  expect(names.join('')).toBe(expected)
})

it('sums up the week for each person, with rest where nothing is planned and nothing for unknown shifts', () => {
  // Covers an id without its prefix, which is read like one with it, an unknown shift, and a date
  // outside the week, which is left out.
  const cells = {
    '7_2026-03-02': 'shift:2',
    '7_2026-03-03': '1',
    '7_2026-03-04': 'shift:99',
    '7_2026-04-01': 'shift:1',
  }
  const [person] = buildSchedulePayload([{ id: 7, name: '周丽' }], week, cells, shifts)
  expect(person).toMatchObject({ id: 7, name: '周丽', start_time: '2026-03-02', end_time: '2026-03-08' })
  expect(person!.shifts.map(({ shift }) => shift?.id)).toEqual([2, 1, undefined, 'rest', 'rest', 'rest', 'rest'])
  expect(buildSchedulePayload([{ id: 7, name: '周丽' }], [], cells, shifts)).toEqual([])
})
