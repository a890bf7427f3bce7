/** Wages are paid once, whatever gets lost on the way. */
import { act } from '@/core/action'
import { isRefusal, type Answer } from '@/core/http'
import { sameId } from '@/core/ids'
import { findRows } from '@/core/paged-list'
import { t } from '@/core/translation'
import { signedInStaff } from '@/store/user'
import { payoutsPage, type Payout } from './payouts'

type Verdict = boolean | undefined

interface Payment {
  /** Tells this work from others that may be under way, such as the same for another month. */
  about: string
  /** All that decides who gets what. */
  work: object
  send: () => Promise<Answer<unknown>>
  /** Whether a payout may come from such work, going by its period and people. Gives nothing where it doesn't say. */
  isSuch: (payout: Payout) => Verdict
}

/** The latest attempt of each work: what it was for, and whether there is a payout of it by now. */
const attempts = new Map<string, { work: string; isBooked: () => Promise<Verdict> }>()

/** After a lost answer, a payout that wasn't there before tells that the money has moved. The page then loads anew. */
export async function payOnce({ about, work, send, isSuch }: Payment, reload: () => unknown) {
  const sent = JSON.stringify(work)

  /** Of a colleague's payout nobody can tell what it leaves to pay. */
  async function isOurs(payout: Payout): Promise<Verdict> {
    const verdict = isSuch(payout)
    if (verdict === false) return false
    return sameId(payout.staff?.id, (await signedInStaff()).id) ? verdict : undefined
  }

  async function attempt() {
    attempts.delete(about)
    const before = await newestPayouts()
    async function isBooked() {
      const now = before && (await newestPayouts())
      if (!now) return undefined
      const added = now.filter(({ id }) => !before.some((known) => sameId(known.id, id)))
      const verdicts = await Promise.all(added.map(isOurs))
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

  const isDone = await act({ send: attempt, arrived, about })
  if (isDone) reload()
  return isDone
}

/** Nothing for those who may not see payouts: they may pay all the same. */
async function newestPayouts(): Promise<Payout[] | undefined> {
  const query = { pageNo: 1, pageSize: 20, filter: {}, op: {}, sort: 'id', order: 'desc' }
  try {
    return (await findRows(payoutsPage, query, true)).rows
  } catch (failure) {
    if (!isRefusal(failure)) throw failure
  }
}
