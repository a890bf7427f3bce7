/** What the boards of the dashboard ask with, and what they hand over for the sheets to download. */
import type { Period } from '@/core/dates'
import type { Id } from '@/core/ids'
import type { BoardPage } from '@/services/wages/boards'

/** Which of its rows a board has loaded, and what is chosen on it. */
export interface BoardSelection {
  type: Period
  companyId: Id
  // The board of styles.
  styleIds?: Id[]
  ordersIds?: Id[]
  ordersId?: Id
  // The board of processes.
  stepIds?: Id[]
  styleId?: Id
  stepNo?: Id
  // The wage summary.
  employIds?: Id[]
}

/** The cutting orders of a period in figures. */
export interface ProductionTotals {
  total_bed_num?: number | string
  total_piece_num?: number | string
  finish_piece_num?: number | string
  no_finish_piece_num?: number | string
}

const MANY = 500

/** All rows of a board's question, and not only those that have loaded: each once, and none without an id. */
export async function allRows<Question, Row extends object>(
  find: (query: Question & BoardPage) => Promise<Row[]>,
  question: Question,
  idOf: (row: Row) => Id | undefined,
): Promise<Row[]> {
  const rows = new Map<string, Row>()
  for (let pageNo = 1; ; pageNo++) {
    const before = rows.size
    const found = await find({ ...question, pageNo, pageSize: MANY })
    for (const row of found) if (idOf(row)) rows.set(String(idOf(row)), row)
    if (found.length < MANY || rows.size === before) return [...rows.values()]
  }
}
