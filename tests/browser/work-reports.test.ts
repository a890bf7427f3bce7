/*
 * Drives the pages on which finished pieces are reported, in a real browser, and checks both what
 * the page tells and what the back end received. Some tests go through the phone, where every
 * opened page is a numbered view; others open one address directly. A test chooses processes or
 * bundles, presses 确认上报 and then counts or compares the requests that `reports` gives. Where an
 * answer is to fail, come late or get lost, this is set up before the press that sends the
 * request. The recurring rule is that no piece is booked twice, however the answer goes astray.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, findNothing, open, openPhone, sentTo, useBrowser } from './browser'

const REPORT = '/garment/product/gongfei/log/create'
const TICKET = '/garment/product/gongfei/get'

useBrowser()

const reports = () => sentTo(REPORT)

/**
 * Types the code in place of using a camera. The last button needs `exact`, because Playwright
 * otherwise looks for a part of the name, and "Scan a label" contains "Scan" too.
 */
async function scan(phone: Page, ticket: string) {
  await phone.getByRole('button', { name: 'Scan a label' }).click()
  await phone.getByPlaceholder('Type a code, or pick a ticket').fill(ticket)
  await phone.getByRole('button', { name: 'Scan', exact: true }).click()
}

it('reports a scanned bundle once, and moves the order’s progress', async () => {
  const phone = await openPhone({ who: '13900000011' })
  const order = phone.frameLocator('[data-testid="view-1"]').locator('.list-card').first()
  await order.getByText('0.00%').waitFor()

  await scan(phone, 'GF47-1~M~35')
  const page = phone.frameLocator('[data-testid="view-2"]')
  await page.getByText('合肩').click()
  await page.getByText('上领').click()
  await expect.poll(() => page.getByLabel('数量').inputValue()).toBe('35')
  // A second press takes 上领 back, so the report holds 合肩 alone, as index 1.
  await page.getByText('上领').click()
  // Holding the answer for 300 ms makes the second click of the double click fall while the first
  // report is still under way.
  await answerNext({ path: REPORT, delay: 300 })
  await page.getByRole('button', { name: '确认上报' }).dblclick()

  await order.getByText('0.41%').waitFor()
  expect(await reports()).toMatchObject([{ processes: [{ num: 35, index: 1 }], staff_id: '11', remember: '' }])
  expect(await phone.evaluate('phone.views.length')).toBe(1)
})

it('reports a process on several bundles, tries only the first twice, and closes all three pages', async () => {
  const phone = await openPhone()
  await scan(phone, 'GF47-1')
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  await view(2).getByText('整扎上报').click()
  await view(3).getByText('上领').click()
  const page = view(4)
  // The label 款名 right after the number closes it, so that bundle 1 is not also found in a bundle
  // 10 or 12.
  const bundle = (number: number) => page.locator('.bundle', { hasText: new RegExp(`扎号:${number}款名`) })
  for (const number of [3, 1, 2]) await bundle(number).click()

  // The two failures meet the first two requests. Three bundles and one repeat make four requests,
  // and only bundle 2 is left as failed, so the other one that failed got through at its second
  // try.
  await answerNext({ path: REPORT, code: 500, msg: '系统忙', times: 2 })
  await page.getByRole('button', { name: '确认上报' }).dblclick()
  await phone.getByTestId('toast').getByText('扎号 2 上报失败: 系统忙').waitFor()
  expect(await reports()).toHaveLength(4)
  expect([await bundle(1).isDisabled(), await bundle(2).isDisabled()]).toEqual([true, false])

  await page.getByRole('button', { name: '确认上报' }).click()
  await expect.poll(() => phone.evaluate('phone.views.length')).toBe(1)
  const sent = await reports()
  // The fifth request equals the second field for field: only bundle 2 is sent again, with what it
  // carried before.
  expect(sent[4]).toEqual(sent[1])
})

