/*
 * Pays for outgoing work in three ways: several orders together, one order in a dialog, and chosen
 * bundles of one order. A last test follows a workshop from its summary to the orders of a sender.
 * Where whole orders are paid, the settled amount is often read from the server before and after,
 * which shows whether money was booked once. Answers for the lists are replaced where the page has
 * to cope with old, changed or failing data.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, findNothing, open, takeEverything, useBrowser } from './browser'

const ORDER = '/garment/outgoing/order'

useBrowser()

/**
 * The exact name keeps 结算 from matching 去结算(2) as well, and the filter passes over buttons that
 * are in the document but hidden.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).locator('visible=true')
const settled = async (id: number) => (await ask(`${ORDER}/get?id=${id}`)).data.settled_amt

const LOSSES = [
  { loss: 'two taps', play: { delay: 300 } },
  { loss: 'a lost answer', play: { lost: true } },
  { loss: 'a lost request', play: { broken: true }, again: true },
]

it.each(LOSSES)('settles chosen orders together, and once: $loss', async ({ play, again }) => {
  await takeEverything()
  const page = await open('/pages/out/bath-settle-select-page')
  const marks = page.locator('.choice-mark')
  // Tapped in reverse, and that order is kept: the second card comes first on the next page, where
  // its total is compared, and first in the request, as order 3 with 100.5.
  await marks.nth(1).click()
  await marks.nth(0).click()
  const total = await page
    .locator('.outgoing-card')
    .nth(1)
    .getByText(/总金额/)
    .innerText()
  await button(page, '去结算(2)').click()
  const amounts = page.getByLabel('结算金额')
  await amounts.nth(0).fill(' 100.5 ')
  // The second amount is still empty, so this press must be refused without a request; the count
  // below leaves no room for one.
  await button(page, '结算').click()
  await page.getByText('请输入本次结算金额').waitFor()
  await amounts.nth(1).fill('0.1')
  expect(await page.locator('.outgoing-card:visible').first().innerText()).toContain(total)

  const before = [await settled(3), await settled(5)]
  await answerNext({ path: `${ORDER}/settle`, ...play })
  await button(page, '结算').dblclick()
  if (again) {
    await findNothing(page)
    await button(page, '结算').click()
  }
  await button(page, '去结算(0)').waitFor()
  // The list of orders loads anew, though the phone app may close the pages above it at once.
  expect(await page.evaluate(() => localStorage.getItem('outgoing_list_patch_id'))).toBeTruthy()
  const requests = await asked(`${ORDER}/settle`)
  expect(requests).toHaveLength(again ? 2 : 1)
  expect(requests.at(-1)!.body).toEqual({
    settle_item_list: [
      { order_id: 3, amt: 100.5, remarks: '' },
      { order_id: 5, amt: 0.1, remarks: '' },
    ],
  })
  // Sums with fractions such as 0.1 aren't exact in floating point, hence the comparison by
  // closeness.
  expect(await settled(3)).toBeCloseTo(before[0] + 100.5)
  expect(await settled(5)).toBeCloseTo(before[1] + 0.1)
})

it('offers the workshops to filter by also where they couldn’t be read with the page', async () => {
  await answerNext({ path: `${ORDER}/outgoing/company/list`, code: 500, msg: '系统忙' })
  const page = await open('/pages/out/bath-settle-select-page')
  await page.getByText('系统忙').waitFor()
  // The error was the answer to the first request for the workshops; the filter must offer the
  // names all the same.
  await page.locator('.filter-card .pick-open').first().click()
  await page.getByRole('option', { name: '萧山锦绣制衣加工厂' }).click()
  await expect.poll(async () => (await asked(`${ORDER}/page`)).at(-1)!.body).toMatchObject({ outgoingCompanyId: 2 })
})

it('offers no paid order again to whoever went back before the answer came', async () => {
  const page = await open('/pages/out/bath-settle-select-page')
  await page.locator('.choice-mark').first().click()
  await button(page, '去结算(1)').click()
  await page.getByLabel('结算金额').fill('1')
  await answerNext({ path: `${ORDER}/settle`, delay: 800 })
  await button(page, '结算').click()
  await expect.poll(() => asked(`${ORDER}/settle`)).toHaveLength(1)
  await page.goBack()
  // Straight after going back the order is still chosen, as the answer takes 800 ms. When it
  // arrives, the count falls to 0 without another tap.
  await button(page, '去结算(1)').waitFor()
  await button(page, '去结算(0)').waitFor()
})

it('settles hundreds of orders together, and says which of them a colleague has paid meanwhile', async () => {
  await takeEverything()
  const { data } = await ask(`${ORDER}/page`, { pageNo: 1, pageSize: 10, outgoingStatus: 3 })
  // These orders, with ids 1000 to 1299, are made up here, so the list, the sums and the payment
  // are all answered by the test as well.
  const many = Array.from({ length: 300 }, (_, at) => ({ ...data[0], id: 1000 + at, outgoing_no: `WF${1000 + at}` }))
  await answerNext({ path: `${ORDER}/page`, data: many, totalCount: many.length })
  const records = many.map(({ id, settled_amt }) => ({
    order_id: id,
    settled_amt: settled_amt + (id === 1234 ? 5 : 0),
  }))
  // Order 1234 alone has 5 more settled here than in the list, which is how a colleague's payment
  // looks to the page.
  await answerNext({ path: `${ORDER}/outgoing/composite/page`, data: { records }, times: 9 })
  await answerNext({ path: `${ORDER}/settle`, code: 200, msg: '结算成功' })

  const page = await open('/pages/out/bath-settle-select-page')
  await page.locator('.choice-mark').nth(299).waitFor({ state: 'attached' })
  await page.evaluate(() => document.querySelectorAll<HTMLElement>('.choice-mark').forEach((mark) => mark.click()))
  await button(page, '去结算(300)').click()
  await page.getByLabel('结算金额').first().waitFor()

  // As if each had its amount.
  await page.evaluate(() => {
    const key = 'bath_settle_selected_orders'
    const orders: object[] = JSON.parse(localStorage.getItem(key)!)
    localStorage.setItem(key, JSON.stringify(orders.map((order) => ({ ...order, settleAmount: 1 }))))
  })
  // The page takes its orders from storage when it loads, so the reload makes it see the 1 written
  // for each.
  await page.reload()
  await button(page, '结算').click()
  await page.getByText(/^WF1234\s/).waitFor()
  await button(page, '确定').click()
  await button(page, '去结算(0)').waitFor()
  const [request] = await asked(`${ORDER}/settle`)
  // Once the user has confirmed, the order that was named goes along with the others, all in one
  // request.
  expect((request!.body as { settle_item_list: unknown[] }).settle_item_list).toHaveLength(300)
})

it('pays two equal parts of an order, and proposes no third one, whatever its list says in between', async () => {
  const path = `${ORDER}/outgoing/composite/page`
  // Asked before either payment, so the rows built from it know of neither.
  const { data } = await ask(path, { received_company_id: 2 })
  // What was entered last may come back.
  const records = data.records.map((row: object) => ({ ...row, current_settle_amount: '10.00', remarks: '首付' }))
  const page = await open('/pages/out/new-goto-settle?outgoingCompanyId=2')
  const amount = page.getByLabel('结算金额')
  async function openDialog() {
    await page.getByRole('radio').first().click()
    // Only the radio button chooses.
    await page.locator('.order-account').nth(1).getByText('扎数').click()
    await button(page, '结算').click()
    expect(await page.getByLabel('外发单号').inputValue()).toBe(records[0].outgonging_no)
    expect([await amount.inputValue(), await page.getByLabel('备注').inputValue()]).toEqual(['', ''])
  }
  const before = await settled(3)
  // The next answer for the list is an error in the first round and the old rows in the second.
  // The dialog must close in both, and must open empty again although those rows carry 10.00 and
  // 首付. An amount already filled in would invite a third payment.
  for (const answer of [{ code: 500, msg: '系统忙' }, { data: { records } }]) {
    await openDialog()
    await amount.fill('10')
    await answerNext({ path, ...answer })
    await button(page, '确定').click()
    await amount.waitFor({ state: 'hidden' })
  }
  await openDialog()
  expect(await settled(3)).toBe(before + 20)
  // In the phone app whoever comes back is in another web view.
  await answerNext({ path, data: { records } })
  await page.reload()
  await openDialog()
})

it('pays what the user decides on after he was told that a colleague has paid just that', async () => {
  const page = await open('/pages/out/new-goto-settle?outgoingCompanyId=2')
  const before = await settled(3)
  await page.getByRole('radio').first().click()
  await button(page, '结算').click()
  await ask(`${ORDER}/settle`, { settle_item_list: [{ order_id: 3, amt: 20 }] })
  const amount = page.getByLabel('结算金额')
  await amount.fill('20')
  await button(page, '确定').click()
  const question = page.getByText('已结金额刚刚有变动')
  await question.waitFor()
  // The last 取消 is the one of the question; the dialog stays open with its 20.
  await button(page, '取消').last().click()
  await question.waitFor({ state: 'hidden' })
  await button(page, '确定').click()
  await amount.waitFor({ state: 'hidden' })
  // 20 from the colleague and 20 from the user: the second press on 确定 pays without asking again.
  expect(await settled(3)).toBe(before + 40)
})

it.each(LOSSES)('settles inspected bundles of one order, each once: $loss', async ({ play, again }) => {
  await takeEverything()
  const path = '/garment/outgoing/settlement/create'
  const page = await open('/pages/out/goToSettle?id=5')
  const boxes = page.getByRole('row').getByRole('checkbox')
  // Ticked from the bottom up and sent in that order: the first entry of the request has no
  // extras, the second has the reward and deduction typed into the first row.
  await boxes.nth(2).click()
  await boxes.nth(1).click()
  await page.getByLabel('奖励金额').first().fill('2.5')
  await page.getByLabel('扣款金额').first().fill('0.3')
  const cells = await page.getByRole('row').nth(1).getByRole('cell').allInnerTexts()
  const [amount, settledAmount] = [cells[6], cells[11]].map(Number)
  expect(settledAmount).toBeCloseTo(amount! + 2.5 - 0.3)
  // No number, so it doesn't stay there.
  await page.getByLabel('扣款金额').nth(1).fill('1,5')
  // The 1,5 counts for nothing in this sum, and the request carries no deduction for that bundle.
  // The reward and deduction of the other one add 2.5 - 0.3 = 2.2.
  await page.getByText('2 扎 · 70 件 · 结算金额：553.10').waitFor()

  await answerNext({ path, ...play })
  await button(page, '结算').dblclick()
  if (again) {
    await findNothing(page)
    await button(page, '结算').click()
  }
  await button(page, '是').click()
  await page.locator('[role=checkbox][aria-checked=true]').waitFor({ state: 'detached' })
  const requests = await asked(path)
  expect(requests).toHaveLength(again ? 2 : 1)
  const { outgoing_order_id, gongfei } = requests.at(-1)!.body as { outgoing_order_id: number; gongfei: object[] }
  expect(outgoing_order_id).toBe(5)
  expect(gongfei).toEqual([
    { id: expect.any(Number) },
    { id: expect.any(Number), reward_amt: '2.5', deduction_amt: '0.3' },
  ])
})

it('leads a workshop from what a sender owes it to the orders of that sender', async () => {
  const page = await open('/pages/out/new-receive-settle-summary')
  await page.getByRole('heading', { name: '嘉兴恒力机械有限公司' }).click()
  await page.getByText('接单结算 — 嘉兴恒力机械有限公司').waitFor()
  await expect.poll(() => page.locator('.order-account').count()).toBe(3)
  // In the pattern, [^] matches line breaks too, so the order number, the total and the unpaid sum
  // may stand on separate lines.
  await expect
    .poll(() => page.locator('.order-account').first().innerText())
    .toMatch(/HL\d+[^]*总金额：\s*2286\.00[^]*未结/)
})
