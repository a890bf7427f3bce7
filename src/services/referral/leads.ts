/** Companies that might take the service, handed in for a reward. */
import type { Work } from '@/core/action'
import { savingChanges } from '@/core/changes'
import { post } from '@/core/http'
import { sameId } from '@/core/ids'
import { findRows, listAt } from '@/core/paged-list'
import { LeadStatus, RewardStatus } from './codes'
import type { Amount } from './commission'
import { layPayee, payeeOf, type Payee, type StoredPayee } from './payee'

export interface LeadDraft {
  company_name: string
  contact: string
  phone: string
  clue_remark: string
}

export interface Lead extends StoredPayee, Partial<LeadDraft> {
  id: number
  create_time: string
  status: LeadStatus
  reward_pay_status: RewardStatus
  reward_amount?: Amount | null
  reward_pay_time?: string | null
}

export const LEAD_STATUS_NAMES: Record<number, string> = {
  [LeadStatus.New]: '待确认',
  [LeadStatus.InTalks]: '沟通中',
  [LeadStatus.Won]: '已成交',
  [LeadStatus.Lost]: '合作失败',
  [LeadStatus.Invalid]: '无效线索',
}

export const REWARD_STATUS_NAMES: Record<number, string> = {
  [RewardStatus.Unpaid]: '未发放',
  [RewardStatus.Paid]: '已发放',
  [RewardStatus.WrongPayee]: '收款信息有误',
}

const PATH = '/distribution/clue'

export const leadsPage = listAt<Lead>(`${PATH}/page`)

const allLeads = async () => (await findRows(leadsPage, { pageNo: 1, pageSize: 99999 })).rows

/** Nobody is rewarded for the same lead twice. */
export const leadAddition = (draft: LeadDraft): Work => ({
  send: () => post(`${PATH}/create`, draft),
  about: JSON.stringify(draft),
  async arrived() {
    const fields = Object.keys(draft) as (keyof LeadDraft)[]
    const isSame = (lead: Lead) => fields.every((field) => (lead[field] ?? '').trim() === draft[field].trim())
    return (await allLeads()).some(isSame)
  },
})

/** What the button for the payee says. Once the reward is on its way, only a wrong payee can be changed. */
export function payeeButtonOf({ status, reward_pay_status, account_name }: Lead) {
  if (Number(status) < LeadStatus.Won) return account_name ? '修改收款信息' : '收款信息'
  const isWrong = Number(reward_pay_status) === RewardStatus.WrongPayee
  if (Number(status) === LeadStatus.Won && isWrong) return '修改收款信息'
}

/** Gives the function that sets the payee of a lead, over what has been changed since it was listed. */
export function settingPayee(listed: Lead) {
  const { id } = listed
  return savingChanges<Payee>({
    loaded: payeeOf(listed),
    read: async () => payeeOf((await allLeads()).find((lead) => sameId(lead.id, id)) ?? listed),
    lay: layPayee,
    write: (payee) => post(`${PATH}/edit`, { id, ...payee }),
  })
}
