/**
 * Process tables: the sewing processes of a style in their order, with their prices per piece. Every piece wage comes
 * from here. Functions over rows change the rows that they are given, since those are the ones on the screen.
 */
import type { Work } from '@/core/action'
import { layChanges, savingChanges } from '@/core/changes'
import { everyRow } from '@/core/every-row'
import { post } from '@/core/http'
import type { Id } from '@/core/ids'
import { listAt } from '@/core/paged-list'
import { t, type PlainKey } from '@/core/translation'
import { isOn, zero } from '@/core/values'
import type { NamedEntry } from './dictionaries'
import {
  editStyle,
  getLiveStyle,
  type EditFlags,
  type ProcessRow,
  type ProcessTable,
  type SizePrice,
  type Style,
} from './styles'

/**
 * Whose a process is, on an order that another company has sent: the workshop's own, or one that came with the order
 * and only gets its price, or one that nobody changes any more. A style's own processes are of no kind.
 */
export type RowKind = 'own' | 'received' | 'locked'

/** A row in the editor: the lists that it works on are there. Whatever else the back end put in it stays. */
export interface EditedRow extends ProcessRow {
  /** Never saved. */
  kind?: RowKind
  partList: string[]
  size_price: EditedSizePrice[]
  pos_price?: unknown[]
  size?: string
  new_price?: number
}

export interface EditedSizePrice extends SizePrice {
  /** By how much a tap changes this size's prices. Only on the first row, and never saved. */
  unitPirce?: string
}

/** The switches that hold for a whole table. */
export interface TableSwitches {
  /** Workers see the prices. */
  showValue: boolean
  /** The parts column is on. */
  showPart: boolean
  /** Every size has prices of its own. */
  sizePrice: boolean
  /** Several people may report work on one process. */
  many: boolean
}

/** What the editor works on. */
export interface ProcessSource {
  /** Without it the editor begins with an empty table. */
  table?: ProcessTable
  /** The style's name. */
  name: string
  /** Of a style that the back end knows: it is then asked before a process is deleted. */
  styleId?: Id
  flags?: EditFlags
  /** Names of the style's sizes. */
  sizes: string[]
  /** Of an order that another company has sent: the names of the processes that came with it. */
  received?: string[]
}

export function switchesOf(table?: ProcessTable): TableSwitches {
  if (!table) return { showValue: false, showPart: false, sizePrice: false, many: true }
  const { mobile_price, open_part, type, many } = table
  return { showValue: isOn(mobile_price), showPart: isOn(open_part), sizePrice: isOn(type), many: isOn(many) }
}

export function permissionsOf(flags: EditFlags = {}) {
  return {
    editNo: flags.can_edit_process_no !== false,
    editName: flags.can_edit_process_name !== false,
    editPrice: flags.can_edit_process_price !== false,
    delete: flags.can_delete_process !== false,
    add: flags.can_add_process !== false,
    deleteOnlyLast: flags.only_delete_last_process === true,
  }
}
export type Permissions = ReturnType<typeof permissionsOf>

/** What may be changed in one row. */
export function permissionsFor({ kind }: EditedRow, can: Permissions): Permissions {
  if (!kind || kind === 'own') return can
  return { ...can, editNo: false, editName: false, delete: false, editPrice: kind === 'received' }
}

/** The rows of a stored table, to work on. */
export function editableRows({ table, received }: ProcessSource) {
  return (table?.process ?? []).map((row) => {
    if (!received) return editableRow(row)
    return editableRow(row, received.includes(row.name) ? 'received' : 'locked')
  })
}

/** A copy of a stored row to work on. Rows from elsewhere may lack the lists, or have their parts as one text. */
export function editableRow(row: ProcessRow, kind?: RowKind): EditedRow {
  return {
    ...row,
    ...(kind && { kind }),
    partList: [...(row.partList ?? row.part?.split(',').filter(Boolean) ?? [])],
    size_price: (row.size_price ?? []).map((entry) => ({ ...entry, sizes: [...(entry.sizes ?? [])] })),
  }
}

export function blankRow(no: number, sizes: string[]): EditedRow {
  return {
    no,
    name: '',
    partList: [],
    pos_price: [],
    size: '',
    size_price: sizes.map((size) => ({ price: null, sizes: [size] })),
    new_price: 1,
    type: 0,
  }
}

/** The number of the next row to be added. Rows that came with an order may have any. */
export function nextNumber(rows: ProcessRow[]) {
  let no = rows.length + 1
  while (rows.some((row) => Number(row.no) === no)) no++
  return no
}

