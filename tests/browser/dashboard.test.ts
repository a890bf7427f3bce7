/*
 * Walks through the dashboard's boards: from totals down to one worker's lines, the download of a
 * sheet, failing loads and the change of day at midnight. Expected figures are not written down
 * but asked from the service with the same period as the page uses. PERIOD, the whole of last
 * month, is shared by the first two tests and has to match what the tab for last month sends. The
 * later tests look at the type and the days in the requests to see which period the board took.
 */
import dayjs from 'dayjs'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, open, openPhone, sentTo, useBrowser } from './browser'

useBrowser()

const BOARD = '/pages/dashboard/index'
/**
 * Going back a month stops at its last day: from 31 March it lands on the last of February, so the
 * month is never skipped.
 */
const lastMonth = dayjs().subtract(1, 'month')
const PERIOD = {
  start_time: lastMonth.format('YYYY-MM-01 00:00:00'),
  end_time: lastMonth.endOf('month').format('YYYY-MM-DD 23:59:59'),
}

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true })
/** The rows of a table, without its head. */
const rows = (page: Page, within = '.page') => page.locator(`${within} .scroll-table .row:not(.head)`)

it('leads from the totals of all styles to what one worker has done on one order', async () => {
  const page = await open(BOARD)
  await tab(page, '款式看板').click()
  await tab(page, '上月').click()
  const { data: totals } = await ask('/data/panel/statisticsStyle', PERIOD)
  await expect.poll(() => page.locator('.production-totals dd').first().innerText()).toBe(`${totals.total_bed_num} 床`)

  const { data: styles } = await ask('/data/panel/statisticsStyleList', { ...PERIOD, pageNo: 1, pageSize: 20 })
  // The second style is taken, so a page that opened the first whatever was tapped would fail at
  // the check of style_id.
  await rows(page).getByText(styles[1].style_name).click()
  await rows(page, '.van-popup').first().click()

  const { style_id } = styles[1]
  expect(await sentTo('/data/panel/statisticsStyleDetailList')).toMatchObject([{ ...PERIOD, style_id }])
  const { data: orders } = await ask('/data/panel/statisticsStyleDetailList', { ...PERIOD, style_id })
  const { orders_id, style_name, total_money } = orders[0]
  const { data: lines } = await ask('/data/panel/staffStyleDetailList', { ...PERIOD, orders_id })
  const { realname, mobile, step_no, total } = lines[0]
  // A row is named by the texts of its cells joined with blanks, so worker, phone, process and
  // amount must stand in this order.
  await page.getByRole('row', { name: [realname, mobile, step_no, total].join(' ') }).waitFor()
  const card = await page.locator('.card:visible').first().innerText()
  for (const value of [style_name, total_money, lines.length]) expect(card).toContain(String(value))
  // The ids are strings here, whereas the export further down sends company_id as a number.
  const sent = { ...PERIOD, type: 3, company_id: '1', orders_id: String(orders_id) }
  expect(await sentTo('/data/panel/staffStyleDetailList')).toContainEqual(sent)

  // The sheet of orders is found as it was left.
  await page.goBack()
  await rows(page, '.van-popup').first().waitFor()
  expect(await sentTo('/data/panel/statisticsStyleDetailList')).toHaveLength(2)
})

it('downloads the sheet of the board that is shown, for its days, with all rows that it has', async () => {
  const phone = await openPhone({ route: BOARD })
  const view = phone.frameLocator('[data-testid="view-1"]')
  await view.getByRole('tab', { name: '工序看板' }).click()
  await view.getByRole('tab', { name: '上月' }).click()
  // The board loads 20 rows at a time. A page of 500 is asked for to have the ids of all processes
  // at once.
  const { data: processes } = await ask('/data/panel/statisticsStepList', { ...PERIOD, pageNo: 1, pageSize: 500 })
  await view.getByText(processes[0].step_name).first().waitFor()
  await view.getByRole('button', { name: '下载' }).click()
  await view.getByText('下载工序报表').waitFor()
  const fetchSheet = view.locator('.van-popup').getByRole('button', { name: '下载' })
  // The failing request is the list, not the export. The ids are gathered from it first, so the
  // failed try must not reach the export, which is called once in the end.
  await answerNext({ path: '/data/panel/statisticsStepList', code: 999 })
  await fetchSheet.click()
  await phone.getByTestId('toast').getByText('下载失败，请重试').waitFor()
  await fetchSheet.click()
  await phone.getByRole('button', { name: 'Download', exact: true }).click()
  await phone.getByTestId('toast').getByText('下载完成').waitFor()
  // With 20 processes or fewer, the first page alone would do and the test would prove nothing.
  expect(processes.length).toBeGreaterThan(20)
  const step_ids = processes.map(({ id }: { id: number }) => id)
  expect(await sentTo('/data/panel/exportStep')).toEqual([{ ...PERIOD, step_ids, type: 3, company_id: 1 }])
})

it('shows no board without the company, and comes to rest when a board can’t load', async () => {
  // Without the user's company there is nothing to ask for, so not even the periods may show until
  // the retry succeeds.
  await answerNext({ path: '/admin/user/userInfo', code: 500, msg: '忙' })
  const page = await open(BOARD)
  await page.getByText('用户信息获取失败').waitFor()
  expect(await page.locator('.periods').count()).toBe(0)
  const again = page.getByRole('button', { name: '加载失败' })
  await again.click()
  await tab(page, '款式看板').click()
  await rows(page).first().waitFor()

  await answerNext({ path: '/data/panel/statisticsStyleList', code: 500, msg: '忙' })
  // A query by the days in the fields belongs to none of the named periods: their tabs lose the
  // selection, and type changes from 0 to 4.
  await page.getByRole('button', { name: '查询' }).click()
  await again.waitFor()
  expect(await page.locator('.periods [aria-selected="true"]').count()).toBe(0)
  await page.getByRole('button', { name: '查询' }).click()
  await rows(page).first().waitFor()
  expect((await sentTo('/data/panel/statisticsStyleList')).map(({ type }) => type)).toEqual([0, 4, 4])
})

it.each([
  [BOARD, '/employees/panel/settlePage'],
  ['/pages/remuneration/salary-detail?id=22', '/data/panel/salaryDetailList'],
])('%s moves on to the new day when it shows again after midnight', async (route, path) => {
  const page = await open(route)
  // The event is what a browser sends when a page is shown or hidden.
  const showAgain = () => page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect.poll(() => sentTo(path)).toHaveLength(1)
  // On the same day this must load nothing. An extra request would take the second place, which is
  // later expected to hold the new day.
  await showAgain()
  const tomorrow = dayjs().add(1, 'day')
  // Only the page's clock is moved; the test itself goes on with the real one.
  await page.clock.setFixedTime(tomorrow.toDate())
  await showAgain()
  const day = tomorrow.format('YYYY-MM-DD')
  await page.locator('.day-pair').getByText(day).first().waitFor()
  await expect.poll(() => sentTo(path)).toHaveLength(2)
  expect((await sentTo(path))[1]).toMatchObject({ type: 0, start_time: `${day} 00:00:00`, end_time: `${day} 23:59:59` })
})
