/** What the office reads of everybody's days, and what it does with a month. */
import dayjs from 'dayjs'
import { DayKind } from '../../../../src/services/attendance/codes'
import type { MonthFigures } from '../../../../src/services/attendance/days'
import { Answer, done, insist, type Call, type Endpoint, type Endpoints, type Text } from '../../answers'
import { dayOf, type WorkedDay } from '../../factory/attendance/days'
import { groupsAt } from '../../factory/attendance/groups'
import { isCleared, punches, setState, stateOf } from '../../factory/attendance/punches'
import { clock } from '../../factory/dates'
import { isOf, showStaff, staff, type Person } from '../../factory/people/people'
import { overtimeGroups } from '../../factory/wages/settings'
import { groupBy } from '../../query'
import { daysOf } from './records'
import { asAttendanceManager } from './shifts'

const PATH = '/garment/checking/statistic-report'

/**
 * No numbers add up to 0, so people without days get zeros in their figures.
 */
const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)
const total = (days: WorkedDay[], count: (day: WorkedDay) => number) => sum(days.map(count))
/** So is a day on which nobody need have come yet. */
const isFaultless = (day: WorkedDay) => !day.isAbsent && !day.late.length && !day.early.length && !day.missing
/**
 * Being faultless isn't enough: a day off has no faults either, but nobody attended it.
 */
const isNormal = (day: WorkedDay) => day.isAttended && isFaultless(day)

/**
 * Late and early count occasions, so being late twice in a day adds 2, while due, attended and
 * absent count days. jb_minutes adds up overtime_hours, which holds minutes in spite of its name:
 * 18:00 to 20:00 is 120.
 */
function figuresOf(days: WorkedDay[]): MonthFigures {
  return {
    ycq_days: days.filter(({ isDue }) => isDue).length,
    scq_days: days.filter(({ isAttended }) => isAttended).length,
    cd_times: total(days, ({ late }) => late.length),
    zt_times: total(days, ({ early }) => early.length),
    qj_days: total(days, ({ leave }) => leave),
    qq_days: days.filter(({ isAbsent }) => isAbsent).length,
    jb_minutes: total(days, ({ overtime_hours }) => overtime_hours),
    qk_times: total(days, ({ missing }) => missing),
  }
}

const monthFigures: Endpoint = ({ body: { start_date, end_date, staff_id }, user }) => {
  // Naming somebody else is refused. The figures below are worked out for the user in either case.
  insist(!staff_id || Number(staff_id) === user.id, ['只能查看自己的考勤', 'You may only see your own attendance'])
  return figuresOf(daysOf([user], start_date, end_date))
}

const KINDS: Record<DayKind, Text> = {
  [DayKind.Workday]: ['工作日', 'Work day'],
  [DayKind.Holiday]: ['节假日', 'Holiday'],
  [DayKind.RestDay]: ['休息日', 'Rest day'],
  [DayKind.HalfDayLeave]: ['请假半天', 'Half a day off'],
}

/** Overtime pays by the hour, for those who are in a group that says how much. */
function overtimeWage(staff_id: number, minutes: number) {
  const group = overtimeGroups.rows.find(({ staff_ids }) => staff_ids.includes(staff_id))
  // Works in hundredths and rounds once: 50 minutes at 13 an hour give 1083.33, rounded to 1083,
  // so 10.83. Without a group or an hourly rate the wage is 0.
  return Math.round((100 * minutes * (group?.overtime_hourly ?? 0)) / 60) / 100
}

function dayRow(day: WorkedDay, { translate }: Call) {
  const { staff_id, attendance_date, what_day, group, shift, records, work_time, overtime_hours, late, early } = day
  const person = showStaff(staff.find(staff_id)!)
  // dayjs counts months from 0 and stateOf from 1.
  const { isFrozen } = stateOf(dayjs(attendance_date).year(), dayjs(attendance_date).month() + 1)
  // These are the planned times, not the punches. They stand in for the name of a shift where
  // there is none: 08:00, 12:00, 13:30 and 17:30 become 08:00-17:30.
  const times = records.map(({ time }) => time).filter(Boolean)
  return {
    ...{ staff_id, staff_name: person.realname, pos_name: person.pos?.name, attendance_date },
    what_day_text: translate(KINDS[what_day]),
    ...{ rules_name: group.rule_name, rules_id: group.id },
    banci_text: shift?.name ?? times.filter((_, at) => at === 0 || at === times.length - 1).join('-'),
    ...{ records, work_time, overtime_hours },
    absence: day.isAbsent ? 1 : 0,
    normal: isFaultless(day) || !day.isDue ? 1 : 0,
    ...{
      lateness_num: late.length,
      lateness_time: sum(late),
      early_leave_num: early.length,
      early_leave_time: sum(early),
    },
    lack_num: day.missing,
    leave_num: day.leave ? 1 : 0,
    overtime_wage: overtimeWage(staff_id, overtime_hours),
    lock_status: isFrozen ? 1 : 0,
  }
}

