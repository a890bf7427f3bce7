/** The board on which wages are settled: what everybody earns in a period, and the work that waits to be settled. */
import type { Work } from '@/core/action'
import { attempt } from '@/core/attempt'
import { ApiFailure, post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
import { rowsIn, type Listed } from '@/core/rows-in'
import type { Amount } from '@/services/wages/earnings'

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
  const rows = rowsIn((await post<Listed<EmployeeWage>>('/employees/panel/settlePage', body)).data)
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

/** The reports of one person that are settled together. */
interface WaitingWork {
  employ_id: Id
  settle_ids: Id[]
}

/** Whether none of this work waits any more. Of people whom the rows leave out, nobody can tell. */
export function areSettled(work: WaitingWork[], rows: EmployeeWage[]): boolean | undefined {
  const sent = new Set(work.flatMap(({ settle_ids }) => settle_ids.map(String)))
  const people = work.map(({ employ_id }) => rows.find((row) => sameId(row.employ_id, employ_id)))
  if (people.some((row) => row?.wait_settle_ids?.some((id) => sent.has(String(id))))) return false
  return people.every((row) => row && (row.wait_settle_ids || isSettled(row))) || undefined
}

/**
 * Settles the open work that the list shows of these people. `findAll` reads everybody of the same days, which tells
 * after a lost answer whether their work is settled.
 */
export function employeeSettlement(
  people: EmployeeWage[],
  findAll: () => Promise<EmployeeWage[]>,
  reload: () => unknown,
): Work {
  const wait_settles = people.map(({ employ_id, wait_settle_ids }) => ({
    employ_id,
    settle_ids: wait_settle_ids ?? [],
  }))
  return attempt({
    about: 'settlement',
    works: people.map(({ employ_id }) => `settle ${employ_id}`),
    wish: wait_settles,
    look: async () => async () => areSettled(wait_settles, await findAll()),
    send: () => post('/employees/panel/settle', { wait_settles }),
    // What the user should look at first.
    reload,
  })
}
