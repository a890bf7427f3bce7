/**
 * Times of a shift, which lie on the day it begins or on the next. As stored, a time on the next day counts its hours on:
 * 25:30 is half past one. In a form it is the time of day with a mark beside it.
 */
import dayjs from 'dayjs'
import { twoDigits } from '@/core/dates'
import { isOn } from '@/core/values'

export enum TimeKind {
  OvertimeBefore = 1,
  Work = 2,
  OvertimeAfter = 4,
}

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

/** Hour and minute as written; what can't be read is 0. */
function clockOf(time: string): [hour: number, minute: number] {
  const [hour, minute] = time.split(':').map((part) => parseInt(part) || 0)
  return [hour!, minute ?? 0]
}

const clockText = (hour: number, minute: number) => `${twoDigits(hour)}:${twoDigits(minute)}`

/** A time as "HH:mm", also of one with seconds or of a whole date. What is no time is empty. */
export function normalizeTime(value: unknown): string {
  const text = String(value ?? '').trim()
  const [, hour, minute] = /^(\d{1,2}):(\d{1,2})(:\d{2})?$/.exec(text) ?? []
  if (hour) return clockText(Number(hour), Number(minute))
  const date = /^\d{4}\D\d/.test(text) ? dayjs(text) : undefined
  return date?.isValid() ? date.format('HH:mm') : ''
}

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

/** A stored time to read. These words are Chinese in both languages, as the back end's own texts of shifts are. */
export function formatTimeLabel(time?: string | null, isNextDay = false): string {
  if (!time) return ''
  const [hour, minute] = clockOf(time)
  return hour < 24 && !isNextDay ? clockText(hour, minute) : `次日 ${clockText(hour % 24, minute)}`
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
