/** The commission on piece work: what people get on top from a certain amount on, and paying it out by month. */
import { post } from '@/core/http'
import { asNumber } from './earnings'
import { payment } from './paying'
import type { Payout } from './payouts'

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
export const setCommission = (commission: Commission) => post('/garment/wage/commission/create', commission)

/** Pays what has been set for a month, 1 to 12: the latest one of that name. */
export function commissionPayout(month: number, commission: Commission) {
  const isOther = (day?: string | null) => !!day && Number(day.slice(5, 7)) !== month
  return payment({
    about: `commission ${month}`,
    wish: [month, commission],
    send: () => post('/garment/wage/commission/issue', { month }),
    isHidden: true,
    // A commission comes without piece wages.
    isSuch: ({ start_time, end_time, records }: Payout) =>
      !isOther(start_time) && !isOther(end_time) && records?.every(({ piecework_wage }) => !asNumber(piecework_wage)),
  })
}
