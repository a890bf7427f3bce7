/** How many pieces there are of each colour, size by size. */
import type { Ticket } from './tickets'

/** The member for a size. Sizes are named by users, so their names alone could hit any other member. */
export const sizeField = (size: string) => `size:${size}` as const

type Pieces = { totalNum?: number } & Record<ReturnType<typeof sizeField>, number | undefined>
export type ColourRow = Pieces & { color: string }

/** A row per colour, in the order in which the colours first come, with members for the sizes that it was cut in. */
export function sumByColour(bundles: Pick<Ticket, 'color' | 'dimension' | 'num'>[]): ColourRow[] {
  const rows = new Map<string, ColourRow>()
  for (const { color, dimension, num } of bundles) {
    const row = rows.get(color) ?? { color }
    rows.set(color, row)
    add(row, { [sizeField(dimension)]: num, totalNum: num })
  }
  return [...rows.values()]
}

/** All colours together. */
export function sumOfColours(rows: ColourRow[], label: string): ColourRow {
  const sum: ColourRow = { color: rows.length ? label : '' }
  for (const { color: _color, ...pieces } of rows) add(sum, pieces)
  return sum
}

function add(sum: Pieces, pieces: Pieces) {
  for (const field of Object.keys(pieces) as (keyof Pieces)[]) sum[field] = (sum[field] ?? 0) + pieces[field]!
}
