/** Payouts: who was paid what for a period. */
import { post } from '@/core/http'
import type { Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import { among } from '@/core/selection'
import { zero } from '@/core/values'
import { asNumber, type Amount } from './earnings'

/** Null where somebody has been deleted. */
type Named = { id?: Id; realname: string } | null

export interface PayoutRecord {
  staff: Named
  piecework_num?: number
  piecework_wage?: Amount
  /** What was paid beside piece work. */
  custom?: { name?: string; wage?: Amount }[] | null
}

export interface Payout {
  id: number
  create_time: string
  start_time?: string | null
  end_time?: string | null
  /** Who has paid. */
  staff: Named
  records?: PayoutRecord[] | null
}

export const payoutsPage = listAt<Payout>('/garment/wage/issue/page')

/** Whether a payout pays any of these people. Gives nothing where it doesn't say whom. */
export function paysAny({ records }: Pick<Payout, 'records'>, staffIds: Id[]): boolean | undefined {
  const isOneOf = among(staffIds.map((id) => ({ id })))
  if (records?.some(({ staff }) => staff && isOneOf(staff))) return true
  return records?.every(({ staff }) => staff?.id) ? false : undefined
}

/** Takes a payout back: its work is unpaid again. */
export const cancelPayout = (id: Id) => post('/garment/wage/issue/del', { ids: Number(id) })

/** A payout's records as the rows of a table, and what it comes to. */
export function payoutSums({ records }: Pick<Payout, 'records'>) {
  const rows = (records ?? []).map((record) => {
    const custom = (record.custom ?? []).reduce((sum, { wage }) => sum + Number(wage ?? 0), 0) || 0
    const sum = asNumber(record.piecework_wage) + custom
    return { ...record, realname: record.staff?.realname, elsePrice: zero(custom), sum, totalPrice: zero(sum) }
  })
  return { rows, total: zero(rows.reduce((total, { sum }) => total + sum, 0)) }
}
