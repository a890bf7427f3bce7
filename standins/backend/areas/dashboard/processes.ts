/** What was sewn in a period, process by process. */
import { sameId } from '../../../../src/core/ids'
import type { ProcessReport, ProcessSum } from '../../../../src/services/dashboard/processes'
import type { Call, Endpoint, Endpoints } from '../../answers'
import { productionTotals } from '../../factory/dashboard/production'
import { UNSETTLED, type Report } from '../../factory/orders/reports'
import { departments } from '../../factory/people/people'
import { linksOf, pieceWork, visibleStaff } from '../../factory/wages/earnings'
import { sumOf } from '../../factory/wages/settlements'
import { groupBy, pageOf } from '../../query'

/** Orders may be cut without a style. */
const styleIdOf = (report: Report) => linksOf(report).order?.style_id ?? 0

/** The latest first. */
function workOf({ body: { start_time, end_time, style_id, step_nos, step_no }, user }: Call) {
  // Brings the ways of naming processes into one list: step_nos [3, 4] gives [3, 4], step_no 3
  // alone gives [3], and neither gives an empty list, which lets every process through. When both
  // are sent, step_nos wins.
  const steps = [step_nos ?? step_no ?? []].flat()
  // Only the period is handed to pieceWork; style and process are filtered here. Style 0 can be
  // asked for and finds the orders without a style, because only undefined means no choice.
  return pieceWork(visibleStaff(user), { start_time, end_time })
    .filter((report) => style_id === undefined || sameId(styleIdOf(report), style_id))
    .filter((report) => !steps.length || steps.some((no) => sameId(no, report.step_no)))
    .reverse()
}

/**
 * Expects at least one report, which holds for groups made by groupBy. The reports come from
 * workOf, latest first, so the first one supplies the style and the name shown for the process.
 */
function sumUp(reports: Report[]): ProcessSum {
  const [latest] = reports as [Report]
  const { style } = linksOf(latest)
  const prices = reports.map(({ price }) => price)
  // With prices 0.5, 0.6 and 0.5 the row shows "0.5-0.6", a text; with one price throughout it
  // stays a number.
  const [lowest, highest] = [Math.min(...prices), Math.max(...prices)]
  // The id is put together from style and step, so that the export can pick rows by it: style 12
  // and step 7 give 12007. This stays unique as long as step numbers are below 1000.
  return {
    id: styleIdOf(latest) * 1000 + Number(latest.step_no),
    ...{ style_id: styleIdOf(latest), style_no: style?.style_no, style_name: style?.name },
    ...{ step_no: latest.step_no, step_name: latest.step_name },
    step_name_list: [...new Set(reports.map(({ step_name }) => step_name))],
    // Larger sizes may be paid better.
    price: lowest === highest ? lowest : `${lowest}-${highest}`,
    num: sumOf(reports, ({ num }) => num),
    total_money: sumOf(reports, ({ total }) => total),
  }
}

/**
 * Flattens a report and its linked records into one row. Missing links leave their fields
 * undefined, and the two states go out as the texts '0' and '1', not as numbers.
 */
function show(report: Report): ProcessReport {
  const { ticket, order, style, person } = linksOf(report)
  const { step_no, current_step, price, num, total, create_time, open_status, settle_status } = report
  return {
    ...{ realname: person?.realname, mobile: person?.mobile, dep_name: departments.find(person?.dep_id)?.name },
    ...{ style_no: style?.style_no, style_name: style?.name, desk_no: order?.desk_no },
    ...{ bundle_num: ticket?.bundle_num, dimension: ticket?.dimension, color: ticket?.color },
    ...{ step_no, current_step, price, num, total, create_time },
    open_status: open_status === 1 ? '1' : '0',
    settle_status: settle_status === UNSETTLED ? '0' : '1',
  }
}

const sums: Endpoint = (call) => {
  const { pageNo, pageSize } = call.body
  // The style is part of the key, because step 3 of one style is a different process from step 3
  // of another. Orders without a style share style 0.
  const groups = groupBy(workOf(call), (report) => `${styleIdOf(report)} ${report.step_no}`)
  return pageOf([...groups.values()].map(sumUp), { pageNo, pageSize })
}

const reportsOf: Endpoint = (call) => {
  // Only the paging fields go on to pageOf, since workOf has already applied the filters of the
  // body.
  const { pageNo, pageSize } = call.body
  return pageOf(workOf(call).map(show), { pageNo, pageSize })
}

export const processBoard: Endpoints = {
  'POST /data/panel/statisticsStep': productionTotals,
  'POST /data/panel/statisticsStepList': sums,
  'POST /data/panel/statisticsStepDetailList': reportsOf,
}
