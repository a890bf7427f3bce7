/**
 * Times of a shift, which lie on the day it begins or on the next. As stored, a time on the next day counts its hours on:
 * 25:30 is half past one. In a form it is the time of day with a mark beside it.
 */
import { isOn } from '@/core/values'
import { clockOf, clockText, formatTimeLabel, normalizeTime, TimeKind } from './times'

/** One period of a shift as it is stored. */
export interface TimeRange {
  type: number | string
  begin: string
  end: string
  start_is_next_day?: boolean
  end_is_next_day?: boolean
  /** Says the same of the end; either one counts. */
  isNextDay?: boolean
}

const DAY = 24 * 60

export const endsNextDay = ({ isNextDay, end_is_next_day }: Pick<TimeRange, 'isNextDay' | 'end_is_next_day'>) =>
  isOn(isNextDay) || isOn(end_is_next_day)

export function parseTimeFromApi(value: unknown): { time: string; isNextDay: boolean } {
  const time = normalizeTime(value)
  const [hour, minute] = clockOf(time)
  return hour < 24 ? { time, isNextDay: false } : { time: clockText(hour - 24, minute), isNextDay: true }
}

export function formatTimeForApi(value: string, isNextDay = false): string {
  const time = normalizeTime(value)
  const [hour, minute] = clockOf(time)
  return time && isNextDay && hour < 24 ? clockText(hour + 24, minute) : time
}

/** Minutes since the shift's first midnight. */
export function parseTimeToMinutes(time?: string | null, isNextDay = false): number | undefined {
  if (!time) return undefined
  const [hour, minute] = clockOf(time)
  return 60 * hour + minute + (isNextDay && hour < 24 ? DAY : 0)
}

function durationText(minutes: number) {
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60]
  return minutes > 0 ? [hours && `${hours}小时`, rest && `${rest}分钟`].filter(Boolean).join('') : ''
}

/** When a shift works, and how long in all. Overtime doesn't count. */
export function getWorkTimeInfo(ranges?: TimeRange[] | null): { time: string; duration: string } {
  const periods = (ranges ?? []).filter(({ type }) => Number(type) === TimeKind.Work)
  let total = 0
  const labels = periods.map((range) => {
    const [isLateStart, isLateEnd] = [isOn(range.start_is_next_day), endsNextDay(range)]
    const start = parseTimeToMinutes(range.begin, isLateStart)
    const end = parseTimeToMinutes(range.end, isLateEnd)
    if (start !== undefined && end !== undefined) {
      const isUnmarkedNight = end <= start && end < DAY
      total += end - start + (isUnmarkedNight ? DAY : 0)
    }
    return `${formatTimeLabel(range.begin, isLateStart)}-${formatTimeLabel(range.end, isLateEnd)}`
  })
  return { time: labels.join('、'), duration: durationText(total) }
}
