/** The endpoints that most kinds of records have. */
import { Answer, done, Refusal, type Call, type Endpoints } from './answers'
import { isOf, type Owned, type Person } from './factory/people/people'
import { select } from './query'
import { idsOf, type NewRow, type Table } from './table'

interface Entity extends Owned {
  id: number
  /** 1 for entries that every company has. */
  is_sys?: 0 | 1
}

interface Look<Row> {
  /** The fields in which free text is looked for. */
  search?: string[]
  /** Records as lists show them, with what is linked to them. */
  row?: (record: Row, call: Call) => object
  /** One record as `get` shows it; without this as in lists. */
  detail?: (record: Row, call: Call) => object
  /** Which records belong in the list that was asked for, for whoever asks. */
  only?: (record: Row, body: any, user: Person) => boolean
  newestFirst?: boolean
  /** What is summed up over all records that were asked for, on whatever page they are. */
  sums?: (rows: any[]) => object
  /** The answer is just the rows, without their number in all pages. */
  bare?: boolean
}

/** `page` and `get`, for records that are only read or whose changes have rules of their own. */
export function readOnly<Row extends Entity>(path: string, table: Table<Row>, look: Look<Row> = {}): Endpoints {
  const { row = asStored, detail = row, only = () => true } = look

  function page(call: Call) {
    const { body, user } = call
    const records = table.rows.filter(
      (record) => (record.is_sys || isOf(record, user.company_id)) && only(record, body, user),
    )
    if (look.newestFirst) records.reverse()
    const { rows, total, found } = select(
      records.map((record) => row(record, call)),
      body,
      look.search,
    )
    return look.bare ? rows : new Answer({ data: rows, totalCount: total, extend: look.sums?.(found) })
  }

  return {
    [`POST ${path}/page`]: page,
    [`GET ${path}/get`]: (call) => detail(found(table, call.body.id), call),
  }
}

/** `page`, `get`, `create`, `edit` and `del`. */
export function collection<Row extends Entity>(path: string, table: Table<Row>, look: Look<Row> = {}): Endpoints {
  return {
    ...readOnly(path, table, look),
    [`POST ${path}/create`]: ({ body, user: { company_id } }) =>
      done(['添加成功', 'Added'], table.add({ ...body, company_id } as NewRow<Row>).id),
    [`POST ${path}/edit`]: ({ body }) => {
      Object.assign(found(table, body.id), body, { id: Number(body.id) })
      return done(['修改成功', 'Saved'])
    },
    [`POST ${path}/del`]: ({ body }) => {
      const ids = idsOf(body.ids)
      if (ids.some((id) => found(table, id).is_sys)) {
        throw new Refusal(['系统自带的不能删除', "System entries can't be deleted"])
      }
      table.remove(ids)
      return done(['删除成功', 'Deleted'])
    },
  }
}

export function found<Row extends Entity>(table: Table<Row>, id: unknown) {
  const record = table.find(id)
  if (!record) throw new Refusal(['记录不存在', "This record doesn't exist"])
  return record
}

function asStored(record: object) {
  return record
}
