/*
 * Checks staff and position endpoints by calling them directly, without a server. Each call goes
 * through one helper that plays a chosen user and turns answers and refusals into plain values.
 * The tables are shared by all tests and changed in place, so they are reset before each one.
 */
import { beforeEach, expect, it } from 'vitest'
import { Answer, Refusal, type Endpoints } from '../../answers'
import { powerOf, staff } from '../../factory/people/people'
import { resetTables } from '../../table'
import { withoutLogin } from '../account/sign-in'
import { endpoints } from '..'

const OWNER = 1
const TAILOR = 12
/**
 * Looked up once while the module loads, so the tests count on this id still naming an applicant
 * after each reset.
 */
const APPLICANT = staff.rows.find(({ login_status }) => login_status === 3)!.id

/** What an endpoint answers, or the code with which it refuses. */
function ask(path: string, body: object, who = OWNER, at: Endpoints = endpoints): any {
  try {
    // This translate picks the first text of a pair, so texts that an endpoint translates itself
    // come out in Chinese.
    const result = at[`POST ${path}`]!({ body, user: staff.find(who)!, token: '', translate: ([text]) => text })
    // An answer without data is reduced to the second, English text of its message, which is why
    // the tests expect words like 'Saved'.
    return result instanceof Answer ? (result.parts.data ?? result.parts.msg![1]) : result
  } catch (error) {
    // Refusals become values that can be compared; any other error is thrown on and fails the
    // test.
    if (error instanceof Refusal) return error.code
    throw error
  }
}
const change = (field: string, id: unknown, status: unknown, who = OWNER) =>
  ask('/company/staff/changeStatus', { field, id, status }, who)

beforeEach(resetTables)

it('gives people the rights of their position and their department, and takes them away', () => {
  ask('/company/position/create', { name: '打版师' })
  const position = ask('/company/position/page', { search: '打版师' })[0].id
  ask('/company/position/edit', { id: position, app_power: [4, 25] })
  // Ids go in as text, several joined by a comma, and the position as a string too: the endpoint
  // has to cope with both.
  expect(change('pos_id', `${TAILOR},13`, String(position))).toBe('Saved')
  expect([TAILOR, 13].map((id) => powerOf(staff.find(id)!))).toEqual(['4,25', '4,25'])
  ask('/company/position/edit', { id: position, name: '版师', app_power: [4] })
  // Nobody's own record was touched here, so rights must follow the position as it is now.
  expect(powerOf(staff.find(TAILOR)!)).toBe('4')
  // Refused while the two people still hold the position. The empty status below takes them out of
  // it, after which the same call succeeds.
  expect(ask('/company/position/del', { ids: position })).toBe(500)
  change('pos_id', `${TAILOR},13`, '')
  expect(ask('/company/position/del', { ids: position })).toBe('Deleted')
  // Whatever the owner is called, he stays the owner.
  change('pos_id', OWNER, 11)
  expect(powerOf(staff.find(OWNER)!)).toBe('*')
})

it('takes somebody on who can sign in with a password of her own, and never shows it', () => {
  const person = { realname: '新人', account: 'new1', pwd: 'own' }
  expect(ask('/company/staff/enterNew', person)).toBe('Added')
  expect(ask('/company/staff/enterNew', person)).toBe(500)
  // Searches the whole serialised answer, so the password would be noticed under whatever field it
  // turned up.
  expect(JSON.stringify(ask('/company/staff/page', { search: '新人' }))).not.toContain('own')
  const signIn = (pwd: string) => ask('/index/login', { mobile: 'new1', pwd }, OWNER, withoutLogin)
  expect([signIn('123456'), signIn('own').user.user.realname]).toEqual([500, '新人'])
})

// The optional fifth value is the id of the user who asks; without it the owner does.
it.each<[string, string, unknown, unknown, number?]>([
  ['nobody', 'pos_id', '', 3],
  ['somebody unknown among others', 'pos_id', `${TAILOR},9999`, 3],
  ['another field', 'pwd', TAILOR, 3],
  ['a position that isn’t there', 'pos_id', TAILOR, 9999],
  ['the staff as a worker', 'pos_id', TAILOR, 2, TAILOR],
  ['an applicant as a worker', 'login_status', APPLICANT, 1, TAILOR],
])('doesn’t change %s', (_what, field, id, status, who) => {
  // The whole table is compared, which also catches a half-done change: in the second case the
  // tailor exists and only the other id doesn't.
  const before = JSON.stringify(staff.rows)
  expect(change(field, id, status, who)).toBe(500)
  expect(JSON.stringify(staff.rows)).toBe(before)
})
