/** Logins. A token names its staff member, so that a login outlasts a restart of the stand-in. */
import { randomBytes } from 'node:crypto'
import { FACTORY, headOf, staff, WORKSHOP, type Person } from './factory/people/people'

/** Always sign in the head of the factory or of the workshop, without a login and without a key of their own. */
const HEADS: Record<string, number> = { 'demo-owner': FACTORY.id, 'demo-workshop': WORKSHOP.id }

const ended = new Set<string>()

export function startSession({ id }: Person) {
  const token = `staff-${id}-${randomBytes(4).toString('hex')}`
  return { token, key: keyOf(token) }
}

export function endSession(token: string) {
  if (!(token in HEADS)) ended.add(token)
}

export function userOf(token: string): Person | undefined {
  if (token in HEADS) return headOf(HEADS[token])
  return ended.has(token) ? undefined : staff.find(/^staff-(\d+)-\w+$/.exec(token)?.[1])
}

/** The key that scrambles this session's bodies. */
export function keyOf(token: string) {
  return `-${token.slice(-4)}-`
}
