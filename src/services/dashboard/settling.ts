/** The board on which wages are settled: what everybody earns in a period, and the work that waits to be settled. */
import type { ActionOptions } from '@/core/action'
import { ApiFailure, post, type Rows } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import type { Amount } from '@/services/wages/earnings'
import { newestSettlements } from '@/services/wages/settlements'
import { transferOnce } from '@/services/wages/transfers'

export interface EmployeeWage {
  employ_id: Id
  employ_name?: string
  dept_name?: string
  employ_phone?: string
  /** Piece work that isn't settled yet. */
  employ_piece_rate_wages?: Amount
  employ_settle_wages?: Amount
  basic_pay?: Amount
  employ_wages_total?: Amount
  /** 2 when all is settled, -1 when there was nothing to settle, and above 0 when there is. */
  settle_status: number
  /** The reports that wait to be settled. They go back as they came. */
  wait_settle_ids?: Id[] | null
}

const SETTLED = 2
const NOTHING = -1

export const isSettled = ({ settle_status }: EmployeeWage) => Number(settle_status) === SETTLED
export const hasNothing = ({ settle_status }: EmployeeWage) => Number(settle_status) === NOTHING

const AMOUNTS = ['employ_piece_rate_wages', 'employ_settle_wages', 'basic_pay', 'employ_wages_total'] as const

/** One page of people. An amount that can't be read is no zero: then nothing counts as read. */
export async function findEmployeeWages({ search_name = '', ...query }: { search_name?: string }) {
  const name = search_name.trim()
  const body = name ? { ...query, search_name: name } : query
  const { data } = await post<Rows<EmployeeWage> | EmployeeWage[] | null>('/employees/panel/settlePage', body)
  const rows = (Array.isArray(data) ? data : data?.rows) ?? []
  if (rows.some((row) => AMOUNTS.some((field) => Number.isNaN(Number(row[field]))))) throw new ApiFailure()
  return rows
}

/** Whose work a batch settles: the chosen people whom the list still shows, in the order of choosing. */
export function batchOf(chosen: EmployeeWage[], rows: EmployeeWage[]) {
  const listed = chosen.map(({ employ_id }) => rows.find((row) => sameId(row.employ_id, employ_id)))
  const open = listed.filter((row) => !row || !isSettled(row))
  const people = open.filter((row): row is EmployeeWage => !!row?.wait_settle_ids)
  return { people, missing: open.length - people.length }
}

/**
 * Settles the open work that the list shows of these people. `reload` also follows when the answer got lost, since
 * only a new list tells what may still be settled.
 */
export async function settleEmployees(people: EmployeeWage[], reload: () => unknown, question: ActionOptions) {
  const wait_settles = people.map(({ employ_id, wait_settle_ids }) => ({
    employ_id,
    settle_ids: wait_settle_ids ?? [],
  }))
  const someone = wait_settles.find(({ settle_ids }) => settle_ids.length)?.employ_id
  let isLost = false
  const transfer = {
    about: `employees ${JSON.stringify(wait_settles)}`,
    work: wait_settles,
    newest: async () => (someone ? newestSettlements(someone) : []),
    isMeant: () => true,
    send: () =>
      post('/employees/panel/settle', { wait_settles }).catch((failure) => {
        isLost = failure instanceof ApiFailure && !failure.code
        throw failure
      }),
  }
  const isDone = await transferOnce(transfer, reload, question)
  if (!isDone && isLost) reload()
  return isDone
}
