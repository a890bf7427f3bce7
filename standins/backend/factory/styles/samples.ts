/** Pieces that were kept as samples. */
import type { SampleGarment, SampleLog } from '../../../../src/services/styles/samples'
import { Table, type NewRow } from '../../table'
import { orders, ticketsOf } from '../orders/orders'

/** The order and its style are linked by their ids. */
export type Sample = Omit<SampleGarment, 'desk_no' | 'style' | 'name' | 'style_no' | 'style_img'>

/** A few orders have samples: two sizes of each colour. */
export const samples = new Table<Sample>(() =>
  orders.rows
    .filter(({ id, style_id }) => style_id && id % 4 === 1)
    .map((order): NewRow<Sample> => {
      const { id, style_id, colors, create_time } = order
      const dimensions = order.dimensions.slice(0, 2)
      const bundles = ticketsOf(order)
      const logs = colors.flatMap((color) =>
        dimensions.map((dimension): SampleLog => {
          const { bundle_num, gongfei_no, num } = bundles.find(
            (one) => one.color === color && one.dimension === dimension,
          )!
          return { color, dimension, bundle_num, gongfei_no, origin_num: num, num: 1 }
        }),
      )
      return { orders_id: id, style_id, colors, dimensions, logs: numbered(logs), create_time }
    }),
)

export function numbered(logs: SampleLog[]) {
  return logs.map((log, at) => ({ ...log, id: at + 1 }))
}
