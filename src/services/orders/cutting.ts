/** A new cutting order as it is filled in: colours by sizes, and how many bundles of how many pieces are cut of each. */
import { post } from '@/core/http'
import { sameId } from '@/core/ids'
import { getStyle, type ProcessRow } from '@/services/styles/styles'
import type { FullOrder } from './orders'

/** What stands in a field: a text as typed, or a number that was worked out. */
export type Amount = string | number

export interface SizeTag {
  name: string
  select: boolean
}

/** A column. Its values are found by `colKey`, so they follow it wherever it is dragged. */
export interface SizeColumn {
  name: string
  colKey: string
  tag: SizeTag
}

/** A colour. For each column it holds the pieces in a bundle under `colKey`, and the bundles under `bundleKey + colKey`. */
export interface ColorRow {
  name: string
  [key: string]: Amount
}

export interface CuttingGrid {
  rows: ColorRow[]
  columns: SizeColumn[]
  /** The factors of the columns, under the keys of the values that they are for. */
  factors: Record<string, Amount>
  /** The number of the last column key. */
  lastColumn: number
}

/** How the grid fills itself, and what of it is shown. */
export interface GridSwitches {
  /** A changed bundle count is copied down the column. */
  copyDown: boolean
  /** Changed pieces are copied along the row. */
  copyRight: boolean
  factors: boolean
  /** The user numbers the bundles. */
  ownNumbers: boolean
  /** The sizes can be dragged into another order. */
  sorting: boolean
  hideBundles: boolean
}

/** So many bundles of so many pieces of one colour and size. */
export interface Cell {
  bundle_num: number
  color: string
  num: number
  dimension: string
  no?: null
}

/** A bundle with the number that its ticket will bear. */
export interface BundleNumber {
  pk: number
  color: string
  dimension: string
  bundle_num: Amount
}

export const bundleKey = 'Bundle'
/** Nobody numbers more bundles than this by hand. */
export const MOST_NUMBERED = 5000

export function emptyGrid(): CuttingGrid {
  return { rows: [], columns: [], factors: {}, lastColumn: 0 }
}

function numberOf(value?: Amount) {
  return Number(value) || 0
}

function factorOf(value?: Amount) {
  return value === undefined || value === '' ? 1 : Math.trunc(numberOf(value))
}

export const isBundleKey = (key: string) => key.startsWith(bundleKey)

export function addRow({ rows, columns }: CuttingGrid, name: string) {
  const row: ColorRow = { name }
  for (const { colKey } of columns) Object.assign(row, newValues(colKey))
  rows.push(row)
}

/** A row above another one, with as many bundles. */
export function insertRow({ rows, columns }: CuttingGrid, index: number, name: string) {
  const row: ColorRow = { name }
  for (const { colKey } of columns) {
    Object.assign(row, newValues(colKey, numberOf(rows[index]![bundleKey + colKey]) || 1))
  }
  rows.splice(index, 0, row)
}

function newValues(colKey: string, bundles = 1) {
  return { [bundleKey + colKey]: bundles, [colKey]: '' }
}

/** Makes a size a column, or takes its column away with all that was typed there. */
export function toggleSize(grid: CuttingGrid, tag: SizeTag) {
  tag.select = !tag.select
  if (tag.select) {
    const colKey = `col_${++grid.lastColumn}`
    grid.columns.push({ name: tag.name, colKey, tag })
    for (const row of grid.rows) Object.assign(row, newValues(colKey))
    return
  }
  const at = grid.columns.findIndex((column) => column.tag === tag)
  const [{ colKey }] = grid.columns.splice(at, 1) as [SizeColumn]
  for (const row of grid.rows) {
    delete row[colKey]
    delete row[bundleKey + colKey]
  }
}

/** Gives the bundle count of a row to all rows below it. */
export function copyDown({ rows }: CuttingGrid, index: number, key: string) {
  const value = rows[index]![key]!
  for (const row of rows.slice(index)) row[key] = value
}

/** Gives the pieces of a column to that column and all later ones of the row, times the factors while they show. */
export function copyRight({ rows, columns, factors }: CuttingGrid, index: number, key: string, hasFactors: boolean) {
  const row = rows[index]!
  const value = row[key]!
  for (const { colKey } of columns.slice(columns.findIndex(({ colKey }) => colKey === key))) {
    row[colKey] = value === '' ? value : (hasFactors ? factorOf(factors[colKey]) : 1) * numberOf(value)
  }
}

/**
 * One more or one less for every row of a column. With factors it is the factor that changes: a common bundle count
 * takes the rows along, a factor of the pieces doesn't until it is applied.
 */
export function stepColumn({ rows, factors }: CuttingGrid, key: string, by: 1 | -1, hasFactors: boolean) {
  if (hasFactors) {
    const factor = factorOf(factors[key])
    if (by < 0 && factor <= 1) return
    factors[key] = factor + by
    if (!isBundleKey(key)) return
  }
  for (const row of rows) row[key] = Math.max(0, numberOf(row[key]) + by)
}

/** A common bundle count replaces those of the rows. A factor of the pieces multiplies them, each time anew. */
export function applyFactor({ rows, factors }: CuttingGrid, key: string) {
  const factor = factorOf(factors[key])
  for (const row of rows) row[key] = isBundleKey(key) ? factor : factor * numberOf(row[key])
}

/** A factor that was emptied is 1 again. */
export function fillFactors({ columns, factors }: CuttingGrid) {
  for (const { colKey } of columns) {
    for (const key of [colKey, bundleKey + colKey]) if (!factors[key] && factors[key] !== 0) factors[key] = 1
  }
}

