import type { PageQuery } from './list-query'
import { findRows, type ListAddress } from './paged-list'

/** Reads a whole list, however long it is and however few rows the back end gives at once. */
export async function everyRow<Row>(address: ListAddress<Row>, query: Partial<PageQuery> = {}): Promise<Row[]> {
  const all: Row[] = []
  for (let pageNo = 1; ; pageNo++) {
    const { rows, total } = await findRows(address, { filter: {}, op: {}, ...query, pageNo, pageSize: 999 })
    all.push(...rows)
    if (!rows.length || all.length >= total) return all
  }
}
