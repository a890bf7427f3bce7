/** To whom commission and rewards are paid. */
import { layChanges } from '@/core/changes'
import { PayMethod } from './codes'

export interface Payee {
  account_name: string
  /** Empty while no method is chosen. */
  account_type: PayMethod | ''
  /** The number of the card, or the account of that method. */
  account: string
}

/** As records hold it: what was never given is missing. */
export type StoredPayee = { [Field in keyof Payee]?: Payee[Field] | null }

export const PAY_METHODS = [
  { id: PayMethod.BankCard, name: '银行卡', placeholder: '请输入银行卡号' },
  { id: PayMethod.Alipay, name: '支付宝', placeholder: '请输入支付宝账号' },
  { id: PayMethod.WeChat, name: '微信', placeholder: '请输入' },
]

export const payMethodOf = ({ account_type }: StoredPayee) => PAY_METHODS.find(({ id }) => id === Number(account_type))

export const noPayee = (): Payee => ({ account_name: '', account_type: PayMethod.BankCard, account: '' })

export const payeeOf = ({ account_name, account_type, account }: StoredPayee): Payee => ({
  account_name: account_name ?? '',
  account_type: account_type ?? '',
  account: account ?? '',
})

/** An account means nothing without its method: of both, one side's change holds as a whole. */
export function layPayee(before: Payee, after: Payee, now: Payee): Payee {
  const parts = ({ account_name, account_type, account }: Payee) => ({ account_name, to: { account_type, account } })
  const { account_name, to } = layChanges(parts(before), parts(after), parts(now))
  return { account_name, ...to }
}
