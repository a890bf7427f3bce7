/** Shifts, and who works which on which day. */
import dayjs, { type Dayjs } from 'dayjs'
import { REST } from '../../../../src/services/attendance/codes'
import { Power } from '../../../../src/store/permissions'
import { done, insist, Refusal, type Call, type Endpoint, type Endpoints, type Text } from '../../answers'
import { found, readOnly } from '../../collection'
import { groups } from '../../factory/attendance/groups'
import { monthOf, schedules, type DayOfSchedule, type StoredSchedule } from '../../factory/attendance/schedules'
import { codeOf, shifts, showShift, type StoredShift } from '../../factory/attendance/shifts'
import { mayDo, staff } from '../../factory/people/people'

const SHIFTS = '/garment/checking/banci'
const SCHEDULES = '/garment/checking/paiban'

/** Only whoever manages attendance may change anything about it. */
export function asAttendanceManager(work: Endpoint): Endpoint {
  // The right is looked up at each call and not when the endpoints are put together, so a change
  // in somebody's rights takes effect at once.
  return (call) => {
    if (!mayDo(call.user, Power.ManageAttendance))
      throw new Refusal(['没有考勤管理权限', 'You may not manage attendance'])
    return work(call)
  }
}

/**
 * Hands back three fields and nothing else, so that a request can't set the code, owner or company
 * of a shift through it.
 */
function timesOf({ name, time_range, enable }: any) {
  insist(String(name ?? '').trim(), ['请输入班次名称', 'Enter the shift name'])
  insist(
    time_range?.some((range: any) => Number(range.type) === 2),
    ['请填写工作时段', 'Enter a work period'],
  )
  // The comparison is made on text, so a shift past midnight has to count on beyond 24: 22:00 to
  // 30:00 passes, 22:00 to 06:00 doesn't.
  insist(
    time_range?.every(({ begin, end }: any) => /^\d\d:\d\d$/.test(begin) && begin < end),
    ['班次时间不正确', 'The times of the shift are wrong'],
  )
  return { name, time_range, enable }
}

const createShift: Endpoint = ({ body, user: { id: staff_id, company_id } }) => {
  const shift = shifts.add({ ...timesOf(body), bh: '', enable_edit: 1, staff_id, company_id })
  // The code is made from the id, which exists only once the row has been added. Until then it is
  // empty.
  shift.bh = codeOf(shift.id)
  return done(['添加成功', 'Added'])
}

const editShift: Endpoint = ({ body }) => {
  const shift = found(shifts, body.id)
  insist(Number(shift.enable_edit) === 1, ['这个班次不能修改', "This shift can't be changed"])
  // The stored shift lies underneath, so fields that weren't sent keep their values. timesOf
  // checks the result before anything is assigned.
  Object.assign(shift, timesOf({ ...shift, ...body }))
  return done(['修改成功', 'Saved'])
}

/** A month with the days that were sent in the place of its own. */
function storeMonth({ rule_id, staff_id, year, month }: any, daily_pai_ban: DayOfSchedule[], company_id: number) {
  // Keeps one schedule for a person and month: an existing one gets the new group and days and
  // keeps its id, otherwise a row is added. The ids and dates are stored as numbers even if they
  // were sent as text.
  const stored = monthOf(staff_id, year, month)
  const schedule = { rule_id: Number(rule_id), daily_pai_ban }
  if (stored) return Object.assign(stored, schedule)
  return schedules.add({
    ...schedule,
    staff_id: Number(staff_id),
    year: Number(year),
    month: Number(month),
    company_id,
  })
}

const createMonth: Endpoint = ({ body, user }) => storeMonth(body, body.paiban ?? [], user.company_id).id

const editMonth: Endpoint = ({ body }) => {
  const schedule: StoredSchedule = found(schedules, body.id)
  // The days are replaced as a whole, so sending none empties the month.
  Object.assign(schedule, { rule_id: Number(body.rule_id), daily_pai_ban: body.paiban ?? [] })
  return done(['排班已保存', 'Schedule saved'])
}

const storeMany: Endpoint = ({ body: { paiban_list, ...month }, user, translate }) => {
  for (const { staff_id, daily_pai_ban_list } of paiban_list) {
    // Days that weren't sent survive here, because laid puts the sent ones over those already
    // stored. createMonth and editMonth replace the month instead.
    storeMonth({ ...month, staff_id }, [...laid(staff_id, month, daily_pai_ban_list).values()], user.company_id)
  }
  return translate([`已为 ${paiban_list.length} 人排班`, `Scheduled: ${paiban_list.length}`])
}

function laid(staff_id: unknown, { year, month }: any, sent: DayOfSchedule[]) {
  // With A on the 1st and B on the 2nd stored, sending C for the 2nd and D for the 5th gives A, C
  // and D on the 1st, 2nd and 5th. Keys are numbers, so '2' and 2 are the same day. The stored
  // list itself isn't changed.
  const days = new Map((monthOf(staff_id, year, month)?.daily_pai_ban ?? []).map((day) => [Number(day.dd), day]))
  for (const day of sent) days.set(Number(day.dd), day)
  return new Map([...days].sort(([one], [other]) => one - other))
}

