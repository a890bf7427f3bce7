/** Wages are paid once, whatever gets lost on the way. */
import type { Work } from '@/core/action'
import { addition, findNewest } from '@/core/addition'
import type { Attempt } from '@/core/attempt'
import { sameId } from '@/core/ids'
import { signedInStaff } from '@/store/user'
import { payoutsPage, type Payout } from './payouts'

interface Payment extends Pick<Attempt, 'wish' | 'send'>, Partial<Pick<Attempt, 'works'>> {
  /** Tells this work from others that may be under way, such as the same for another month. */
  about: string
  /** Whether a payout may come from such work, going by its period and people. Gives nothing where it doesn't say. */
  isSuch: (payout: Payout) => boolean | undefined
  /** The back end may keep it elsewhere than among the payouts: not to find it there proves nothing. */
  isHidden?: boolean
}

/** A payout that wasn't there before tells that the money has moved. Of a colleague's nobody knows what it leaves to pay. */
export function payment({ isSuch, ...paid }: Payment, reload?: () => unknown): Work {
  return addition({
    ...paid,
    async isSent(payout: Payout) {
      const verdict = isSuch(payout)
      if (verdict === false) return false
      return sameId(payout.staff?.id, (await signedInStaff()).id) ? verdict : undefined
    },
    latest: () => findNewest(payoutsPage, { filter: {}, op: {}, sort: 'id', order: 'desc' }, true),
    reload,
  })
}
