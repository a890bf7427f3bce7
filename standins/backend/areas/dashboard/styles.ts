/** The cutting orders of a period by style, order by order, and who has worked on one of them. */
import { sameId } from '../../../../src/core/ids'
import type { StaffWork, StyleOrder, StyleStatistics } from '../../../../src/services/dashboard/styles'
import type { Call, Endpoint, Endpoints } from '../../answers'
import { moneyOf, ordersOf, productionTotals, type OrderWork } from '../../factory/dashboard/production'
import { styles } from '../../factory/styles/styles'
import { linksOf } from '../../factory/wages/earnings'
import { sumOf } from '../../factory/wages/settlements'
import { groupBy, pageOf } from '../../query'

/**
 * The paging and search shared by both style lists. The search looks at style_no and style_name,
 * so the rows must carry both under these names.
 */
function listOf<Row extends object>(rows: Row[], { pageNo, pageSize, style_search: search }: Call['body']) {
  return pageOf(rows, { pageNo, pageSize, search }, ['style_no', 'style_name'])
}

/**
 * An order whose style isn't found gets both fields undefined and still appears in the lists.
 */
function styleOf({ order }: OrderWork) {
  const { name, style_no } = styles.find(order.style_id) ?? {}
  return { style_name: name, style_no }
}

const byStyle: Endpoint = (call) => {
  // Orders without a style fall into one group of their own. Each group holds at least one order,
  // so reading its first one below is sound.
  const groups = [...groupBy(ordersOf(call), ({ order }) => order.style_id).values()]
  const rows = groups.map((group): StyleStatistics => {
    // The money is worked out once per order and then summed for the finished and the unfinished
    // part, so a style's row agrees with the rows of its orders.
    const money = group.map(moneyOf)
    return {
      ...{ style_id: group[0]!.order.style_id, ...styleOf(group[0]!) },
      total_bed: group.length,
      total_num: sumOf(group, ({ order }) => order.orders_num),
      total_price: money[0]!.total_price,
      finish_money: sumOf(money, ({ finish_money }) => finish_money),
      no_finish_money: sumOf(money, ({ no_finish_money }) => no_finish_money),
    }
  })
  return listOf(rows, call.body)
}

/**
 * Gives one row per order, with the same money fields as the styles are summed from. It doesn't
 * filter by style itself; the whole call goes to ordersOf, which makes the selection.
 */
const ordersOfStyle: Endpoint = (call) => {
  const rows = ordersOf(call).map((work): StyleOrder => {
    const { id, order_no, desk_no, orders_num, create_time } = work.order
    return { orders_id: id, order_no, desk_no, num: orders_num, create_time, ...styleOf(work), ...moneyOf(work) }
  })
  return listOf(rows, call.body)
}

/** One line for each process that somebody has worked on. */
const staffOfOrder: Endpoint = (call): StaffWork[] => {
  // The order is looked for among those that ordersOf gives for this call, not in the whole table.
  // An order of another company is therefore not found and gives an empty list.
  const work = ordersOf(call).find(({ order }) => sameId(order.id, call.body.orders_id))
  if (!work) return []
  // A person who did steps 2 and 5 of the order gets two lines, and several reports on step 2 are
  // added up in one of them.
  const lines = groupBy(work.reports, ({ staff_id, step_no }) => `${staff_id} ${step_no}`)
  return [...lines.values()].map((reports) => {
    const { realname, mobile } = linksOf(reports[0]!).person ?? {}
    return {
      ...{ realname, mobile, step_no: reports[0]!.step_no, desk_no: work.order.desk_no, ...styleOf(work) },
      num: sumOf(reports, ({ num }) => num),
      total: sumOf(reports, ({ total }) => total),
    }
  })
}

export const dashboardStyles: Endpoints = {
  'POST /data/panel/statisticsStyle': productionTotals,
  'POST /data/panel/statisticsStyleList': byStyle,
  'POST /data/panel/statisticsStyleDetailList': ordersOfStyle,
  'POST /data/panel/staffStyleDetailList': staffOfOrder,
}
