/** Periods of work as groups hold them, and in words. */
import { formatTimeLabel, normalizeTime, TimeKind, type TimeRange } from './shift-times'

/** A period in any of the forms that groups hold. */
export type LooseTimeItem = Omit<Partial<TimeRange>, 'begin' | 'end'> & {
  begin?: string | number
  end?: string | number
  start_time?: string | number
  end_time?: string | number
}

/** Begin and end as they are written. Two zeros mean that there are none. */
export function timesOf({ begin, start_time, end, end_time }: LooseTimeItem): [begin: string, end: string] {
  const times = [begin || start_time || begin, end || end_time || end]
  const isUnset = times.every((time) => time === 0)
  const [from, to] = times.map((time) => (isUnset ? '' : String(time ?? '')))
  return [from!, to!]
}

/** When these periods work. What is no time stays as it is written. */
export function buildTimeTextFromList(items: LooseTimeItem[]): string {
  const label = (time: string) => (parseInt(normalizeTime(time)) >= 24 ? formatTimeLabel(time) : time)
  return items
    .filter(({ type }) => Number(type) === TimeKind.Work)
    .map((item) => timesOf(item).map(label).join('-'))
    .join('、')
}
