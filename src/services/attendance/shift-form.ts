/** The times of a shift as pages edit them, and the checks on their order. */
import { isOn } from '@/core/values'
import { endsNextDay, formatTimeForApi, parseTimeFromApi, parseTimeToMinutes, type TimeRange } from './shift-times'
import { normalizeTime, TimeKind } from './times'

/** Times of day, empty while they aren't set, each with its mark for the next day. */
export interface FormPeriod {
  start_time: string
  end_time: string
  start_is_next_day: boolean
  end_is_next_day: boolean
}

export const OVERTIME_BEFORE = 1
export const OVERTIME_AFTER = 2

export interface ShiftForm {
  /** Always on the shift's first day. */
  preOvertime: FormPeriod
  clockingTimeList: FormPeriod[]
  postOvertime: FormPeriod
  /** Which overtime is switched on. The times of one that is off stay in the form, and count for nothing. */
  allowOvertimeOptions: number[]
}

export const emptyPeriod = (): FormPeriod => ({
  start_time: '',
  end_time: '',
  start_is_next_day: false,
  end_is_next_day: false,
})

export const emptyShiftForm = (): ShiftForm => ({
  preOvertime: emptyPeriod(),
  clockingTimeList: [emptyPeriod()],
  postOvertime: emptyPeriod(),
  allowOvertimeOptions: [OVERTIME_BEFORE, OVERTIME_AFTER],
})

function periodOf(range: TimeRange): FormPeriod {
  const [start, end] = [parseTimeFromApi(range.begin), parseTimeFromApi(range.end)]
  const [begun, ended] = [range.begin, range.end].map((time) => parseTimeToMinutes(normalizeTime(time)))
  return {
    start_time: start.time,
    start_is_next_day: isOn(range.start_is_next_day) || start.isNextDay,
    end_time: end.time,
    // A night shift may be stored without any mark.
    end_is_next_day:
      endsNextDay(range) || end.isNextDay || (begun !== undefined && ended !== undefined && ended <= begun),
  }
}

/** The form of a stored shift. One that has no work periods has none in the form either. */
export function fillFormFromDetail(ranges: TimeRange[] | null | undefined): ShiftForm {
  const ofKind = (kind: TimeKind) => (ranges ?? []).filter(({ type }) => Number(type) === kind)
  const [before] = ofKind(TimeKind.OvertimeBefore)
  const [after] = ofKind(TimeKind.OvertimeAfter)
  return {
    preOvertime: {
      ...emptyPeriod(),
      ...(before && { start_time: normalizeTime(before.begin), end_time: normalizeTime(before.end) }),
    },
    clockingTimeList: ofKind(TimeKind.Work).map(periodOf),
    postOvertime: after ? periodOf(after) : emptyPeriod(),
    allowOvertimeOptions: [...(before ? [OVERTIME_BEFORE] : []), ...(after ? [OVERTIME_AFTER] : [])],
  }
}

const isComplete = ({ start_time, end_time }: FormPeriod) => !!start_time && !!end_time

function rangeOf(type: TimeKind, period: FormPeriod) {
  return {
    type,
    begin: formatTimeForApi(period.start_time, period.start_is_next_day),
    end: formatTimeForApi(period.end_time, period.end_is_next_day),
  }
}

/** What is stored of the form: all periods that have both their times. */
export function buildTimeRange({ preOvertime, clockingTimeList, postOvertime, allowOvertimeOptions }: ShiftForm) {
  return [
    ...(allowOvertimeOptions.includes(OVERTIME_BEFORE) ? [{ type: TimeKind.OvertimeBefore, period: preOvertime }] : []),
    ...clockingTimeList.map((period) => ({ type: TimeKind.Work, period })),
    ...(allowOvertimeOptions.includes(OVERTIME_AFTER) ? [{ type: TimeKind.OvertimeAfter, period: postOvertime }] : []),
  ]
    .filter(({ period }) => isComplete(period))
    .map(({ type, period }) => rangeOf(type, period))
}

/** The same for a group's own working time, which also marks the times on the next day. */
export function buildMarkedRange(form: ShiftForm): TimeRange[] {
  return buildTimeRange(form).map((range) => ({
    ...range,
    ...(range.type !== TimeKind.OvertimeBefore && {
      ...(parseTimeFromApi(range.begin).isNextDay && { start_is_next_day: true }),
      ...(parseTimeFromApi(range.end).isNextDay && { isNextDay: true, end_is_next_day: true }),
    }),
  }))
}

/** One time of the form: of an overtime, or of the work period at a place. */
export interface TimeField {
  of: 'preOvertime' | 'postOvertime' | number
  end: 'start' | 'end'
}

