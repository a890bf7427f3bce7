/** People, shifts and cycles to try a week's plan with. */
import type { Cycle, PlannedShift, WeekCells } from './week-plan'

export const sampleStaff = [
  { id: 1, name: '陈玉兰' },
  { id: 2, name: '李建国' },
  { id: 3, name: '周小燕' },
]

const early = { id: 1, bh: 'A', name: '早班', time: '06:00-14:00', color: '#1c69e6' }
const late = { id: 2, bh: 'B', name: '中班', time: '14:00-22:00', color: '#a85a00' }
const night = { id: 3, bh: 'C', name: '夜班', time: '22:00-06:00', color: '#7a3ff2' }
export const sampleShifts: PlannedShift[] = [early, late, night]

/**
 * Days and description follow from the shifts, so the three can't disagree: early, early, night,
 * night gives 4 days and "早班-早班-夜班-夜班".
 */
const cycle = (id: number, name: string, ...shifts: PlannedShift[]): Cycle => ({
  id,
  name,
  shifts,
  days: shifts.length,
  desc: shifts.map((shift) => shift.name).join('-'),
})
export const sampleCycles = [
  cycle(1, '三班倒', early, late, night),
  cycle(2, '两班倒', early, late),
  cycle(3, '两天一换', early, early, night, night),
]

/**
 * Keys join a person's id and a date. The third person has no cell, which counts as rest, and so
 * do the days that aren't listed.
 */
export const sampleCells: WeekCells = { '1_2026-01-05': 'shift:1', '2_2026-01-05': 'shift:2' }
