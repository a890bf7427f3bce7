/** The sheets of the dashboard's boards, each a table of what its board counts, and those of the wage list. */
import { sameId, type Id } from '../../../../src/core/ids'
import type { ProcessSum } from '../../../../src/services/dashboard/processes'
import type { StyleOrder, StyleStatistics } from '../../../../src/services/dashboard/styles'
import type { WageSummary } from '../../../../src/services/wages/boards'
import { totalWage } from '../../../../src/services/wages/earnings'
import { keep } from '../../../storage/files'
import { Answer, type Call, type Endpoint, type Endpoints } from '../../answers'
import type { Report } from '../../factory/orders/reports'
import { linksOf, pieceWork, visibleStaff, wagesOf } from '../../factory/wages/earnings'
import { sumOf } from '../../factory/wages/settlements'
import { groupBy } from '../../query'
import { wageBoards } from '../wages/boards'
import { processBoard } from './processes'
import { dashboardStyles } from './styles'

type Line = Record<string, unknown>

/** Without a choice, everything. */
const isChosen = (ids: Id[] | undefined, id?: Id | null) => !ids?.length || ids.some((one) => sameId(one, id))

/**
 * The whole body goes along as the filter, so a sheet made from reports covers the same selection
 * as pieceWork makes for that request.
 */
const workOf = ({ body, user }: Call) => pieceWork(visibleStaff(user), body)

/** All rows of a board, whatever its pages hold. */
function rowsOf<Row>(endpoint: Endpoint, call: Call): Row[] {
  // The call is copied with one huge page in place of the requested one, while the other filters
  // in the body still apply. A board with more than 100,000 rows would be cut off here.
  const answer = endpoint({ ...call, body: { ...call.body, pageNo: 1, pageSize: 100_000 } })
  return (answer instanceof Answer ? answer.parts.data : answer) as Row[]
}

/**
 * Gives one line for each report that passes isMeant. The callback gets the linked records as well
 * as the report, because one sheet chooses by the order and another by the step number of the
 * report itself.
 */
function reportLines(call: Call, isMeant: (links: ReturnType<typeof linksOf>, report: Report) => boolean = () => true) {
  return workOf(call).flatMap((report): Line[] => {
    const links = linksOf(report)
    // Inside flatMap an empty list drops the report, so filtering and mapping need linksOf only
    // once per report.
    if (!isMeant(links, report)) return []
    // Any of these links may be missing. The line then keeps its key with an undefined value,
    // which becomes an empty cell and leaves the columns aligned.
    const { ticket, order, style, person } = links
    const line = {
      ...{ 姓名: person?.realname, 款号: style?.style_no, 床次: order?.desk_no, 扎号: ticket?.bundle_num },
      ...{ 颜色: ticket?.color, 尺码: ticket?.dimension, 工序: report.step_name, 单价: report.price },
      ...{ 数量: report.num, 金额: report.total, 时间: report.create_time },
    }
    return [line]
  })
}

function payslips(call: Call): Line[] {
  // One line per person who has reports in the selection; whoever has none gets no payslip. The
  // groups are made from existing reports, so each has a first one from which the person can be
  // read.
  return [...groupBy(workOf(call), ({ staff_id }) => staff_id).values()].map((reports) => {
    const { realname, mobile } = linksOf(reports[0]!).person ?? {}
    // Pieces and money are summed separately over the same group: reports of 10 pieces for 5 and
    // 20 pieces for 8 give 30 and 13.
    const [num, total] = [sumOf(reports, ({ num }) => num), sumOf(reports, ({ total }) => total)]
    return { 姓名: realname, 手机号: mobile, 件数: num, 计件工资: total }
  })
}

/**
 * Unlike the payslips, this starts from the people and not from their reports. The ids in the
 * request's filter narrow the people handed to wagesOf, and the body is passed on for the wages
 * themselves.
 */
const wageSlips = ({ body, user }: Call) =>
  wagesOf(visibleStaff(user, { ids: body.filter?.id }), body).map((row): Line => {
    // Somebody without wage settings still gets a line, with these four cells empty.
    const { basic_pay, five_fund, overtime_pay, atten_bonus } = row.setting ?? {}
    return {
      ...{ 姓名: row.realname, 手机号: row.mobile, 已结算: row.settle_price, 未结算: row.open_price },
      ...{ 底薪: basic_pay, 五险一金: five_fund, 加班费: overtime_pay, 全勤奖: atten_bonus, 总工资: totalWage(row) },
    }
  })

