/**
 * When somebody works, for applications: what is missed by a leave, and what overtime mustn't touch. Where no schedule
 * tells the hours of other days, today's clocks serve for all of them.
 */
import dayjs, { type Dayjs } from 'dayjs'
import { nothingIfRefused } from '@/core/http'
import { isOn } from '@/core/values'
import { getMyGroup, worksOn } from './clock-group'
import { getToday, minutesIn, type ClockRecord, type Today } from './days'
import { RULE_TYPES } from './group-types'
import type { OwnPlan } from './own-plan'
import { timesOf } from './periods'
import { TimeKind } from './times'

/** What is known of when the signed-in user works. */
export interface WorkTimes extends Today {
  /** Only of those who work by schedule. */
  plan?: OwnPlan
  /** For overtime, the dates on which a group with fixed hours follows the law, and doesn't work. */
  holidays?: string[]
}

export async function getWorkTimes(isOvertime: boolean): Promise<WorkTimes> {
  const day = await getToday()
  // The day may come without its group. Whoever may not read that can apply all the same.
  const today = { ...day, rules: day?.rules ?? (await getMyGroup(true).catch(nothingIfRefused)) }
  const { rule_type, sync_holiday } = today.rules ?? {}
  if (rule_type === RULE_TYPES.shift) {
    const plan = await import('./own-plan').then(({ getOwnPlan }) => getOwnPlan()).catch(() => undefined)
    return { ...today, plan }
  }
  if (isOvertime && rule_type === RULE_TYPES.fixed && isOn(sync_holiday)) {
    const holidays = await import('./holidays').then((days) => days.getHolidaysAround()).catch(() => undefined)
    return { ...today, holidays }
  }
  return today
}

/** In minutes after a day's midnight. */
type Period = [begin: number, end: number]
type Span = [from: Dayjs, to: Dayjs]

/** At night the end is on the next day. Without fixed times there is none: they are missing, or two zeros. */
function periodOf([begin, end]: ClockRecord['time'][]): Period[] {
  const [from, to] = [minutesIn(begin), minutesIn(end)]
  return from + to > 0 ? [[from, to > from ? to : to + 24 * 60]] : []
}

/** Tells of a day when work is due. Overtime may take up the days on which a group with fixed hours doesn't work. */
function workTimes({ records, rules, plan, holidays }: WorkTimes, isOvertime: boolean): (day: Dayjs) => Period[] {
  const times = (records ?? []).map(({ time }) => time)
  const ofToday = times.flatMap((time, at) => (at % 2 ? periodOf([times[at - 1], time]) : []))
  const group = rules?.rule_type === RULE_TYPES.fixed ? rules : undefined
  // Who rests today works at his group's hours on other days.
  const ofGroup = (group?.time_range_vo?.time_range ?? []).filter(({ type }) => Number(type) === TimeKind.Work)
  const usual = ofToday.length ? ofToday : ofGroup.flatMap((item) => periodOf(timesOf(item)))
  return (day) => {
    const date = day.format('YYYY-MM-DD')
    const planned = plan?.[date]
    if (planned) return planned.flatMap(periodOf)
    if (day.isSame(dayjs(), 'day')) return ofToday
    return isOvertime && group && (!worksOn(group, day) || holidays?.includes(date)) ? [] : usual
  }
}

/** The parts of a time in which work is due. */
function overlaps(start: string, end: string, today: WorkTimes, isOvertime = false): Span[] {
  const periodsOn = workTimes(today, isOvertime)
  const [from, to] = [dayjs(start), dayjs(end)]
  const spans: Span[] = []
  // The night before may not be over yet.
  for (let day = from.startOf('day').subtract(1, 'day'); !day.isAfter(to); day = day.add(1, 'day')) {
    for (const [begin, finish] of periodsOn(day)) {
      const [opens, closes] = [day.add(begin, 'minute'), day.add(finish, 'minute')]
      const span: Span = [opens.isAfter(from) ? opens : from, closes.isBefore(to) ? closes : to]
      if (span[0].isBefore(span[1])) spans.push(span)
    }
  }
  return spans
}

/** Working time between two moments, in seconds. */
export function workSecondsBetween(start: string, end: string, today: WorkTimes): number {
  return overlaps(start, end, today).reduce((sum, [from, to]) => sum + 60 * to.diff(from, 'minute'), 0)
}

/** Whether overtime would touch working hours. */
export function isWithinWorkHours(start: string, end: string, today: WorkTimes): boolean {
  return overlaps(start, end, today, true).length > 0
}
