/** Orders and shipments as companies kept them before: an order with its bundles, checked, shipped and paid as a whole. */
import { ShipmentType } from '../../../../src/services/outsourcing/codes'
import { Answer, done, Refusal, type Endpoint, type Endpoints } from '../../answers'
import { found } from '../../collection'
import { daysAgo, now } from '../../factory/dates'
import { orders, ticketsOf } from '../../factory/orders/orders'
import { companyOf } from '../../factory/outsourcing/companies'
import { FACTORY, staff } from '../../factory/people/people'
import { styles } from '../../factory/styles/styles'
import { pageOf } from '../../query'
import { Table } from '../../table'

/**
 * Both times are empty text until something has happened: checking fills check_time, settling
 * fills update_time and pay_type.
 */
interface OlderOrder {
  id: number
  orders_id: number
  price: number
  kou_price: number
  check_time: string
  update_time: string
  pay_type?: string
}

/**
 * Two orders to start with. The first costs 3200 and is neither checked nor settled; the second
 * costs 2750, was checked 30 days ago and settled 28 days ago.
 */
const olderOrders = new Table<OlderOrder>(() =>
  [3, 10].map((orders_id, at) => ({
    ...{ orders_id, price: 3200 - at * 450, kou_price: at * 60 },
    ...{ check_time: at ? daysAgo(30) : '', update_time: at ? daysAgo(28) : '' },
  })),
)

/**
 * The first entry also serves as the sender's contact in the shipments below.
 */
const SAVED_ADDRESSES = [
  { id: 1, name: '董大勇', mobile: '13900000032', address: '杭州市萧山区经济技术开发区3号大街8号 一号仓' },
  { id: 2, name: '程立新', mobile: '13900000033', address: '杭州市萧山区经济技术开发区5号大街32号 二号仓' },
]

/**
 * Takes further fields of any name, since ship stores the request's fields as they come.
 */
interface StoredShipment {
  id: number
  outgoing_id: number
  create_time: string
  [field: string]: unknown
}

/** What has come back of the first order: a part by courier, and then a part that was fetched. */
const shipments = new Table<StoredShipment>(() => {
  // Builds on the first older order and its bundles: bundles one to five went 24 days ago, six to
  // ten 20 days ago. With fewer bundles the slices just get shorter.
  const order = olderOrders.rows[0]!
  const bundles = bundlesOf(order)
  const [contact] = SAVED_ADDRESSES
  return [0, 1].map((at) => ({
    ...{ outgoing_id: order.id, flow_type: ShipmentType.Finished, status: '1', remark: '', staff_id: 1 + at },
    ...{ send_name: contact!.name, send_mobile: contact!.mobile, send_address: contact!.address },
    ...(at ? { wuliu: 1, door_time: daysAgo(20) } : { wuliu: 2, wuliu_company: 1, wuliu_sn: 'SF1380000000' }),
    records: bundles.slice(at * 5, at * 5 + 5),
    create_time: daysAgo(24 - 4 * at),
  }))
})

/**
 * The bundles are read from the cutting order's tickets at each call and aren't stored with the
 * older order, so a changed quantity shows here at once. Shipments, by contrast, keep their own
 * list of records.
 */
function bundlesOf({ orders_id }: OlderOrder) {
  const order = found(orders, orders_id)
  return ticketsOf(order).map(({ id, gongfei_no, bundle_num, color, dimension, num }) => ({
    ...{ id, gongfei_no, bundle_num, color, dimension, num },
    beds: order.desk_no,
  }))
}

const get: Endpoint = ({ body: { id } }) => {
  // orders_id is taken off so that it isn't sent along, and is put back only for bundlesOf. The
  // answer's num is the sum over those bundles, and flow_id is the order's first shipment, or null
  // without one.
  const { orders_id, ...older } = found(olderOrders, id)
  const order = found(orders, orders_id)
  const records = bundlesOf({ orders_id, ...older })
  const person = { realname: staff.rows[0]!.realname }
  return {
    ...older,
    ...{ staff: person, check: person, out: companyOf(4), style: styles.find(order.style_id) ?? null },
    orders: { desk_no: order.desk_no },
    num: records.reduce((sum, { num }) => sum + num, 0),
    flow_id: shipments.rows.find(({ outgoing_id }) => outgoing_id === older.id)?.id ?? null,
    records,
  }
}

const ship: Endpoint = ({ body, user }) => {
  if (!body.records?.length) throw new Refusal(['请选择要发的扎号', 'Choose the bundles to ship'])
  // A sent id is dropped. The order's id is made a number, because the list of shipments compares
  // it strictly with one.
  const { id: _id, ...shipment } = body
  const outgoing_id = Number(body.outgoing_id)
  return done(
    ['发货成功', 'Shipped'],
    shipments.add({ ...shipment, outgoing_id, staff_id: user.id, create_time: now() }).id,
  )
}

/**
 * A shipment whose person isn't found shows an empty name.
 */
const withStaff = (shipment: Record<string, unknown>) => ({
  ...shipment,
  staff: { realname: staff.find(shipment.staff_id)?.realname ?? '' },
})

const PATH = '/garment/outgoing'

/**
 * These routes share their path with the newer orders but lie under names of their own, such as
 * "orders" and "flow".
 */
export const olderOutsourcing: Endpoints = {
  [`GET ${PATH}/orders/get`]: get,
  // Checking again sets a new time.
  [`POST ${PATH}/orders/check`]: ({ body: { id } }) => {
    found(olderOrders, id).check_time = now()
    return done(['核对成功', 'Checked'])
  },
  [`POST ${PATH}/orders/settle`]: ({ body: { id, pay_type } }) => {
    Object.assign(found(olderOrders, id), { pay_type, update_time: now() })
    return done(['结算成功', 'Settled'])
  },
  [`POST ${PATH}/flow/create`]: ship,
  // The status is kept as text, like the "1" of the shipments above.
  [`POST ${PATH}/flow/confirm`]: ({ body: { id } }) => {
    found(shipments, id).status = '2'
    return done(['已确认', 'Confirmed'])
  },
  [`POST ${PATH}/flow/page`]: ({ body: { outgoing_id, pageNo, pageSize } }) => {
    // filter makes a new list, so reversing it leaves the table's order alone. What was added last
    // comes first.
    const rows = shipments.rows.filter((shipment) => shipment.outgoing_id === Number(outgoing_id)).reverse()
    return pageOf(rows.map(withStaff), { pageNo, pageSize })
  },
  [`GET ${PATH}/flow/get`]: ({ body: { id } }) => withStaff(found(shipments, id)),
  // Saved addresses belong to the one factory; another company gets an empty list.
  [`POST ${PATH}/address/page`]: ({ user: { company_id } }) => {
    const rows = company_id === FACTORY.id ? SAVED_ADDRESSES : []
    return new Answer({ data: rows, totalCount: rows.length })
  },
}
