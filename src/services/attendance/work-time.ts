/** The working time of a group with fixed hours: on which weekdays it works, and when. */
import type { HandedShift, HandOver } from '@/core/hand-over'
import type { Id } from '@/core/ids'
import { isOn } from '@/core/values'
import { getGroup, type AttendanceRule } from './groups'
import { endsNextDay, formatTimeForApi, formatTimeLabel, normalizeTime, TimeKind, type TimeRange } from './shift-times'
import { formatShiftLine, getShift } from './shifts'

/** A period in any of the forms that groups hold. */
export type LooseTimeItem = Omit<Partial<TimeRange>, 'begin' | 'end'> & {
  begin?: string | number
  end?: string | number
  start_time?: string | number
  end_time?: string | number
}

/** A shift with its periods, under whatever name they stand. */
interface LooseShift {
  banci_id?: Id
  id?: Id
  name?: string
  timeText?: string
  time_text?: string
  list?: LooseTimeItem[] | null
  time_range?: LooseTimeItem[] | null
  time_range_vo_list?: LooseTimeItem[] | null
}

export interface StoredWorkTime {
  week?: number[]
  time_range?: (LooseTimeItem & LooseShift)[]
  /** In older groups: work, overtime and rest. */
  clock_time?: LooseTimeItem[]
  over_time?: LooseTimeItem[]
  sleep_time?: LooseTimeItem[]
}

export type WorkTimeDraft = HandOver['attendanceGroupTimeSetting']
type ShiftEntry = WorkTimeDraft['flows']['time_range'][number]

/** Begin and end as they are written. Two zeros mean that there are none. */
function timesOf({ begin, start_time, end, end_time }: LooseTimeItem): [begin: string, end: string] {
  const times = [begin || start_time || begin, end || end_time || end]
  const isUnset = times.every((time) => time === 0)
  const [from, to] = times.map((time) => (isUnset ? '' : String(time ?? '')))
  return [from!, to!]
}

/** Groups keep no mark for a start on the next day: its hours count on instead. */
export function normalizeTimeItem(item: LooseTimeItem) {
  const [begin, end] = timesOf(item)
  return {
    type: Number(item.type) || TimeKind.Work,
    begin: isOn(item.start_is_next_day) ? formatTimeForApi(begin, true) : begin,
    end,
    end_is_next_day: endsNextDay(item),
  }
}

const SHIFT_MEMBERS = ['list', 'time_range', 'time_range_vo_list', 'banci_id', 'name']
const isShift = (item: object) => SHIFT_MEMBERS.some((name) => name in item)

export function isValidTimeRangeItem(item?: LooseTimeItem | null): boolean {
  if (!item || isShift(item)) return false
  return [item.begin || item.start_time, item.end || item.end_time].some((time) => typeof time === 'string' && !!time)
}

/** When these periods work. What is no time stays as it is written. */
export function buildTimeTextFromList(items: LooseTimeItem[]): string {
  const label = (time: string) => (parseInt(normalizeTime(time)) >= 24 ? formatTimeLabel(time) : time)
  return items
    .filter(({ type }) => Number(type) === TimeKind.Work)
    .map((item) => timesOf(item).map(label).join('-'))
    .join('、')
}

const filled = <Item>(list?: Item[] | null) => (Array.isArray(list) && list.length ? list : undefined)

/** A chosen shift with its times, in one line. */
export function shiftLine({ timeText, time_range_vo_list, time_range, list, ...shift }: HandedShift): string {
  const time = timeText || buildTimeTextFromList(time_range_vo_list ?? time_range ?? list ?? [])
  return formatShiftLine(time ? { name: shift.name, time } : shift)
}

function entryOf({ banci_id, id, name, timeText, time_text, ...shift }: LooseShift): ShiftEntry {
  const items = (shift.list ?? shift.time_range ?? shift.time_range_vo_list ?? []).map(normalizeTimeItem)
  return {
    banci_id: banci_id || id || '',
    name: name || '',
    timeText: timeText || time_text || buildTimeTextFromList(items),
    list: items,
  }
}

function entriesOf(group: Partial<AttendanceRule>, source: StoredWorkTime): ShiftEntry[] {
  const stored = filled(group.time_range_vo?.time_range) ?? filled(source.time_range)
  if (stored) {
    if (isShift(stored[0]!)) return stored.map(entryOf)
    if (!isValidTimeRangeItem(stored[0])) return []
    return [entryOf({ banci_id: group.banci_id, name: group.banci_name, list: stored })]
  }
  const clockTimes = filled(source.clock_time)
  if (clockTimes) return [entryOf({ list: clockTimes })]
  return group.banci ? [entryOf(group.banci)] : []
}

/** The working time of a stored group, as the pages that edit it hold it. Nothing for a group without workdays. */
export function buildFlowsTimeRangeFromDetail(group: Partial<AttendanceRule>): WorkTimeDraft | undefined {
  const source = group.time_range_vo ?? group.time_range ?? group.flows ?? {}
  const week = filled(group.time_range_vo?.week) ?? source.week ?? group.week ?? []
  if (!week.length) return undefined
  const entries = entriesOf(group, source)
  return {
    selectDay: week,
    flows: { week, time_range: entries },
    selectedShifts: entries.map(handedShiftOf),
  }
}

const handedShiftOf = ({ banci_id, name, timeText, list }: ShiftEntry): HandedShift => ({
  id: banci_id ?? '',
  name: name ?? '',
  timeText: timeText ?? '',
  time_range_vo_list: list ?? [],
})

/** What the user has chosen, as the group's editor takes it over. */
export function workTimeDraftOf(selectDay: number[], selectedShifts: HandedShift[]): WorkTimeDraft {
  const week = [...selectDay].sort((one, other) => one - other)
  return { selectDay, selectedShifts, flows: { week, time_range: selectedShifts.map(entryOf) } }
}

/** The shifts of a draft, which may hold them in one form only. */
export const shiftsIn = ({ selectedShifts, flows }: Partial<WorkTimeDraft>): HandedShift[] =>
  filled(selectedShifts) ?? flows?.time_range.map(handedShiftOf) ?? []

/** Whether an older group has workdays, and only its shift knows the times. */
export function needsBanciFetch(group: Partial<AttendanceRule>): boolean {
  const source = group.time_range ?? group.flows ?? {}
  return (
    !filled(group.time_range_vo?.time_range) &&
    !!filled(source.week ?? group.week) &&
    !filled(source.time_range) &&
    !filled(source.clock_time) &&
    !!shiftIdOf(group)
  )
}

const shiftIdOf = ({ banci_id, banci_ids }: Partial<AttendanceRule>) => banci_id || banci_ids?.[0]

/** A group with all that is needed to show or to edit it. */
export async function loadGroup(id: Id): Promise<AttendanceRule | null> {
  const group = await getGroup(id)
  return group && needsBanciFetch(group) ? { ...group, banci: await getShift(shiftIdOf(group)!) } : group
}
