/** The store of finished garments. */
import type {
  Direction,
  StockedStyle,
  StockRecord,
  StockSums,
  StyleTickets,
} from '../../../../src/services/orders/stock'
import type { Style } from '../../../../src/services/styles/styles'
import { insist, type Endpoint, type Endpoints } from '../../answers'
import { found, readOnly } from '../../collection'
import { now } from '../../factory/dates'
import { finishedPieces, orders, ticketsOf } from '../../factory/orders/orders'
import { staff } from '../../factory/people/people'
import { inStock, movements } from '../../factory/orders/stock'
import { styles } from '../../factory/styles/styles'

const PATH = '/garment/stock'

/** The bundles of a style, without those of orders in the recycle bin. */
function bundlesOf({ id }: Pick<Style, 'id'>) {
  // finish_num is worked out for each ticket on a copy, so the stored tickets are not altered.
  return orders.rows
    .filter(({ style_id, deleted }) => style_id === id && !deleted)
    .flatMap(ticketsOf)
    .map((ticket) => ({ ...ticket, finish_num: finishedPieces(ticket) }))
}

function brief({ id, name, style_no, style_img, colors, dimensions, create_time }: Style): StockedStyle {
  return { id, name, style_no, style_img, colors, dimensions, create_time, stock: inStock(id) }
}

const sum = (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0)

/**
 * product_num and stock_num cover the rows that are passed in, while stock_total takes in all
 * styles, even those in the recycle bin that the list leaves out.
 */
const sums = (rows: StockedStyle[]): StockSums => ({
  product_num: sum(rows.flatMap(bundlesOf).map(({ finish_num }) => finish_num)),
  stock_num: sum(rows.map(({ stock }) => stock)),
  stock_total: sum(styles.rows.map(({ id }) => inStock(id))),
})

/**
 * Makes the endpoint for one direction. All checks come before the movement is added, so a refusal
 * leaves the store as it was.
 */
function move(direction: Direction): Endpoint {
  return ({ body: { num, style_id, color, dimension }, user, translate }) => {
    const style = found(styles, style_id)
    // A number sent as text is accepted: '5' becomes 5, while '1.5', '0' and 'x' are refused.
    // Quantities stay positive, and direction tells whether they came or went.
    const pieces = Number(num)
    insist(Number.isInteger(pieces) && pieces > 0, [
      '数量要是大于 0 的整数',
      'The quantity must be a whole number above 0',
    ])
    insist(style.colors.includes(color) && style.dimensions.includes(dimension), [
      '款式没有这个颜色或尺码',
      'The style has no such colour or size',
    ])
    // The limit holds for this colour and size, not for the style as a whole. With 8 left, taking
    // out 8 passes and 9 is refused; taking in has no upper limit.
    const left = inStock(style.id, { color, dimension })
    insist(direction === 'in' || pieces <= left, [
      `${color} ${dimension} 只有 ${left} 件库存`,
      `Only ${left} pieces of ${color} ${dimension}`,
    ])
    movements.add({
      ...{ direction, style_id: style.id, color, dimension },
      num: pieces,
      staff_id: user.id,
      create_time: now(),
    })
    return translate(direction === 'in' ? ['入库成功', 'Taken into stock'] : ['出库成功', 'Taken out of stock'])
  }
}

/**
 * Both directions share the table of movements, and only picks out one of them. Each direction
 * gets addresses of its own, so the two sets can be spread side by side below.
 */
function records(direction: Direction) {
  return readOnly(`${PATH}/${direction}stock`, movements, {
    // A style that can't be found leaves a blank name, so its old movements can still be listed.
    row: ({ id, style_id, num, staff_id, create_time }): StockRecord => ({
      ...{ id, style_id, num, create_time },
      style: { name: styles.find(style_id)?.name ?? '' },
      staff: { realname: found(staff, staff_id).realname },
    }),
    only: (movement) => movement.direction === direction,
    newestFirst: true,
  })
}

/**
 * The rows are styles, not movements; what is in stock is worked out for each row by brief.
 */
export const stock: Endpoints = {
  ...readOnly(`${PATH}/info`, styles, {
    row: brief,
    // Adds the bundles to the figures of the list, so a style's page can show where its pieces
    // came from.
    detail: (style): StyleTickets => ({ ...brief(style), gongfeis: bundlesOf(style) }),
    search: ['name', 'style_no'],
    only: ({ recycle_bin }) => !recycle_bin,
    newestFirst: true,
    sums,
  }),
  [`POST ${PATH}/info/in`]: move('in'),
  [`POST ${PATH}/info/out`]: move('out'),
  ...records('in'),
  ...records('out'),
}