function monthRow(person: Person, days: WorkedDay[]) {
  const { ycq_days, scq_days, cd_times, zt_times, qq_days, qk_times, jb_minutes } = figuresOf(days)
  // Worked out from the month's total minutes, so it can differ slightly from the daily wages
  // added up. Two days of 50 minutes at 13 an hour show 10.83 each, 21.66 together, but the month
  // shows 21.67.
  const wage = overtimeWage(person.id, jb_minutes)
  // Overtime is paid with the wages of its month.
  const isPaid = !!days[0] && dayjs(days[0].attendance_date).isBefore(clock(), 'month')
  // The whole wage goes into one of the two last columns and 0 into the other: settled for a month
  // before the present one, settling for the present month.
  return {
    ...{ staff_id: person.id, staff_name: person.realname, pos_name: showStaff(person).pos?.name },
    ...{ plan_work_days: ycq_days, work_days: scq_days, absence_days: qq_days, lack_num: qk_times },
    normal_days: days.filter(isNormal).length,
    holiday_days: days.filter(({ what_day }) => what_day === DayKind.Holiday).length,
    day_off_days: days.filter(({ what_day }) => what_day === DayKind.RestDay).length,
    work_time: total(days, ({ work_time }) => work_time),
    ...{ lateness_num: cd_times, lateness_time: total(days, ({ late }) => sum(late)) },
    ...{ early_leave_num: zt_times, early_leave_time: total(days, ({ early }) => sum(early)) },
    leave_num: days.filter(({ leave }) => leave).length,
    ...{ overtime_hours: jb_minutes, overtime_wage: wage },
    ...{ settled_overtime_wage: isPaid ? wage : 0, settling_overtime_wage: isPaid ? 0 : wage },
  }
}

/** The people that a report is about. Ids count only as numbers. */
function peopleIn({ posIds = [], staffIds = [] }: any, { company_id }: Person) {
  // An empty or missing list of positions or staff sets no limit, and when both are given a person
  // has to match both. Those with another login_status are left out, as in the head counts of the
  // groups.
  return staff.rows.filter(
    (person) =>
      isOf(person, company_id) &&
      person.login_status === 1 &&
      (!posIds.length || posIds.includes(person.pos_id)) &&
      (!staffIds.length || staffIds.includes(person.id)),
  )
}

/** Only the rows of one page are worked out, however many there are. */
function reportPage<Entry>(entries: Entry[], { pageNo = 1, pageSize = 20 }: any, show: (entries: Entry[]) => object[]) {
  // Pages count from 1: page 2 of 20 starts at entry 20 and ends before 40. The total covers all
  // entries, so that the pager knows how many pages there are.
  const start = (pageNo - 1) * pageSize
  return new Answer({ data: show(entries.slice(start, start + pageSize)), totalCount: entries.length })
}

/** The newest day first. */
function dayReport(call: Call) {
  const { body, user } = call
  const people = peopleIn(body, user)
  // Just pairs of a person and a date are collected here. Working out a day is left to the rows
  // that are shown.
  const entries: { person: Person; date: string }[] = []
  // The earlier of the two dates comes first when sorted as text. A report up to 31 March that is
  // opened on the 14th starts with the 14th, since later days have no records yet.
  const last = [body.end_time.slice(0, 10), clock().format('YYYY-MM-DD')].sort()[0]!
  for (
    let date = dayjs(last);
    date.format('YYYY-MM-DD') >= body.start_time.slice(0, 10);
    date = date.subtract(1, 'day')
  ) {
    const text = date.format('YYYY-MM-DD')
    if (isCleared(text)) continue
    // The same test at noon as in daysOf, so both give a person a row for the same days.
    const groups = groupsAt(`${text} 12:00:00`)
    entries.push(...people.filter(({ id }) => groups.has(id)).map((person) => ({ person, date: text })))
  }
  return reportPage(entries, body, (shown) => shown.map(({ person, date }) => dayRow(dayOf(person, date)!, call)))
}

