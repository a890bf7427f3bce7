/** How many pieces there are of each colour, size by size. */

/** So many pieces of one colour and size. A missing number counts as 0. */
export interface Pieces {
  color: string
  dimension: string
  num?: number | string | null
}

/** The member for a size. Sizes are named by users, so their names alone could hit any other member. */
export const sizeField = (size: string) => `size:${size}` as const

type Sums = { totalNum?: number } & Record<ReturnType<typeof sizeField>, number | undefined>
export type ColourRow = Sums & { color: string }

/** A row per colour, in the order in which the colours first come, with members for the sizes that it was cut in. */
export function sumByColour(bundles: Pieces[]): ColourRow[] {
  const rows = new Map<string, ColourRow>()
  for (const { color, dimension, num } of bundles) {
    const row = rows.get(color) ?? { color }
    rows.set(color, row)
    const count = Number(num) || 0
    add(row, { [sizeField(dimension)]: count, totalNum: count })
  }
  return [...rows.values()]
}

/** All colours together. */
export function sumOfColours(rows: ColourRow[], label: string): ColourRow {
  const sum: ColourRow = { color: rows.length ? label : '' }
  for (const { color: _color, ...pieces } of rows) add(sum, pieces)
  return sum
}

function add(sum: Sums, pieces: Sums) {
  for (const field of Object.keys(pieces) as (keyof Sums)[]) sum[field] = (sum[field] ?? 0) + pieces[field]!
}
