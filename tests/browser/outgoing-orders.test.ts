/*
 * Walks orders through release, price change, cancelling, removal and settlement on the order
 * list, and looks up their payments and returns. Several tests press a button of the page and then
 * read which requests were sent, so a repeated or outdated step shows up as one request too many.
 * Colleagues are played by direct requests that change an order after the page has loaded it.
 */
import { expect, it } from 'vitest'
import { answerNext, ask, asked, button, open, press, sentTo, takeEverything, useBrowser } from './browser'

const ORDER = '/garment/outgoing/order'

useBrowser()

const sent = (name: string) => sentTo(`${ORDER}/${name}`)

it('takes an order through its states, each step once, whatever gets lost', async () => {
  await takeEverything()
  const page = await open('/pages/out/index')
  const card = page.locator('.outgoing-card').first()
  await answerNext({ path: `${ORDER}/release`, lost: true })
  await button(card, '外发').dblclick()
  await card.getByText('待接单').waitFor()

  await press(card, '修改单价')
  // At a price of 12, the 2700.00 expected below stands for 225 pieces.
  await page.getByLabel('单价', { exact: true }).fill('12')
  await press(page, '确定')
  await card.getByText('2700.00').first().waitFor()

  // Whoever hides the price and leaves the field empty gives nothing away.
  await press(card, '修改单价')
  // Hiding takes the total off the card while the server still holds 2700: the empty field isn't
  // taken for a price of 0.
  await page.getByLabel('单价', { exact: true }).fill('')
  await page.getByRole('switch').click()
  await press(page, '确定')
  await card.getByText('2700.00').first().waitFor({ state: 'detached' })
  expect((await ask(`${ORDER}/get?id=12`)).data).toMatchObject({ hide: 1, total_amt: 2700 })

  // The same request would remove the cancelled order for good.
  await answerNext({ path: `${ORDER}/del`, lost: true })
  await button(card, '取消外发').dblclick()
  await card.getByText('已取消').waitFor()
  // Both buttons got a double tap and a lost answer, and each sent one request. The removal that
  // follows is a second del for the same order, this time on purpose.
  expect([await sent('release'), await sent('del')]).toEqual([[{ id: 12 }], [{ ids: 12 }]])

  await press(card, '删除')
  await expect.poll(() => page.locator('.outgoing-card').count()).toBe(8)
})

it('removes one order at a double tap, though the next one moves up under the finger', async () => {
  // Both are cancelled first, so that the card that moves up has a 删除 button in the same place
  // too.
  for (const ids of [11, 12]) await ask(`${ORDER}/del`, { ids })
  const page = await open('/pages/out/index')
  const cards = page.locator('.outgoing-card')
  const remove = button(cards.first(), '删除')
  await remove.waitFor()
  // However long the answers take here, no time passes between the taps.
  await page.clock.setFixedTime(new Date())
  // The locator is looked up anew at each click, so the second one hits the button of the next
  // order. With the clock fixed, the page measures no time between the two and has to ignore the
  // second.
  await remove.click()
  await expect.poll(() => cards.count()).toBe(8)
  await remove.click()
  await press(cards.first(), '更多')
  await page.getByText('详情').waitFor()
  // Two of the three are the cancellations made at the start; the page itself sent one.
  expect(await sent('del')).toHaveLength(3)
})

it('sends no order to its workshop that a colleague has just cancelled', async () => {
  await takeEverything()
  const page = await open('/pages/out/index')
  const card = page.locator('.outgoing-card').first()
  // The page has to show the old state before the colleague cancels, or there would be no button
  // to press.
  await button(card, '外发').waitFor()
  await ask(`${ORDER}/del`, { ids: 12 })
  await press(card, '外发')
  await card.getByText('已取消').waitFor()
  expect(await sent('release')).toEqual([])
})

it('says so when an order is gone whose price is to be changed, or that is to be sent', async () => {
  const page = await open('/pages/out/index')
  const card = page.locator('.outgoing-card').first()
  // Two empty answers, one for each button: both look the order up before they go on.
  await answerNext({ path: `${ORDER}/get`, code: 200, data: null, times: 2 })
  await press(card, '修改单价')
  await page.getByText('已经被删除').waitFor()
  await press(card, '外发')
  await page.getByText('外发单刚刚被接单或取消').waitFor()
  expect(await sent('release')).toEqual([])
})

it('settles one order of a workshop, keeps what was typed when it is refused, and shows the new sums', async () => {
  const page = await open('/pages/out/index?tab=1')
  await page.getByRole('heading', { name: '绍兴柯桥顺达制衣厂' }).click()
  await page.getByRole('radio').first().click()
  await press(page, '结算')
  const amount = page.getByLabel('结算金额')
  await amount.fill('1000000')
  await press(page, '确定')
  await page.getByText(/未结金额只有/).waitFor()
  expect(await amount.inputValue()).toBe('1000000')

  await amount.fill('100.5')
  await answerNext({ path: `${ORDER}/settle`, delay: 300 })
  await button(page, '确定').dblclick()
  await page.getByText('2414.28').waitFor()
  // The refused 1000000 and the accepted 100.5 make two; the second tap adds none.
  expect(await sent('settle')).toHaveLength(2)
  await page.locator('.nav-back:visible').click()
  await page.getByText('4700.28').waitFor()
})

it('finds payments by number and days, and what came back by workshop', async () => {
  const { data } = await ask(`${ORDER}/page`, { pageNo: 1, pageSize: 10, outgoingStatus: 3 })
  const { id, outgoing_no } = data[0]
  await ask(`${ORDER}/settle`, { settle_item_list: [{ order_id: id, amt: 1.5, remarks: '定金' }] })

  const log = await open('/pages/out/all-settle-detail')
  const payment = log.locator('section.card', { hasText: '定金' })
  await payment.waitFor()
  // The spaces around the number must be gone from the request.
  await log.getByPlaceholder('请输入外发单号').fill(` ${outgoing_no} `)
  await log.keyboard.press('Enter')
  await press(payment, '承接方信息')
  await payment.getByText('承接方：').waitFor()
  const questions = await asked('/garment/outgoing/orderSettleLog/outgoing/settle-log/page')
  expect(questions.at(-1)!.body).toMatchObject({ type: 0, outgoing_no })

  const page = await open('/pages/out/history-outgoing-log?operation_type=2')
  const workshops = page.locator('section.card', { hasText: '收货人' }).locator('.title .value')
  await workshops.first().waitFor()
  const workshop = await workshops.last().innerText()
  await press(page, '请选择')
  await page.getByRole('dialog').getByText(workshop).click()
  await expect.poll(async () => [...new Set(await workshops.allInnerTexts())]).toEqual([workshop])
})

it('shows two whole orders on a screen, however long their names', async () => {
  for (const [route, bars] of [
    ['/pages/out/index', 88],
    ['/pages/out/receive-page', 44],
  ] as const) {
    for (const lang of ['zh', 'en']) {
      const page = await open(route, { lang, Token: 'demo-owner' })
      const cards = page.locator('article')
      await cards.nth(3).waitFor()
      // Else those outside of the window are as high as they are guessed to be.
      await page.addStyleTag({ content: 'article { content-visibility: visible !important }' })
      const [first, second] = [(await cards.nth(2).boundingBox())!, (await cards.nth(3).boundingBox())!]
      // From the top of the third card to the bottom of the fourth it must be less than 740 - 88 =
      // 652 on the first route, and less than 740 - 44 = 696 on the second.
      expect(second.y + second.height - first.y, `${route} in ${lang}`).toBeLessThan(740 - bars)
    }
  }
})
