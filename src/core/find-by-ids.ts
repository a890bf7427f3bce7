import { nothingIfRefused } from './http'
import { sameId, type Id } from './ids'
import type { PageQuery } from './list-query'
import { findRows, type ListAddress } from './paged-list'

/**
 * Those of the records that a list has now, in the order in which they are asked for. Gives nothing where the list can't
 * look them up: it refuses this filter or, where rows come that nobody asked for, doesn't know it.
 */
export async function findByIds<Row extends { id: Id }>(
  address: ListAddress<Row>,
  ids: Id[],
  { filter, op, ...more }: Partial<PageQuery> = {},
) {
  const query = { pageNo: 1, pageSize: ids.length, filter: { id: ids, ...filter }, op: { id: 'IN', ...op }, ...more }
  const rows = (await findRows(address, query, true).catch(nothingIfRefused))?.rows
  const found = ids.flatMap((wanted) => rows?.find(({ id }) => sameId(wanted, id)) ?? [])
  return found.length === rows?.length ? found : undefined
}

/** Whether a list has none of these records any more. Gives nothing where nobody can tell. */
export async function areGone(...question: Parameters<typeof findByIds>) {
  const left = await findByIds(...question)
  return left && !left.length
}
