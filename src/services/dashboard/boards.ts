/** What the boards of the dashboard ask with, and what they hand over for the sheets to download. */
import type { Period } from '@/core/dates'
import { everyRow } from '@/core/every-row'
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

/** All rows of a board's question that have an id, by their ids, and not only those that have loaded. */
export async function allRows<Question extends object, Name extends string, Row extends { [name in Name]?: Id }>(
  find: (query: Question & BoardPage) => Promise<Row[]>,
  question: Question,
  idName: Name,
): Promise<Map<Id, Row>> {
  const findNamed = async (query: Question & { pageNo: number }) => {
    const rows = await find({ ...query, pageSize: 500 })
    return { rows: rows.filter((row) => (row[idName] ?? '') !== ''), total: Infinity }
  }
  return new Map((await everyRow(findNamed, question, idName)).map((row) => [row[idName]!, row]))
}
