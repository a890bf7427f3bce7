/** Logins. A token names its staff member, so that a login outlasts a restart of the stand-in. */
import { randomBytes } from 'node:crypto'
import { staff, type Person } from './factory/people/people'

/** Always signs in the owner, without a login and without a key of its own. */
const OWNER_TOKEN = 'demo-owner'

const ended = new Set<string>()

export function startSession({ id }: Person) {
  const token = `staff-${id}-${randomBytes(4).toString('hex')}`
  return { token, key: keyOf(token) }
}

export function endSession(token: string) {
  if (token !== OWNER_TOKEN) ended.add(token)
}

export function userOf(token: string): Person | undefined {
  if (token === OWNER_TOKEN) return staff.rows[0]
  return ended.has(token) ? undefined : staff.find(/^staff-(\d+)-\w+$/.exec(token)?.[1])
}

/** The key that scrambles this session's bodies. */
export function keyOf(token: string) {
  return `-${token.slice(-4)}-`
}
