/** Commission that somebody has asked to be paid out. */
import { savingChanges } from '@/core/changes'
import { get, post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { findRows } from '@/core/paged-list'
import { CommissionStatus, WithdrawalStatus } from './codes'
import { getPendingCommission, type Amount, type CommissionRecord } from './commission'
import { layPayee, payeeOf, type Payee, type StoredPayee } from './payee'

export interface Withdrawal extends StoredPayee {
  id: number
  amount: Amount
  status: WithdrawalStatus
  create_time: string
  pay_time?: string | null
  /** What it covers. Lists leave it out. */
  record_list?: CommissionRecord[] | null
}

export const WITHDRAWAL_STATUS_NAMES: Record<number, string> = {
  [WithdrawalStatus.Pending]: '待结佣',
  [WithdrawalStatus.Paid]: '已结佣',
  [WithdrawalStatus.WrongPayee]: '收款信息有误',
}

const PATH = '/distribution/settle'

/** All of them. */
export async function getWithdrawals() {
  return (await findRows<Withdrawal>(`${PATH}/page`, {})).rows
}

export async function getWithdrawal(id: Id) {
  return (await get<Withdrawal | null>(`${PATH}/get`, { id })).data ?? undefined
}

const waiting = async () =>
  (await getPendingCommission()).records.filter(({ status }) => Number(status) === CommissionStatus.Pending)

/**
 * Has all pending commission paid out, and can tell afterwards whether that was booked. The back end decides which
 * records it covers, so these are read right before.
 */
export function createWithdrawing() {
  let sent: { payee: Payee; covered: CommissionRecord[] } | undefined

  return {
    async send(payee: Payee) {
      sent = undefined
      const covered = await waiting()
      sent = { payee, covered }
      return post(`${PATH}/create`, payee)
    },
    /** Gives the payee with whom it was booked, and nothing where it can't be told. */
    async findBooked(): Promise<Payee | false | undefined> {
      // It wasn't even sent.
      if (!sent) return false
      const { payee, covered } = sent
      if (!covered.length) return undefined
      const now = await waiting()
      const isGone = ({ id }: CommissionRecord) => !now.some((record) => sameId(record.id, id))
      return covered.every(isGone) && payee
    },
  }
}

/** Gives the function that corrects the payee of a withdrawal, over what has been changed since it was listed. */
export function correctingPayee(listed: Withdrawal) {
  const { id } = listed
  return savingChanges<Payee>({
    loaded: payeeOf(listed),
    read: async () => payeeOf((await getWithdrawal(id)) ?? listed),
    lay: layPayee,
    write: (payee) => post(`${PATH}/edit`, { ...payee, id }),
  })
}
