/** Logins. A token names its staff member, so that a login outlasts a restart of the stand-in. */
import { randomBytes } from 'node:crypto'
import { FACTORY, headOf, staff, WORKSHOP, type Person } from './factory/people/people'

/** Always sign in the head of the factory or of the workshop, without a login and without a key of their own. */
const HEADS = { 'demo-owner': FACTORY.id, 'demo-workshop': WORKSHOP.id }

/** The company whose head a token always signs in. */
const companyOf = (token: string) => HEADS[/^demo-[a-z]+/.exec(token)?.[0] as keyof typeof HEADS]

/** Does the same as a new login, since browsers take each only once. Its key replaces that of whoever was there before. */
export function demoLogin(head: keyof typeof HEADS) {
  const token = `${head}-${randomBytes(4).toString('hex')}`
  return { token, key: keyOf(token) }
}

const ended = new Set<string>()

export function startSession({ id }: Person) {
  const token = `staff-${id}-${randomBytes(4).toString('hex')}`
  return { token, key: keyOf(token) }
}

export function endSession(token: string) {
  if (!companyOf(token)) ended.add(token)
}

export function userOf(token: string): Person | undefined {
  const company = companyOf(token)
  if (company) return headOf(company)
  return ended.has(token) ? undefined : staff.find(/^staff-(\d+)-\w+$/.exec(token)?.[1])
}

/** The key that scrambles this session's bodies. */
export function keyOf(token: string) {
  return `-${token.slice(-4)}-`
}
