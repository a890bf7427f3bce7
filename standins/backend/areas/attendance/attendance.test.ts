/*
 * Calls the attendance endpoints directly, with no server between, and checks schedules, shifts
 * and groups. `ask` plays the signed-in user and reduces what comes back to a plain value, or to a
 * code for a refusal, so that both can be compared in one line. The tables are reset before each
 * test, so changes made by one don't reach the next.
 */
import { beforeEach, expect, it } from 'vitest'
import { Answer, Refusal } from '../../answers'
import { groups } from '../../factory/attendance/groups'
import { schedules } from '../../factory/attendance/schedules'
import { staff } from '../../factory/people/people'
import { resetTables } from '../../table'
import { endpoints } from '..'

const OWNER = 1

/** What an endpoint answers, or the code with which it refuses. */
function ask(path: string, body: object = {}, who = OWNER): any {
  // A short path means a POST below the attendance address; one with a space already names its
  // method and is taken as it is.
  const address = path.includes(' ') ? path : `POST /garment/checking/${path}`
  try {
    const result = endpoints[address]!({ body, user: staff.find(who)!, token: '', translate: ([, text]) => text })
    // The data where there is any, else the English message.
    return result instanceof Answer ? (result.parts.data ?? result.parts.msg![1]) : result
  } catch (error) {
    // Only refusals become a code. Any other error is thrown on, so a broken endpoint can't pass
    // for one that refuses.
    if (error instanceof Refusal) return error.code
    throw error
  }
}

beforeEach(resetTables)

const scheduled = () => groups.rows.find(({ rule_type }) => rule_type === '按排班上下班')!
/**
 * `getMonth` counts from 0, the endpoints from 1.
 */
const [year, month] = [new Date().getFullYear(), new Date().getMonth() + 1]
const monthOf = (staff_id: number) => ask('paiban/staff-month', { staff_id, year, month })
/**
 * Turns "1X 2ZZ" into two days. In "3B1" `parseInt` stops at the letter, which gives day 3, and
 * the rest is the shift's code "B1".
 */
const days = (text: string) => text.split(' ').map((day) => ({ dd: parseInt(day), bcbh: day.replace(/^\d+/, '') }))

it('has nothing against the demo factory’s own schedules', () => {
  const paiban_list = schedules.rows
    .filter((one) => one.month === month && one.rule_id === scheduled().id)
    .map(({ staff_id, daily_pai_ban }) => ({ staff_id, daily_pai_ban_list: daily_pai_ban }))
  // Without this an empty list would pass as well, as there would be nothing to object to.
  expect(paiban_list.length).toBeGreaterThan(10)
  expect(ask('paiban/batch-paiban-check', { rule_id: scheduled().id, year, month, paiban_list })).toEqual([])
})

it('replaces a whole month by an edit, and sets single days in a batch', () => {
  const { id: rule_id, staff_ids } = scheduled()
  const [one, other] = staff_ids as [number, number]
  const before = monthOf(one)
  // Sending a single day leaves just that day in the month: an edit doesn't merge.
  ask('paiban/edit', { id: before.id, rule_id, staff_id: one, year, month, paiban: days('3X') })
  expect(monthOf(one).daily_pai_ban).toEqual(days('3X'))
  // This person has a month already, so creating one answers with the id of the existing row.
  expect(ask('paiban/create', { rule_id, staff_id: one, year, month, paiban: days('3B1') })).toBe(before.id)

  const paiban_list = [one, other].map((staff_id) => ({ staff_id, daily_pai_ban_list: days('1X 2ZZ') }))
  const planned = monthOf(other).daily_pai_ban.length
  expect(ask('paiban/batch-paiban-check', { rule_id, year, month, paiban_list })).toHaveLength(2)
  // Objections don't stop the batch: the days are saved all the same.
  ask('paiban/batch-paiban', { rule_id, year, month, paiban_list })
  // Day 3 wasn't in the batch, so it keeps the code it had.
  expect(monthOf(one).daily_pai_ban).toEqual(days('1X 2ZZ 3B1'))
  // The same length as before: days 1 and 2 were replaced, not added a second time.
  expect(monthOf(other).daily_pai_ban).toHaveLength(planned)
})

it('objects to a shift that ends after the next one has begun, whichever of them is planned last', () => {
  const code = (name: string) => ask('banci/page', { search: name })[0].bh
  // A night shift stands before an early one on day 1 and before a later one on day 3. Only the
  // first pair may be objected to.
  const plan = days(`1${code('大夜班')} 2${code('食堂早班')} 3${code('大夜班')} 4${code('中班')}`)
  const { id: rule_id, staff_ids } = scheduled()
  const planned = (daily_pai_ban_list: object[]) => ({
    ...{ rule_id, year, month },
    paiban_list: [{ staff_id: staff_ids![0], daily_pai_ban_list }],
  })
  const objections = (days: object[]) =>
    ask('paiban/batch-paiban-check', planned(days)).map((result: any) => result.check_result_item.reason)
  expect(objections(plan)).toEqual([expect.stringContaining(`${month}-1: the shift ends after`)])
  // Now the night shift is stored and day 2 is checked alone, so the clash shows only if the check
  // also looks at the saved days. The objection then names day 2 instead of day 1.
  ask('paiban/batch-paiban', planned(plan.slice(0, 1)))
  expect(objections(plan.slice(1, 2))).toEqual([expect.stringContaining(`${month}-2: the shift begins before`)])
})

it('gives each new shift a code that stays, and refuses to change those of all companies', () => {
  const shift = { name: 'Late', time_range: [{ type: 2, begin: '14:00', end: '22:00' }], enable: 1 }
  ask('banci/create', shift)
  const [created] = ask('banci/page', { search: 'Late' })
  // The empty code must not replace the one given at creation, by which the shift is looked up
  // next.
  ask('banci/edit', { ...shift, id: created.id, bh: '', name: 'Later' })
  expect(ask('GET /garment/checking/banci/get-by-bh', { bh: created.bh })).toMatchObject({ name: 'Later' })
  // Shifts marked as not editable are those that all companies share.
  const [fixed] = ask('banci/page', { filter: { enable_edit: 0 } })
  expect(ask('banci/edit', { ...shift, id: fixed.id })).toBe(500)
  expect(ask('banci/create', shift, 12)).toBe(500)
})

it('merges only what is sent of a group, and shows older ones in the present form', () => {
  const [older, group] = groups.rows
  // Neither the staff nor several other fields are sent, so they must survive; the empty number of
  // turns comes back as 0.
  ask('rules/edit', { id: group!.id, rule_name: 'New', buka_times: '', day_off_rule: { type: 1, week: [7] } })
  const { staff_ids } = group!
  expect(ask('GET /garment/checking/rules/get', { id: group!.id })).toMatchObject({
    ...{ rule_name: 'New', buka_times: 0, sync_holiday: 0, staff_ids },
  })
  expect(ask('GET /garment/checking/rules/get', { id: older!.id })).toMatchObject({
    support_checking_way: [1],
    add_radius: 300,
    time_range_vo: { week: [1, 2, 3, 4, 5], time_range: [{ type: 2, begin: '08:00', end: '12:00' }, {}, { type: 4 }] },
  })
  // Without a version the list holds older groups too; asking for one leaves them out.
  const listed = (body: object) => ask('rules/page', body).map(({ id }: { id: number }) => id)
  expect(listed({})).toContain(older!.id)
  expect(listed({ version: '202606' })).not.toContain(older!.id)
})
