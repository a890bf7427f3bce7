import { expect, it } from 'vitest'
import type { PieceworkScanLog } from '@/services/orders/reports'
import { hidesPrices, payrollRow, payrollSums } from './payroll'

const report = { step_no: '1', num: 10, price: 0.1, total: 1, open_status: 1, style: null, orders: null, gongfei: null }
const reports = [report, { ...report, step_no: '1234567', price: 0.2, total: 2, open_status: 2 }] as PieceworkScanLog[]

it('sums up what is shown, and hides every price where one rate is hidden', () => {
  const table = (showsPrices: boolean) => reports.map((one) => payrollRow(one, showsPrices))
  expect(payrollSums(table(true))).toEqual({ num: '20', price: '0.3', total: '3' })
  expect(table(true).map(({ step_no }) => step_no)).toEqual(['1', '1234...'])

  expect([hidesPrices(reports), hidesPrices(reports.slice(0, 1))]).toEqual([true, false])
  expect(table(false).map(({ price, total }) => [price, total])).toEqual([
    ['-', '-'],
    ['-', '-'],
  ])
  expect(payrollSums(table(false))).toEqual({ num: '20', price: '0', total: '0' })
})
