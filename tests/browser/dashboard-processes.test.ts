/*
 * Follows the process board from choosing a style and some of its processes to the reports behind
 * one of them. Reports are first made directly at the service, so that there is something to find,
 * and the names to click are taken from the same ticket.
 */
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, useBrowser } from './browser'

useBrowser()

it('narrows the work to some processes of a style, and leads to the reports on one', async () => {
  const ticket = (await ask('/garment/product/gongfei/get?id=GF47-1')).data
  // Processes count from 1. The second gets no report, and its name is skipped below as well.
  const processes = [3, 1].map((index) => ({ index, num: 2 }))
  await ask('/garment/product/gongfei/log/create', { gongfei_id: ticket.id, staff_id: 14, processes })
  const { style } = (await ask(`/garment/product/orders/get?id=${ticket.orders_id}`)).data
  const [first, , third] = ticket.record.map(({ name }: { name: string }) => name)

  // The first load of the styles fails, and opening the picker must fetch them again.
  await answerNext({ path: '/garment/style/info/page', code: 500, msg: '忙' })
  const page = await open('/pages/dashboard/index')
  await page.getByText('工序看板').click()
  await page.getByText('款式列表获取失败').waitFor()
  const sheet = page.locator('.van-popup:visible')
  const confirm = sheet.getByRole('button', { name: '确定' })
  await page.getByRole('button', { name: '请选择款式' }).click()
  await sheet.getByRole('option', { name: style.name }).click()
  await confirm.click()
  await page.getByText('至少选择一道工序').waitFor()
  // The third is clicked before the first, and both the button and step_nos keep that order.
  for (const name of [third, first]) await sheet.getByRole('option', { name, exact: true }).click()
  await confirm.click()
  await page.getByRole('button', { name: `${third}/${first}` }).waitFor()

  const rows = page.locator('.scroll-table').first().getByRole('row')
  // Two processes and the head make three rows.
  await expect.poll(() => rows.count()).toBe(3)
  const [query] = (await asked('/data/panel/statisticsStepList')).slice(-1)
  expect(query!.body).toMatchObject({ type: 0, style_id: style.id, step_nos: [3, 1], pageNo: 1, pageSize: 20 })

  await rows.filter({ hasText: first }).click()
  const reports = sheet.getByRole('row').filter({ hasText: '周丽娟' })
  expect(await reports.first().innerText()).toMatch(/未结算$/)
})