function monthReport({ body, user }: Call) {
  // Built from numbers because the month comes without a leading zero and counts from 1, where
  // Date counts from 0.
  const first = dayjs(new Date(body.year, body.month - 1, 1))
  const end = first.endOf('month').format('YYYY-MM-DD')
  // Membership on the last day of the month decides who has a row, even while that day is still
  // ahead.
  const groups = groupsAt(`${end} 12:00:00`)
  // A month that hasn't begun gives an empty report.
  const people = first.isAfter(clock()) ? [] : peopleIn(body, user).filter(({ id }) => groups.has(id))
  return reportPage(people, body, (shown) => {
    // daysOf returns the people mixed together, day by day, and stops at today. Grouping gives
    // each person their own days, the earliest first, which monthRow needs when it reads the month
    // from the first one.
    const days = groupBy(daysOf(shown, first.format('YYYY-MM-DD'), end), ({ staff_id }) => staff_id)
    // Somebody without any days still gets a row, with zeros, so the rows agree with the total.
    return shown.map((person) => monthRow(person, days.get(person.id) ?? []))
  })
}

/** All rows of a report, as a sheet of their plain values. */
const sheet = (report: (call: Call) => Answer) =>
  asAttendanceManager((call) => {
    const rows = report({ ...call, body: { ...call.body, pageNo: 1, pageSize: Infinity } }).parts.data as object[]
    const lines = rows.map((row) => Object.values(row).filter((value) => typeof value !== 'object'))
    return { url: `data:text/csv;charset=utf-8,${encodeURIComponent('\uFEFF' + lines.join('\r\n'))}` }
  })

/** 0 is open, 1 frozen, and 2 a month that is yet to come. */
const lockStatus: Endpoint = ({ body: { year, month } }) => {
  // Comes first, so a future month answers 2 whether or not it has been frozen. The current month
  // has already begun and goes on to the next line.
  if (dayjs(new Date(year, month - 1, 1)).isAfter(clock())) return 2
  return stateOf(year, month).isFrozen ? 1 : 0
}

/**
 * Guards what would change a month: both deleting and analysing call it before anything else.
 */
function insistOnOpen(year: number, month: number) {
  insist(!stateOf(year, month).isFrozen, ['该月已冻结', 'This month is frozen'])
}

const clear: Endpoint = () => {
  const [year, month] = [clock().year(), clock().month() + 1]
  // Must stand before the removal, or the punches of a frozen month would be gone by the time it
  // is refused.
  insistOnOpen(year, month)
  const first = clock().format('YYYY-MM-01')
  // The ids are collected before remove is called, so the table doesn't change while it is being
  // read. Dates compare as text, year first.
  punches.remove(punches.rows.filter(({ date }) => date >= first).map(({ id }) => id))
  // Removing the punches alone would make the emptied days look like absences. The reports skip
  // the days that isCleared names.
  setState(year, month, { clearedUntil: clock().format('YYYY-MM-DD') })
  return done(['已清除本月考勤记录', "This month's attendance records are deleted"])
}

/**
 * The monthly figures and the lock status are open to everybody, the first because it checks for
 * the user's own id. The other entries ask for the right to manage attendance.
 */
export const attendanceReports: Endpoints = {
  [`POST ${PATH}/staff-monthly-statistic`]: monthFigures,
  [`POST ${PATH}/day/report/page`]: asAttendanceManager(dayReport),
  [`POST ${PATH}/month/report/page`]: asAttendanceManager(monthReport),
  [`POST ${PATH}/day/report/export`]: sheet(dayReport),
  [`POST ${PATH}/month/report/export`]: sheet(monthReport),
  [`POST ${PATH}/lock-status`]: lockStatus,
  [`POST ${PATH}/switch_lock_status`]: asAttendanceManager(({ body: { year, month, status } }) => {
    // 1 freezes, as number or text, and any other status opens the month again.
    const isFrozen = Number(status) === 1
    setState(year, month, { isFrozen })
    return done(isFrozen ? ['已冻结', 'Frozen'] : ['已解冻', 'Unfrozen'])
  }),
  [`POST ${PATH}/analyse`]: asAttendanceManager(({ body: { year, month } }) => {
    // Reports work out their rows from the days at each request, so there are no stored results to
    // renew here. A frozen month is still refused.
    insistOnOpen(year, month)
    return done(['已重新分析', 'Worked out again'])
  }),
  'POST /garment/checking/record/del': asAttendanceManager(clear),
}
