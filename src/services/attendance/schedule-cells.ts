/** Planned days as pages hold and show them: cells with the words for a shift or a rest. */
import type { Month } from '@/core/dates'
import type { Id } from '@/core/ids'
import { t } from '@/core/translation'
import { REST } from './codes'
import type { Schedule } from './schedules'
import { shiftOf, type NamedShift } from './shifts'

export interface ScheduleCell {
  shiftId: Id
  shiftBh: string
  shiftName: string
}

/** The cell of a stored code. One that is no known shift's shows itself. */
export function cellOf(code: string, shifts: NamedShift[]): ScheduleCell {
  if (code === REST) return { shiftId: REST, shiftBh: REST, shiftName: t('attendance.rest') }
  const shift = shiftOf(shifts, code)
  return { shiftId: shift?.id ?? code, shiftBh: code, shiftName: shift?.name ?? String(code) }
}

/** People's months by person and month. One without a record has none here, too. */
export type KnownMonths = Map<string, Schedule | undefined>

const monthKey = (staffId: Id, { year, month }: Month) => [staffId, year, month].join('_')

/** What is known after a load: these people's month is what was loaded, all others stay. */
export function applyPaibanRows(known: KnownMonths, schedules: Schedule[], month: Month, staffIds: Id[]): KnownMonths {
  const loaded = new Map(schedules.map((schedule) => [String(schedule.staff_id), schedule]))
  return new Map([...known, ...staffIds.map((id) => [monthKey(id, month), loaded.get(String(id))] as const)])
}

/** Tells what a person works on a date: nothing where that isn't planned, or not known. */
export type CellOn = (staffId: Id, date: string) => ScheduleCell | undefined

export function cellReader(known: KnownMonths, shifts: NamedShift[]): CellOn {
  // Thousands of days have a few shifts.
  const cells = new Map<string, ScheduleCell>()
  return (staffId, date) => {
    const [year, month, day] = date.split('-').map(Number) as [number, number, number]
    const days = [known.get(monthKey(staffId, { year, month }))?.daily_pai_ban ?? []].flat()
    const code = days.find(({ dd }) => Number(dd) === day)?.bcbh
    if (code === undefined || code === null || code === '') return undefined
    if (!cells.has(code)) cells.set(code, cellOf(code, shifts))
    return cells.get(code)
  }
}
