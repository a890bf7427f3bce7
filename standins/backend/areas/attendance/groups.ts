/** Attendance groups, and what belongs to their settings. */
import { isDeepStrictEqual } from 'node:util'
import dayjs from 'dayjs'
import { Answer, insist, type Endpoint, type Endpoints } from '../../answers'
import { collection, found } from '../../collection'
import { groupOf, groups, isInForce, showGroup, type StoredGroup } from '../../factory/attendance/groups'
import { legalHolidays } from '../../factory/attendance/holidays'
import { staff } from '../../factory/people/people'
import type { NewRow } from '../../table'
import { asAttendanceManager } from './shifts'

const PATH = '/garment/checking/rules'
const LIMITS = ['absenteeism_minute', 'buka_times', 'over_times'] as const

/** What is sent, as it is stored. */
function settled(sent: any): Partial<StoredGroup> {
  // The copy keeps the request body as it was sent, since the lines below write to it.
  const group = { ...sent }
  // An exact empty string becomes 0, while a limit that wasn't sent stays absent, so that an edit
  // keeps the stored one.
  for (const name of LIMITS) if (group[name] === '') group[name] = 0
  if (group.day_off_rule && group.sync_holiday === undefined) group.sync_holiday = 0
  return group
}

/**
 * Expects a whole group: create passes what was sent, edit the stored group with the changes laid
 * over it.
 */
function checked(group: Partial<StoredGroup>) {
  const { rule_name, effective_time, expiry_time, staff_ids, dep_id, version, support_checking_way: ways } = group
  insist(rule_name?.trim(), ['请输入考勤组名称', 'Enter the group name'])
  insist(staff_ids?.length || dep_id?.length, ['请选择考勤人员', 'Select the staff'])
  // The times are compared as text, which follows the calendar as long as both are written like
  // proposal's, year first. Equal times pass.
  insist(effective_time && expiry_time && effective_time <= expiry_time, ['有效期不正确', 'The validity is wrong'])
  insist(!version || (ways as unknown[])?.length, ['请设置打卡方式', 'Set a clock-in method'])
}

const create: Endpoint = ({ body, user: { company_id }, translate }) => {
  const group = settled(body)
  checked(group)
  // company_id comes after the spread, so the user's own company wins over one in the body.
  groups.add({ ...group, company_id } as NewRow<StoredGroup>)
  return translate(['考勤组已保存', 'Group saved'])
}

/** The older pages send all that they have loaded, in both forms. What they have changed holds in the present one too. */
function renewed({ address, flows }: StoredGroup, sent: Partial<StoredGroup>): Partial<StoredGroup> {
  // With a stored radius of 300, a sent 500 also becomes add_radius, whereas a sent 300 counts as
  // merely loaded and leaves add_radius alone.
  const radius = sent.address?.radius
  return {
    ...(radius && radius !== address?.radius && { add_radius: radius }),
    ...(sent.flows && !isDeepStrictEqual(sent.flows, flows) && { time_range: null }),
  }
}

/** Only what is sent changes. */
const edit: Endpoint = ({ body, translate }) => {
  const stored = found(groups, body.id)
  const sent = settled(body)
  // Later spreads win: what was sent covers the stored values, renewed covers both, and the two
  // ids go back to the stored ones whatever the body says.
  const group = { ...stored, ...sent, ...renewed(stored, sent), id: stored.id, company_id: stored.company_id }
  // Must come before the assignment, so that a refused edit leaves the stored group as it was.
  checked(group)
  Object.assign(stored, group)
  return translate(['考勤组已保存', 'Group saved'])
}

/**
 * Proposed on 10 March 2025, the validity runs from 2025-03-10 00:00:00 to 2026-03-10 23:59:59.
 */
const proposal = () => ({
  rule_type: '固定时间上下班',
  effective_time: `${dayjs().format('YYYY-MM-DD')} 00:00:00`,
  expiry_time: `${dayjs().add(1, 'year').format('YYYY-MM-DD')} 23:59:59`,
  absenteeism_minute: 120,
  buka_times: 3,
  over_times: 30,
  sync_holiday: 1,
})

const headCounts: Endpoint = ({ user: { company_id } }) => {
  const people = staff.rows.filter((person) => person.company_id === company_id && person.login_status === 1)
  // The set may hold ids from other companies or of people who can't log in. Counting through
  // people leaves those out, so the second figure can't exceed the first.
  const inGroups = new Set(groups.rows.filter((group) => isInForce(group)).flatMap(({ staff_ids }) => staff_ids ?? []))
  return { total_staff_num: people.length, rule_staff_num: people.filter(({ id }) => inGroups.has(id)).length }
}

const records = collection(PATH, groups, {
  row: showGroup,
  search: ['rule_name'],
  // Without a version in the request, groups of all versions are listed.
  only: ({ version }, body) => !body.version || version === body.version,
  newestFirst: true,
})

/**
 * The spread has to stay first: the entry for del below replaces the unguarded one that comes with
 * records.
 */
export const attendanceGroups: Endpoints = {
  ...records,
  [`POST ${PATH}/create`]: asAttendanceManager(create),
  [`POST ${PATH}/edit`]: asAttendanceManager(edit),
  [`POST ${PATH}/del`]: asAttendanceManager(records[`POST ${PATH}/del`]!),
  [`POST ${PATH}/init-new-rule`]: proposal,
  [`GET ${PATH}/my-today-rule`]: ({ user }) => {
    const group = groupOf(user)
    return group ? showGroup(group) : null
  },
  'GET /garment/checking/statistic-report/rule-staff-statistic': headCounts,
  'POST /garment/checking/legalHolidays/page': ({ body }) => {
    // Years are compared as text, so 2025 and '2025' find the same rows, and no year finds them
    // all.
    const rows = legalHolidays.rows.filter(({ year }) => !body.year || year === String(body.year))
    return new Answer({ data: rows, totalCount: rows.length })
  },
}