it('reports no bundle again whose report arrived but whose answer was lost', async () => {
  const page = await open('/pages/my/phoneScanning/phoneScanning?no=GF47-1&staff_id=11')
  // Takes visible lines only, so that one locator serves the page for whole bundles and, after
  // going back, the ticket's page.
  const lines = page.locator('.process:visible')
  await page.getByText('整扎上报').click()
  await lines.getByText('上领').click()
  const bundles = page.locator('.bundle')
  for (const at of [0, 1]) await bundles.nth(at).click()
  // `route.fetch` lets the back end book the report, and `abort` then gives the page a network
  // error in place of the answer.
  await page.route(`**${REPORT}`, async (route) => {
    await route.fetch()
    await route.abort()
  })
  await page.getByRole('button', { name: '确认上报' }).click()
  await page.getByText('扎号 1、2: 没有收到回复').waitFor()
  expect([await bundles.nth(0).isDisabled(), await bundles.nth(1).isDisabled()]).toEqual([true, true])
  await page.getByRole('button', { name: '确认上报' }).click()
  await page.getByText('请先选择扎号').waitFor()

  await page.goBack()
  await page.goBack()
  await page.getByLabel('数量').waitFor()
  // Going back must show the ticket as it stands now: 上袖 comes second once 上领 has no pieces left
  // to report.
  await expect.poll(() => lines.nth(1).textContent()).toContain('上袖')
})

it('looks again for a bundle’s report that arrives late, and sends nothing', async () => {
  const page = await open('/pages/my/selectPrick/selectPrick?id=47&no=1&staff_id=0')
  const bundle = page.locator('.bundle').first()
  await bundle.click()
  await answerNext({ path: REPORT, broken: true })
  await page.getByRole('button', { name: '确认上报' }).click()
  await findNothing(page)
  // Plays the late arrival: the body that the page sent in vain is now booked without the page
  // knowing.
  await ask(REPORT, (await reports())[0] as object)
  await page.getByRole('button', { name: '确认上报' }).click()
  await page.getByText('已经成功').waitFor()
  expect(await bundle.isDisabled()).toBe(true)
  // One of the two is the page's broken request, the other comes from `ask`; the second press
  // added none.
  expect(await reports()).toHaveLength(2)
})

it('asks before it reports a bundle again that a slow server may still book, and then looks once more', async () => {
  const page = await open('/pages/my/selectPrick/selectPrick?id=47&no=1&staff_id=0')
  const confirm = page.getByRole('button', { name: '确认上报' })
  await page.locator('.bundle').first().click()
  let report = {}
  await page.route(`**${REPORT}`, async (route) => {
    report = route.request().postDataJSON()
    // Sets the page's clock 30 seconds ahead while its request is open, as if the server had taken
    // that long before the 504. The old `now` is kept in a constant, since the new function would
    // otherwise call itself without end.
    await page.evaluate(() => {
      const { now } = Date
      Date.now = () => now() + 30_000
    })
    await route.fulfill({ status: 504, body: '<html>' })
  })
  const isTold = page.getByText('扎号 1: 没有收到回复，可能已经保存')
  await confirm.click()
  await isTold.waitFor()
  // The first message has to be gone, or the next wait would be met by it instead of by the answer
  // to the second press.
  await isTold.waitFor({ state: 'detached' })
  await confirm.click()
  await isTold.waitFor()
  await confirm.click()
  await page.getByText('再提交一次').waitFor()
  // The report is booked while the question is open, so the page can learn of it only by looking
  // once more after the yes.
  await ask(REPORT, report)
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('之前的 35 件已经上报成功').waitFor()
  expect(await reports()).toHaveLength(1)
})

it('reports a colleague’s work once that arrives while the page asks whether to send it again', async () => {
  const page = await open('/pages/my/phoneScanning/phoneScanning?no=GF47-3&staff_id=12')
  const confirm = page.getByRole('button', { name: '确认上报' })
  await page.getByText('上领').click()
  await page.getByLabel('数量').fill('5')
  await page.route(`**${REPORT}`, async (route) => {
    await page.evaluate(() => {
      const { now } = Date
      Date.now = () => now() + 30_000
    })
    await route.fulfill({ status: 504, body: '<html>' })
  })
  // Listening begins before the press, because `waitForRequest` does not see requests that were
  // sent earlier.
  const request = page.waitForRequest(`**${REPORT}`)
  await confirm.click()
  await page.getByText('没有收到回复，可能已经保存').waitFor()
  await confirm.click()
  await page.getByText('再提交一次').waitFor()
  await ask(REPORT, (await request).postDataJSON())
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('之前的 5 件已经上报成功').waitFor()
  expect(await reports()).toHaveLength(1)
})

