/*
 * Checks the pages that list settlements and payouts: first that a record can be taken back, then
 * that the lists can be narrowed. Taking back is one scenario run over a table of cases, which
 * differ in page, tab, list, path and request body. Each run compares the server's list before and
 * after with what the page sent. The second test reads the filters from the last request instead.
 */
import dayjs from 'dayjs'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, sentTo, useBrowser } from './browser'

useBrowser()

const WAGE = '/garment/wage'
const RECORDS = '/pages/remuneration/settlement-record'
const PAYOUTS = '/pages/remuneration/payment-history'
const DETAIL = '/pages/remuneration/settle-record-detail?id=2'

interface TakingBack {
  what: string
  route: string
  tab?: string
  /** The list that the page shows. */
  list: string
  path: string
  /** What the question names beside the record. */
  question?: RegExp
  /** What is sent for a row of it. */
  body: (row: any) => object
}
/**
 * Bodies are compared exactly, types included: the id taken from the route stays the string '2',
 * and a whole settlement sends its id as a string, while a payout sends it as the list gave it.
 */
const takings: TakingBack[] = [
  {
    what: 'one report of a settlement',
    route: DETAIL,
    tab: '结算明细',
    list: 'settle/details',
    path: 'settle/cancel-settle-by-log',
    body: ({ log_id }) => ({ id: '2', log_id }),
  },
  {
    what: 'a style of a settlement',
    route: DETAIL,
    list: 'settle/style-statistic',
    path: 'settle/cancel-settle-by-style',
    body: ({ style_id }) => ({ id: '2', style_id }),
  },
  {
    what: 'a person of a settlement',
    route: DETAIL,
    tab: '按员工',
    list: 'settle/staff-statistic',
    path: 'settle/cancel-settle-by-staff',
    body: ({ staff_id }) => ({ id: '2', staff_id }),
  },
  {
    what: 'a whole settlement',
    route: RECORDS,
    list: 'settle/page',
    path: 'settle/del',
    question: /\d+ 人 · ￥\d+/,
    body: ({ id }) => ({ ids: String(id) }),
  },
  { what: 'a payout', route: PAYOUTS, list: 'issue/page', path: 'issue/del', body: ({ id }) => ({ ids: id }) },
]

it.each(takings)('takes back $what: refused, the question stays; its answer lost, it is done once', async (taking) => {
  const path = `${WAGE}/${taking.path}`
  // Reads the list straight from the server, past the page. A list without totalCount is counted
  // by its rows, so one row less shows up there only while the list fits into the ten asked for.
  const list = async () => {
    const { data, totalCount } = await ask(`${WAGE}/${taking.list}`, { id: 2, page_no: 1, page_size: 10 })
    return { rows: data, count: totalCount ?? data.length }
  }
  const { rows, count } = await list()
  // No list promises to find a record by its id.
  await answerNext({ path: `${WAGE}/${taking.list}`, where: { pageSize: 1 }, data: [], totalCount: 0 })

  const page = await open(taking.route)
  if (taking.tab) await page.getByRole('tab', { name: taking.tab }).click()
  await page
    .getByRole('button', { name: /取消(结算|发放)/ })
    .first()
    .click()
  if (taking.question) await page.locator('.van-dialog').getByText(taking.question).waitFor()
  const confirm = page.locator('.van-dialog__confirm')
  // A refusal must leave the question open and the record in place, so that the same button can be
  // pressed again.
  await answerNext({ path, code: 500, msg: '财务已锁账' })
  await confirm.click()
  await page.getByText('财务已锁账').waitFor()
  expect(await confirm.isVisible()).toBe(true)
  expect((await list()).count).toBe(count)

  // This time the record does go, though the page gets no answer. The question must close all the
  // same, and without a third request: the two bodies below are the refused one and this one.
  await answerNext({ path, lost: true })
  await confirm.click()
  await confirm.waitFor({ state: 'hidden' })
  expect((await list()).count).toBe(count - 1)
  // The row was read before anything was removed. It fits the button pressed above if the page
  // shows its rows in the server's order.
  const body = taking.body(rows[0])
  expect(await sentTo(path)).toEqual([body, body])
})

/**
 * Confirms the picker without touching it, so the range expected below is the one it opens with.
 */
async function chooseToday(page: Page) {
  await page.getByRole('button', { name: '请选择日期' }).click()
  await page.locator('.van-popup:visible footer').getByText('确定').click()
}
/**
 * dayjs leaves digits in a format as they are, so these are the first and the last second of
 * today.
 */
const today = [dayjs().format('YYYY-MM-DD 00:00:00'), dayjs().format('YYYY-MM-DD 23:59:59')]
const lastAsked = async (list: string) => (await asked(`${WAGE}/${list}/page`)).at(-1)!.body

it('finds settlements by style, person and days, and payouts by days', async () => {
  const page = await open(RECORDS)
  const cards = page.locator('article')
  const [style, person] = [page.locator('.pick-field').first(), page.locator('.pick-field').last()]
  await expect.poll(() => cards.count()).toBe(2)

  await style.click()
  await page.locator('.list-card:visible').getByText('直筒牛仔裤', { exact: true }).click()
  await expect.poll(() => style.textContent()).toMatch(/^直筒牛仔裤 - \w+/)
  await person.click()
  await page.getByRole('option', { name: '林玉琴' }).click()
  await page.locator('.sheet-confirm:visible').click()
  // The accountant sews nothing.
  await page.getByText('暂无数据').waitFor()
  expect(await lastAsked('settle')).toMatchObject({ style_id: 6, staff_id: expect.any(Number), filter: {}, pageNo: 1 })

  await person.getByRole('button', { name: '重置' }).click()
  await cards.first().waitFor()
  await chooseToday(page)
  await page.getByText('暂无数据').waitFor()
  const asking = await lastAsked('settle')
  expect(asking).toMatchObject({ style_id: 6, filter: { create_time: today }, op: { create_time: 'DATE_RANGE' } })
  // Resetting the person must drop the key altogether, while the chosen style stays in the
  // request.
  expect(asking).not.toHaveProperty('staff_id')

  const payouts = await open(PAYOUTS)
  await payouts.locator('article').first().waitFor()
  await chooseToday(payouts)
  await payouts.getByText('暂无数据').waitFor()
  // Payouts carry the range at the top level, whereas settlements have it inside filter, with
  // DATE_RANGE in op.
  expect(await lastAsked('issue')).toMatchObject({ create_time: today, filter: {} })
})
