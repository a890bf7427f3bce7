/** Settlements, looked into and taken back as a whole or in part. */
import { sameId } from '../../../../src/core/ids'
import type {
  SettledOrder,
  SettledPerson,
  SettledProcess,
  SettledReport,
  SettledStyle,
} from '../../../../src/services/wages/settlements'
import { Answer, done, insist, type Call, type Endpoint, type Endpoints } from '../../answers'
import { found, readOnly } from '../../collection'
import { PAID, reports, UNSETTLED, type Report } from '../../factory/orders/reports'
import { linksOf, visibleStaff } from '../../factory/wages/earnings'
import { settlements, sumOf } from '../../factory/wages/settlements'
import { groupBy, select } from '../../query'
import { idsOf } from '../../table'
import { asManager } from './wages'

const PATH = '/garment/wage/settle'

/**
 * Narrows a settlement to one person, style or report. Parts that are left out don't narrow, and
 * several given together must all fit.
 */
type Parts = { staff_id?: number; style_id?: number; log_id?: number }

/**
 * A report has no style of its own here: it is reached through the order, so a report without an
 * order never fits a style.
 */
const isPart = (report: Report, { staff_id, style_id, log_id }: Parts) =>
  (!staff_id || sameId(report.staff_id, staff_id)) &&
  (!log_id || sameId(report.id, log_id)) &&
  (!style_id || sameId(linksOf(report).order?.style_id, style_id))

/** The reports of a settlement that somebody may see. */
function settled({ body, user }: Pick<Call, 'body' | 'user'>) {
  // Somebody who may see only his own wages gets only his own reports, even from a settlement that
  // covers many people. The sums built on this shrink in the same way.
  const people = new Set(visibleStaff(user).map(({ id }) => id))
  return reports.rows.filter(
    (report) => sameId(report.settlement_id, body.id) && people.has(report.staff_id) && isPart(report, body),
  )
}

/** One row for each group, with what it comes to. */
function grouped<Row extends object>(
  reports: Report[],
  keyOf: (report: Report) => unknown,
  show: (one: Report) => Row,
) {
  // The first report speaks for its group, so show should return only what keyOf makes equal.
  // Reports of 10 pieces for 12 and 5 pieces for 10 come to a settle_amount of 22 and a qty of 15.
  return [...groupBy(reports, keyOf).values()].map((group) => ({
    ...show(group[0]!),
    settle_amount: sumOf(group, ({ total }) => total),
    qty: sumOf(group, ({ num }) => num),
  }))
}

function styleOf(report: Report) {
  const { style, order } = linksOf(report)
  return { style_id: order?.style_id ?? 0, style_name: style?.name ?? '', style_no: style?.style_no ?? '' }
}

/**
 * Works on two levels: without a style_id there is one row for each style, and with one there is a
 * row for each order of that style, since settled has already narrowed the reports to it.
 */
const byStyle: Endpoint = (call): (SettledStyle | SettledOrder)[] =>
  call.body.style_id
    ? grouped(
        settled(call),
        (report) => linksOf(report).order?.id,
        (report) => ({
          ...styleOf(report),
          orders_id: linksOf(report).order?.id ?? 0,
          desk_no: linksOf(report).order?.desk_no,
        }),
      )
    : grouped(settled(call), (report) => linksOf(report).order?.style_id, styleOf)

const byStaff: Endpoint = (call): SettledPerson[] =>
  grouped(
    settled(call),
    ({ staff_id }) => staff_id,
    (report) => {
      const { realname, mobile } = linksOf(report).person ?? {}
      return { staff_id: report.staff_id, staff_name: realname, mobile }
    },
  )

/**
 * Steps are told apart by number, so two numbers that share a name stay two rows.
 */
const byProcess: Endpoint = (call): SettledProcess[] =>
  grouped(
    settled(call),
    ({ step_no }) => step_no,
    ({ step_no, step_name }) => ({ process_no: step_no, process_name: step_name }),
  )

const details: Endpoint = (call) => {
  // This request spells its paging fields differently from what select takes, so they are renamed.
  const { page_no, page_size } = call.body
  const { rows, total } = select(settled(call), { pageNo: page_no, pageSize: page_size })
  return new Answer({ data: rows.map(showReport), totalCount: total })
}

function showReport(report: Report): SettledReport {
  const { ticket, order, person } = linksOf(report)
  return {
    ...styleOf(report),
    ...{ log_id: report.id, staff_name: person?.realname, mobile: person?.mobile },
    ...{ order_no: order?.order_no, desk_no: order?.desk_no },
    ...{ gongfei_no: ticket?.gongfei_no, bundle_num: ticket?.bundle_num },
    ...{ process_no: report.step_no, process_name: report.step_name, create_time: report.create_time },
    ...{ qty: report.num, price: report.price, settle_amount: report.total },
  }
}

/** Frees reports, unless one of them is paid. A settlement that has none left disappears. */
function free(ids: number[], parts: Parts = {}) {
  // The ids are those of settlements. Unsettled reports have no settlement_id and so never match.
  const freed = reports.rows.filter((report) => ids.includes(report.settlement_id!) && isPart(report, parts))
  // Both checks come before the first change, so a refusal leaves every report as it was.
  insist(freed.length, ['没有可取消的结算', 'There is nothing to cancel'])
  // One paid report blocks everything chosen, but only what is chosen counts: the unpaid part of a
  // partly paid settlement can still be freed.
  insist(!freed.some(({ settle_status }) => settle_status === PAID), [
    '已发放的工资不能取消结算',
    'Wages that are paid out stay settled: cancel the payout first',
  ])
  // The reports must be freed before the next step looks for empty settlements. Of a settlement
  // with two reports, freeing one keeps it, and freeing the second removes it.
  for (const report of freed) Object.assign(report, { settle_status: UNSETTLED, settlement_id: undefined })
  settlements.remove(ids.filter((id) => !reports.rows.some(({ settlement_id }) => settlement_id === id)))
  return done(['已取消结算', 'Settlement cancelled'])
}

function cancelBy(field: keyof Parts) {
  return asManager(({ body }) => {
    // Without this check, a missing value would not narrow anything, and free would cancel the
    // whole settlement.
    insist(body[field], ['请选择要取消的内容', 'Choose what to cancel'])
    // Only the one field is passed on, so other parts in the request have no effect.
    return free([found(settlements, body.id).id], { [field]: body[field] })
  })
}

export const wageSettlements: Endpoints = {
  ...readOnly(PATH, settlements, {
    // A settlement is listed only if at least one of its reports is visible to the user and fits
    // the style and person asked for. This goes through the reports again for each settlement.
    only: ({ id }, { style_id, staff_id }, user) => settled({ body: { id, style_id, staff_id }, user }).length > 0,
    newestFirst: true,
  }),
  [`POST ${PATH}/del`]: asManager(({ body }) => free(idsOf(body.ids).map((id) => found(settlements, id).id))),
  [`POST ${PATH}/style-statistic`]: byStyle,
  [`POST ${PATH}/staff-statistic`]: byStaff,
  [`POST ${PATH}/style-process-statistic`]: byProcess,
  [`POST ${PATH}/details`]: details,
  [`POST ${PATH}/cancel-settle-by-style`]: cancelBy('style_id'),
  [`POST ${PATH}/cancel-settle-by-staff`]: cancelBy('staff_id'),
  [`POST ${PATH}/cancel-settle-by-log`]: cancelBy('log_id'),
}
