/** What the tables of the attendance reports show: each column's cells in words, and how they look. */
import { parseJson } from '@/core/json'
import { t, type PlainKey } from '@/core/translation'
import { isOn, money } from '@/core/values'
import { ClockStatus } from './codes'
import type { ClockRecord } from './days'
import { MonthLock, type DayReport, type MonthReport, type ReportKind } from './reports'

export type Look = 'name' | 'link' | 'clocks' | 'danger' | 'success' | 'primary' | 'warning'

/** Cells come from the field's value, and from the row where that isn't enough. */
export interface ReportColumn<Row> {
  field: string
  name: PlainKey
  /** On a window of 375. */
  width: number
  /** Stays in view. These come first. */
  fixed?: boolean
  /**
   * Gets the raw value, which is undefined when the row lacks the field, so these functions have
   * to cope with that.
   */
  text: (value: unknown, row: Row) => string
  look?: (value: unknown, row: Row) => Look | false
}

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''
const isSome = (value: unknown) => Number(value) > 0

/**
 * Empty gives '0' without decimals, while 0 counts as a number and gives '0.00'. '125' gives 125 /
 * 60 = '2.08'.
 */
export const formatHours = (minutes: unknown) => (isEmpty(minutes) ? '0' : (Number(minutes) / 60).toFixed(2))

/**
 * For 65 minutes, floor(65 / 60) = 1 and 65 % 60 = 5 make '1h5m'. Missing, 0 and what isn't a
 * number all give '0' without units.
 */
export function formatMinutes(minutes: unknown): string {
  const all = Number(minutes) || 0
  return all ? `${Math.floor(all / 60)}h${all % 60}m` : '0'
}

/**
 * Functions, so that `t` runs when a cell is formatted and not once when the module loads. A
 * status without an entry gets no mark.
 */
const MARKS: Record<number, () => string> = {
  [ClockStatus.Missing]: () => t('attendance.clock-miss-short'),
  [ClockStatus.OffTime]: () => t('attendance.clock-abnormal-short'),
}

/** When somebody has clocked, and what was wrong with it. */
export function formatClockRecords(records: DayReport['records']): string {
  if (isEmpty(records)) return '--'
  const found = typeof records === 'string' ? parseJson(records) : records
  // Checked again after parsing, as the JSON itself can be `null` or an empty text.
  if (isEmpty(found)) return '--'
  const values = Object.values(found as object)
  // `typeof null` is 'object' too, hence the second half. Only the first value is looked at to
  // tell a record of clocks from some other object.
  const isRecord = typeof values[0] === 'object' && values[0]
  // An object that holds no clocks shows as its JSON, so {} gives '{}'. An empty list passes and
  // ends as ''.
  if (!Array.isArray(found) && !isRecord) return JSON.stringify(found)
  // Entries that are null or have no time drop out along with their mark, so three records can
  // give two parts. `Number` lets a status that came as text find its mark.
  return (values as (ClockRecord | null)[])
    .flatMap((clock) => (clock?.clock_time ? clock.clock_time + (MARKS[Number(clock.status)]?.() ?? '') : []))
    .join(' ')
}

/**
 * `lock_status_text` wins even over an absence, while `statusLook` puts the absence first. A day
 * with both reads as its lock but looks like 'danger'.
 */
export function statusText({ lock_status_text, absence, normal }: DayReport): string {
  if (lock_status_text) return lock_status_text
  if (isOn(absence)) return t('attendance.absenteeism')
  return isOn(normal) ? t('attendance.normal') : t('attendance.abnormal')
}

export function statusLook({ lock_status, absence, normal }: DayReport): Look {
  // Compared as texts because `Number` would turn '' and null into 0, which is `Open`. A missing
  // status matches no lock and ends as 'warning', as `Frozen` does.
  const isLock = (lock: MonthLock) => String(lock_status) === String(lock)
  if (isOn(absence)) return 'danger'
  if (isOn(normal) || isLock(MonthLock.Fixed)) return 'success'
  return isLock(MonthLock.Open) ? 'primary' : 'warning'
}

const always = (look: Look) => () => look
/**
 * Unlike `always`, which colours a zero as well, this leaves zero and missing values without a
 * look.
 */
const ifSome = (look: Look) => (value: unknown) => isSome(value) && look

const word = (value: unknown) => String(value || '--')
const count = (value: unknown) => String(value || 0)
const hours = (value: unknown) => `${formatHours(value)}h`
/**
 * Passes on the value alone; with `money` itself as `text`, the row would arrive as its second
 * argument.
 */
const amount = (value: unknown) => money(value)
/** How often, and how long in all. */
const dayTimes = (times: unknown, minutes: unknown) =>
  count(times) + t('attendance.times-slash') + formatMinutes(minutes)
const monthTimes = (times: unknown, minutes: unknown) => `${count(times)}/${count(minutes)}`

