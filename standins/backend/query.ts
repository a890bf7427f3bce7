/** The one way in which every list is filtered, searched, sorted and cut into pages. */
import { Answer, Refusal } from './answers'

export interface Query {
  pageNo?: number | string
  pageSize?: number | string
  search?: string
  filter?: Record<string, any>
  op?: Record<string, string>
  /** Fields and directions, joined by "," and paired by position. */
  sort?: string
  order?: string
}

const OPERATORS: Record<string, (value: any, wanted: any) => boolean> = {
  // Codes are numbers here and digit texts there.
  EQ: (value, wanted) => value == wanted,
  LIKE: contains,
  SYMMETRY: contains,
  IN: (value, wanted) => [wanted].flat().some((one) => value == one),
  JSON_NUM_EQ: (value, wanted) => !!value?.includes(Number(wanted)),
  // Compared as far as both texts go, so that a bare date stands for its whole day.
  DATE_RANGE: (value, wanted) => {
    const [from = '', to = ''] = wanted.map(withTwoDigits)
    return !!value && value >= from.slice(0, value.length) && (!to || value.slice(0, to.length) <= to)
  },
}

/** Pages may write 5 March as 2026-3-5. */
const withTwoDigits = (date?: string | null) => (date ?? '').replace(/-(\d)\b/g, '-0$1')

export function select<Row extends object>(rows: Row[], query: Query, searched: string[] = []) {
  const { filter = {}, op = {}, search } = query
  const conditions = Object.entries(filter)
    .filter(([, wanted]) => wanted !== null && wanted !== undefined && wanted !== '' && !isEmptyList(wanted))
    .map(([field, wanted]) => ({ field, wanted, matches: operator(op[field]) }))

  const found = rows.filter(
    (row) =>
      conditions.every(({ field, wanted, matches }) => matches(read(row, field), wanted)) &&
      (!search?.trim() || searched.some((field) => contains(read(row, field), search))),
  )
  // Who asks for no page gets everything.
  const size = Number(query.pageSize || (query.pageNo ? 10 : found.length))
  const start = (Number(query.pageNo || 1) - 1) * size
  return { rows: sorted(found, query).slice(start, start + size), total: found.length, found }
}

/** What a list answers: the rows of the page that was asked for, and how many there are in all. */
export function pageOf<Row extends object>(rows: Row[], query: Query, searched?: string[]) {
  const { rows: data, total } = select(rows, query, searched)
  return new Answer({ data, totalCount: total })
}

function operator(name = 'EQ') {
  const matches = OPERATORS[name]
  if (!matches) throw new Refusal([`未知的比较方式：${name}`, `Unknown operator ${name}`])
  return matches
}

/** A field, also one of a linked record: `style__name`. */
function read(row: any, field: string) {
  return field.split('__').reduce((record, name) => record?.[name], row)
}

function sorted<Row extends object>(rows: Row[], { sort, order = '' }: Query) {
  if (!sort) return rows
  const directions = order.split(',')
  const fields = sort.split(',').map((field, at) => ({ field, turn: directions[at]?.trim() === 'desc' ? -1 : 1 }))
  return [...rows].sort((one, other) => {
    for (const { field, turn } of fields) {
      const [a, b] = [read(one, field), read(other, field)]
      if (a !== b) return a < b ? -turn : turn
    }
    return 0
  })
}

function contains(value: unknown, part: unknown) {
  return String(value ?? '')
    .toLowerCase()
    .includes(String(part).trim().toLowerCase())
}

function isEmptyList(value: unknown) {
  return Array.isArray(value) && !value.length
}

/** Rows by what they share, in the order in which that first comes up. */
export function groupBy<Row, Key>(rows: Row[], keyOf: (row: Row) => Key): Map<Key, Row[]> {
  const groups = new Map<Key, Row[]>()
  for (const row of rows) {
    const key = keyOf(row)
    const group = groups.get(key)
    if (group) group.push(row)
    else groups.set(key, [row])
  }
  return groups
}
