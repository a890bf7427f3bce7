/*
 * Answers requests about processes: the names that a company's orders use, a searchable history of
 * process rows, new process tables, and a check on processes that are dropped from a style.
 * Storing a new table also feeds the history. The check reads styles, orders and tickets and
 * changes nothing.
 */
import type { ProcessRow, ProcessTable } from '../../../../src/services/styles/styles'
import { Answer, Refusal, type Endpoint, type Endpoints } from '../../answers'
import { collection } from '../../collection'
import { orders, ticketsOf } from '../../factory/orders/orders'
import { history, processTables, unknownRows } from '../../factory/styles/processes'
import { isOf } from '../../factory/people/people'
import { styles } from '../../factory/styles/styles'
import { select } from '../../query'
import { sameId } from '../../../../src/core/ids'

/**
 * Rows that unknownRows picks out go into the history as well; the answer is just the id of the
 * stored table.
 */
const create: Endpoint = ({ body }) => {
  const table = body as ProcessTable
  for (const entry of unknownRows(history.rows, table.process)) history.add(entry)
  return processTables.add(table).id
}

/** A process can't leave a style once somebody is to be paid for it. */
const validate: Endpoint = ({ body: { style_id, process } }) => {
  // With A, B and C stored and A and C sent, only B is missing. An unknown style, or one without a
  // table, has nothing missing and passes.
  const remaining = new Set(process.map(({ name }: ProcessRow) => name))
  const missing = styles.find(style_id)?.processs?.process.filter(({ name }) => !remaining.has(name)) ?? []
  const records = orders.rows
    .filter((order) => sameId(order.style_id, style_id))
    .flatMap((order) => ticketsOf(order).flatMap(({ record }) => record))
  // Processes are matched by name, so a renamed one counts as dropped. A record whose finish_num
  // is 0 doesn't block.
  const paid = missing.find(({ name }) => records.some((record) => record.name === name && record.finish_num > 0))
  if (paid) {
    throw new Refusal(
      [`“${paid.name}”已有计件记录，不能删除`, `"${paid.name}" has work reports and can't be deleted`],
      999,
    )
  }
}

/** Every process that the company's orders have, once. */
const names: Endpoint = ({ body, user }) => {
  const own = orders.rows.filter((order) => isOf(order, user.company_id)).flatMap(({ process }) => process)
  // The ids are positions in this answer, counted from 1, so they can shift when orders change and
  // shouldn't be stored.
  const rows = [...new Set(own.map(({ name }) => name))].map((name, at) => ({ id: at + 1, name }))
  return select(rows, body, ['name']).rows
}

export const processes: Endpoints = {
  'POST /garment/product/process/page': names,
  ...collection('/garment/style/process/history', history, { search: ['name'], newestFirst: true }),
  'POST /garment/style/process/create': create,
  'POST /garment/style/process/version/page': () => new Answer({ data: [], totalCount: 0 }),
  'POST /garment/style/info/processValidate': validate,
}
