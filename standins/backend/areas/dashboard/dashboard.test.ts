/*
 * These tests check that separate boards agree on the money and pieces of the same period, and
 * that a request can't reach another company's work. Each test calls the merged endpoints directly
 * as functions, without a server in between. The first goes down from the wage totals to styles,
 * then to the orders of one style, then to the staff lines of each order, and compares sums at
 * each step. The tables are shared between the tests, so they are reset before each one.
 */
import { beforeEach, expect, it } from 'vitest'
import { Answer } from '../../answers'
import { periodOf } from '../../factory/dates'
import { staff } from '../../factory/people/people'
import { resetTables } from '../../table'
import { endpoints } from '..'

const OWNER = 1
const [start_time, end_time] = periodOf(3)
const PERIOD = { start_time, end_time }

/**
 * Runs an endpoint as the given member of staff. Some endpoints return an Answer and others plain
 * data, so both are brought down to the data here.
 */
function ask(path: string, body: object = PERIOD, who = OWNER): any {
  const call = { body, user: staff.find(who)!, token: '', translate: ([text]: string[]) => text! }
  const answer = endpoints[`POST ${path}`]!(call)
  return answer instanceof Answer ? answer.parts.data : answer
}

/**
 * Sums in whole cents, so that exact comparison works: 0.1 and 0.2 add up to 0.30000000000000004,
 * which becomes 30.
 */
const total = (rows: Record<string, any>[], field: string) =>
  Math.round(100 * rows.reduce((sum, row) => sum + Number(row[field]), 0))

beforeEach(resetTables)

it('counts the same work by style, by order and by worker as the wages do', () => {
  const { piece_rate_wage } = ask('/employees/panel/total')
  const styles = ask('/data/panel/statisticsStyleList', { ...PERIOD, pageNo: 1, pageSize: 100 })
  expect(total(styles, 'finish_money')).toBe(Math.round(100 * piece_rate_wage))
  expect(total(ask('/employees/panel/wageGather', { ...PERIOD, pageNo: 1, pageSize: 500 }), 'amount_total')).toBe(
    total(styles, 'finish_money'),
  )

  const [style] = styles
  const orders = ask('/data/panel/statisticsStyleDetailList', { ...PERIOD, style_id: style.style_id })
  // A style's total_bed counts its cutting orders, so the detail list has to hold one row for
  // each.
  expect(orders).toHaveLength(style.total_bed)
  expect(total(orders, 'finish_money')).toBe(total([style], 'finish_money'))
  // The staff lines split an order by person and process, and no money may be lost or counted
  // twice in the split.
  for (const order of orders) {
    const lines = ask('/data/panel/staffStyleDetailList', { ...PERIOD, orders_id: order.orders_id })
    expect(total(lines, 'total')).toBe(total([order], 'finish_money'))
  }

  const totals = ask('/data/panel/statisticsStyle')
  expect(totals.total_bed_num).toBe(styles.reduce((sum: number, row: any) => sum + row.total_bed, 0))
  const { finish_num } = ask('/garment/product/gongfei/log/finishNum')
  expect(totals.finish_piece_num).toBe(finish_num)
})

it('shows nobody the work of another company, whatever the request names', () => {
  // Somebody of company 2 asks while the request names company 1; the user has to decide, not the
  // body.
  const workshop = staff.rows.find(({ company_id }) => company_id === 2)!.id
  const own = ask('/data/panel/statisticsStyleDetailList', PERIOD).map((order: any) => order.orders_id)
  const theirs = ask('/data/panel/statisticsStyleDetailList', { ...PERIOD, company_id: 1 }, workshop)
  expect(theirs.filter((order: any) => own.includes(order.orders_id))).toEqual([])
  // An order of the other company gives an empty list instead of a refusal.
  expect(ask('/data/panel/staffStyleDetailList', { ...PERIOD, company_id: 1, orders_id: own[0] }, workshop)).toEqual([])
})
