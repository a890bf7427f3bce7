/*
 * Chooses 9 March on four pages while the clock stands at 10 March 2026, and expects that date in
 * the last request each page sends. The taps of a row run in order, so a picker must be opened
 * before its wheel can be turned.
 */
import { expect, it } from 'vitest'
import { asked, newPage, open, useBrowser } from './browser'

useBrowser()

/**
 * The anchors matter: 9日 and 09日 match, 19日 and 29日 don't.
 */
const ON_WHEELS = ['.van-popup >> text=/^0?9日$/', '.van-popup >> text=确定']

it.each([
  ['/pages/production/claimInquiry', '/garment/product/gongfei/log/page', ['.field', ...ON_WHEELS, 'text="查询"']],
  ['/pages/order-food/order-record', '/garment/meal/staff/page', ['text=2026-03-10', ...ON_WHEELS]],
  ['/pages/stock/record', '/garment/stock/instock/page', ['text=选择时间', ...ON_WHEELS]],
  ['/pages/out/all-settle-detail', '/garment/outgoing/orderSettleLog/outgoing/settle-log/page', ['text=昨天']],
])('%s asks for the days that were chosen', async (route, path, taps) => {
  const page = await newPage()
  await page.clock.setFixedTime('2026-03-10T10:00:00')
  await open(route, undefined, page)
  for (const tap of taps) await page.locator(tap).filter({ visible: true }).first().click()
  await expect.poll(async () => JSON.stringify((await asked(path)).at(-1))).toContain('2026-03-09')
})
