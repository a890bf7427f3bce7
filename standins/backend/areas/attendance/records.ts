/** Clocking in, and everybody's own days. */
import dayjs from 'dayjs'
import { ClockKind, ClockStatus } from '../../../../src/services/attendance/codes'
import { getDistance } from '../../../../src/services/attendance/distance'
import { isOn } from '../../../../src/core/values'
import { Power } from '../../../../src/store/permissions'
import { Answer, insist, judgement, Refusal, type Call, type Endpoint, type Endpoints } from '../../answers'
import { dateFor, dayOf, type WorkedDay } from '../../factory/attendance/days'
import { groupOf, groupsAt, showGroup, type StoredGroup } from '../../factory/attendance/groups'
import { isCleared, punches } from '../../factory/attendance/punches'
import { showShift } from '../../factory/attendance/shifts'
import { clock, now } from '../../factory/dates'
import { isOf, mayDo, staff, type Person } from '../../factory/people/people'
import { pageOf } from '../../query'

const PATH = '/garment/checking/record'
const PLACE = 1
const OFFICE_WIFI = 2

/**
 * The three values in front are defaults; a shift that has its own replaces them.
 */
const showShiftOf = ({ shift }: WorkedDay, user: Person) =>
  shift ? showShift({ enable: 1, enable_edit: 0, staff_id: 0, ...shift }, user) : null

/** The user's day so far. Whoever is in no group has none. */
const today: Endpoint = ({ user }) => {
  // clockIn files its punch under the date from this same call, so a new punch shows up here.
  const day = dayOf(user, dateFor(user))
  if (!day) return null
  return { records: day.records, rules: showGroup(day.group), banci: showShiftOf(day, user) }
}

/**
 * A request that names a network is judged by the network alone, and its position is ignored.
 * Without mac and ssid the position decides.
 */
function insistOnPlace(group: StoredGroup, { lng, lat, mac, ssid }: any) {
  const { support_checking_way, add_radius, address, wifi } = showGroup(group)
  // Takes a single way or a list, as numbers or text: 1, '1' and ['1', '2'] all allow way 1.
  const allows = (way: number) => [support_checking_way].flat().map(Number).includes(way)
  if (mac || ssid) {
    // The checks for ssid and mac keep an empty value from matching a network whose own field is
    // empty.
    const network = wifi?.find(({ ssid: name, bssid }) => (ssid && name === ssid) || (mac && bssid === mac))
    insist(allows(OFFICE_WIFI) && network, ['不是公司的 Wi-Fi', "This isn't the company's Wi-Fi"])
    // A network found by its name may have another access point's address. That passes unless
    // strict_mode is on.
    const isSame = !isOn(network?.strict_mode) || network?.bssid === mac
    insist(isSame, ['不是指定的路由器', "This isn't the access point that was set"])
    return
  }
  insist(allows(PLACE) && lng && lat, ['没有收到位置', 'No position arrived'])
  const distance = getDistance({ lng, lat }, address ?? {})
  // A radius that is missing, 0 or not a number counts as 500. Standing exactly at the limit is
  // still inside.
  insist(distance <= (Number(add_radius) || 500), ['不在打卡范围内', "You aren't where your group clocks in"])
}

const WORDS = {
  [ClockKind.In]: ['上班打卡成功', 'Clocked in'],
  [ClockKind.Out]: ['下班打卡成功', 'Clocked out'],
} as const

