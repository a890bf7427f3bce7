interface Row {
  id: number
}

/** A row as it is before the table has numbered it. */
export type NewRow<R> = Omit<R, 'id'>

const tables: Table<any>[] = []

/** All records of one kind. At a reset they are made anew, and a table that others need for it is made before them. */
export class Table<R extends Row> {
  private made?: R[]
  private byId?: Map<string, R>
  private lastId = 0

  constructor(private make: () => NewRow<R>[]) {
    tables.push(this)
  }

  get rows(): R[] {
    return (this.made ??= this.make().map((row) => this.number(row)))
  }

  find(id: unknown) {
    this.byId ??= new Map(this.rows.map((row) => [String(row.id), row]))
    return this.byId.get(String(id))
  }

  add(row: NewRow<R>) {
    const { rows } = this
    const added = this.number(row)
    rows.push(added)
    this.byId?.set(String(added.id), added)
    return added
  }

  remove(ids: number[]) {
    this.made = this.rows.filter(({ id }) => !ids.includes(id))
    this.byId = undefined
  }

  clear() {
    this.made = undefined
    this.byId = undefined
    this.lastId = 0
  }

  private number(row: NewRow<R>) {
    return Object.assign({ id: 0 }, row, { id: ++this.lastId }) as R
  }
}

export function resetTables() {
  tables.forEach((table) => table.clear())
  tables.forEach((table) => table.rows)
}

/** Ids travel as a number, as a text, joined by "," and as a list. */
export function idsOf(ids: unknown): number[] {
  return String(ids ?? '')
    .split(',')
    .filter(Boolean)
    .map(Number)
}
