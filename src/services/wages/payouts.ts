/** Payouts: who was paid what for a period. */
import { post } from '@/core/http'
import { listAt } from '@/core/paged-list'
import type { Amount } from './earnings'

export interface PayoutRecord {
  staff: { realname: string } | null
  piecework_num?: number
  piecework_wage?: Amount
  /** What was paid beside piece work. */
  custom?: { name?: string; wage?: Amount }[] | null
}

export interface Payout {
  id: number
  create_time: string
  start_time: string
  end_time: string
  /** Who has paid. */
  staff: { realname: string } | null
  records?: PayoutRecord[] | null
}

export const payoutsPage = listAt<Payout>('/garment/wage/issue/page')

/** The latest ones, to see whether one more has been made. */
export async function newestPayouts(): Promise<Payout[]> {
  const query = { pageNo: 1, pageSize: 20, filter: {}, op: {}, sort: 'id', order: 'desc' }
  return (await post<{ rows?: Payout[] }>(payoutsPage, query)).data?.rows ?? []
}

export const cancelPayout = (id: number) => post('/garment/wage/issue/del', { ids: id })
