/**
 * How a field is compared with the wanted value: the same, a part of the text, one of several values, within a first and
 * a last day, or a number in the field's list.
 */
export type Comparison = 'EQ' | 'LIKE' | 'SYMMETRY' | 'IN' | 'DATE_RANGE' | 'JSON_NUM_EQ'

/** The paging state, which is also the body of every request. */
export interface PageQuery {
  pageNo: number
  pageSize: number
  more: 'loadmore' | 'loading' | 'nomore'
  /** Field name to wanted value; a linked record's field is written `style__name`. */
  filter: Record<string, unknown>
  /** Field name to `Comparison`, "EQ" where none is given. */
  op: Record<string, string>
  search?: string
  /** How to ask; anything else switches the automatic next page off. */
  type: 'post' | 'get' | 'none'
  /** Sort directions and fields, paired by position. */
  order?: string
  sort?: string
  [more: string]: unknown
}

/** How a list is asked for its first rows, unless the page says otherwise. */
export function firstRows(): PageQuery {
  return { pageNo: 1, pageSize: 10, more: 'loading', filter: {}, op: {}, search: '', type: 'post' }
}
