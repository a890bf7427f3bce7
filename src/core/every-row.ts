import type { PageQuery } from './list-query'
import { findRows, type ListAddress } from './paged-list'
import { without } from './selection'

/** Reads a whole list, however long it is and however few rows the back end gives at once. */
export async function everyRow<Row extends object>(
  address: ListAddress<Row>,
  query: Partial<PageQuery> = {},
): Promise<Row[]> {
  const all: Row[] = []
  for (let pageNo = 1; ; pageNo++) {
    const { rows, total } = await findRows(address, { filter: {}, op: {}, ...query, pageNo, pageSize: 999 })
    const further = without(rows, all)
    all.push(...further)
    // Where the answer names no total, only a page without anything new is behind the end.
    if (!further.length || (total && all.length >= total)) return all
  }
}
