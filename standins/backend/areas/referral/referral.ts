/** The referral programme. Everybody sees and changes only what is his own. */
import {
  LeadStatus,
  RewardStatus,
  CommissionStatus,
  Deal,
  WithdrawalStatus,
} from '../../../../src/services/referral/codes'
import { done, insist, Refusal, type Call, type Endpoint, type Endpoints } from '../../answers'
import { found } from '../../collection'
import { now } from '../../factory/dates'
import { companies } from '../../factory/outsourcing/companies'
import {
  commissions,
  leads,
  sumOf,
  withdrawals,
  type StoredCommission,
  type StoredWithdrawal,
} from '../../factory/referral/referral'
import { pageOf } from '../../query'
import type { Table } from '../../table'

const PATH = '/distribution'

type Own = { id: number; staff_id: number }
/**
 * The filter returns a new array, which lets callers reverse it in place without disturbing the
 * table.
 */
const ownOf = <Row extends Own>(table: Table<Row>, { user }: Call) =>
  table.rows.filter(({ staff_id }) => staff_id === user.id)

/**
 * For changes and single views. Somebody else's record is refused with the words for a missing
 * one, so the answer doesn't reveal that it exists.
 */
function ownFound<Row extends Own>(table: Table<Row>, { body, user }: Call) {
  const record = found(table, body.id)
  if (record.staff_id !== user.id) throw new Refusal(['记录不存在', "This record doesn't exist"])
  return record
}

/**
 * Builds a list endpoint for a table: the user's own rows, last added first, each passed through
 * show, then cut into pages as the body asks.
 */
const page =
  <Row extends Own>(table: Table<Row>, show: (row: Row) => object = (row) => row): Endpoint =>
  (call) =>
    pageOf(ownOf(table, call).reverse().map(show), call.body)

/**
 * Copies these three fields and nothing else, so a request can't slip in a status or staff_id when
 * the result is spread into a record.
 */
const payeeIn = ({ account_name, account_type, account }: any) => ({ account_name, account_type, account })
const isPending = ({ status }: StoredCommission) => status === CommissionStatus.Pending
/**
 * The link is kept on the commissions, as settle_id. A withdrawal stores no amount; showWithdrawal
 * sums its commissions afresh each time.
 */
const coveredBy = ({ id }: StoredWithdrawal) => commissions.rows.filter(({ settle_id }) => settle_id === id)
const showWithdrawal = (withdrawal: StoredWithdrawal) => ({ ...withdrawal, amount: sumOf(coveredBy(withdrawal)) })

/** A company that hasn't bought anything yet brings nothing yet. */
const bind: Endpoint = ({ body: { phone }, user }) => {
  // The user's own company is passed over, so nobody can bind the company he works for.
  const company = companies.rows.find(({ id, mobile }) => mobile === phone && id !== user.company_id)
  if (!company) throw new Refusal(['没有找到这个联系人的公司', 'No company has a contact with this number'])
  // Looks at everybody's commissions, whatever their status, and compares by company name. One
  // record is enough to block a second binding.
  const isBound = commissions.rows.some(({ company_name }) => company_name === company.name)
  insist(!isBound, ['这家公司已经绑定过了', 'This company is bound already'])
  commissions.add({
    ...{ staff_id: user.id, company_name: company.name, commission: '0.00', status: CommissionStatus.Pending },
    ...{ create_time: now(), type: Deal.First, package_desc: '试用版 · 30 天', rule: '购买后按实付金额的 20% 结佣' },
  })
  return done(['绑定成功', 'Company bound'])
}

/** Also shows what was refused, with the reason. */
const waitingList: Endpoint = (call) => {
  const records = ownOf(commissions, call).reverse()
  const shown = records.filter((record) => isPending(record) || record.status === CommissionStatus.Refused)
  // Refused records are listed but not summed: with 100 pending and 50 refused, the total is 100.
  return { records: shown, total_commission: sumOf(records.filter(isPending)) }
}

