/** Taking people on, moving them between departments and positions, and showing them to the phone app. */
import type { Work } from '@/core/action'
import { isRefusal, post, refused, type Answer } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { t } from '@/core/translation'
import { findStaff, getStaff, LoginStatus, staffNamed, type Staff } from './staff'

export interface NewStaff {
  realname: string
  account: string
  pwd: string
  /** 1 male, 2 female. Left out when nobody has said it. */
  sex?: number
}

/** Adds somebody who can sign in at once. */
export function staffAddition(person: NewStaff): Work {
  const { realname, account } = person
  return {
    send: () => post('/company/staff/enterNew', person),
    about: `new ${account}`,
    async arrived() {
      const { rows } = await findStaff({ ...staffNamed(realname), pageNo: 1, pageSize: 999 })
      return rows.some((row) => [row.account, row.mobile].includes(account))
    },
  }
}

type Field = 'pos_id' | 'dep_id' | 'login_status'

/** `people` is one id, or several joined by ",". */
function change(field: Field, people: Id, status: Id) {
  return post('/company/staff/changeStatus', { field, id: people, status })
}

/** Gives all of these people one position, or puts them into one department. */
export const staffMove = (field: 'pos_id' | 'dep_id', ids: Id[], target: Id): Work => ({
  about: `${field} ${ids}`,
  send: () => change(field, ids.join(','), target),
  async arrived() {
    const { rows } = await findStaff({ filter: { [field]: target }, pageNo: 1, pageSize: 9999 })
    const there = new Set(rows.map(({ id }) => String(id)))
    return ids.every((id) => there.has(String(id)))
  },
})

const DECIDED = [LoginStatus.Active, LoginStatus.Resigned, LoginStatus.Refused]

/** How a request to join stands. Unknown where the back end doesn't tell: it then decides itself about an answer. */
async function readApplicant(id: number) {
  try {
    const { login_status, pos_id } = (await getStaff(id, true)) ?? {}
    return { status: Number(login_status) || undefined, position: pos_id }
  } catch (failure) {
    if (isRefusal(failure)) return {}
    throw failure
  }
}

interface Outcome {
  status: LoginStatus
  /** What somebody who is let in works as. */
  position?: Id
}

/** Answers somebody who has asked to join. A colleague may have done so since the user saw the request. */
function decision(id: number, outcome: Outcome, send: () => Promise<Answer<unknown>>, reload: () => unknown): Work {
  const isDecided = (status?: LoginStatus) => !!status && DECIDED.includes(status)
  return {
    about: id,
    async send() {
      if (!isDecided((await readApplicant(id)).status)) return send()
      void reload()
      throw refused(t('onboarding.decided'))
    },
    async arrived() {
      const { status, position } = await readApplicant(id)
      // Whoever isn't listed any more has been answered.
      if (!status) return void (await reload())
      if (!isDecided(status)) return false
      const isOther = outcome.position && position && !sameId(outcome.position, position)
      if (status === outcome.status && !isOther) return true
      void reload()
      return t('onboarding.decided')
    },
  }
}

/** Lets somebody in: with a position first, so that nobody works here without its rights. */
export function admission(id: number, position: Id, reload: () => unknown) {
  async function send() {
    await change('pos_id', id, position)
    return change('login_status', id, LoginStatus.Active)
  }
  return decision(id, { status: LoginStatus.Active, position }, send, reload)
}

export const refusal = (id: number, reload: () => unknown) =>
  decision(id, { status: LoginStatus.Refused }, () => change('login_status', id, LoginStatus.Refused), reload)

/** The phone app shows a person on a screen of its own. In a browser nothing happens. */
export function showInApp(person: Staff) {
  // A copy: the bridge writes into what it is given.
  sendMessageToApp('staffDetail', { ...person }, () => 'once')
}
