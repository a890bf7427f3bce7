/** What the boards of the dashboard ask with, and what they hand over for the sheets to download. */
import type { Period } from '@/core/dates'
import type { Id } from '@/core/ids'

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
