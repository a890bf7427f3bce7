/*
 * Lists, creates, edits, bins and deletes styles, and serves their categories. A style holds its
 * process table inside itself, and creating and editing share one step that gives the table its id
 * and counts its rows. An edit also compares prices from before and after to send notices. Binning
 * only sets a flag, while deleting removes the record.
 */
import type { Style } from '../../../../src/services/styles/styles'
import { done, insist, type Endpoint } from '../../answers'
import { collection, found, readOnly } from '../../collection'
import { now } from '../../factory/dates'
import { priceChanged } from '../../factory/notices/events'
import { tell } from '../../factory/notices/notices'
import { orders } from '../../factory/orders/orders'
import { categories, showStyle, styles as table } from '../../factory/styles/styles'
import type { Owned } from '../../factory/people/people'
import { idsOf, type NewRow } from '../../table'

/** The process table of a saved style: copied by value, numbered and counted here. */
function tableOf({ processs, processs_id }: Partial<Style>, before?: Style) {
  // Where no table is sent, nothing is spread into the style, so an edit keeps its table and
  // count.
  if (!processs) return {}
  // The first id that isn't empty wins: a table sent without one, for a style whose processs_id is
  // 7, stays 7.
  const id = Number(processs_id || processs.id || before?.processs_id)
  return { processs_id: id, processs: { ...processs, id, work: processs.process.length } }
}

const create: Endpoint = ({ body, user: { company_id } }) => {
  const style: NewRow<Style & Owned> = {
    ...body,
    company_id,
    ...tableOf(body),
    recycle_bin: 0,
    create_time: now(),
  }
  return done(['添加成功', 'Added'], table.add(style).id)
}

/** Changes the fields that are sent. */
const edit: Endpoint = ({ body, user }) => {
  // Pages send whole records back, with what was only worked out for them.
  const { id, work: _work, price: _price, ...fields } = body
  const style = found(table, id)
  // This must be read before the assignment below, which puts a new table in place of the old one.
  const before = style.processs?.process ?? []
  Object.assign(style, fields, tableOf(fields, style))
  for (const { name, price } of style.processs?.process ?? []) {
    // A new or renamed process has no old price and causes no notice. Prices are compared as
    // numbers, so "1.20" equals 1.2.
    const old = before.find((process) => process.name === name)
    if (old && Number(old.price) !== Number(price)) tell(priceChanged(style.id, name, old.price, price, user))
  }
  return done(['修改成功', 'Saved'])
}

const moveToBin: Endpoint = ({ body: { id, recycle_bin } }) => {
  found(table, id).recycle_bin = Number(recycle_bin) === 1 ? 1 : 0
}

const del: Endpoint = ({ body }) => {
  const ids = idsOf(body.ids)
  // One style with orders stops the whole deletion, before anything is removed.
  insist(!orders.rows.some(({ style_id }) => ids.includes(style_id)), [
    '款式已有裁床单，不能删除',
    "Styles with cutting orders can't be deleted",
  ])
  table.remove(ids)
}

export const styles = {
  ...readOnly('/garment/style/info', table, {
    row: showStyle,
    search: ['name', 'style_no'],
    // Binned styles stay hidden unless the request itself filters by recycle_bin.
    only: ({ recycle_bin }, { filter }) => filter?.recycle_bin !== undefined || !recycle_bin,
    newestFirst: true,
  }),
  'POST /garment/style/info/create': create,
  'POST /garment/style/info/edit': edit,
  'POST /garment/style/info/recycleBin': moveToBin,
  'POST /garment/style/info/del': del,
  ...collection('/garment/style/category', categories, { search: ['name'] }),
}
