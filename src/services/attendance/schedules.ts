/**
 * Schedules: who works which shift on which day. The back end keeps a record for each person and month, and takes it
 * only as a whole.
 */
import type { Work } from '@/core/action'
import type { Month } from '@/core/dates'
import { handOver } from '@/core/hand-over'
import { inDoubt, isUnanswered, nothingIfRefused, post, refused, type Answer } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import { t } from '@/core/translation'
import { saying } from './answers'

export interface PaibanDay {
  dd: number | string
  /** The shift's code, or `REST`. */
  bcbh: string
}

/** One person's month. */
export interface Schedule {
  id?: number
  rule_id?: Id
  staff_id: Id
  year: number
  /** 1 to 12. */
  month: number
  daily_pai_ban?: PaibanDay[] | PaibanDay | null
}

const PATH = '/garment/checking/paiban'
const schedulesPage = listAt<Schedule>(`${PATH}/page`)

/** The schedules of a group's people in a month. Each person has one, which may name the group of before. */
export async function findSchedules(ruleId: Id, staffIds: Id[], { year, month }: Month): Promise<Schedule[]> {
  const find = async (staff_id: Id[], isQuiet: boolean, group = {}, op = {}) => {
    const query = {
      pageNo: 1,
      pageSize: 999,
      filter: { ...group, staff_id, year, month },
      op: { ...op, staff_id: 'IN', year: 'EQ', month: 'EQ' },
    }
    return (await findRows(schedulesPage, query, isQuiet)).rows
  }
  const own = await find(staffIds, false, { rule_id: ruleId }, { rule_id: 'EQ' })
  const planned = new Set(own.map(({ staff_id }) => String(staff_id)))
  const others = staffIds.filter((id) => !planned.has(String(id)))
  if (!others.length) return own
  // Without a group, a back end may refuse to tell.
  return [...own, ...((await find(others, true).catch(nothingIfRefused)) ?? [])]
}

/** A person's month, in whatever group it was planned. */
export async function getStaffMonth(
  staffId: Id,
  { year, month }: Month,
  isQuiet?: boolean,
): Promise<Schedule | undefined> {
  const query = { staff_id: Number(staffId), year, month }
  const { data } = await post<Partial<Schedule> | null>(`${PATH}/staff-month`, query, isQuiet)
  const isRecord = !!data && ['staff_id', 'id', 'daily_pai_ban'].some((name) => name in data)
  return isRecord ? { staff_id: staffId, year, month, ...data } : undefined
}

/** The days of a record that say something. */
export function daysOf(schedule?: Pick<Schedule, 'daily_pai_ban'>): PaibanDay[] {
  return [schedule?.daily_pai_ban ?? []].flat().flatMap(({ dd, bcbh }) => {
    const isGiven = Number(dd) && bcbh !== undefined && bcbh !== null && bcbh !== ''
    return isGiven ? [{ dd: Number(dd), bcbh }] : []
  })
}

/** Several people's days, to be checked or planned at once. Days that aren't named stay as they are. */
export interface PaibanListBody extends Month {
  rule_id: number
  paiban_list: { staff_id: number; daily_pai_ban_list: PaibanDay[] }[]
}

/** The same shift, or rest, for several people on the same days of a month. */
export function planAlike(
  { ruleId, staffIds, days, code }: { ruleId: Id; staffIds: Id[]; days: number[]; code: string },
  { year, month }: Month,
): PaibanListBody {
  const daily_pai_ban_list = days.map((dd) => ({ dd, bcbh: code }))
  const paiban_list = staffIds.map((id) => ({ staff_id: Number(id), daily_pai_ban_list }))
  return { rule_id: Number(ruleId), year, month, paiban_list }
}

/** What the back end has against a plan. It stores the plan all the same when asked to. */
async function checkSchedules(plan: PaibanListBody): Promise<string[]> {
  const { data } = await post(`${PATH}/batch-paiban-check`, plan)
  const results: { check_result_item?: { reason?: string } | null }[] = Array.isArray(data) ? data : []
  return results.flatMap((result) => result?.check_result_item?.reason || [])
}

