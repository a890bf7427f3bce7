/** Tables in the assistant's answers: JSON of many shapes, read as columns and rows. It is another system's text. */
import { parseJson } from '@/core/json'

interface AiColumn {
  key: string
  title: string
}

/** Rows may lack columns, and hold more than the columns name. */
export type AiRow = Record<string, unknown>

export interface AiTable {
  title: string
  columns: AiColumn[]
  rows: AiRow[]
}

/** The chat takes lists out of records that say what type they are; the history shows such records as they stand. */
export type Reader = 'chat' | 'history'

export const isRecord = (value: unknown): value is Record<string, any> =>
  typeof value === 'object' && !!value && !Array.isArray(value)

/** The text of any JSON value. */
export function textOf(value: unknown): string {
  if (typeof value !== 'object' || !value) return String(value)
  try {
    return JSON.stringify(value)
  } catch {
    // Nested deeper than can be written.
    return '…'
  }
}

/** The table that a value, or the JSON in a text, describes. */
export function parseTable(value: unknown, reader: Reader = 'chat'): AiTable | undefined {
  let source = valueIn(value)
  while (isRecord(source) && source.table) source = valueIn(source.table)
  if (Array.isArray(source)) return tableOfList(source)
  if (isRecord(source)) return tableOfRecord(source, reader)
}

const valueIn = (value: unknown) => (typeof value === 'string' ? parseJson(value) : value)

/** Either records, or a heading row with rows of cells below it. */
function tableOfList(list: unknown[], title = ''): AiTable | undefined {
  const [head, ...others] = list
  if (!list.length) return { title: '', columns: [], rows: [] }
  if (Array.isArray(head)) {
    const columns = namedByPosition(head)
    const empty = columns.map(() => '')
    return { title, columns, rows: others.map((row) => rowOf(columns, Array.isArray(row) ? row : empty)) }
  }
  if (!isRecord(head)) return
  const rows = list.filter(isRecord)
  const names = new Set(rows.flatMap((row) => Object.keys(row)))
  if (names.size) return { title, columns: [...names].map((name) => ({ key: name, title: name })), rows }
}

function tableOfRecord(source: Record<string, any>, reader: Reader): AiTable | undefined {
  const { type, name, columns, headers, fields, cols, rows, data, list, records, items } = source
  const title = textOf(source.title || name || '')
  const heads = columns || headers || fields
  if (reader === 'chat' && type && textOf(type).toLowerCase() !== 'table' && !heads) {
    const entries = list || rows || data || records
    if (Array.isArray(entries)) return tableOfList(entries, title)
  }
  const named = heads || cols
  const lines = rows || data || list || records || items
  if (!Array.isArray(lines)) return
  if (!named && lines.length) return tableOfList(lines, title)
  if (!Array.isArray(named) || !named.length) return
  const found = columnsOf(named, lines)
  return {
    title,
    columns: found,
    rows: lines.map((line) => (Array.isArray(line) ? rowOf(found, line) : isRecord(line) ? line : {})),
  }
}

function columnsOf(heads: unknown[], lines: unknown[]): AiColumn[] {
  const columns = heads.map((head, at) => {
    if (head === null) return { key: `c${at}`, title: String(at + 1) }
    if (typeof head !== 'object') return { key: String(head), title: String(head) }
    const { key, field, prop, title, label, name } = head as Record<string, unknown>
    const found = textOf(key ?? field ?? prop ?? `c${at}`)
    return { key: found, title: textOf(title ?? label ?? name ?? found) }
  })
  // Cells without names can't do with two columns of one name.
  const isAmbiguous = new Set(columns.map(({ key }) => key)).size < columns.length && !lines.some(isRecord)
  return isAmbiguous ? columns.map(({ title }, at) => ({ key: `c${at}`, title })) : columns
}

/** Columns for rows of bare cells. A heading that is missing counts from 1. */
export function namedByPosition(heads: unknown[]): AiColumn[] {
  return heads.map((head, at) => ({ key: `c${at}`, title: textOf(head ?? at + 1) }))
}

/** Made of entries, since a key may be any word, "__proto__" too. */
export const rowOf = (columns: AiColumn[], cells: unknown[]): AiRow =>
  Object.fromEntries(columns.map(({ key }, at) => [key, cells[at]]))

/** What a row has under a column's key, and not what every object brings along. */
export const cellOf = (row: AiRow, key: string) =>
  Object.prototype.hasOwnProperty.call(row, key) ? row[key] : undefined

export const formatCell = (value: unknown) => textOf(value ?? '') || '-'

/** How wide a cell's text is, in Latin letters. */
export function cellTextLen(value: unknown) {
  const text = formatCell(value).replace(/\*\*/g, '')
  let length = 0
  for (let at = 0; at < text.length; at++) length += text.charCodeAt(at) > 255 ? 2 : 1
  return length
}

const [NARROWEST, WIDEST] = [140, 280]

/** The least width of a column, in rpx: enough for its longest text, within reason. */
export function tableColWidth(table: AiTable | undefined, at: number): number {
  const column = table?.columns[at]
  let width = NARROWEST
  const fit = (value: unknown) => (width = Math.max(width, 14 * cellTextLen(value) + 48))
  if (column) fit(column.title)
  for (const row of column ? table.rows : []) {
    if (width >= WIDEST) break
    fit(cellOf(row, column!.key))
  }
  return Math.min(width, WIDEST)
}
