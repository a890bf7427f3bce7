/** The size chart of a style: a row for each garment part, with a measure in centimetres for each size. */
import { zero } from '@/core/values'

/** One measured cell. */
export interface Measure {
  pos: string
  size: string
  dimension: string
}

export interface PartRow {
  pos: string
  /** By size. A cell that was emptied has an empty text, one that was never filled is missing. */
  measures: Map<string, string>
  /** Sizes whose measure follows from the others, and wasn't typed. */
  filled: Set<string>
}

export const blankPart = (pos: string): PartRow => ({ pos, measures: new Map(), filled: new Set() })

export function setMeasure({ measures, filled }: PartRow, size: string, typed: string) {
  measures.set(size, typed)
  filled.delete(size)
}

/** The rows for these parts, with what was measured of them. Others that were measured stay below. */
export function rowsFor(parts: string[], rows: PartRow[]): PartRow[] {
  const listed = [...new Set(parts)].map((pos) => rows.find((row) => row.pos === pos) ?? blankPart(pos))
  const isMeasured = ({ measures }: PartRow) => [...measures.values()].some(Boolean)
  return [...listed, ...rows.filter((row) => !listed.includes(row) && isMeasured(row))]
}

/** Writes measures into the rows, and adds rows for parts that have none yet. */
export function fillIn(rows: PartRow[], measures: Measure[], sizes: string[]) {
  for (const { pos, size, dimension } of measures) {
    if (!sizes.includes(size)) continue
    let row = rows.find((row) => row.pos === pos)
    if (!row) rows.push((row = blankPart(pos)))
    row.measures.set(size, dimension)
  }
}

export function measuresOf(rows: PartRow[], sizes: string[]): Measure[] {
  return rows.flatMap(({ pos, measures }) =>
    [...new Set(sizes)].flatMap((size) => (measures.has(size) ? { dimension: measures.get(size)!, pos, size } : [])),
  )
}

/** Drops the measures of sizes that the style no longer has. Tells whether there were any. The others stay for good. */
export function dropOtherSizes(rows: PartRow[], sizes: string[]): boolean {
  let isChanged = false
  for (const { measures, filled } of rows) {
    filled.clear()
    for (const size of [...measures.keys()]) {
      if (!sizes.includes(size)) isChanged = measures.delete(size)
    }
  }
  return isChanged
}

/**
 * Garments grow by the same step from size to size: two measures side by side give those of the larger sizes, as far
 * as nothing was typed there. A measure that was corrected gives them anew.
 */
export function growOn({ measures, filled }: PartRow, sizes: string[]) {
  filled.forEach((size) => measures.delete(size))
  filled.clear()
  for (let at = 2; at < sizes.length; at++) {
    const [before, last] = [measures.get(sizes[at - 2]!), measures.get(sizes[at - 1]!)]
    if (measures.get(sizes[at]!) || !before || !last) continue
    const next = 2 * Number(last) - Number(before)
    if (!(next > 0)) continue
    measures.set(sizes[at]!, zero(next))
    filled.add(sizes[at]!)
  }
}
