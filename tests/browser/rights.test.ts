/*
 * Checks that what takes a right appears for the owner and stays away for a newcomer without any,
 * and that hidden rates show to nobody. Each case of the first table opens a page twice through
 * openFor, which signs in, waits until the rights are known and only then goes to the route. The
 * owner's visit proves that a locator finds something, without which its absence for the newcomer
 * would mean nothing.
 */
import type { Page, Route } from 'playwright-core'
import { expect, it } from 'vitest'
import { open, useBrowser } from './browser'

useBrowser()

const OWNER = { Token: 'demo-owner', name: '陈国强' }
/** Has no position yet, and with it no right. */
const NEWCOMER = { Token: 'staff-61-test', name: '施小兵' }

const CLOCK = '/pages/attendance-worker/attendanceWorker'

/** Opens a page for somebody whose rights are known: they come with his name. */
async function openFor({ Token, name }: typeof OWNER, route: string, taps: string[]) {
  const page = await open(CLOCK, { Token })
  await page.getByText(name).waitFor()
  // Set before the route changes, or the first request of the page to come could slip through
  // unaltered.
  await page.route('**/gongfei/log/page', hideRates)
  // Changing only the hash keeps the application loaded, and with it the rights it already knows.
  // The clock page is open already and needs no change.
  if (route !== CLOCK) await page.evaluate((route) => (location.hash = route), route)
  for (const tap of taps) await seen(page, tap).click()
  return page
}

/** Rates that are hidden show only to some. The demo factory hides none. */
async function hideRates(route: Route) {
  // The real answer is fetched and only open_status is replaced, so the rest of each report stays
  // as the server sent it.
  const response = await route.fetch()
  const answer = await response.json()
  for (const report of answer.data) report.open_status = 2
  return route.fulfill({ response, json: answer })
}

/**
 * Elements in the document that aren't visible don't count, neither when waiting nor when
 * counting, so a hidden one passes as absent.
 */
const seen = (page: Page, what: string) => page.locator(what).filter({ visible: true }).first()

// Each row holds the route, one locator that everybody must see, those that only the owner may
// see, and what to tap first to bring them into sight.
it.each<[route: string, everybody: string, owner: string[], taps?: string[]]>([
  [
    '/pages/my/phoneScanning/phoneScanning?no=GF47-1&staff_id=11',
    '.process',
    ['.process .price', 'text=上报明细', 'text=整扎上报'],
  ],
  ['/pages/my/bedScanning/bedScanning?no=GF47-1&staff_id=11', '.process', ['.process .price', 'text=上报明细']],
  [CLOCK, 'text=加班', ['text=审批']],
  [CLOCK, 'text=排班管理', ['.clock-menu >> text=考勤规则'], ['text=更多']],
  [CLOCK, 'text=保存并同步到考勤机', ['text=选择员工'], ['text=更多', 'text=人脸照片']],
  ['/pages/attendance-worker/applicationRecord', 'text=暂无数据', ['.search-box']],
  ['/pages/attendance-worker/ShiftManagement/scheduleindex', 'text=排班管理', ['text=考勤组名称']],
  ['/pages/production/list', 'text=查看工序', ['.menu >> text="外发"'], ['text=更多']],
  ['/pages/production/workdetail?id=906', 'text=多人工序', ['.quantity input']],
  ['/pages/production/worklist?id=47', 'text=多人工序', ['button.num']],
  ['/pages/production/tally?id=906', 'text=工序名称', ['text=工价']],
  ['/pages/cancel-accounting/index', '.search-box', ['text=批量取消']],
  ['/pages/order-food/index', 'text=明天', ['.nav-bar >> text=更多']],
  ['/pages/dashboard/salaryDetail?id=22&type=2', 'text=工价', ['role=cell >> text=/^\\d+\\.\\d+$/']],
  // These take all rights.
  ['/pages/message-user/index', 'text=公司通知', ['text=发通知']],
  ['/pages/remuneration/emolument-detail?id=61', 'text=全勤奖', ['text=自定义工资项']],
])('shows what takes a right only to whoever has it: %s', async (route, everybody, owner, taps = []) => {
  const page = await openFor(OWNER, route, taps)
  for (const what of owner) await seen(page, what).waitFor()
  const newcomer = await openFor(NEWCOMER, route, taps)
  // count() doesn't wait. Only when the part for everybody is there does a count of 0 mean that
  // the rest was left out.
  await seen(newcomer, everybody).waitFor()
  for (const what of owner) expect(await seen(newcomer, what).count(), what).toBe(0)
})

it.each([
  ['/pages/my/phoneScanning/phoneScanning?no=GF47-1&staff_id=11', '.process', '.price'],
  ['/pages/production/tally?id=906', 'text=工价', 'role=cell >> text=/^\\d+\\.\\d+$/'],
])('%s shows nobody a rate that is hidden from all', async (route, shown, rate) => {
  const page = await open(route)
  // The rate is visible at first, so the locator is known to match before its absence is checked
  // below.
  await seen(page, rate).waitFor()
  await page.route('**/gongfei/get?*', async (route) => {
    const response = await route.fetch()
    const answer = await response.json()
    for (const process of answer.data.record) process.open = false
    return route.fulfill({ response, json: answer })
  })
  // The handler changes only requests made from now on, so the page has to load its record again.
  await page.reload()
  await seen(page, shown).waitFor()
  expect(await seen(page, rate).count()).toBe(0)
})

it('goes on saying which right a page lacks when the message of it is gone', async () => {
  const page = await openFor(NEWCOMER, '/pages/order-food/today', [])
  // The reason is looked for in the page itself, in an element that remains after the message has
  // gone.
  await page.locator('.more-line').getByText('没有订餐管理权限').waitFor()
})
