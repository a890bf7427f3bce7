/*
 * Runs a small made-up plan through `applyPaibanRows` and `cellReader`, then checks the day list
 * and the month marks read from it. Both tests share the one `cellOn`, so a change to the plan
 * shows in both.
 */
import { expect, it } from 'vitest'
import { byName, dayLines, marksOf } from './group-days'
import { applyPaibanRows, cellReader } from './schedule-cells'

const shifts = [{ id: 3, bh: 'B3', name: '夜班', time: '22:00-次日 06:00' }]
const person = (id: number, name: string, mobile = '', posName = '') => ({ id, name, mobile, posName })
const staff = [
  person(1, '周丽'),
  person(11, '', '139', '组长'),
  person(2, '艾敏', '138'),
  person(4, '李桂', '', '平车工'),
]
const month = { year: 2026, month: 3 }
/**
 * Codes fill the days from the 1st on, so `plan(1, 'B3', 'X', 'ZZ')` covers the 1st to the 3rd.
 */
const plan = (staff_id: number, ...codes: string[]) => ({
  ...month,
  staff_id,
  daily_pai_ban: codes.map((bcbh, at) => ({ dd: at + 1, bcbh })),
})
/**
 * No listed shift has the code ZZ, so it stands for its own name and has no time. Person 2 has no
 * plan at all, hence 未排班.
 */
const schedules = [plan(1, 'B3', 'X', 'ZZ'), plan(11, 'X'), plan(4, 'ZZ')]
const cellOn = cellReader(applyPaibanRows(new Map(), schedules, month, [1, 11, 4]), shifts)

it('names everybody’s shift on a day, in the order of the names', () => {
  const lines = dayLines(byName(staff), cellOn, shifts, '2026-03-01')
  expect(lines.map(({ name, detail, shift, time, look }) => [name, detail, shift, time, look])).toEqual([
    ['艾敏', '138', '未排班', '', 'none'],
    ['李桂', '平车工', 'ZZ-ZZ', '', 'shift'],
    ['未命名员工', '139 · 组长', '休息', '', 'rest'],
    ['周丽', '', 'B3-夜班', '22:00-次日 06:00', 'shift'],
  ])
})

it('marks the planned days of one person and month', () => {
  // The id is a text here and a number in the plan; both must find the same person.
  expect(marksOf(cellOn, '1', month)).toEqual({ '2026-03-01': 'B3', '2026-03-02': '休息', '2026-03-03': 'ZZ' })
  expect(marksOf(cellOn, 1, { year: 2026, month: 4 })).toEqual({})
})