/** Whatever is pending at this moment. */
const withdraw: Endpoint = (call) => {
  const pending = ownOf(commissions, call).filter(isPending)
  insist(pending.length, ['没有待结的佣金', 'No commission is pending'])
  const withdrawal = { ...payeeIn(call.body), staff_id: call.user.id, create_time: now() }
  // The withdrawal is added first because its id is needed to mark the commissions it covers.
  const { id } = withdrawals.add({ ...withdrawal, status: WithdrawalStatus.Pending })
  // Claimed commissions are no longer pending, so a second request straight afterwards finds
  // nothing and is refused. No commission can end up in two withdrawals this way.
  for (const record of pending) Object.assign(record, { status: CommissionStatus.Claimed, settle_id: id })
  return done(['提现申请已提交', 'Withdrawal requested'])
}

const correctPayee: Endpoint = (call) => {
  const withdrawal = ownFound(withdrawals, call)
  const isWrong = withdrawal.status === WithdrawalStatus.WrongPayee
  insist(isWrong, ['现在不能修改收款信息', "The payee can't be changed now"])
  // Back to Pending, which also closes this endpoint until the payee is marked as wrong again.
  Object.assign(withdrawal, payeeIn(call.body), { status: WithdrawalStatus.Pending })
  return done(['收款信息已修改', 'Payee changed'])
}

const handIn: Endpoint = ({ body: { company_name, contact, phone, clue_remark }, user }) => {
  insist(company_name && phone, ['请填写公司名称和联系电话', 'Enter the company and its phone number'])
  // A lead starts without payee details; setLeadPayee adds them later.
  leads.add({
    ...{ staff_id: user.id, company_name, contact, phone, clue_remark, create_time: now() },
    ...{ status: LeadStatus.New, reward_pay_status: RewardStatus.Unpaid },
  })
  return done(['线索已提交', 'Lead handed in'])
}

const setLeadPayee: Endpoint = (call) => {
  const lead = ownFound(leads, call)
  // The comparison relies on the order of the LeadStatus codes: those below Won are still open.
  // From Won on, the payee can be changed only if it was marked as wrong.
  const isOpen = lead.status < LeadStatus.Won || lead.reward_pay_status === RewardStatus.WrongPayee
  insist(isOpen, ['现在不能修改收款信息', "The payee can't be changed now"])
  // Clears a WrongPayee mark, so a lead that is Won or beyond can't be changed a second time.
  Object.assign(lead, payeeIn(call.body), { reward_pay_status: RewardStatus.Unpaid })
  return done(['收款信息已保存', 'Payee saved'])
}

export const referralProgramme: Endpoints = {
  [`POST ${PATH}/record/page`]: page(commissions),
  [`POST ${PATH}/record/create`]: bind,
  [`GET ${PATH}/record/my-commission`]: (call) => {
    // Claimed commissions stay in the total. With 30 pending, 50 claimed and 20 refused, total is
    // 80 and wait_settle is 30.
    const records = ownOf(commissions, call).filter(({ status }) => status !== CommissionStatus.Refused)
    return { total: sumOf(records), wait_settle: sumOf(records.filter(isPending)) }
  },
  [`GET ${PATH}/record/wait-settle-list`]: waitingList,

  [`POST ${PATH}/settle/page`]: page(withdrawals, showWithdrawal),
  // Although this is a GET, ownFound takes the id from call.body.
  [`GET ${PATH}/settle/get`]: (call) => {
    const withdrawal = ownFound(withdrawals, call)
    return { ...showWithdrawal(withdrawal), record_list: coveredBy(withdrawal) }
  },
  [`POST ${PATH}/settle/create`]: withdraw,
  [`POST ${PATH}/settle/edit`]: correctPayee,

  [`POST ${PATH}/clue/page`]: page(leads),
  [`POST ${PATH}/clue/create`]: handIn,
  [`POST ${PATH}/clue/edit`]: setLeadPayee,
}
