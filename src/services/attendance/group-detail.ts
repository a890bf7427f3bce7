/** An attendance group in full, as text to read. What isn't set is empty. */
import { phrase, t } from '@/core/translation'
import { buildSupportCheckingWay, partsOf, readDrafts } from './group-parts'
import { staffOf, type AttendanceRule, type GroupAddress } from './groups'
import { getWeekOptions } from './weekdays'
import { workTimeIn } from './work-time'

/** Positions with whoever holds them, then people. */
export function membersText(group: AttendanceRule): string {
  const positions = (group.deps ?? []).map(({ name, dep_name }) => name || dep_name)
  return [...positions, ...staffOf(group).map(({ name }) => name)].filter(Boolean).join('、')
}

/** Where the group clocks in, if its place has been found on the map. */
export const placeOf = ({ address }: AttendanceRule): GroupAddress | undefined =>
  address?.lng && address.lat ? address : undefined

/** The ways to clock in that its editor shows, too. */
export const waysOf = (group: AttendanceRule) => buildSupportCheckingWay(readDrafts(partsOf(group)))

/** A limit between its words. Zero is one. */
function limitText(value: unknown, before: string, after: string): string {
  return (value ?? '') === '' ? '' : phrase(...[before, String(value), after].filter(Boolean))
}

export const limitLines = ({ absenteeism_minute, buka_times, over_times }: AttendanceRule) => [
  {
    name: t('attendance.Absenteeism-rules'),
    value: limitText(absenteeism_minute, t('attendance.be-late'), t('attendance.be-late1')),
  },
  {
    name: t('attendance.Card-Replacement-Application'),
    value: limitText(buka_times, t('attendance.Maximum-per-month'), t('attendance.ci')),
  },
  { name: t('attendance.Minimum-overtime'), value: limitText(over_times, '', t('attendance.minute')) },
]

export function workdaysText(group: AttendanceRule): string {
  const n = workTimeIn(group).week.length
  return n ? t('attendance.workdays-set-count', { n }) : ''
}

/** On which days the group works, and when, as far as it says so. */
export function workTimeLines(group: AttendanceRule): { name: string; lines: string[] }[] {
  const { week, shifts, clocks, overtime, breaks } = workTimeIn(group)
  if (!week.length && !shifts.length && !clocks.length) return []
  const weekdays = week.map((day) => getWeekOptions().find(({ id }) => id === Number(day))?.name ?? day)
  const paid = overtime.map(({ time, price }) =>
    (price ?? '') === '' ? time : `${time} ${t('attendance.unit-price', { price: price! })}`,
  )
  return [
    { name: t('attendance.weekday'), lines: week.length ? [weekdays.join('、')] : [] },
    { name: t('attendance.commute-time'), lines: shifts },
    { name: t('attendance.Clock-in-time'), lines: clocks },
    { name: t('attendance.Overtime-rules'), lines: paid },
    { name: t('attendance.rest-period'), lines: breaks },
  ].filter(({ lines }) => lines.length)
}
