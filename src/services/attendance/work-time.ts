/** The working time of a group with fixed hours: on which weekdays it works, and when. */
import type { HandedShift, HandOver } from '@/core/hand-over'
import type { Id } from '@/core/ids'
import { isOn } from '@/core/values'
import { getGroup, type AttendanceRule } from './groups'
import { buildTimeTextFromList, periodText, timesOf, type LooseTimeItem } from './periods'
import { endsNextDay, formatTimeForApi } from './shift-times'
import { formatShiftLine, getShift } from './shifts'
import { TimeKind } from './times'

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
  /** Other names of the same. */
  clockTime?: LooseTimeItem[]
  overTime?: LooseTimeItem[]
  sleepTime?: LooseTimeItem[]
}

export type WorkTimeDraft = HandOver['attendanceGroupTimeSetting']
type ShiftEntry = WorkTimeDraft['flows']['time_range'][number]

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
const isShift = (item: object) => SHIFT_MEMBERS.some((name) => !!item[name as keyof typeof item])

export function isValidTimeRangeItem(item?: LooseTimeItem | null): boolean {
  if (!item || isShift(item)) return false
  return [item.begin || item.start_time, item.end || item.end_time].some((time) => typeof time === 'string' && !!time)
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
  const { banci } = group
  return banci ? [entryOf({ ...banci, list: banci.time_range_vo_list })] : []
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

/** The working time of a stored group in words. */
export function workTimeIn(group: Partial<AttendanceRule>) {
  const draft = buildFlowsTimeRangeFromDetail(group)
  const { time_range_vo, time_range, flows } = group
  const source = flows ?? time_range ?? {}
  const entries = draft?.flows.time_range ?? filled(source.time_range)?.map(entryOf) ?? []
  const shifts = entries.map((entry) => shiftLine(handedShiftOf(entry))).filter(Boolean)
  const periods = (list?: LooseTimeItem | LooseTimeItem[] | null) => [list ?? []].flat().filter(Boolean)
  return {
    week: draft?.flows.week ?? time_range_vo?.week ?? (time_range ?? flows)?.week ?? group.week ?? [],
    shifts,
    /** When to clock in, where no shift says it. */
    clocks: shifts.length ? [] : periods(source.clockTime ?? source.clock_time).map(periodText),
    overtime: periods(source.overTime ?? source.over_time).map((item) => ({
      time: periodText(item),
      price: item.price,
    })),
    breaks: periods(source.sleepTime ?? source.sleep_time).map(periodText),
  }
}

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
