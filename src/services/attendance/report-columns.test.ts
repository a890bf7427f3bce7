/*
 * Checks the tables of the day and month reports through their column definitions alone, without a
 * page. Each case names a field and a row with just what matters; `cellIn` picks the column, hands
 * it the value and the row, and gives the shown text and the look as a pair. The expected words
 * are Chinese, so the cases depend on that language's translations.
 */
import { expect, it } from 'vitest'
import { reportColumns } from './report-columns'
import type { DayReport, MonthReport, ReportKind } from './reports'

/**
 * A field without a column throws here, as the `!` only quiets the compiler. No `look` and a look
 * of `false` both come out as ''.
 */
function cellIn(kind: ReportKind, field: string, row: DayReport | MonthReport) {
  const { text, look } = reportColumns[kind].find((column) => column.field === field)!
  const value = (row as Record<string, unknown>)[field]
  return [text(value, row), look?.(value, row) || '']
}

const clocks = (...list: [string, number][]) =>
  list.map(([clock_time, status]) => ({ type: 1, time: '', clock_time, status }))

// Missing and zero are separate cases: no `work_time` gives '0h', 0 gives '0.00h', and '125' gives
// 125 / 60 = 2.08. Flags may be texts, too, and '0' must count as off.
it.each<[string, DayReport, string, string]>([
  ['pos_name', {}, '--', ''],
  ['rules_name', { rules_name: '裁剪', rules_id: 3 }, '裁剪', 'link'],
  ['rules_name', { rules_name: '裁剪' }, '裁剪', ''],
  ['work_time', {}, '0h', ''],
  ['work_time', { work_time: 0 }, '0.00h', ''],
  ['work_time', { work_time: '125' }, '2.08h', ''],
  ['absence', { absence: '1' }, '是', 'danger'],
  ['absence', { absence: '0' }, '否', ''],
  ['lateness_num', { lateness_num: 2, lateness_time: 90 }, '2次/1h30m', 'warning'],
  ['early_leave_num', { early_leave_num: 1, early_leave_time: 45 }, '1次/0h45m', 'warning'],
  ['lateness_num', {}, '0次/0', ''],
  ['lack_num', {}, '0', 'danger'],
  ['overtime_hours', { overtime_hours: 90 }, '1.50h', 'danger'],
  ['overtime_wage', { overtime_wage: 12.5 }, '12.5', 'danger'],
  ['overtime_wage', { overtime_wage: 0 }, '0.00', ''],
  ['status', { lock_status_text: '已冻结', absence: 1, normal: 1 }, '已冻结', 'danger'],
  ['status', { absence: 1 }, '旷工', 'danger'],
  ['status', { normal: 1, lock_status: 0 }, '正常', 'success'],
  ['status', { lock_status: '2' }, '异常', 'success'],
  ['status', { lock_status: 0 }, '异常', 'primary'],
  ['status', { lock_status: 1 }, '异常', 'warning'],
  ['status', {}, '异常', 'warning'],
  ['records', {}, '--', 'clocks'],
  ['records', { records: clocks(['08:01', 3], ['', 2], ['12:02', 1]) }, '08:01（异常） 12:02', 'clocks'],
  ['records', { records: JSON.stringify(clocks(['08:01', 3], ['17:30', 2])) }, '08:01（异常） 17:30（缺卡）', 'clocks'],
  ['records', { records: { ...clocks(['08:01', 1], ['12:02', 1]) } }, '08:01 12:02', 'clocks'],
  ['records', { records: clocks(['', 2]) }, '', 'clocks'],
  ['records', { records: '08:01' }, '--', 'clocks'],
  ['records', { records: {} }, '{}', 'clocks'],
])('shows of a day in %s: %j', (field, row, text, look) => {
  expect(cellIn('day', field, row)).toEqual([text, look])
})

// A month shows minutes as they are, 2/65, where a day would show 1h5m. Its early leaves are a
// warning even at 0/0.
it.each<[string, MonthReport, string, string]>([
  ['lateness_num', { lateness_num: 2, lateness_time: 65 }, '2/65', 'warning'],
  ['early_leave_num', {}, '0/0', 'warning'],
  ['settled_overtime_wage', {}, '0.00', 'success'],
  ['settling_overtime_wage', { settling_overtime_wage: 12.5 }, '12.50', 'warning'],
  ['overtime_wage', { overtime_wage: '0.00' }, '0.00', ''],
])('shows of a month in %s: %j', (field, row, text, look) => {
  expect(cellIn('month', field, row)).toEqual([text, look])
})
