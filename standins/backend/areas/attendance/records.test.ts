/*
 * Calls the attendance endpoints directly through ask and checks what they answer, without a
 * server in between. The tables are reset and the clock is set to a Monday at 07:55 before each
 * test, and tests then move the clock themselves, because punches, due days and locks all depend
 * on the present moment. Punches and applications go in through the same endpoints that the pages
 * use, and the results are read back from the day, the month's figures or the reports.
 * Applications need two approvals in order, first from staff member 2 and then from the owner.
 */
import dayjs from 'dayjs'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { ApplicationKind } from '../../../../src/services/attendance/codes'
import { Answer, Refusal } from '../../answers'
import { groupOf, groups } from '../../factory/attendance/groups'
import { legalHolidays } from '../../factory/attendance/holidays'
import { setClock } from '../../factory/dates'
import { staff } from '../../factory/people/people'
import { resetTables } from '../../table'
import { endpoints } from '..'

const OWNER = 1
/** A Monday after the demo factory's own records. */
const MONDAY = dayjs().add(7, 'day').startOf('week').add(1, 'day')

/**
 * A bare path is taken as a POST below /garment/checking/, and one with a space as the full key of
 * an endpoint. Answers and refusals both come back as plain values, with texts in English, so a
 * test can compare either; other errors still fail the test.
 */
function ask(path: string, body: object = {}, who = worker()): any {
  const address = path.includes(' ') ? path : `POST /garment/checking/${path}`
  try {
    const result = endpoints[address]!({ body, user: staff.find(who)!, token: '', translate: ([, text]) => text })
    return result instanceof Answer ? (result.parts.data ?? result.parts.msg![1]) : result
  } catch (error) {
    if (error instanceof Refusal) return error.text[1]
    throw error
  }
}

/** Somebody whose group has fixed hours, and clocks in by place or network. */
const group = () => groups.rows[1]!
/**
 * Looked up at each call rather than once, because resetTables runs before each test.
 */
const worker = () => Number(group().staff_ids![2])

beforeEach(() => {
  resetTables()
  // A legal holiday that happened to fall in the tested week would change which days are due.
  legalHolidays.remove(legalHolidays.rows.map(({ id }) => id))
  setAt(0, '07:55')
})
afterEach(() => setClock())

const day = (number: number) => MONDAY.add(number, 'day').format('YYYY-MM-DD')
function setAt(number: number, time: string) {
  setClock(`${day(number)} ${time}:00`)
}

const place = () => ({ lng: String(group().address!.lng), lat: String(group().address!.lat), mac: '' })
const clockIn = (where: object = place()) =>
  ask('record/create', { staff_id: worker(), rules_id: groupOf({ id: worker() })!.id, ...where })
/**
 * Clocks that are still open show as '-', so the position of a punch among the four can be
 * checked.
 */
const clocks = () => ask('GET /garment/checking/record/today').records.map((clock: any) => clock.clock_time || '-')
const figures = () => ask('statistic-report/staff-monthly-statistic', { start_date: day(0), end_date: day(6) })

it('takes one punch a clock, and none from elsewhere', () => {
  expect(clockIn({ ...place(), lng: '120' })).toContain("aren't where")
  // The name fits the office network but the access point doesn't, which a strict network refuses.
  expect(clockIn({ lng: '', lat: '', mac: '00:00:00:00:00:01', ssid: 'HeYi-Office' })).toContain('access point')
  expect(clockIn()).toBe('Clocked in 07:55')
  // The clock hasn't moved since the punch before, so this one falls within the minute.
  expect(clockIn()).toContain('just now')
  expect(clocks()).toEqual(['07:55', '-', '-', '-'])
  setAt(0, '17:31')
  // The access point's address is enough by itself, without a network name.
  expect(clockIn({ lng: '', lat: '', mac: '3C:46:D8:0A:52:10', ssid: '' })).toBe('Clocked out 17:31')
  expect(clocks()).toEqual(['07:55', '-', '-', '17:31'])
})

