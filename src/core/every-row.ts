import type { Rows } from './http'
import type { PageQuery } from './list-query'
import { findRows, type ListAddress } from './paged-list'
import { without } from './selection'

/**
 * Reads a whole list, however long it is and however few rows the back end gives at once. In the place of an address, a
 * function may find its pages. One that can't know the total gives `Infinity`, and leaves out rows without an id, or a
 * back end that always gives everything is asked for ever.
 */
export async function everyRow<Row extends object, Query extends object = Partial<PageQuery>>(
  list: ListAddress<Row> | ((query: Query & { pageNo: number }) => Promise<Rows<Row>>),
  query = {} as Query,
  idName = 'id',
): Promise<Row[]> {
  const all: Row[] = []
  for (let pageNo = 1; ; pageNo++) {
    const asked = { ...query, pageNo }
    const { rows, total } = await (typeof list === 'string' ? findAt(list, asked) : list(asked))
    const further = without(rows, all, idName)
    all.push(...further)
    // Where nobody knows the total, only a page without anything new is behind the end.
    if (!further.length || all.length >= total) return all
  }
}

async function findAt<Row>(address: ListAddress<Row>, query: object): Promise<Rows<Row>> {
  const { rows, total } = await findRows(address, { filter: {}, op: {}, ...query, pageSize: 999 })
  return { rows, total: total || Infinity }
}
