/** One person's reports as the rows of a table, with what they come to. */
import { zero } from '@/core/values'
import type { PieceworkScanLog } from '@/services/orders/reports'
import { asNumber } from './earnings'

const HIDDEN = '-'
const HIDDEN_RATE = 2

/** One report with a hidden rate hides all prices from whoever doesn't manage wages. */
export const hidesPrices = (reports: Pick<PieceworkScanLog, 'open_status'>[]) =>
  reports.some(({ open_status }) => Number(open_status) === HIDDEN_RATE)

export function payrollRow(report: PieceworkScanLog, showsPrices: boolean) {
  const { style, orders, gongfei, step_no, price, total } = report
  const no = String(step_no ?? '')
  return {
    ...report,
    step_no: no.length > 4 ? `${no.slice(0, 4)}...` : no,
    deskNo: orders?.desk_no,
    ordersNo: orders?.order_no,
    styleName: style?.name,
    styleNo: style?.style_no,
    bundleNum: gongfei?.bundle_num,
    gongfei_no: gongfei?.gongfei_no,
    price: showsPrices ? price : HIDDEN,
    total: showsPrices ? total : HIDDEN,
  }
}

/** What the shown rows come to. What is hidden counts as nothing. */
export function payrollSums(rows: { num: number; price: number | string; total: number | string }[]) {
  const sum = (field: 'num' | 'price' | 'total') =>
    zero(rows.reduce((sum, row) => Math.round((sum + asNumber(row[field])) * 10_000) / 10_000, 0))
  return { num: sum('num'), price: sum('price'), total: sum('total') }
}