/**
 * Plans all these days. What the back end has against it comes as a doubt, a reason a line, and nothing is stored unless
 * the user is sure.
 */
export function batchPlanning(plan: PaibanListBody): Work {
  const { rule_id, paiban_list, year, month } = plan
  const tellSchedule = () => handOver('shiftPlanBatchRefresh', { year, month })

  return {
    about: 'schedule',
    async send(isSure) {
      const reasons = isSure ? [] : await checkSchedules(plan)
      if (reasons.length) throw inDoubt(reasons.join('\n'))
      const answer = await saying(post(`${PATH}/batch-paiban`, plan), t('attendance.batch-schedule-success'))
      tellSchedule()
      return answer
    },
    async arrived() {
      // Whatever comes out, the schedule may have changed.
      tellSchedule()
      const people = paiban_list.map(({ staff_id }) => staff_id)
      const schedules = await findSchedules(rule_id, people, { year, month })
      return paiban_list.every(({ staff_id, daily_pai_ban_list }) => {
        const days = daysOf(schedules.find((schedule) => sameId(schedule.staff_id, staff_id)))
        return daily_pai_ban_list.every((day) => codeOn(days, day.dd) === String(day.bcbh))
      })
    },
  }
}

function codeOn(days: PaibanDay[], day: PaibanDay['dd']) {
  const code = days.find(({ dd }) => dd === Number(day))?.bcbh
  return code === undefined ? undefined : String(code)
}

export interface DayPlan {
  ruleId: Id
  staffId: Id
  /** YYYY-MM-DD */
  date: string
  code: string
}

/**
 * Plans one day of one person over the month as it stands now, so that two planners don't undo each other's work. Gives
 * the month as it was stored. What the back end has against it comes as a failure, a reason a line, and nothing is stored.
 * What it has against the other days as well is no news: somebody who has changed groups has days outside of this one.
 * Then only what it has against the day by itself counts. That comes as a doubt, unless the user is sure.
 */
export async function saveStaffPaiban(
  { ruleId, staffId, date, code }: DayPlan,
  isSure = false,
): Promise<Answer<Schedule>> {
  if (!code) throw refused(t('attendance.invalid-schedule-data'))
  const [year, month, dd] = date.split('-').map(Number) as [number, number, number]
  const read = () => getStaffMonth(staffId, { year, month })
  const stored = await read().catch(notSent)
  const day = { dd, bcbh: code }
  const others = daysOf(stored).filter((other) => other.dd !== dd)
  const days = [...others, day].sort((one, other) => Number(one.dd) - Number(other.dd))
  const person = { rule_id: Number(ruleId), staff_id: Number(staffId), year, month }

  const check = (daily_pai_ban_list: PaibanDay[]) =>
    checkSchedules({
      rule_id: person.rule_id,
      year,
      month,
      paiban_list: [{ staff_id: person.staff_id, daily_pai_ban_list }],
    }).catch(notSent)
  const found = isSure ? [] : await check(days)
  const known = found.length && others.length ? await check(others) : []
  const reasons = found.filter((reason) => !known.includes(reason))
  if (reasons.length) throw refused(reasons.join('\n'))
  const doubts = found.length ? await check([day]) : []
  if (doubts.length) throw inDoubt(doubts.join('\n'))

  try {
    const { msg } = await saying(
      stored?.id
        ? post(`${PATH}/edit`, { id: stored.id, ...person, paiban: days })
        : post(`${PATH}/create`, { ...person, paiban: days }),
    )
    return { msg, data: { ...person, daily_pai_ban: days } }
  } catch (failure) {
    if (!isUnanswered(failure)) throw failure
    // Without an answer, only the record can tell.
    const now = await read()
    if (codeOn(daysOf(now), dd) !== String(code)) throw refused(t('app.not-sent'))
    return { msg: t('app.has-arrived'), data: now! }
  }
}

/** Nothing was stored, so that a request without an answer leaves no doubt. */
function notSent(failure: unknown): never {
  throw isUnanswered(failure) ? refused(t('app.request-failed')) : failure
}
