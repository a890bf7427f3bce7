/*
 * Drives the pages that take back piecework reports and the one that changes a ticket's quantity,
 * through a real browser. Each test clicks its way through a page, then reads with sentTo which
 * request bodies went out to a path, or asks the service directly with ask. The first test runs
 * inside the phone's frame because it needs the scanner and the toasts, while the others open
 * their page alone. A prepared answer from answerNext has to be in place before the tap that
 * triggers its request.
 */
import dayjs from 'dayjs'
import { expect, it } from 'vitest'
import { answerNext, ask, open, openPhone, sentTo, useBrowser } from './browser'

useBrowser()

const LIST = '/garment/product/gongfei/log/page'
const CANCEL = '/garment/product/gongfei/log/cancel'
const today = dayjs().format('YYYY-MM-DD')

it('takes one report back, found by the code of its ticket', async () => {
  // The page lives in a frame of the phone. Its own buttons and cards are therefore looked up in
  // view, but the scan prompt and the toasts in phone.
  const phone = await openPhone({ route: '/pages/cancel-accounting/index' })
  const view = phone.frameLocator('[data-testid="view-1"]')
  const tab = (name: string) => view.getByRole('tab', { name })
  await view.locator('article').first().waitFor()
  expect((await sentTo(LIST)).at(-1)).toMatchObject({
    ...{ pageNo: 1, cancel: 1, op: { create_time: 'DATE_RANGE' } },
    filter: { settle_status: '1', create_time: [today, today] },
  })

  await view.getByRole('button', { name: '扫描' }).click()
  // Of the scanned text only the part before the first tilde becomes the search, so GF41-30~25~3XL
  // looks for GF41-30. The scan also widens the days from today to everything since 2000-01-01.
  await phone.getByRole('textbox', { name: 'Code' }).fill('GF41-30~25~3XL')
  await phone.getByRole('button', { name: 'Scan', exact: true }).click()
  await expect.poll(() => tab('不限').getAttribute('aria-selected')).toBe('true')
  expect((await sentTo(LIST)).at(-1)).toMatchObject({
    search: 'GF41-30',
    filter: { create_time: ['2000-01-01', today] },
  })

  const reports = view.locator('article')
  // Cards of the former list may still stand for a moment, hence the poll. An empty list passes
  // this check too; reading the text of a card further down waits until one is there.
  await expect.poll(async () => (await reports.allTextContents()).every((text) => text.includes('GF41-30'))).toBe(true)
  // This locator is evaluated anew at each use, so after a removal it can point at another card.
  // The text is kept beforehand to recognise the one that was taken back.
  const report = reports.filter({ hasText: '宋雪梅' }).first()
  const text = await report.textContent()
  const remove = async () => {
    await report.getByRole('button', { name: '删除' }).click()
    await view.locator('.van-dialog__confirm:visible').click()
  }
  // The first attempt is refused with a message, and the card has to stay in the list. The second
  // goes through, and both must have sent the same body.
  await answerNext({ path: CANCEL, code: 500, msg: '已经结算' })
  await remove()
  await phone.getByTestId('toast').filter({ hasText: '已经结算' }).waitFor()
  expect(await reports.allTextContents()).toContain(text)
  await remove()
  await view.locator('.van-dialog', { hasText: '已取消' }).waitFor()
  await expect.poll(() => reports.allTextContents()).not.toContain(text)
  const [refused, taken] = await sentTo(CANCEL)
  expect(taken).toEqual(refused)
  expect((await ask(LIST, { filter: { id: taken.id } })).data).toMatchObject([{ settle_status: 0 }])
})

it('takes back what is ticked of one person’s work, and nothing that has left the screen', async () => {
  const page = await open('/pages/cancel-accounting/index')
  await page.getByText('批量取消').click()
  // Confirming without a chosen option brings up the request for a worker, and the sheet has to be
  // opened again afterwards.
  await page.getByRole('option').first().waitFor()
  await page.locator('.van-popup:visible').getByText('确定').click()
  await page.getByText('请选择员工').waitFor()
  await page.getByText('批量取消').click()
  await page.locator('.van-popup:visible').getByRole('searchbox').fill('梁彩云')
  await page.keyboard.press('Enter')
  await page.getByRole('option', { name: '梁彩云' }).click()
  await page.locator('.van-popup:visible').getByText('确定').click()

  const cards = page.locator('.page:visible article')
  const all = page.getByRole('checkbox', { name: '全选' })
  const submit = page.getByRole('button', { name: '提交' })
  // A card that bears the day proves that the new list has arrived. Without that wait the next
  // step could act on the cards of the day before.
  const listDay = async (name: string, day: string) => {
    await page.getByRole('tab', { name }).last().click()
    await cards.getByText(day).first().waitFor()
  }
  await listDay('昨天', dayjs().subtract(1, 'day').format('YYYY-MM-DD'))
  // A click that has to wait for a new page's foot scrolls the page, and more rows come.
  await all.dispatchEvent('click')
  expect(await all.isChecked()).toBe(true)
  // Reaching the foot loads further rows, which come unticked, so the box for all must lose its
  // tick.
  await page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
  await expect.poll(() => cards.count()).toBeGreaterThan(10)
  expect(await all.isChecked()).toBe(false)

  await listDay('今天', today)
  // Everything loaded first was ticked under yesterday. Submitting under today must find nothing
  // chosen, since those rows are no longer shown.
  await submit.click()
  await page.getByText('请先选择计件记录').waitFor()

  const picker = page.locator('.van-popup:visible')
  const ownDays = page.getByRole('tab', { name: '自定义' }).last()
  await ownDays.click()
  // Leaving the picker by cancel must not select the tab of one's own days. Confirming it takes
  // today from 00:00 to 23:59.
  await picker.getByText('取消').click()
  expect(await ownDays.getAttribute('aria-selected')).toBe('false')
  await ownDays.click()
  await picker.getByText('确定').click()
  await page.getByText(`${today} 00:00 — ${today} 23:59`).waitFor()

  await cards.nth(1).click()
  await cards.nth(0).click()
  await submit.click()
  await page.locator('.van-dialog__confirm:visible').click()
  await page.locator('.van-dialog', { hasText: '已取消' }).waitFor()
  // This takes the first request to the cancel path. Had the submit without a choice sent
  // anything, it would turn up here and fail the check for two ids.
  const [{ id }] = await sentTo(CANCEL)
  expect(id).toHaveLength(2)
  expect(id[0]).toBeLessThan(id[1])
  const left = (await sentTo(LIST)).slice(-1)[0]
  expect(left.filter.create_time).toEqual([`${today} 00:00:00`, `${today} 23:59:59`])
})

it('leads from a lay and its bundle to the ticket whose quantity is changed', async () => {
  const page = await open('/pages/change-number/index')
  await page.getByRole('button', { name: '请选择' }).first().click()
  await page.getByRole('option', { name: '45床' }).click()
  // Both pickers start with the same label. Once the first shows its lay, the label is left to the
  // second, and the next click needs no index.
  await page.getByRole('button', { name: '45床' }).waitFor()
  await page.getByRole('button', { name: '请选择' }).click()
  await page.getByRole('option', { name: '扎' }).first().click()
  await page.getByRole('button', { name: '提交' }).waitFor()
  const [last] = (await ask('/garment/product/orders/get?id=45')).data.gongfeis.slice(-1)
  // The first bundle on offer leads to the last ticket of the order. It is fetched exactly twice,
  // with its id as a string.
  expect(await sentTo('/garment/product/gongfei/get')).toMatchObject([{ id: String(last.id) }, { id: String(last.id) }])
})