/** The lines of each sheet, by its address. */
const SHEETS: Record<string, (call: Call) => Line[]> = {
  'data/panel/exportStyle': (call) =>
    rowsOf<StyleStatistics>(dashboardStyles['POST /data/panel/statisticsStyleList']!, call)
      .filter(({ style_id }) => isChosen(call.body.style_ids, style_id))
      .map((row) => ({
        ...{ 款名: row.style_name, 款号: row.style_no, 总床数: row.total_bed, 总件数: row.total_num },
        ...{ 总工价: row.total_price, 完成金额: row.finish_money, 未完成金额: row.no_finish_money },
      })),
  'data/panel/exportStyleDetail': (call) =>
    rowsOf<StyleOrder>(dashboardStyles['POST /data/panel/statisticsStyleDetailList']!, call)
      .filter(({ orders_id }) => isChosen(call.body.orders_ids, orders_id))
      .map((row) => ({
        ...{ 款名: row.style_name, 款号: row.style_no, 床次: row.desk_no, 数量: row.num, 总工价: row.total_price },
        ...{ 完成金额: row.finish_money, 未完成金额: row.no_finish_money, 创建时间: row.create_time },
      })),
  'data/panel/exportStaffStyleDetail': (call) =>
    reportLines(call, ({ order }) => isChosen([call.body.orders_id].filter(Boolean), order?.id)),
  'data/panel/exportStep': (call) =>
    rowsOf<ProcessSum>(processBoard['POST /data/panel/statisticsStepList']!, call)
      .filter(({ id }) => isChosen(call.body.step_ids, id))
      .map((row) => ({
        ...{ 款名: row.style_name, 款号: row.style_no, 工序: row.step_name, 单价: row.price },
        ...{ 总件数: row.num, 总金额: row.total_money },
      })),
  'data/panel/exportStepDetail': (call) =>
    reportLines(call, (_, { step_no }) => isChosen([call.body.step_no].filter(Boolean), step_no)),
  'garment/wage/info/exportWage2': wageSlips,
  'employees/panel/exportPayslip': payslips,
  'employees/panel/exportSpecification': (call) => reportLines(call),
  'employees/panel/exportEmployWageData': (call) =>
    rowsOf<WageSummary>(wageBoards['POST /employees/panel/wageGather']!, call)
      .filter(({ employ_id }) => isChosen(call.body.employ_ids, employ_id))
      .flatMap(({ employ_name, works = [] }) =>
        works.map((work) => ({
          ...{ 姓名: employ_name, 款名: work.style_name, 款号: work.style_no, 工序: work.step_name },
          ...{ 单价: work.price, 数量: work.num, 金额: work.total },
        })),
      ),
}

/**
 * Every cell is quoted, so commas and line breaks inside a value don't split it, and quotes in it
 * are doubled: 5" wide becomes "5"" wide". Null and undefined become an empty cell, while 0 stays
 * 0.
 */
const cell = (value: unknown) => `"${String(value ?? '').replace(/"/g, '""')}"`

function asFile(path: string, lines: Line[]) {
  // The headings are the keys of the first line. This works because all lines of a sheet are built
  // with the same keys in the same order; a key added to only some lines would shift their cells.
  // A sheet without lines gets a single heading saying that there is no data.
  const rows = [Object.keys(lines[0] ?? { 暂无数据: '' }), ...lines.map(Object.values)]
  // The byte order mark lets Excel read the Chinese text as UTF-8. The inner join has no argument
  // and so uses commas, and the rows end in CRLF as is usual for CSV.
  const content = `\uFEFF${rows.map((row) => row.map(cell).join()).join('\r\n')}`
  return {
    url: keep(`exports/${path.split('/').pop()}-${Date.now()}.csv`, { type: 'text/csv; charset=utf-8', content }),
  }
}

/**
 * Turns the table of sheets into endpoints: the key becomes the POST address, and its last part
 * the beginning of the file name. A new sheet needs only an entry in SHEETS.
 */
export const dashboardExports: Endpoints = Object.fromEntries(
  Object.entries(SHEETS).map(([path, linesOf]) => [`POST /${path}`, (call: Call) => asFile(path, linesOf(call))]),
)
