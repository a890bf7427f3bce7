/** Whether somebody may clock in now, which clock it would be, and the words for both. */
import dayjs, { type Dayjs } from 'dayjs'
import { t } from '@/core/translation'
import { CheckinWay, normalizeSupportWays, worksOn } from './clock-group'
import { ClockKind, REST } from './codes'
import { dueMinutes, isClocked, minutesIn, type ClockRecord } from './days'
import { RULE_TYPES } from './group-types'
import type { AttendanceRule } from './groups'
import type { Shift } from './shifts'

const WAY_NAMES = {
  [CheckinWay.Place]: () => t('attendance.location-checkin'),
  [CheckinWay.OfficeWifi]: () => t('attendance.wifi-checkin'),
  [CheckinWay.FaceMachine]: () => t('attendance.face-checkin'),
}

/** How a group may clock in, in its own order. */
export function clockWaysOf({ support_checking_way }: Partial<AttendanceRule>) {
  return normalizeSupportWays(support_checking_way)
    .filter((way) => way in WAY_NAMES)
    .map((id) => ({ id, name: WAY_NAMES[id]() }))
}

const DEFAULT_RADIUS = 500

/** How many metres around its place a group may clock in. */
export function radiusOf({ add_radius }: Partial<AttendanceRule>) {
  return Number(add_radius) > 0 ? Number(add_radius) : DEFAULT_RADIUS
}

/** A limit that can't be read is none. */
const isBefore = (time: Dayjs, limit?: string) => !!limit && time.isBefore(dayjs(limit))
const isAfter = (time: Dayjs, limit?: string) => !!limit && time.isAfter(dayjs(limit))

const [MINUTE, HOUR, DAY] = [60_000, 3_600_000, 86_400_000]

/** Says within a group's last thirty days when it ends. */
export function expiryWarning({ expiry_time }: Partial<AttendanceRule>, now = dayjs()): string {
  const left = expiry_time ? dayjs(expiry_time).diff(now) : NaN
  if (isNaN(left) || left > 30 * DAY) return ''
  if (left <= 0) return t('attendance.expired')
  const days = Math.floor(left / DAY)
  const hours = Math.floor((left % DAY) / HOUR)
  const minutes = Math.floor((left % HOUR) / MINUTE)
  if (days) return t('attendance.expires-in-days-hours', { days, hours })
  if (hours) return t('attendance.expires-in-hours-minutes', { hours, minutes })
  return t('attendance.expires-in-minutes', { minutes })
}

function isWorkday(rule: AttendanceRule, shift: Shift | null | undefined, now: Dayjs) {
  switch (rule.rule_type) {
    case RULE_TYPES.flex:
    case RULE_TYPES.regular:
      return true
    case RULE_TYPES.fixed:
      return worksOn(rule, now)
    case RULE_TYPES.shift:
      return shift?.bh !== REST
    default:
      return false
  }
}

export interface ClockCheck {
  rule?: AttendanceRule | null
  shift?: Shift | null
  way?: CheckinWay
  /** Whether the phone is where the chosen way asks for. */
  isInPlace: boolean
  /** What is wrong with the network. */
  wifiTip?: string
  now?: Dayjs
}

/** Whether the group lets somebody clock in by the chosen way, on whatever day. */
export function mayClockIn({ rule, way, isInPlace, now = dayjs() }: ClockCheck): boolean {
  if (!rule?.id || isBefore(now, rule.effective_time) || isAfter(now, rule.expiry_time)) return false
  return !!way && way !== CheckinWay.FaceMachine && clockWaysOf(rule).some(({ id }) => id === way) && isInPlace
}

/** Why somebody can't clock in. */
export function blockReason({ rule, shift, way, isInPlace, wifiTip, now = dayjs() }: ClockCheck): string {
  if (!rule?.id) return t('attendance.no-attendance-rule')
  if (isBefore(now, rule.effective_time)) return t('attendance.rule-not-effective')
  if (isAfter(now, rule.expiry_time)) return t('attendance.rule-expired')
  if (!isWorkday(rule, shift, now)) return t('attendance.not-workday')
  if (!way) return t('attendance.please-select-checkin-way')
  if (way === CheckinWay.FaceMachine) return t('attendance.please-use-face-machine')
  return (way === CheckinWay.OfficeWifi && !isInPlace && wifiTip) || t('attendance.Not-within')
}

export const isAllClocked = (clocks: ClockRecord[]) => !!clocks.length && clocks.every(isClocked)

/** Nobody comes so many minutes before his time. */
const TOO_EARLY = 6 * 60

/** `now` (HH:mm) in minutes after the midnight of these clocks' day. Who has clocked at night is in the morning after. */
function minutesInto(clocks: ClockRecord[], due: number[], now: string): number {
  const minute = minutesIn(now)
  return due[clocks.findIndex(isClocked)]! - minute > TOO_EARLY ? minute + 24 * 60 : minute
}

/** The place of the clock that a tap would make. */
function findNext(clocks: ClockRecord[], due: number[], minute: number): number {
  // Whoever has a break, or comes and goes as he likes, clocks in more than once a day. What he has forgotten is over
  // as soon as the clock behind it is due.
  const last = clocks.map(isClocked).lastIndexOf(true)
  // Without a fixed time, no comparison holds.
  return clocks.findIndex((_, at) => at > last && !(due[at + 1]! <= minute))
}

/**
 * The clock-in before whose time somebody taps again, to be sure. Once a night is over, its clocks have given way to those
 * of the next one, which he would begin. Before work has begun, he would be out again.
 */
export function earlyClock(clocks: ClockRecord[], now: string): ClockRecord | undefined {
  const due = dueMinutes(clocks)
  const minute = minutesInto(clocks, due, now)
  if (!clocks.some(isClocked)) return due[0]! - minute > TOO_EARLY ? clocks[0] : undefined
  const next = findNext(clocks, due, minute)
  const isOut = Number(clocks[next]?.type) === ClockKind.Out
  return isOut && due[next - 1]! > minute ? clocks[next - 1] : undefined
}

/** The place of the clock that a tap at `now` (HH:mm) would make. */
export function nextClock(clocks: ClockRecord[], now: string): number {
  const due = dueMinutes(clocks)
  return findNext(clocks, due, minutesInto(clocks, due, now))
}

/** The clock that a tap at `now` (HH:mm) would make, or what the day ended with. */
export function clockCaption(clocks: ClockRecord[], now: string): string {
  const has = (kind: ClockKind) => clocks.some((clock) => isClocked(clock) && Number(clock.type) === kind)
  if (isAllClocked(clocks)) return has(ClockKind.Out) ? t('attendance.clocked-out') : t('attendance.clocked-in')
  const next = clocks[nextClock(clocks, now)]
  const isOut = next ? Number(next.type) === ClockKind.Out : has(ClockKind.In)
  return isOut ? t('attendance.clock-out') : t('attendance.clock-in')
}

/** The clocks whose time has come by `now` (HH:mm), those without any, and those that are done. */
export function clocksUntil(clocks: ClockRecord[], now: string): ClockRecord[] {
  const due = dueMinutes(clocks)
  const minute = minutesInto(clocks, due, now)
  return clocks.filter(({ clock_time }, at) => !!clock_time || !(due[at]! > minute))
}