export function renumber(rows: ProcessRow[]) {
  rows.forEach((row, at) => (row.no = at + 1))
}

export const sizeKey = ({ sizes }: SizePrice) => sizes.join(',')

type Price = string | number | null | undefined

const readPrice = (price: Price) => Number(price) || 0

const isOpen = ({ kind }: EditedRow) => kind !== 'locked'

/** The row whose sizes are the table's columns. */
export const headRow = (rows: EditedRow[]) => rows.find(isOpen) ?? rows[0]

/** A typed "0" is a price, the number is none. */
const isMissing = (price: Price) => !price || Number.isNaN(Number(price))

/** Gives every row a price for every size; those that have one keep it. */
export function completeSizes(rows: EditedRow[], sizes: string[]) {
  for (const { price = null, size_price } of rows.filter(isOpen)) {
    for (const size of sizes) {
      const entry = size_price.find((entry) => sizeKey(entry) === size)
      if (!entry) size_price.push({ price, sizes: [size] })
      else if (isMissing(entry.price)) entry.price = price
    }
  }
}

/** Gives a row from elsewhere a price for each column, in their order. Sizes that the table doesn't have come last. */
export function fitColumns(row: EditedRow, columns: string[]) {
  completeSizes([row], columns)
  const place = (entry: SizePrice) => columns.indexOf(sizeKey(entry)) + 1 || columns.length + 1
  row.size_price.sort((one, other) => place(one) - place(other))
}

/** A new unit price holds for all sizes. */
export function setPrice(row: EditedRow, price: string) {
  row.price = price
  for (const entry of row.size_price) entry.price = price
}

/** Raises or lowers all prices of one size by the step in its column's head. */
export function stepPrices(rows: EditedRow[], column: EditedSizePrice, direction: 1 | -1) {
  const step = Number(column.unitPirce || 0) * direction
  if (Number.isNaN(step)) return
  for (const entry of rows.filter(isOpen).flatMap(({ size_price }) => size_price)) {
    if (sizeKey(entry) !== sizeKey(column)) continue
    // In thousandths, where such prices are whole numbers.
    entry.price = zero(Math.max((1000 * readPrice(entry.price) + 1000 * step) / 1000, 0))
  }
}

/** Keeps of a typed text what makes a decimal number. Some keyboards have a comma in the place of the point. */
export function typedPrice(text: string) {
  const [whole = '', ...decimals] = text
    .replace(/[,，。]/g, '.')
    .replace(/[^\d.]/g, '')
    .split('.')
  return decimals.length ? `${whole}.${decimals.join('')}` : whole
}

/** What a piece costs. The workshop sees it beside what its sender pays, so there it is none until all have a price. */
export function totalPrice(rows: (ProcessRow & Pick<EditedRow, 'kind'>)[]) {
  if (rows.some(({ kind, price }) => kind && (price === undefined || Number.isNaN(Number(price))))) return 0
  return rows.reduce((sum, { price }) => sum + readPrice(price), 0)
}

/** The sum of each column: of the prices of its size, wherever they stand in their rows. */
export function sizeTotals(rows: EditedRow[]) {
  const sums = new Map<string, number>()
  for (const entry of rows.filter(isOpen).flatMap(({ size_price }) => size_price)) {
    sums.set(sizeKey(entry), (sums.get(sizeKey(entry)) ?? 0) + readPrice(entry.price))
  }
  return (headRow(rows)?.size_price ?? []).map((column) => sums.get(sizeKey(column)) ?? 0)
}

/** The first thing that keeps a table from being saved, and in which row. */
export function findFault(rows: EditedRow[]): { at: number; message: PlainKey } | undefined {
  const names = new Set<string>()
  for (const [at, row] of rows.entries()) {
    const { name, price, size_price } = row
    if (!name?.trim()) return { at, message: 'model.fill-process-name' }
    if (isMissing(price)) return { at, message: 'model.fill-price' }
    if (names.has(name)) return { at, message: 'model.Duplicate-process-name' }
    if (isOpen(row) && size_price.some(({ sizes }) => !sizes.length)) return { at, message: 'model.fill-size-by-size' }
    names.add(name)
  }
}

/** The table as it is saved. The rows on the screen stay as they are, for another try. */
export function tableToSave(name: string, rows: EditedRow[], switches: TableSwitches): ProcessTable {
  const { showValue, showPart, sizePrice, many } = switches
  const type = sizePrice ? '1' : '0'
  const process = rows.map(({ kind: _kind, ...row }) => ({
    ...row,
    part: row.partList.join(','),
    size_price: sizePrice ? row.size_price.map((entry) => sizeToSave(entry, row.price)) : [],
    type,
    open: showValue,
    multiple: many,
  })) satisfies ProcessRow[]
  return { mobile_price: showValue, many, multiple: many, type, process, name, open_part: showPart }
}

