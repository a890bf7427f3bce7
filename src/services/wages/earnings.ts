/** What one person earns in a period, and what it comes to. */
import dayjs from 'dayjs'
import type { Staff } from '@/services/people/staff'
import type { WageSetting } from './settings'

/** Amounts come as numbers here and as texts there, and may be missing. */
export type Amount = number | string | null | undefined

/** What one person earns in a period. */
export interface WageInfo extends Pick<Staff, 'id' | 'realname' | 'mobile' | 'avatar' | 'sex'> {
  /** Unsettled piece work whose rates the worker may see. */
  open_price?: Amount
  /** Unsettled piece work with hidden rates. */
  unopen_price?: Amount
  settle_price?: Amount
  five_fund?: Amount
  setting?: Partial<WageSetting> | null
}

/** How lists of wages are narrowed to settled or unsettled piece work. Records number their states otherwise. */
export enum WageStatus {
  All = '',
  Settled = 1,
  Unsettled = 2,
}

/** What is no number counts as nothing. */
export const asNumber = (amount: Amount) => Number.parseFloat(String(amount ?? '')) || 0

export const sum = (amounts: Amount[]) => amounts.reduce<number>((total, amount) => total + asNumber(amount), 0)

/** What is still due to a person: unsettled piece work and everything that was set for him. */
export function totalWage({ unopen_price, open_price, setting }: Partial<WageInfo>): number {
  const { five_fund, overtime_pay, basic_pay, atten_bonus, custom } = setting ?? {}
  const items = (custom ?? []).map(({ wage }) => wage)
  return sum([unopen_price, five_fund, open_price, overtime_pay, basic_pay, atten_bonus, ...items])
}

/** Piece work in all states. */
export function pieceWage({ unopen_price, open_price, settle_price }: WageInfo): number {
  return sum([unopen_price, open_price, settle_price])
}

/** Whether days, with or without clock times, are fewer than those of a month from the first one on. */
export function isUnderMonth(first: string, last: string) {
  return dayjs(first).add(1, 'month').isAfter(dayjs(last).add(1, 'day'), 'day')
}
