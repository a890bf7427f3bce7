import { expect, it } from 'vitest'
import { asked, newPage, open, useBrowser } from './browser'

useBrowser()

it.each([
  ['/', '/garment/product/orders/page'],
  ['/pages/production/worklist?id=40', '/garment/product/gongfei/page'],
  ['/pages/production/print?id=40', '/garment/product/orders/get'],
  ['/pages/production/workdetail?id=1', '/garment/product/gongfei/get'],
  ['/pages/model/list', '/garment/style/info/page'],
  ['/pages/out/index', '/garment/outgoing/order/page'],
  ['/pages/out/editOutgoing?id=12', '/garment/outgoing/order/get'],
  ['/pages/production/out/index?id=47', '/garment/product/orders/selectOutgoing'],
  ['/pages/dashboard/index', '/admin/user/userInfo'],
  ['/pages/stock/index', '/garment/stock/info/page'],
  ['/pages/attendance-worker/attendanceWorker', '/garment/checking/record/today'],
])('asks for what %s shows while its code loads, and not once more', async (route, path) => {
  const page = await newPage()
  await page.route('**/base.js', async (request) => {
    await expect.poll(() => asked(path), { timeout: 30_000 }).toHaveLength(1)
    await request.continue()
  })
  await open(route, { lang: 'zh', isSecurity: 1 }, page)
  await page.waitForSelector('.page')
  await page.waitForLoadState('networkidle')
  expect(await asked(path)).toHaveLength(1)
})