/** A size whose price was emptied costs what the others do, as the editor will show it the next time. */
function sizeToSave({ unitPirce: _step, ...entry }: EditedSizePrice, unitPrice: Price): SizePrice {
  return isMissing(entry.price) ? { ...entry, price: unitPrice ?? null } : entry
}

/** How many processes a style has, in words. */
export function workText(count: number) {
  return `${t('model.in-total')} ${count} ${t('model.Process-flow')}`
}

/** What a style says of its table. The back end keeps its id, and counts the processes, which may be others now. */
export function withTable({ id: _id, work: _count, ...table }: ProcessTable) {
  return { work: workText(table.process.length), processs: table }
}

/** Makes a table that no style has yet, and gives its id. */
export async function createTable(table: ProcessTable) {
  return (await post<number>('/garment/style/process/create', table)).data
}

/**
 * The row that each edited one was loaded as, if any. Rows keep their order, so one with a new name was renamed where a
 * loaded row is missing between the same neighbours.
 */
function originsOf(edited: ProcessRow[], loaded: ProcessRow[]) {
  const places = edited.map(({ name }) => loaded.findIndex((row) => row.name === name))
  let last = -1
  return edited.map((row, at) => {
    let origin = loaded[places[at]!]
    if (!origin) {
      const next = places.find((place, later) => later > at && place >= 0) ?? loaded.length
      // It still holds all that it was loaded with. A new row in the place of a deleted one doesn't.
      const missing = loaded.slice(last + 1, next).filter((old) => Object.keys(old).every((name) => name in row))
      origin = missing.find(({ price }) => Number(price) === Number(row.price)) ?? missing[0]
    }
    if (origin) last = loaded.indexOf(origin)
    return origin
  })
}

/**
 * A table with what the user has changed in it, and otherwise as it stands now: prices that somebody else has raised
 * meanwhile stay raised, since wages follow them. Processes are found by the name that they were loaded with.
 */
export function layTable(before: ProcessTable, after: ProcessTable, now: ProcessTable): ProcessTable {
  const { process: _rows, ...switches } = layChanges(before, after, now)
  const [loaded = [], edited = [], present = []] = [before, after, now].map(({ process }) => process ?? [])
  const known = new Set([...loaded, ...edited].map(({ name }) => name))
  const origins = originsOf(edited, loaded)

  const rows = edited.flatMap((row, at) => {
    const origin = origins[at]
    if (!origin) return row
    const current = present.find(({ name }) => name === origin.name)
    if (current) return layChanges(origin, row, current)
    // Somebody else has taken it out, and here nobody has touched it.
    return row.name === origin.name && Number(row.price) === Number(origin.price) ? [] : row
  })
  const process = [...rows, ...present.filter(({ name }) => !known.has(name))]
  return { ...switches, process: process.map((row, at) => ({ ...row, no: at + 1 })) }
}

/** Gives the function that saves the table of a style, over the style as it stands by then. */
export function savingTable({ id, processs }: Style) {
  let now: Style
  return savingChanges<ProcessTable>({
    loaded: processs ?? { process: [] },
    async read() {
      now = await getLiveStyle(id)
      return now.processs ?? { process: [] }
    },
    lay: layTable,
    write: (table) => editStyle({ ...now, ...withTable(table) }),
  })
}

/** Asks whether a process may go, and gives the reason if it may not. `rows` are those that would remain. */
export function checkDelete(styleId: Id, rows: EditedRow[], { many, sizePrice }: TableSwitches) {
  const process = rows.map(({ kind: _kind, ...row }, at) => ({ ...row, no: at + 1 }))
  return post('/garment/style/info/processValidate', { style_id: styleId, process, many, multiple: sizePrice })
}

/** The garment parts that a process can work on. */
export async function listParts() {
  return (await post<NamedEntry[] | null>('/garment/style/part/list', {})).data ?? []
}

/** A process that was used before, with the row of that time. */
export interface ProcessHistoryEntry {
  id: number
  name: string
  data?: ProcessRow
}

export const historyPage = listAt<ProcessHistoryEntry>('/garment/style/process/history/page')

/** Deletes the whole history, which consists of these entries. */
export const historyRemoval = (entries: ProcessHistoryEntry[]): Work => ({
  about: 'history',
  send: () => post('/garment/style/process/history/del', { ids: entries.map(({ id }) => id).join(',') }),
  arrived: async () => !(await everyRow(historyPage)).length,
})
