/** Commission that somebody has asked to be paid out. */
import type { Work } from '@/core/action'
import { attempt } from '@/core/attempt'
import { savingChanges } from '@/core/changes'
import { get, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { ownMark } from '@/core/login'
import { findRows } from '@/core/paged-list'
import { among } from '@/core/selection'
import { t } from '@/core/translation'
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
 * Has all pending commission paid out. The back end decides which records that covers, so these are read right before:
 * once it is booked, none of them is pending.
 */
export function commissionWithdrawal(payee: Payee, reload: () => unknown): Work {
  return attempt({
    about: 'withdrawal',
    works: [`withdraw commission of ${ownMark()}`],
    wish: payee,
    async look() {
      const covered = await waiting()
      return async () => (covered.length ? !(await waiting()).some(among(covered)) : undefined)
    },
    send: () => post(`${PATH}/create`, payee),
    earlier: t('referral.earlier-payee'),
    reload,
  })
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