/** A second tap within a minute changes nothing, unless everything is taken. */
const clockIn: Endpoint = ({ body, user, translate }) => {
  const group = groupOf(user)
  if (!group || user.id !== Number(body.staff_id)) throw new Refusal(['没有考勤组', 'You are in no attendance group'])
  // The page sends the group it was showing. If the user has moved to another since, the place
  // would be judged by rules they haven't seen.
  insist(group.id === Number(body.rules_id), ['考勤组已变更', 'Your attendance group has changed'])
  insistOnPlace(group, body)

  const date = dateFor(user)
  // The last punch is the one added last, whatever day it was filed under.
  const last = punches.rows.filter(({ staff_id }) => staff_id === user.id).at(-1)
  // Whole seconds are compared, so 59 is too soon and 60 is accepted. The reply is an ordinary
  // answer, not a refusal.
  if (last && !judgement.takesEverything && clock().diff(last.clockin_time, 'second') < 60) {
    return translate(['刚刚已打过卡', 'You have clocked in just now'])
  }
  // Has to be read before the punch is added. The first clock whose time then differs is the one
  // it filled: from 07:55 and three open clocks to 07:55, two open and 17:31, that is the fourth.
  const before = dayOf(user, date)!.records.map(({ clock_time }) => clock_time)
  punches.add({ staff_id: user.id, company_id: user.company_id, date, clockin_time: now() })
  const filled = dayOf(user, date)!.records.find(({ clock_time }, at) => clock_time && clock_time !== before[at])
  // The punch stays stored even though it changed none of the day's clocks.
  if (!filled) return translate(['已记录', 'Noted'])
  const words = translate([...WORDS[Number(filled.type) as ClockKind]])
  // One status serves both kinds: on a clock-in it means late, as in "Clocked in 08:10, late", and
  // on a clock-out early.
  const isOff = Number(filled.status) === ClockStatus.OffTime
  const remark =
    Number(filled.type) === ClockKind.In ? translate(['，迟到', ', late']) : translate(['，早退', ', early'])
  return `${words} ${filled.clock_time}${isOff ? remark : ''}`
}

/** Days of these people from one date to the other, as far as there have been any. */
export function daysOf(people: Person[], from: string, to: string): WorkedDay[] {
  const today = clock().format('YYYY-MM-DD')
  const days: WorkedDay[] = []
  // The loop has no condition of its own and ends at the return, once the date has passed either
  // the end asked for or today. Dates written year first compare correctly as text.
  for (let date = dayjs(from); ; date = date.add(1, 'day')) {
    const text = date.format('YYYY-MM-DD')
    if (text > to.slice(0, 10) || text > today) return days
    // Days whose records were deleted are left out altogether, rather than counted as absences.
    if (isCleared(text)) continue
    // Noon decides who is in which group that day. Whoever is in none gets no entry, which is why
    // dayOf can be relied on below.
    const groups = groupsAt(`${text} 12:00:00`)
    const present = people.filter(({ id }) => groups.has(id))
    days.push(...present.map((person) => dayOf(person, text, groups.get(person.id))!))
  }
}

/** Lists leave out what a group allows. */
function abridged(group: StoredGroup) {
  const { support_checking_way: _ways, staffs: _staffs, staff_ids: _ids, ...rest } = showGroup(group)
  return rest
}

const page = ({ body, user }: Call) => {
  const { filter = {} } = body
  // Without the right to manage attendance, the filter can narrow the list to the user's own days
  // but not widen it to someone else's.
  const whose = (person: Person) =>
    isOf(person, user.company_id) &&
    ('staff_id' in filter ? person.id === Number(filter.staff_id) : true) &&
    (person.id === user.id || mayDo(user, Power.ManageAttendance))
  // Without dates the list covers the current month so far.
  const [from, to] = filter.attendance_date ?? filter.create_time ?? [clock().format('YYYY-MM-01'), now()]
  const rows = daysOf(staff.rows.filter(whose), from, to).map((day, at) => {
    const { staff_id, attendance_date, create_time, what_day, records, work_time, overtime_hours } = day
    return {
      ...{ id: at + 1, staff_id, attendance_date, create_time, what_day, records, work_time, overtime_hours },
      rules: abridged(day.group),
      banci: showShiftOf(day, user),
    }
  })
  // The filter has been applied above, so pageOf gets an empty one along with the paging fields of
  // the body.
  return pageOf(rows, { ...body, filter: {} })
}

export const attendanceRecords: Endpoints = {
  [`GET ${PATH}/today`]: today,
  [`POST ${PATH}/create`]: clockIn,
  [`POST ${PATH}/page`]: page,
  [`POST ${PATH}/clockin-list`]: ({ body, user }) =>
    (dayOf(user, body.date)?.punches ?? []).filter(({ sn }) => sn).map((punch, at) => ({ id: at + 1, ...punch })),
  'GET /garment/checking/rules/time': () =>
    new Answer({ msg: ['中国标准时间', 'China Standard Time'], data: { time: now() } }),
}
