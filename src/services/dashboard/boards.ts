/** What the boards of the dashboard ask with, and what they hand over for the sheets to download. */
import type { Period } from '@/core/dates'
import type { Id } from '@/core/ids'
import type { BoardPage } from '@/services/wages/boards'

/** What a board shows, and what is chosen on it. */
export interface BoardSelection {
  type: Period
  companyId: Id
  /** Reads all rows of the board, by the ids under which sheets name them. */
  allRows?: () => Promise<Map<Id, unknown>>
  // The board of styles.
  ordersIds?: Id[]
  ordersId?: Id
  // The board of processes.
  styleId?: Id
  stepNo?: Id
}

/** The cutting orders of a period in figures. */
export interface ProductionTotals {
  total_bed_num?: number | string
  total_piece_num?: number | string
  finish_piece_num?: number | string
  no_finish_piece_num?: number | string
}

/** So many orders of a style, or reports on a process, are listed, and no more. */
export const MOST_LISTED = 100

const MANY = 500

/** All rows of a board's question by their ids, and not only those that have loaded. */
export async function allRows<Question, Row extends object>(
  find: (query: Question & BoardPage) => Promise<Row[]>,
  question: Question,
  idOf: (row: Row) => Id | undefined,
): Promise<Map<Id, Row>> {
  const rows = new Map<Id, Row>()
  for (let pageNo = 1; ; pageNo++) {
    const before = rows.size
    const found = await find({ ...question, pageNo, pageSize: MANY })
    for (const row of found) {
      const id = idOf(row) ?? ''
      if (id !== '') rows.set(id, row)
    }
    // The back end may give fewer at once: only a page without anything new is behind the end.
    if (rows.size === before) return rows
  }
}
