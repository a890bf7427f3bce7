/** An attendance group in words: its name and type, on which days it works, and when. */
import { t } from '@/core/translation'
import { REST } from './codes'
import { RULE_TYPES, typeLabel } from './group-types'
import type { AttendanceRule } from './groups'
import { buildTimeTextFromList, type LooseTimeItem } from './periods'
import type { Shift } from './shifts'
import { TimeKind } from './times'
import { getWeekOptions } from './weekdays'

type Group = Partial<AttendanceRule>

const ruleTypeLabel = ({ rule_name, rule_type = '' }: Group) =>
  ` ${rule_name || ''} (${typeLabel({ rule_type }) || ''})`

function workDayLabel({ time_range_vo }: Group): string {
  const week = (time_range_vo?.week ?? []).map(Number)
  return getWeekOptions()
    .filter(({ id }) => week.includes(id))
    .map(({ name }) => name)
    .join('、')
}

const NO_TIMES = ['', '0', '00:00']

/** When these periods work: undefined without any, and empty where none of them names a time. */
function periodsText(items?: LooseTimeItem[] | null): string | undefined {
  const periods = (items ?? []).filter(({ type }) => Number(type) === TimeKind.Work)
  if (!periods.length) return undefined
  const isTimed = ({ begin, end }: LooseTimeItem) =>
    !NO_TIMES.some((none) => String(begin ?? '') === none && String(end ?? '') === none)
  return buildTimeTextFromList(periods.filter(isTimed))
}

function shiftText(shift?: Shift | null): string {
  if (!shift?.bh) return t('attendance.not-scheduled-today')
  if (shift.bh === REST) return t('attendance.rest')
  const times = periodsText(shift.time_range_vo_list)
  return times === undefined ? '' : `${shift.bh}(${times})`
}

function durationText(minutes: number): string {
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60]
  return [hours > 0 && hours + t('attendance.hour'), rest > 0 && rest + t('attendance.minute')].filter(Boolean).join('')
}

/** When a group works, on a day with this shift where it works by schedule. Empty where nothing is known. */
export function workTimeLabel(group: Group, shift?: Shift | null): string {
  const allDay = t('attendance.all-day-checkin')
  switch (group.rule_type) {
    case RULE_TYPES.fixed: {
      const times = periodsText(group.time_range_vo?.time_range)
      return times === undefined ? '' : times || allDay
    }
    case RULE_TYPES.shift:
      return shiftText(shift)
    case RULE_TYPES.flex: {
      const times = Number(group.free_summary_daily_min_clockin_times)
      const interval = Number(group.free_summary_min_interval_minute)
      const parts = [
        allDay,
        times && t('attendance.daily-times', { n: times }),
        times && interval && t('attendance.interval-greater-than', { n: interval }),
      ]
      return parts.filter(Boolean).join(',')
    }
    case RULE_TYPES.regular: {
      const duration = durationText(Number(group.fixed_duration_minute) || 0)
      return duration ? `${allDay},${t('attendance.daily')}${duration}` : allDay
    }
    default:
      return allDay
  }
}

/**
 * What a group asks of its people, in names and values. Nothing for somebody without a group. Only fixed hours go by
 * weekdays; `anyWeekdays` also names those that another group was given.
 */
export function groupLines(group?: AttendanceRule | null, shift?: Shift | null, { anyWeekdays = false } = {}) {
  if (!group?.id) return []
  const hasWeekdays = anyWeekdays || group.rule_type === RULE_TYPES.fixed
  return [
    { name: t('attendance.attendance-rules'), value: ruleTypeLabel(group) },
    { name: t('attendance.work-weekdays'), value: hasWeekdays && workDayLabel(group) },
    { name: t('attendance.clock-in-rules'), value: workTimeLabel(group, shift) },
  ].flatMap(({ name, value }) => (value ? [{ name, value }] : []))
}