/** The grid as it is sent, row by row. Where tickets are numbered by hand, the back end finds a mark in the first column. */
export function cellsOf({ rows, columns }: CuttingGrid, isNumbered = false): Cell[] {
  return rows.flatMap((row) =>
    columns.map(({ name, colKey }) => ({
      bundle_num: numberOf(row[bundleKey + colKey]),
      color: row.name,
      num: numberOf(row[colKey]),
      dimension: name,
      ...(isNumbered && name === columns[0]!.name && { no: null }),
    })),
  )
}

export function totalsOf(cells: Cell[]) {
  const totals = { bundles: 0, pieces: 0 }
  for (const { bundle_num, num } of cells) {
    if (num) totals.bundles += bundle_num
    totals.pieces += bundle_num * num
  }
  return totals
}

/** Numbers every bundle: size by size, and within a size the colours take turns. */
export function numberBundles(cells: Cell[]): BundleNumber[] {
  const list: BundleNumber[] = []
  // The sizes as the columns stand, also where the first colour isn't cut in all of them.
  for (const size of new Set(cells.map(({ dimension }) => dimension))) {
    const colours = cells.filter(({ dimension, bundle_num, num }) => dimension === size && bundle_num && num)
    const rounds = Math.max(0, ...colours.map(({ bundle_num }) => bundle_num))
    for (let round = 0; round < rounds; round++) {
      for (const { color, dimension, bundle_num } of colours) {
        if (round >= bundle_num) continue
        const pk = list.length + 1
        list.push({ pk, color, dimension, bundle_num: pk })
      }
    }
  }
  return list
}

/** Counts on from one bundle through those that follow it: all, or those of its colour or of its size. */
export function countOn(list: BundleNumber[], from: BundleNumber, kind?: 'color' | 'dimension') {
  let number = numberOf(from.bundle_num)
  for (const bundle of list.slice(list.indexOf(from) + 1)) {
    if (!kind || bundle[kind] === from[kind]) bundle.bundle_num = ++number
  }
}

/** The bundles of the chosen colours and sizes, or all when there are none. */
export function filterBundles(list: BundleNumber[], colours: string[], sizes: string[]) {
  const found = list.filter(
    ({ color, dimension }) =>
      (!colours.length || colours.includes(color)) && (!sizes.length || sizes.includes(dimension)),
  )
  return found.length ? found : list
}

/** The first number that two bundles have. "05" and 5 are two numbers. */
export function findDuplicate(list: BundleNumber[]): string | undefined {
  const numbers = list.map(({ bundle_num }) => String(bundle_num))
  const seen = new Set<string>()
  const repeated = new Set(numbers.filter((number) => seen.has(number) || !seen.add(number)))
  return numbers.find((number) => repeated.has(number))
}

export interface NewOrder {
  style_id: number
  colors: string[]
  dimensions: string[]
  process: ProcessRow[]
  gongfeis: Cell[]
  order_no: string
  /** Names and ids of the departments, joined by ",". */
  product: string
  dep_ids: string
  /** Empty where the back end numbers the tickets. */
  customize_data: BundleNumber[]
  /** The same for every try with one form, so that a repeated request makes no second order. */
  token: string
}

/**
 * Gives the id of the new order. Filling in the form takes many minutes: the order gets the processes and rates that its
 * style has by now, or those of the form where none can be read.
 */
export async function createOrder(order: NewOrder) {
  const style = await getStyle(order.style_id, true).catch(() => undefined)
  const now = style?.processs?.process
  return post<number>('/garment/product/orders/create', { ...order, process: now?.length ? now : order.process })
}

/** Whether an order is what the form says: its style, numbers and departments, and the same bundles. */
export function isCutAs(form: NewOrder, order?: FullOrder) {
  if (!order) return false
  const { gongfeis: tickets, order_no, dep_ids } = order
  const bundles = form.gongfeis.flatMap(({ bundle_num, num, color, dimension }) =>
    num ? Array(bundle_num).fill([color, dimension, num]) : [],
  )
  const numbered = (list: Pick<BundleNumber, 'color' | 'dimension' | 'bundle_num'>[]) =>
    list.map(({ color, dimension, bundle_num }) => [color, dimension, bundle_num])
  return (
    sameId(order.style_id, form.style_id) &&
    (order_no ?? '').trim() === form.order_no.trim() &&
    isSameList((dep_ids ?? form.dep_ids).split(','), form.dep_ids.split(',')) &&
    isSameList(
      bundles,
      tickets.map(({ color, dimension, num }) => [color, dimension, num]),
    ) &&
    (!form.customize_data.length || isSameList(numbered(form.customize_data), numbered(tickets)))
  )
}

/** In whatever order. */
function isSameList(one: unknown[], other: unknown[]) {
  const sorted = (list: unknown[]) => list.map(String).sort().join('\n')
  return sorted(one) === sorted(other)
}

/** Fails when the cutting number is taken. */
export function checkOrderNo(order_no: string) {
  return post('/garment/product/orders/check-order-no', { order_no })
}

/** 32 hexadecimal digits. `randomUUID` is for secure addresses and newer phones only. */
export function generateUUID(): string {
  const source: Partial<Crypto> = window.crypto ?? {}
  if (source.randomUUID) return source.randomUUID().replace(/-/g, '')
  const bytes = new Uint8Array(16)
  if (source.getRandomValues) source.getRandomValues(bytes)
  else bytes.forEach((_, at) => (bytes[at] = Math.random() * 256))
  bytes[6] = (bytes[6]! & 0x0f) | 0x40
  bytes[8] = (bytes[8]! & 0x3f) | 0x80
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
}