/** Whether a shift ends only after the one of the next day has begun. */
function runInto(shift?: StoredShift, next?: StoredShift) {
  // A rest day or an unknown code has no shift and can't clash.
  if (!shift || !next) return false
  const end = Math.max(...shift.time_range.map(({ end }) => minutes(end)))
  // Both times count from the midnight of their own day, hence the day taken off. An end at 32:00
  // is 1920 minutes, or 480 on the next day, which clashes with a begin at 07:30 (450) but not
  // with one at 08:00 (480).
  return end - DAY > Math.min(...next.time_range.map(({ begin }) => minutes(begin)))
}

/**
 * Hours may exceed 23, so 30:00 gives 1800. The hour must have two digits.
 */
const minutes = (time: string) => 60 * Number(time.slice(0, 2)) + Number(time.slice(3))
const DAY = 24 * 60

/** What speaks against a plan, a reason for each day that has one. */
const check = ({ body: { rule_id, paiban_list, ...month }, translate }: Call) => {
  const group = found(groups, rule_id)
  const shiftNamed = (code?: string): StoredShift | undefined => shifts.rows.find(({ bh }) => bh === code)

  return paiban_list.flatMap(({ staff_id, daily_pai_ban_list }: any) => {
    // The month as it would be after saving, so that sent days are also checked against stored
    // neighbours.
    const plan = laid(staff_id, month, daily_pai_ban_list)
    // A neighbour outside the planned month comes from that month's stored schedule: the day after
    // 31 March is looked up in April.
    const codeOn = (date: Dayjs) =>
      date.month() + 1 === Number(month.month)
        ? plan.get(date.date())?.bcbh
        : monthOf(staff_id, date.year(), date.month() + 1)?.daily_pai_ban.find(({ dd }) => dd === date.date())?.bcbh

    function objection({ dd, bcbh }: DayOfSchedule): Text | undefined {
      const date = dayjs(new Date(month.year, month.month - 1, dd))
      const day = date.format('YYYY-MM-DD')
      // Without a start the empty text sorts before any date, and without an end '9' sorts after
      // them, so a missing limit doesn't restrict.
      if (day < (group.effective_time ?? '').slice(0, 10) || day > (group.expiry_time || '9').slice(0, 10)) {
        return ['不在考勤组的有效期内', "the group isn't in force"]
      }
      // Has to come before the search for the shift, or a rest day would be reported as an unknown
      // one.
      if (bcbh === REST) return
      const shift = shiftNamed(bcbh)
      if (!shift) return ['没有这个班次', 'there is no such shift']
      if (runInto(shift, shiftNamed(codeOn(date.add(1, 'day'))))) {
        return ['下班时间晚于第二天的上班时间', 'the shift ends after the next one has begun']
      }
      // If the day before was sent too, the clash has already been reported there. With the 3rd
      // and 4th sent it appears on the 3rd alone; with just the 4th sent, it appears there. Before
      // the 1st stands day 0, which matches nothing, so the end of the previous month is still
      // checked.
      const isToldThere = daily_pai_ban_list.some(({ dd }: DayOfSchedule) => Number(dd) === date.date() - 1)
      if (!isToldThere && runInto(shiftNamed(codeOn(date.subtract(1, 'day'))), shift)) {
        return ['上班时间早于前一天的下班时间', 'the shift begins before the last one has ended']
      }
    }

    return daily_pai_ban_list.flatMap((day: DayOfSchedule) => {
      const text = objection(day)
      if (!text) return []
      // An id that finds nobody is shown in place of the name.
      const who = `${staff.find(staff_id)?.realname ?? staff_id} ${month.month}-${day.dd}`
      return { check_result_item: { reason: `${who}: ${translate(text)}` } }
    })
  })
}

export const shiftPlanning: Endpoints = {
  ...readOnly(SHIFTS, shifts, { row: (shift, { user }) => showShift(shift, user), search: ['name', 'bh'] }),
  [`GET ${SHIFTS}/get-by-bh`]: ({ body, user }) => {
    const shift = shifts.rows.find(({ bh }) => bh === String(body.bh))
    if (!shift) throw new Refusal(['没有这个班次', 'There is no such shift'])
    return showShift(shift, user)
  },
  [`POST ${SHIFTS}/create`]: asAttendanceManager(createShift),
  [`POST ${SHIFTS}/edit`]: asAttendanceManager(editShift),

  ...readOnly(SCHEDULES, schedules),
  // A month without a schedule answers null, not a refusal.
  [`POST ${SCHEDULES}/staff-month`]: ({ body }) => monthOf(body.staff_id, body.year, body.month) ?? null,
  [`POST ${SCHEDULES}/create`]: asAttendanceManager(createMonth),
  [`POST ${SCHEDULES}/edit`]: asAttendanceManager(editMonth),
  [`POST ${SCHEDULES}/batch-paiban-check`]: check,
  [`POST ${SCHEDULES}/batch-paiban`]: asAttendanceManager(storeMany),
}
