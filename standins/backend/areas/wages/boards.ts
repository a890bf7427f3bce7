/** What people have earned, report by report, day by day and summed up. */
import type { DailySalary, PayrollDetail, WageSummary } from '../../../../src/services/wages/boards'
import type { Call, Endpoints } from '../../answers'
import type { Report } from '../../factory/orders/reports'
import { departments } from '../../factory/people/people'
import { linksOf, pieceWork, visibleStaff } from '../../factory/wages/earnings'
import { sumOf } from '../../factory/wages/settlements'
import { groupBy, select } from '../../query'

/** The latest first. */
function workOf({ body, user }: Call) {
  // The reversal works in place, so pieceWork has to return an array of its own, not a stored one.
  return pieceWork(visibleStaff(user, { ids: body.staff_id }), body).reverse()
}

/**
 * Only the paging fields are handed on, because workOf has already applied the rest of the
 * request.
 */
const rowsOfPage = <Row extends object>(rows: Row[], { pageNo, pageSize }: Call['body']) =>
  select(rows, { pageNo, pageSize }).rows

/**
 * Reports and pieces are counted apart: reports of 10 and 5 pieces give a total_count of 2 and a
 * total_num of 15.
 */
const sumsOf = (reports: Report[]) => ({
  total_count: reports.length,
  total_num: sumOf(reports, ({ num }) => num),
  total_amount: sumOf(reports, ({ total }) => total),
})

/**
 * A report whose ticket, order or style can't be found is still shown, with those fields
 * undefined.
 */
function showReport(report: Report): PayrollDetail {
  const { ticket, order, style } = linksOf(report)
  const { id, step_name, num, price, total, create_time } = report
  return {
    ...{ id, step_name, step_name_list: step_name, num, price, total, create_time },
    ...{ desk_no: order?.desk_no, style_name: style?.name, style_no: style?.style_no },
    ...{ color: ticket?.color, dimension: ticket?.dimension },
    ...{ bundle_num: ticket?.bundle_num, gongfei_no: ticket?.gongfei_no },
  }
}

/**
 * Grouping comes before paging, so a page holds so many people, not so many reports, and nobody's
 * sum is cut in two by a page break.
 */
function summaries(call: Call): WageSummary[] {
  const groups = [...groupBy(workOf(call), ({ staff_id }) => staff_id).values()]
  return rowsOfPage(groups, call.body).map((reports) => {
    const person = linksOf(reports[0]!).person!
    // The price is part of the key, so one step paid at two rates gives two lines: 10 pieces at
    // 1.2 and 5 at 1.5 come to 12 and 7.5, not to one line with a misleading price.
    const works = [...groupBy(reports, (report) => `${linksOf(report).style?.id} ${report.step_name} ${report.price}`)]
    return {
      ...{ employ_id: person.id, employ_name: person.realname, employ_phone: person.mobile },
      dept_name: departments.find(person.dep_id)?.name,
      amount_total: sumsOf(reports).total_amount,
      works: works.map(([, same]) => {
        // Any report of the group would do here, since the key makes style, step and price the
        // same for all of them.
        const { style_no, style_name, step_name, step_name_list, price } = showReport(same[0]!)
        const { total_num, total_amount } = sumsOf(same)
        return {
          style_no,
          style_name,
          step_name,
          step_name_list,
          price,
          num: total_num,
          total: total_amount,
          remark: '',
        }
      }),
    }
  })
}

export const wageBoards: Endpoints = {
  'POST /data/panel/salaryStatistics': (call) => sumsOf(workOf(call)),
  'POST /data/panel/salaryDetailList': (call) => ({ rows: rowsOfPage(workOf(call), call.body).map(showReport) }),
  'POST /data/panel/dailySalaryList': (call) => {
    // The first ten characters of the time are its date, which makes one group for each day.
    const days = groupBy(workOf(call), ({ create_time }) => create_time.slice(0, 10))
    const rows = [...days].map(([daily_date, reports]): DailySalary => ({ daily_date, ...sumsOf(reports) }))
    return { rows: rowsOfPage(rows, call.body) }
  },
  'POST /employees/panel/wageGather': summaries,
}
