/** What is set for a person beside piece work: basic pay, bonuses and items of the factory's own. */
import { get, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import type { Staff } from '@/services/people/staff'
import type { Amount } from './earnings'

export interface WageSetting {
  staff_id: Id
  remark?: string
  piecework_wage?: Amount
  basic_pay?: Amount
  five_fund?: Amount
  overtime_pay?: Amount
  atten_bonus?: Amount
  custom?: { name: string; wage: Amount }[] | null
}

/** One of the staff with what is set for him. */
export interface WageStaff extends Staff {
  staff_id: number
  cate?: string
  wage_settings?: WageSetting | null
}

export const wageStaffPage = listAt<WageStaff>('/garment/wage/settings/staff-page')

/** Nothing where nothing was ever set. */
export async function getWageSetting(staffId: Id) {
  return (await get<WageSetting | null>('/garment/wage/settings/get-by-staff', { staffId })).data ?? undefined
}

/** Replaces all that was set for the person. */
export function saveWageSetting(setting: WageSetting) {
  return post('/garment/wage/settings/create', setting)
}
