/** One person's schedule, as that person reads it. */
import { formatDateYMD, getYearMonthFromDate } from '@/core/dates'
import { ApiFailure } from '@/core/http'
import type { Id } from '@/core/ids'
import { REST } from './codes'
import { cellOf, type ScheduleCell } from './schedule-cells'
import { daysOf, getStaffMonth } from './schedules'
import { getWorkTimeInfo } from './shift-times'
import { getShiftByCode, type NamedShift } from './shifts'

/** Planned days by date. */
export type OwnDays = Record<string, ScheduleCell>

/** The month of a date. Shifts that can't be had leave their codes in place of their names. */
export async function getOwnDays(staffId: Id, date: string, shifts: Promise<NamedShift[]>): Promise<OwnDays> {
  const { year, month } = getYearMonthFromDate(date)
  const [schedule, known] = await Promise.all([getStaffMonth(staffId, { year, month }), unless(shifts, [])])
  return Object.fromEntries(
    daysOf(schedule).map(({ dd, bcbh }) => [formatDateYMD(year, month, Number(dd)), cellOf(bcbh, known)]),
  )
}

export interface DayDetail {
  bh: string
  name: string
  /** One for each period of work. */
  times: string[]
}

export async function getDayDetail({ shiftBh, shiftName }: ScheduleCell): Promise<DayDetail> {
  const shift = shiftBh === REST ? null : await unless(getShiftByCode(shiftBh), null)
  const { time } = getWorkTimeInfo(shift?.time_range_vo_list)
  return { bh: shift?.bh || shiftBh, name: shift?.name || shiftName, times: time.split('、').filter(Boolean) }
}

/** What is asked for, or something else where the back end fails to give it. */
async function unless<T>(question: Promise<T>, otherwise: T): Promise<T> {
  try {
    return await question
  } catch (failure) {
    if (failure instanceof ApiFailure) return otherwise
    throw failure
  }
}
