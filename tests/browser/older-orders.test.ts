/*
 * Ships bundles and settles orders through the pages while answers get lost or arrive broken, and
 * checks that nothing is sent twice without the user's consent. The tests compare the messages on
 * the page with the bodies of the create and settle requests. Prepared answers are set just before
 * the click they are meant for.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, findNothing, open, openPhone, sentTo, takeEverything, useBrowser } from './browser'

const FLOW = '/garment/outgoing/flow'

useBrowser()

/**
 * Counts all checkboxes of the page from 0. In the test below, checkbox 2 goes with the second
 * quantity field, index 1, and with bundle 2, so the checkboxes run one ahead of the fields.
 */
const tickBox = (page: Page, row: number) => page.getByRole('checkbox').nth(row)

it('ships the ticked bundles with their typed quantities, the way that was chosen, and lists the shipment', async () => {
  await takeEverything()
  const page = await open('/')
  // Has to be stored before the shipping page opens, which then shows wuliu 1 as 上门. Passing the
  // same page to open keeps the same localStorage.
  await page.evaluate(() => localStorage.setItem('address', '{"flow_type":"1","wuliu":1,"status":1}'))
  await open('/pages/out/productReturn?item={"id":1,"title":"返工回货"}', {}, page)
  await page.getByText('735').first().waitFor()
  expect(await page.getByRole('textbox', { name: '物流' }).inputValue()).toBe('上门')
  await tickBox(page, 2).click()
  await page.getByLabel('件数').nth(1).fill('30')

  // Neither the answer nor a look at the list comes back, and then the user wants more.
  await answerNext({ path: `${FLOW}/create`, lost: true })
  // With a delay of 0 this entry lets one request for the list through, so that the broken answer
  // meets the one after it.
  await answerNext({ path: `${FLOW}/page`, delay: 0 })
  await answerNext({ path: `${FLOW}/page`, broken: true })
  await page.getByText('确认发货').click()
  await page.getByText('还不知道是否成功').waitFor()
  await page.getByLabel('件数').nth(1).fill('35')
  await page.getByText('确认发货').click()
  await page.getByText('上次的发货已经成功').waitFor()

  // Two presses, one shipment: the second press finds that the first had succeeded. The body
  // therefore holds 30, the quantity at the first press, and not the 35 typed later.
  const [shipment, ...others] = await sentTo(`${FLOW}/create`)
  expect(others).toEqual([])
  expect(shipment).toMatchObject({ status: '1', outgoing_id: 1, flow_type: '4', wuliu: 1 })
  expect(shipment.records).toMatchObject([{ bundle_num: 2, num: '30' }])
  // The stored choice has served its purpose once the shipment is known to have succeeded, and
  // must not carry over to the next one.
  expect(await page.evaluate(() => localStorage.getItem('address'))).toBeNull()

  await open('/pages/out/flowDetail?item={"id":1,"desk_no":"3"}', {}, page)
  const card = page.locator('article', { hasText: '第3次发货明细' })
  await card.getByText('发货件数:30').first().waitFor()
  await card.getByText('物流明细').click()
  await page.getByText('取件地址').waitFor()
})

it('asks before it pays without a picture that the phone app may still upload', async () => {
  const phone = await openPhone({ route: '/pages/out/closeAccount?id=2' })
  const page = phone.frameLocator('[data-testid="view-1"]')
  await page.getByText('￥2690').waitFor()
  await page.getByRole('button', { name: '添加图片' }).click()
  await phone.getByRole('button', { name: 'No answer' }).click()
  await page.getByText('确认结算').click()
  await page.getByText('图片可能还在上传').waitFor()
  // While the question is open nothing may have been paid. After the confirmation the body goes
  // out without a picture.
  expect(await sentTo('/garment/outgoing/orders/settle')).toEqual([])
  await page.locator('.van-dialog__confirm').click()
  await expect.poll(() => sentTo('/garment/outgoing/orders/settle')).toEqual([{ pay_type: 1, id: 2 }])
})

it('pays with the chosen method, and asks when somebody has just paid', async () => {
  const page = await open('/pages/out/closeAccount?id=2')
  await page.getByText('￥2690').waitFor()
  await page.getByRole('textbox', { name: '打款方式' }).locator('..').click()
  await page.getByText('银行转账').click()
  await page.getByRole('button', { name: '确定' }).click()
  const path = '/garment/outgoing/orders/settle'
  // Pays the same order behind the page's back, as a colleague would, while the page still shows
  // it as open.
  await ask(path, { id: 2 })
  await page.getByText('确认结算').click()
  // What a colleague has paid isn't taken for what got lost.
  await answerNext({ path, broken: true })
  await page.locator('.van-dialog__confirm').click()
  await findNothing(page)
  await page.getByText('确认结算').click()
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('结算成功').waitFor()
  const payment = { pay_type: 3, id: 2 }
  // The first body is the colleague's. The two equal ones are the user's try with the broken
  // answer and the one that succeeded, both with pay_type 3 for 银行转账.
  expect(await sentTo(path)).toEqual([{ id: 2 }, payment, payment])
})