function periodAt(form: ShiftForm, { of }: TimeField) {
  return typeof of === 'number' ? form.clockingTimeList[of]! : form[of]
}

export function setTime(form: ShiftForm, field: TimeField, time: string, isNextDay = false) {
  Object.assign(periodAt(form, field), { [`${field.end}_time`]: time, [`${field.end}_is_next_day`]: isNextDay })
}

function minuteOf(period: FormPeriod, end: 'start' | 'end') {
  return parseTimeToMinutes(normalizeTime(period[`${end}_time`]), period[`${end}_is_next_day`])
}

export function validatePeriodOrder(period: FormPeriod): boolean {
  const [start, end] = [minuteOf(period, 'start'), minuteOf(period, 'end')]
  return start !== undefined && end !== undefined && end > start
}

export interface TimeFault {
  kind:
    | 'overtime-before-ends-early'
    | 'overtime-after-ends-early'
    | 'work-ends-early'
    | 'work-within-overtime'
    | 'overtime-before-starts-late'
    | 'overtime-before-ends-late'
    | 'work-overlaps'
    | 'overtime-after-starts-early'
  /** The time to empty. */
  field: TimeField
  /** Places of the work periods that don't fit: the one, and the one before it where two overlap. */
  periods: number[]
}

/**
 * The first times that are out of order. Of those that don't fit together, the one that was `picked` last is to go.
 * Periods without both their times are never stored: with `isToSave`, the others are compared as if they weren't there.
 */
export function findTimeFault(form: ShiftForm, picked?: TimeField, isToSave = false): TimeFault | undefined {
  const { preOvertime: before, postOvertime: after, allowOvertimeOptions } = form
  const hasBefore = allowOvertimeOptions.includes(OVERTIME_BEFORE)
  const hasAfter = allowOvertimeOptions.includes(OVERTIME_AFTER)
  const work = form.clockingTimeList
    .map((period, at) => ({ at, period, start: minuteOf(period, 'start'), end: minuteOf(period, 'end') }))
    .filter(({ period }) => !isToSave || isComplete(period))

  function fault(kind: TimeFault['kind'], of: TimeField['of'], end: TimeField['end'], ...periods: number[]) {
    return { kind, field: picked?.of === of ? picked : { of, end }, periods }
  }

  if (hasBefore && isComplete(before) && !validatePeriodOrder(before)) {
    return fault('overtime-before-ends-early', 'preOvertime', 'end')
  }
  if (hasAfter && isComplete(after) && !validatePeriodOrder(after)) {
    return fault('overtime-after-ends-early', 'postOvertime', 'end')
  }
  const reversed = work.find(({ period }) => isComplete(period) && !validatePeriodOrder(period))
  if (reversed) return fault('work-ends-early', reversed.at, 'end', reversed.at)

  const [first] = work
  if (hasBefore && first?.start !== undefined) {
    const [start, end] = [minuteOf(before, 'start'), minuteOf(before, 'end')]
    if (start !== undefined && end !== undefined) {
      if (start < first.start && first.start < end) return fault('work-within-overtime', first.at, 'start', first.at)
    } else {
      if (start! > first.start) return fault('overtime-before-starts-late', 'preOvertime', 'start')
      if (end! > first.start) return fault('overtime-before-ends-late', 'preOvertime', 'end')
    }
  }

  for (const [place, { at, start, period }] of work.entries()) {
    const previous = work[place - 1]
    if (!previous || !period.start_time || previous.end === undefined || start! >= previous.end) continue
    const isPrevious = picked?.of === previous.at && picked.end === 'end'
    const field: TimeField = isPrevious ? picked : { of: at, end: 'start' }
    return { kind: 'work-overlaps', field, periods: [at, previous.at] }
  }

  const lastEnd = work.filter(({ end }) => end !== undefined).pop()?.end
  const start = minuteOf(after, 'start')
  if (hasAfter && after.start_time && lastEnd !== undefined && !(start! > lastEnd)) {
    return fault('overtime-after-starts-early', 'postOvertime', 'start')
  }
}

export type MissingTime = 'work' | 'overtime-before' | 'overtime-after'

/** What has to be filled in before the times can be used. */
export function findMissingTime(form: ShiftForm): MissingTime | undefined {
  const { allowOvertimeOptions, preOvertime, postOvertime, clockingTimeList } = form
  if (!clockingTimeList.some(isComplete)) return 'work'
  if (allowOvertimeOptions.includes(OVERTIME_BEFORE) && !isComplete(preOvertime)) return 'overtime-before'
  if (allowOvertimeOptions.includes(OVERTIME_AFTER) && !isComplete(postOvertime)) return 'overtime-after'
}
