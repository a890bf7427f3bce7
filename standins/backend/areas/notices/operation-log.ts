/** The company's log: who did what, and to which bundle or style. */
import { LogType } from '../../../../src/services/notices/codes'
import type { Endpoints } from '../../answers'
import { readOnly } from '../../collection'
import { operationLog as kept, type StoredLogEntry } from '../../factory/notices/events'
import { orders, tickets } from '../../factory/orders/orders'
import { staff } from '../../factory/people/people'
import { styles } from '../../factory/styles/styles'

const PATH = '/qv/log'

/**
 * Follows the entry to its ticket, from there to the order and on to the style, and adds their
 * names and numbers to what is stored. Where a link is missing, staff_name is blank and the other
 * added fields are undefined.
 */
function show(entry: StoredLogEntry) {
  const ticket = tickets.find(entry.gongfei_id)
  const order = orders.find(ticket?.orders_id)
  // A style named by the entry itself wins over the one reached through its order.
  const style = styles.find(entry.style_id ?? order?.style_id)
  return {
    ...entry,
    staff_name: staff.find(entry.staff_id)?.realname ?? '',
    ...{ desk_no: order?.desk_no, order_no: order?.order_no },
    ...{ style_no: style?.style_no, style_name: style?.name },
    ...{ gongfei_no: ticket?.gongfei_no, bundle_num: ticket?.bundle_num },
  }
}

const list = readOnly(PATH, kept, {
  row: show,
  search: ['log_title', 'staff_name', 'desk_no', 'order_no', 'style_no', 'style_name', 'gongfei_no'],
  newestFirst: true,
})

export const operationLog: Endpoints = {
  [`POST ${PATH}/page`]: list[`POST ${PATH}/page`]!,
  // Label and value are the same text, taken from LogType, so a type added there is offered here
  // too.
  [`GET ${PATH}/type/list`]: () => Object.values(LogType).map((type) => ({ label: type, value: type })),
}
