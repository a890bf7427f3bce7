import type { Style } from '../../../src/services/styles'
import { done, type Endpoint } from '../answers'
import { collection, found, readOnly } from '../collection'
import { daysAgo } from '../factory/dates'
import { categories, showStyle, styles as table } from '../factory/styles'
import type { NewRow } from '../table'

/** The process table of a saved style: copied by value, numbered and counted here. */
function tableOf({ processs, processs_id }: Partial<Style>, before?: Style) {
  if (!processs) return {}
  const id = Number(processs_id || processs.id || before?.processs_id)
  return { processs_id: id, processs: { ...processs, id, work: processs.process.length } }
}

const create: Endpoint = ({ body }) => {
  const style: NewRow<Style> = { ...body, ...tableOf(body), recycle_bin: 0, create_time: daysAgo(0) }
  return done(['添加成功', 'Added'], table.add(style).id)
}

/** Changes the fields that are sent. */
const edit: Endpoint = ({ body }) => {
  // Pages send whole records back, with what was only worked out for them.
  const { id, work: _work, price: _price, ...fields } = body
  const style = found(table, id)
  Object.assign(style, fields, tableOf(fields, style))
  return done(['修改成功', 'Saved'])
}

export const styles = {
  ...readOnly('/garment/style/info', table, {
    row: showStyle,
    search: ['name', 'style_no'],
    only: ({ recycle_bin }, { filter }) => filter?.recycle_bin !== undefined || !recycle_bin,
    newestFirst: true,
  }),
  'POST /garment/style/info/create': create,
  'POST /garment/style/info/edit': edit,
  ...collection('/garment/style/category', categories, { search: ['name'] }),
}