const dayColumns: ReportColumn<DayReport>[] = [
  { field: 'staff_name', name: 'staff.name', width: 50, fixed: true, text: word, look: always('name') },
  { field: 'attendance_date', name: 'attendance.date', width: 65, fixed: true, text: word },
  { field: 'what_day_text', name: 'attendance.day-type', width: 50, text: word },
  { field: 'pos_name', name: 'attendance.position', width: 80, text: word },
  {
    field: 'rules_name',
    name: 'attendance.attendance-group',
    width: 100,
    text: word,
    look: (_name, { rules_id }) => !!rules_id && 'link',
  },
  { field: 'banci_text', name: 'attendance.shift', width: 100, text: word },
  {
    field: 'records',
    name: 'attendance.clock-punch',
    width: 160,
    look: always('clocks'),
    text: (_clocks, { records }) => formatClockRecords(records),
  },
  { field: 'work_time', name: 'attendance.work-hours', width: 80, text: hours },
  {
    field: 'absence',
    name: 'attendance.absent',
    width: 50,
    text: (absence) => (isOn(absence) ? t('common.yes') : t('common.no')),
    look: (absence) => isOn(absence) && 'danger',
  },
  {
    field: 'lateness_num',
    name: 'attendance.late',
    width: 90,
    look: ifSome('warning'),
    text: (times, { lateness_time }) => dayTimes(times, lateness_time),
  },
  {
    field: 'early_leave_num',
    name: 'attendance.leave-early',
    width: 90,
    look: ifSome('warning'),
    text: (times, { early_leave_time }) => dayTimes(times, early_leave_time),
  },
  { field: 'lack_num', name: 'attendance.missing-card', width: 70, text: count, look: always('danger') },
  { field: 'leave_num', name: 'attendance.leave', width: 70, text: count, look: always('primary') },
  { field: 'overtime_hours', name: 'attendance.overtime-h', width: 90, text: hours, look: ifSome('danger') },
  {
    field: 'overtime_wage',
    name: 'attendance.overtime-pay',
    width: 90,
    look: ifSome('danger'),
    // An amount other than zero shows as it came, so 12.5 stays '12.5' where the month's `amount`
    // gives '12.50'. Zero, missing and non-numeric values give '0.00'.
    text: (wage) => (Number(wage) ? String(wage) : money(0)),
  },
  {
    field: 'status',
    name: 'attendance.state',
    width: 80,
    // `DayReport` has no `status`, so the value is undefined and both functions work from the row.
    text: (_none, row) => statusText(row),
    look: (_none, row) => statusLook(row),
  },
]

/**
 * Lateness and leaving early take `always` here, so even '0/0' is a warning, where the day's
 * columns colour only counts above zero.
 */
const monthColumns: ReportColumn<MonthReport>[] = [
  { field: 'staff_name', name: 'staff.name', width: 60, fixed: true, text: word, look: always('name') },
  { field: 'pos_name', name: 'attendance.position', width: 100, text: word },
  { field: 'plan_work_days', name: 'attendance.should-attend', width: 80, text: count },
  { field: 'work_days', name: 'attendance.actual-attend', width: 70, text: count },
  { field: 'normal_days', name: 'attendance.abnormal-days-count', width: 70, text: count, look: always('success') },
  { field: 'holiday_days', name: 'attendance.holiday', width: 80, text: count },
  { field: 'day_off_days', name: 'attendance.rest-days-count', width: 70, text: count },
  { field: 'absence_days', name: 'attendance.absent-days', width: 70, text: count, look: always('danger') },
  { field: 'work_time', name: 'attendance.work-hours', width: 70, text: hours },
  { field: 'overtime_hours', name: 'attendance.overtime-h', width: 80, text: hours },
  {
    field: 'lateness_num',
    name: 'attendance.late-times-mins',
    width: 110,
    look: always('warning'),
    text: (times, { lateness_time }) => monthTimes(times, lateness_time),
  },
  {
    field: 'early_leave_num',
    name: 'attendance.early-times-mins',
    width: 110,
    look: always('warning'),
    text: (times, { early_leave_time }) => monthTimes(times, early_leave_time),
  },
  { field: 'lack_num', name: 'attendance.Number-of-missing-cards', width: 70, text: count, look: always('danger') },
  { field: 'leave_num', name: 'attendance.leave-times', width: 70, text: count, look: always('primary') },
  { field: 'overtime_wage', name: 'attendance.overtime-pay', width: 90, text: amount, look: ifSome('danger') },
  { field: 'settled_overtime_wage', name: 'attendance.settled', width: 90, text: amount, look: always('success') },
  {
    field: 'settling_overtime_wage',
    name: 'attendance.pending-settle',
    width: 90,
    text: amount,
    look: always('warning'),
  },
]

/**
 * Each list wants its own row type, and `any` lets them share one record; the caller has to pass
 * rows of the kind it picked.
 */
export const reportColumns: Record<ReportKind, ReportColumn<any>[]> = { day: dayColumns, month: monthColumns }
