import { sameId, type Id } from './ids'
import type { PageQuery } from './list-query'
import { findRows, type ListAddress } from './paged-list'

/**
 * Those of the records that a list has now, in the order in which they are asked for. Gives nothing where rows come that
 * nobody asked for: the list doesn't know this filter then, and its answer tells nothing.
 */
export async function findByIds<Row extends { id: Id }>(
  address: ListAddress<Row>,
  ids: Id[],
  { filter, op, ...more }: Partial<PageQuery> = {},
) {
  const query = { pageNo: 1, pageSize: ids.length, filter: { id: ids, ...filter }, op: { id: 'IN', ...op }, ...more }
  const { rows } = await findRows(address, query)
  const found = ids.flatMap((wanted) => rows.find(({ id }) => sameId(wanted, id)) ?? [])
  return found.length === rows.length ? found : undefined
}

/** Whether a list has none of these records any more. Gives nothing where nobody can tell. */
export async function areGone(...question: Parameters<typeof findByIds>) {
  const left = await findByIds(...question)
  return left && !left.length
}
