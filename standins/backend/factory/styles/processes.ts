/** The process tables that were made, and every process that was ever in one, to be used again. */
import type { ProcessHistoryEntry } from '../../../../src/services/styles/processes'
import type { ProcessRow, ProcessTable } from '../../../../src/services/styles/styles'
import { Table, type NewRow } from '../../table'
import { styles } from './styles'

export const processTables = new Table<ProcessTable & { id: number }>(() =>
  styles.rows.map(({ processs }) => processs!),
)

type Entry = NewRow<ProcessHistoryEntry>

export const history = new Table<ProcessHistoryEntry>(() =>
  styles.rows.reduce<Entry[]>((known, { processs }) => [...known, ...unknownRows(known, processs!.process)], []),
)

/** What isn't in the history yet with its name and its price. */
export function unknownRows(known: Entry[], rows: ProcessRow[]): Entry[] {
  const keyOf = ({ name, price }: Partial<ProcessRow>) => `${price} ${name}`
  const keys = new Set(known.map(({ data }) => keyOf(data ?? {})))
  return rows.filter((row) => !keys.has(keyOf(row))).map((row) => ({ name: row.name, data: { ...row } }))
}
