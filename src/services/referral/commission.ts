/** What somebody earns by the companies that he has brought to the service. */
import { get, post } from '@/core/http'
import { listAt } from '@/core/paged-list'
import { CommissionStatus, Deal } from './codes'

/** Amounts come as numbers or as texts, and are shown as they come. */
export type Amount = number | string

/** The commission of one company for one deal. */
export interface CommissionRecord {
  id: number
  company_name: string
  commission: Amount
  status: CommissionStatus
  create_time: string
  type: Deal
  /** How the commission was worked out. */
  rule?: string | null
  /** What the company has bought. */
  package_desc: string
  reject_reason?: string | null
}

/** What a state that isn't among them reads as is nobody's guess: nothing. */
export const COMMISSION_STATUS_NAMES: Record<number, string> = {
  [CommissionStatus.Pending]: '待结佣',
  [CommissionStatus.Claimed]: '结佣待审核',
  [CommissionStatus.Paid]: '已结佣',
  [CommissionStatus.Refused]: '拒绝结佣',
}

export const DEAL_NAMES: Record<number, string> = {
  [Deal.First]: '初次成交',
  [Deal.Renewal]: '续费或扩员',
}

export interface CommissionSummary {
  total?: Amount | null
  /** Not withdrawn yet. */
  wait_settle?: Amount | null
}

const PATH = '/distribution/record'

export const commissionPage = listAt<CommissionRecord>(`${PATH}/page`)

export async function getCommissionSummary() {
  return (await get<CommissionSummary | null>(`${PATH}/my-commission`)).data ?? {}
}

/** From now on the company whose contact has this phone number earns its commission for the signed-in user. */
export const bindCompany = (phone: string) => post(`${PATH}/create`, { phone })

export interface PendingCommission {
  records: CommissionRecord[]
  total_commission: Amount
}

export async function getPendingCommission(): Promise<PendingCommission> {
  const { data } = await get<Partial<PendingCommission> | null>(`${PATH}/wait-settle-list`)
  return { records: data?.records ?? [], total_commission: data?.total_commission ?? '' }
}
