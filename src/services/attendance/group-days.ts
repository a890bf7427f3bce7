/** What a group's schedule shows: marks under the days of one person's month, or everybody's shift on one day. */
import { formatDateYMD, getMonthLastDay, type Month } from '@/core/dates'
import type { Id } from '@/core/ids'
import { t } from '@/core/translation'
import { personDetail } from '@/services/people/person'
import { REST } from './codes'
import type { GroupStaff } from './groups'
import type { CellOn, ScheduleCell } from './schedule-cells'
import type { ListedShift } from './shifts'

export const isRest = ({ shiftId }: ScheduleCell) => shiftId === REST

/** A planned day in a word. */
export const markOf = (cell: ScheduleCell) => (isRest(cell) ? t('attendance.rest') : String(cell.shiftBh))

/** The marks of a person's month by date. */
export function marksOf(cellOn: CellOn, staffId: Id, { year, month }: Month): Record<string, string> {
  const marks: Record<string, string> = {}
  for (let day = 1; day <= getMonthLastDay(year, month); day++) {
    const date = formatDateYMD(year, month, day)
    const cell = cellOn(staffId, date)
    if (cell) marks[date] = markOf(cell)
  }
  return marks
}

export const shownName = ({ name }: GroupStaff) => name || t('attendance.unknown-staff')

const order = new Intl.Collator('zh-CN')

export function byName(staff: GroupStaff[]): GroupStaff[] {
  return [...staff].sort((one, other) => order.compare(shownName(one), shownName(other)))
}

export interface DayLine {
  id: Id
  name: string
  detail: string
  shift: string
  time: string
  look: 'shift' | 'rest' | 'none'
}

/** What each of these people works on a day, in their order. */
export function dayLines(
  staff: GroupStaff[],
  cellOn: CellOn,
  shifts: Pick<ListedShift, 'id' | 'time'>[],
  date: string,
): DayLine[] {
  const times = new Map(shifts.map(({ id, time }) => [String(id), time]))
  return staff.map((person) => {
    const cell = cellOn(person.id, date)
    const line = { id: person.id, name: shownName(person), detail: personDetail(person), time: '' }
    if (!cell) return { ...line, shift: t('attendance.no-schedule'), look: 'none' }
    if (isRest(cell)) return { ...line, shift: markOf(cell), look: 'rest' }
    const time = times.get(String(cell.shiftId)) ?? ''
    return { ...line, shift: `${cell.shiftBh}-${cell.shiftName}`, time, look: 'shift' }
  })
}
