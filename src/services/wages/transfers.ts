/** Money moves once, whatever gets lost on the way. */
import { act, type ActionOptions } from '@/core/action'
import { ApiFailure, type Answer } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { t } from '@/core/translation'

interface Transfer<Booking> {
  /** Tells this work from others that may be under way, such as the same for another month. */
  about: string
  /** All that decides who gets what. */
  work: object
  send: () => Promise<Answer<unknown>>
  /** The latest records of such work. */
  newest: () => Promise<Booking[]>
  /** Whether a new record comes from this work. Gives nothing where nobody can tell. */
  isMeant: (booking: Booking) => Verdict | Promise<Verdict>
}

type Verdict = boolean | undefined

/** The latest attempt of each work: what it was for, and whether there is a record of it by now. */
const attempts = new Map<string, { work: string; isBooked: () => Promise<Verdict> }>()

/**
 * After a lost answer, a record that wasn't there before tells that the money has moved. The page then loads anew.
 * Whoever may not see the records can move it, too: then nobody can tell.
 */
export async function transferOnce<Booking extends { id: Id }>(
  { about, work, send, newest, isMeant }: Transfer<Booking>,
  reload: () => unknown,
  question: ActionOptions = {},
) {
  const sent = JSON.stringify(work)
  const records = () => newest().catch(nothingIfRefused)

  async function attempt() {
    attempts.delete(about)
    const before = await records()
    async function isBooked() {
      const now = before && (await records())
      if (!now) return undefined
      const added = now.filter(({ id }) => !before.some((known) => sameId(known.id, id)))
      const verdicts = await Promise.all(added.map(isMeant))
      return verdicts.includes(true) || (verdicts.includes(undefined) ? undefined : false)
    }
    attempts.set(about, { work: sent, isBooked })
    return send()
  }

  async function arrived() {
    const latest = attempts.get(about)
    // Without an answer to the first question nothing was sent.
    const isBooked = !!latest && (await latest.isBooked())
    if (isBooked === false || (isBooked && latest!.work === sent)) return isBooked
    reload()
    return isBooked && t('salary.earlier-arrived')
  }

  const isDone = await act(attempt, { arrived, about, ...question })
  if (isDone) reload()
  return isDone
}

function nothingIfRefused(failure: unknown) {
  if (!(failure instanceof ApiFailure) || !failure.code) throw failure
  return undefined
}