function apply(apply_type: ApplicationKind, number: number, from: string, to: string) {
  const [start_date, end_date] = [from, to].map((time) => `${day(number)} ${time}:00`)
  const apply_time = dayjs(end_date).diff(start_date, 'second')
  const flows = [{ staff_id: 2 }, { staff_id: OWNER }]
  ask('apply/create', { apply_type, start_date, end_date, apply_time, flows, reason: 'x', images: [] })
  return ask('apply/page')[0].id
}

it('counts what is approved: leave isn’t due, a forgotten clock is there, and overtime pays', () => {
  const leave = apply(ApplicationKind.Leave, 1, '08:00', '17:30')
  const clock = apply(ApplicationKind.MissedClockIn, 0, '11:00', '14:00')
  const overtime = apply(ApplicationKind.Overtime, 0, '18:00', '20:00')
  clockIn()
  setAt(0, '17:31')
  clockIn()
  setAt(2, '07:00')
  // It is Wednesday 07:00, so Monday to Wednesday are due. Monday was attended and lacks its two
  // midday clocks; Tuesday counts as absent and lacks four, which makes 6.
  expect(figures()).toMatchObject({ ycq_days: 3, scq_days: 1, qj_days: 0, qq_days: 1, jb_minutes: 0, qk_times: 6 })

  // The first approval leaves the status at 2, the second completes it, and after that a refusal
  // comes too late.
  for (const id of [leave, clock, overtime]) {
    expect(ask('apply/agree', { id, memo: '' }, 2)).toBe('Agreed')
    expect(ask('apply/page', { filter: { id } })[0].status).toBe(2)
    expect(ask('apply/audit', { id, status: '3' }, OWNER)).toBe('Agreed')
    expect(ask('apply/refuse', { id, memo: '' }, OWNER)).toContain('already')
  }
  // The approved leave takes Tuesday out of the due days along with its four clocks, the
  // application for 11:00 to 14:00 fills Monday's two, and 18:00 to 20:00 gives 120 minutes.
  expect(figures()).toMatchObject({ ycq_days: 2, scq_days: 1, qj_days: 1, qq_days: 0, jb_minutes: 120, qk_times: 0 })

  const [report] = ask(
    'statistic-report/month/report/page',
    { year: MONDAY.year(), month: MONDAY.month() + 1, staffIds: [worker()], posIds: [] },
    OWNER,
  )
  expect(report).toMatchObject({ overtime_hours: expect.any(Number), leave_num: expect.any(Number) })
})

it('gives the night its forgotten clock of the next morning', () => {
  // Hours past 24 belong to the next morning: 30:00 is 06:00 on Tuesday.
  group().time_range = { week: [], time_range: [{ type: 2, begin: '22:00', end: '30:00' }] }
  setAt(0, '21:55')
  clockIn()
  // The application is dated Tuesday, yet the clock must turn up in Monday's record.
  const id = apply(ApplicationKind.MissedClockIn, 1, '06:00', '06:00')
  for (const approver of [2, OWNER]) ask('apply/audit', { id, status: '3' }, approver)
  setAt(1, '06:30')
  const [night] = ask('record/page', { filter: { staff_id: worker(), attendance_date: [day(0), day(0)] } })
  expect(night.records.map((clock: any) => clock.clock_time)).toEqual(['21:55', '06:00'])
})

it('freezes a month, and deletes only what is open', () => {
  clockIn()
  const month = { year: MONDAY.year(), month: MONDAY.month() + 1 }
  ask('statistic-report/switch_lock_status', { ...month, status: 1 }, OWNER)
  expect(ask('statistic-report/lock-status', month)).toBe(1)
  expect(ask('record/del', {}, OWNER)).toContain('frozen')
  // The refused deletion must have left the punch in place.
  expect(clocks()[0]).toBe('07:55')
  ask('statistic-report/switch_lock_status', { ...month, status: 2 }, OWNER)
  ask('record/del', {}, OWNER)
  expect(clocks()[0]).toBe('-')
  expect(ask('record/del', {}, worker())).toContain('may not')
})