it('reports all that is left of a bundle, once it is known after a look at the others', async () => {
  const phone = await openPhone()
  await scan(phone, 'GF47-1')
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  await view(2).getByText('整扎上报').click()
  await view(3).getByText('上领').click()
  await view(4).locator('.bundle').first().waitFor()
  await answerNext({ path: TICKET, delay: 500 })
  await view(4).locator('.nav-back').click()
  const confirm = view(3).getByRole('button', { name: '确认上报' })
  await expect.poll(() => confirm.isDisabled()).toBe(true)
  // Playwright waits with the clicks until the button is enabled, so they come as soon as the rest
  // of the bundle is known. Only one report of 35 may follow.
  await confirm.dblclick()
  await expect.poll(() => phone.evaluate('phone.views.length')).toBe(1)
  expect(await reports()).toMatchObject([{ processes: [{ num: 35, index: 2 }] }])
})

it('chooses what was remembered, and keeps to the ticket that is shown', async () => {
  const page = await open('/pages/my/phoneScanning/phoneScanning?no=GF44-1&staff_id=1')
  const lines = page.locator('.process:visible')
  await lines.getByText('埋夹').click()
  await page.getByText('记住工序').click()
  // The field has to make 12 of this. The lot has 20 pieces, so 8 are left when the page is opened
  // again.
  await page.getByLabel('数量').fill('1 2件')
  await page.getByRole('button', { name: '确认上报' }).click()
  await page.getByText('上报成功').waitFor()

  // A new query before the hash makes the browser load the document anew; a change of the hash
  // alone would keep the page's memory.
  await page.goto(page.url().replace(/#.*/, '?again#/pages/my/phoneScanning/phoneScanning?no=GF44-1&staff_id=1'))
  await expect.poll(() => page.getByLabel('数量').inputValue()).toBe('8')
  await lines.getByText('上袖').click()

  const chooseLot = async (name: string) => {
    await page.locator('.pick-open').click()
    await page.getByRole('option', { name }).click()
  }
  await answerNext({ path: TICKET, code: 500, msg: '系统忙' })
  await chooseLot('整烫')
  await page.getByText('系统忙').waitFor()
  expect(await page.locator('.receiver').textContent()).toContain('合肩')
  // `self::*` tests the line itself, where `has` would otherwise look at what is inside it. The
  // two are the remembered 埋夹 and 上袖, still chosen after the failed change of lot.
  expect(await lines.filter({ has: page.locator('xpath=self::*[@aria-pressed="true"]') }).count()).toBe(2)

  await chooseLot('整烫')
  await lines.getByText('整烫').click()
  await page.getByRole('button', { name: '确认上报' }).click()
  await expect.poll(async () => (await reports())[1]).toMatchObject({ processes: [{ num: 20, index: 8 }] })
})

it('mixes no changed quantity with a report that has arrived without an answer', async () => {
  const page = await open('/pages/my/phoneScanning/phoneScanning?no=GF47-1&staff_id=0')
  const quantity = page.getByLabel('数量')
  const confirm = page.getByRole('button', { name: '确认上报' })
  await page.getByText('合肩').click()
  await quantity.fill('5')
  // The report is booked but its answer is lost, and the look at the ticket that follows fails as
  // well, so the page cannot tell which it was.
  await answerNext({ path: REPORT, lost: true })
  await answerNext({ path: TICKET, broken: true })
  await confirm.click()
  await page.getByText('还不知道是否成功').waitFor()

  await quantity.fill('8')
  await confirm.click()
  // The 8 must not be sent while the fate of the 5 is open. The look now finds the 5, leaves 30 of
  // 35, and clears the choice, so the next press asks for a process.
  await page.getByText('之前的 5 件已经上报成功').waitFor()
  await page.getByText('30 件').waitFor()
  await confirm.click()
  await page.getByText('请至少选择一道工序').waitFor()
  expect(await reports()).toHaveLength(1)
})
