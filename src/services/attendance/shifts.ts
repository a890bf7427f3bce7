/** Shifts: named patterns of a working day, which schedules and attendance groups refer to. */
import { layChanges, savingChanges, savingNew } from '@/core/changes'
import { get, post, refused } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import { t } from '@/core/translation'
import { saying } from './answers'
import { buildTimeRange, fillFormFromDetail } from './shift-form'
import { getWorkTimeInfo, type TimeRange } from './shift-times'

export interface Shift {
  id: number
  /** The code by which schedules know the shift. The back end gives it. */
  bh: string
  name: string
  enable?: number
  /** 1 where the shift may be changed. */
  enable_edit?: number | string
  /** 1 where the signed-in user manages it. */
  is_manage?: number
  time_range_vo_list?: TimeRange[] | null
}

interface TimeTexts {
  time: string
  duration: string
  /** Both. */
  timeText: string
}

/** A shift with its times as texts, as lists show it and as pages hand it to each other. */
export type ListedShift = Shift & TimeTexts

/** What the user decides of a shift. */
interface ShiftDraft {
  name: string
  time_range: TimeRange[]
  enable: number
}

const PATH = '/garment/checking/banci'

export const shiftsPage = listAt<Shift>(`${PATH}/page`)

export async function getShift(id: Id): Promise<Shift | null> {
  return (await get<Shift | null>(`${PATH}/get`, { id })).data
}

/** Quietly: whoever may not read shifts sees the code in its place. */
export async function getShiftByCode(bh: string): Promise<Shift | null> {
  return (await get<Shift | null>(`${PATH}/get-by-bh`, { bh }, true)).data
}

/** The first hundred, as many as schedules offer. */
export async function listShifts(isQuiet?: boolean): Promise<ListedShift[]> {
  const { rows } = await findRows(shiftsPage, { pageNo: 1, pageSize: 100, filter: {}, op: {} }, isQuiet)
  return rows.map(withTimes)
}

function draftOf({ name, time_range_vo_list, enable }: Shift): ShiftDraft {
  return { name: name ?? '', time_range: buildTimeRange(fillFormFromDetail(time_range_vo_list)), enable: enable ?? 1 }
}

/** Gives the function that saves what the user has changed of a shift. */
export function savingShift(shift: Shift) {
  const { id, bh } = shift
  async function read() {
    const now = await getShift(id)
    if (!now) throw refused(t('app.already-deleted'))
    return draftOf(now)
  }
  return savingChanges({
    loaded: draftOf(shift),
    read,
    lay: layChanges,
    write: (draft) => saying(post(`${PATH}/edit`, { ...draft, id, bh: bh || '' })),
  })
}

/** Nobody can delete a shift that is there twice. */
export const shiftAddition = savingNew<ShiftDraft>({
  write: (draft) => saying(post(`${PATH}/create`, draft)),
  async find(sent) {
    const { rows } = await findRows(shiftsPage, { pageNo: 1, pageSize: 100, search: sent.name })
    const added = rows.find((shift) => JSON.stringify(draftOf(shift)) === JSON.stringify(sent))
    return added && savingShift(added)
  },
})

export function withTimes<S extends Pick<Shift, 'time_range_vo_list'>>(shift: S): S & TimeTexts {
  const { time, duration } = getWorkTimeInfo(shift.time_range_vo_list)
  return { ...shift, time, duration, timeText: joined(time, duration) }
}

/** Name, times and length of a shift in one line. A length that is a bare number gets its unit. */
export function formatShiftLine({
  name,
  time,
  duration,
}: {
  name?: string
  time?: string
  duration?: string | number
}) {
  const isNumber = duration !== undefined && duration !== '' && !isNaN(Number(duration))
  return joined(name, time, isNumber ? t('attendance.hours-count', { n: duration }) : duration)
}

const joined = (...parts: unknown[]) => parts.filter(Boolean).join(' ')

/** As much of a shift as schedules need to name it. */
export type NamedShift = Pick<Shift, 'id' | 'bh' | 'name'>

/** The shift that a schedule's code means. Older schedules name it by its id or its name. */
export function shiftOf<S extends NamedShift>(shifts: S[], code: Id): S | undefined {
  return (
    shifts.find(({ bh }) => sameId(bh, code)) ??
    shifts.find(({ id }) => sameId(id, code)) ??
    shifts.find(({ name }) => name === code)
  )
}
