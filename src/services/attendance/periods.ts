/** Periods of work as groups hold them, and in words. */
import type { Id } from '@/core/ids'
import type { TimeRange } from './shift-times'
import { formatTimeLabel, normalizeTime, TimeKind } from './times'

/** A period in any of the forms that groups hold. */
export type LooseTimeItem = Omit<Partial<TimeRange>, 'begin' | 'end'> & {
  begin?: string | number
  end?: string | number
  start_time?: string | number
  end_time?: string | number
  /** What an hour of it pays, in older groups. */
  price?: Id | null
}

/** Begin and end as they are written. Two zeros mean that there are none. */
export function timesOf({ begin, start_time, end, end_time }: LooseTimeItem): [begin: string, end: string] {
  const times = [begin || start_time || begin, end || end_time || end]
  const isUnset = times.every((time) => time === 0)
  const [from, to] = times.map((time) => (isUnset ? '' : String(time ?? '')))
  return [from!, to!]
}

/** A time on the next day says so. What is no time stays as it is written. */
export const timeLabel = (time: string) => (parseInt(normalizeTime(time)) >= 24 ? formatTimeLabel(time) : time)

/** When these periods work. */
export function buildTimeTextFromList(items: LooseTimeItem[]): string {
  return items
    .filter(({ type }) => Number(type) === TimeKind.Work)
    .map((item) => timesOf(item).map(timeLabel).join('-'))
    .join('、')
}

/** From when to when, of work or not. */
export const periodText = (item: LooseTimeItem) =>
  timesOf(item)
    .map((time) => timeLabel(time) || '--')
    .join(' ~ ')
