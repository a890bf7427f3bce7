/** The commission on piece work: what people get on top from a certain amount on, and paying it out by month. */
import { act } from '@/core/action'
import { post } from '@/core/http'
import { asNumber } from './earnings'
import { isOwn, newestPayouts, type Payout } from './payouts'
import { transferOnce } from './transfers'

export enum CommissionType {
  Fixed = '1',
  Percentage = '2',
}

/** As typed. The back end decides what is missing. */
export interface Commission {
  /** From this amount of piece wages on. */
  price: string
  type: CommissionType | ''
  rate: string
}

/** Of the whole company; the latest one holds. */
export const setCommission = (commission: Commission) =>
  act(() => post('/garment/wage/commission/create', commission), { done: '' })

/** A commission comes without piece wages. */
const isCommission = ({ records }: Payout) => records?.every(({ piecework_wage }) => !asNumber(piecework_wage))

/** Pays what has been set for a month, 1 to 12: the latest one of that name. */
export function payCommission(month: number, commission: Commission) {
  const isOfMonth = (day: string) => Number(day.slice(5, 7)) === month
  const transfer = {
    ...{ about: `commission ${month}`, work: [month, commission], newest: newestPayouts },
    send: () => post('/garment/wage/commission/issue', { month }),
    isMeant: (payout: Payout) =>
      isOfMonth(payout.start_time) && isOfMonth(payout.end_time) && isOwn(payout, isCommission(payout)),
  }
  return transferOnce(transfer, () => {})
}
