/** A plan that is only tried out: people by days of a week, into which shifts, rest and cycles are laid. */
import type { Id } from '@/core/ids'
import { t } from '@/core/translation'

export interface PlannedShift {
  id: Id
  bh: string
  name: string
  time: string
  color?: string
  isRest?: boolean
}

export interface Cycle {
  id: Id
  name: string
  days: number
  /** A shift for each of its days. */
  shifts: (PlannedShift | null)[]
  desc: string
}

/** By person and date: "rest", or "shift:" and the shift's id. A day that isn't here is one of rest. */
export type WeekCells = Record<string, string>

export interface Choice {
  /** 0 chooses a shift, 1 a cycle. */
  tab: 0 | 1
  shift?: PlannedShift | null
  period?: Cycle | null
}

const REST_ID = 'rest'

export function withRest(shifts: PlannedShift[]): PlannedShift[] {
  const rest = { id: REST_ID, bh: '', name: t('attendance.rest'), time: '', isRest: true }
  return [...shifts.filter(({ id }) => id !== REST_ID), rest]
}

const cellKey = (staffId: Id, date: string) => `${staffId}_${date}`
const codeOf = ({ id, isRest }: PlannedShift) => (isRest ? REST_ID : `shift:${id}`)
const idAt = (cells: WeekCells, staffId: Id, date: string) =>
  (cells[cellKey(staffId, date)] ?? REST_ID).replace(/^shift:/, '')

/** What somebody works on a day; nothing where the shift is unknown. */
export function shiftAt(cells: WeekCells, staffId: Id, date: string, shifts: PlannedShift[]) {
  const id = idAt(cells, staffId, date)
  return shifts.find((shift) => String(shift.id) === id)
}

/** Lays a choice on somebody's day: a cycle from there to the week's end, a shift, or rest where nothing was chosen. */
export function layChoice(cells: WeekCells, staffId: Id, date: string, choice: Choice, week: string[]): WeekCells {
  const { tab, shift, period } = choice
  if (tab === 0 || !period) {
    return { ...cells, [cellKey(staffId, date)]: tab === 0 && shift ? codeOf(shift) : REST_ID }
  }
  const shifts = period.shifts.filter((one) => one !== null)
  const days = week.includes(date) && shifts.length ? week.slice(week.indexOf(date)) : []
  const laid = days.map((day, at) => [cellKey(staffId, day), codeOf(shifts[at % shifts.length]!)])
  return { ...cells, ...Object.fromEntries(laid) }
}

/** The week as it would be sent. */
export function buildSchedulePayload(
  staff: { id: Id; name: string }[],
  week: string[],
  cells: WeekCells,
  shifts: PlannedShift[],
) {
  if (!week.length) return []
  return staff.map(({ id, name }) => ({
    id,
    name,
    start_time: week[0]!,
    end_time: week[week.length - 1]!,
    shifts: week.map((date) => {
      const shift = shiftAt(cells, id, date, shifts)
      return { date, shift: shift ? { id: shift.id, name: shift.name, time: shift.time || '' } : null }
    }),
  }))
}
