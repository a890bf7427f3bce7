/** Where the items of a drag-sort grid stand, and which place a dragged one is over. */

export interface DragGrid {
  /** Cells per line. */
  column: number
  /** Of one cell, in px. */
  width: number
  height: number
}

export interface Point {
  x: number
  y: number
}

export function placeOf(index: number, { column, width, height }: DragGrid): Point {
  return { x: (index % column) * width, y: Math.floor(index / column) * height }
}

/** The place that an item is over: the one that holds its centre. Past the last item counts as the last one. */
export function indexAt({ x, y }: Point, { column, width, height }: DragGrid, count: number) {
  const line = Math.floor(y / height + 0.5)
  return Math.min(line * column + Math.floor(x / width + 0.5), count - 1)
}

export function moveItem<Item>(list: Item[], from: number, to: number): Item[] {
  const rest = list.filter((_, index) => index !== from)
  return [...rest.slice(0, to), list[from]!, ...rest.slice(to)]
}
