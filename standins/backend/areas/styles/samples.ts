/*
 * Lists, shows and creates samples. A sample refers to its order and style by id, and their desk
 * number, name and picture are looked up whenever it is shown, so later changes to them appear.
 */
import { done, type Endpoint, type Endpoints } from '../../answers'
import { found, readOnly } from '../../collection'
import { now } from '../../factory/dates'
import { orders } from '../../factory/orders/orders'
import { numbered, samples as table, type Sample } from '../../factory/styles/samples'
import { styles } from '../../factory/styles/styles'

function show(sample: Sample) {
  return { ...sample, desk_no: orders.find(sample.orders_id)?.desk_no, style: styleOf(sample) }
}

function styleOf({ style_id }: Sample) {
  const { name, style_no, style_img } = styles.find(style_id) ?? {}
  return { name, style_no, style_img }
}

const create: Endpoint = ({ body: { orders_id, colors, dimensions, logs } }) => {
  // The style comes from the order, not from the request, so the two agree.
  const { id, style_id } = found(orders, orders_id)
  const sample = { orders_id: id, style_id, colors, dimensions, logs: numbered(logs), create_time: now() }
  return done(['添加成功', 'Added'], table.add(sample).id)
}

export const samples: Endpoints = {
  ...readOnly('/garment/sample/info', table, {
    row: show,
    // The detail carries the style's fields twice, nested under style and at the top level.
    detail: (sample) => ({ ...show(sample), ...styleOf(sample) }),
    search: ['desk_no', 'style__name', 'style__style_no'],
    newestFirst: true,
  }),
  'POST /garment/sample/info/create': create,
}
