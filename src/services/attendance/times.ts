/** Times of day as shifts and groups hold them: those of the next day count their hours on. */
import dayjs from 'dayjs'
import { twoDigits } from '@/core/dates'

export enum TimeKind {
  OvertimeBefore = 1,
  Work = 2,
  OvertimeAfter = 4,
}

/** Hour and minute as written; what can't be read is 0. */
export function clockOf(time: string): [hour: number, minute: number] {
  const [hour, minute] = time.split(':').map((part) => parseInt(part) || 0)
  return [hour!, minute ?? 0]
}

export const clockText = (hour: number, minute: number) => `${twoDigits(hour)}:${twoDigits(minute)}`

/** A time as "HH:mm", also of one with seconds or of a whole date. What is no time is empty. */
export function normalizeTime(value: unknown): string {
  const text = String(value ?? '').trim()
  const [, hour, minute] = /^(\d{1,2}):(\d{1,2})(:\d{2})?$/.exec(text) ?? []
  if (hour) return clockText(Number(hour), Number(minute))
  const date = /^\d{4}\D\d/.test(text) ? dayjs(text) : undefined
  return date?.isValid() ? date.format('HH:mm') : ''
}

/** A stored time to read. These words are Chinese in both languages, as the back end's own texts of shifts are. */
export function formatTimeLabel(time?: string | null, isNextDay = false): string {
  if (!time) return ''
  const [hour, minute] = clockOf(time)
  return hour < 24 && !isNextDay ? clockText(hour, minute) : `次日 ${clockText(hour % 24, minute)}`
}
