/*
 * Covers two rules for payees: when a lead offers the button to change one, and how an edit is
 * merged with a change that somebody else made meanwhile. Both functions are pure, so plain
 * objects are enough.
 */
import { expect, it } from 'vitest'
import { LeadStatus, PayMethod, RewardStatus } from './codes'
import { payeeButtonOf, type Lead } from './leads'
import { layPayee } from './payee'

const { New, InTalks, Won, Lost, Invalid } = LeadStatus
const { Unpaid, Paid, WrongPayee } = RewardStatus

// States may arrive as texts, hence the row with '2' for both. A wrong payee counts only for a
// lead that was won: an invalid one offers nothing.
it.each([
  [New, Unpaid, '', '收款信息'],
  [InTalks, Unpaid, '陈国强', '修改收款信息'],
  [Won, Unpaid, '陈国强', undefined],
  [Won, Paid, '陈国强', undefined],
  [Won, WrongPayee, '', '修改收款信息'],
  [`${Won}`, `${WrongPayee}`, '', '修改收款信息'],
  [Lost, Unpaid, '', undefined],
  [Invalid, WrongPayee, '', undefined],
])('a lead in state %j with its reward in state %j and the payee "%s" offers %s', (status, reward, name, button) => {
  const lead = { status, reward_pay_status: reward, account_name: name } as Lead
  expect(payeeButtonOf(lead)).toBe(button)
})

it('never joins the account of one method with another method', () => {
  const before = { account_name: '陈国强', account_type: PayMethod.BankCard, account: '6222 0001' }
  // Only the account was edited, but the card comes along as its method, replacing the other
  // side's Alipay. The new name stays, as names are merged separately.
  const after = { ...before, account: '6222 0002' }
  const now = { account_name: '陈国强（禾衣）', account_type: PayMethod.Alipay, account: '13900000001' }
  expect(layPayee(before, after, now)).toEqual({ ...after, account_name: '陈国强（禾衣）' })
  expect(layPayee(before, { ...before, account_name: '林玉琴' }, now)).toEqual({ ...now, account_name: '林玉琴' })
})
