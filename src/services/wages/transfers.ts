/** Money moves once, whatever gets lost on the way. */
import { act, type ActionOptions } from '@/core/action'
import type { Answer } from '@/core/http'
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
  /** Whether a record may come from this work, going by its period. */
  isMeant: (booking: Booking) => boolean
}

/** The latest attempt of each work: what it was for, and whether there is a record of it by now. */
const attempts = new Map<string, { work: string; isBooked: () => Promise<boolean> }>()

/** After a lost answer, a record that wasn't there before tells that the money has moved. The page then loads anew. */
export async function transferOnce<Booking extends { id: Id }>(
  { about, work, send, newest, isMeant }: Transfer<Booking>,
  reload: () => unknown,
  question: ActionOptions = {},
) {
  const sent = JSON.stringify(work)

  async function attempt() {
    attempts.delete(about)
    const before = await newest()
    const isNew = ({ id }: Booking) => !before.some((known) => sameId(known.id, id))
    const isBooked = async () => (await newest()).some((booking) => isNew(booking) && isMeant(booking))
    attempts.set(about, { work: sent, isBooked })
    return send()
  }

  async function arrived() {
    const latest = attempts.get(about)
    // Without an answer to the first question nothing was sent.
    if (!latest || !(await latest.isBooked())) return false
    if (latest.work === sent) return true
    reload()
    return t('salary.earlier-arrived')
  }

  const isDone = await act(attempt, { arrived, about, ...question })
  if (isDone) reload()
  return isDone
}
