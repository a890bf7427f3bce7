import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, asked, open, takeEverything, useBrowser } from './browser'

const ORDER = '/garment/outgoing/order'

useBrowser()

const sent = async (name: string) => (await asked(`${ORDER}/${name}`)).map(({ body }) => body)
const press = (place: Page | Locator, name: string) => place.getByRole('button', { name, exact: true })

it('takes an order through its states, each step once, whatever gets lost', async () => {
  await takeEverything()
  const page = await open('/pages/out/index')
  const card = page.locator('.outgoing-card').first()
  await answerNext({ path: `${ORDER}/release`, lost: true })
  await press(card, '外发').dblclick()
  await card.getByText('待接单').waitFor()

  await press(card, '修改单价').click()
  await page.getByLabel('单价', { exact: true }).fill('12')
  await press(page, '确定').click()
  await card.getByText('2700.00').first().waitFor()

  // The same request would remove the cancelled order for good.
  await answerNext({ path: `${ORDER}/del`, lost: true })
  await press(card, '取消外发').dblclick()
  await card.getByText('已取消').waitFor()
  expect([await sent('release'), await sent('del')]).toEqual([[{ id: 12 }], [{ ids: 12 }]])

  await press(card, '删除').click()
  await expect.poll(() => page.locator('.outgoing-card').count()).toBe(8)
})

it('settles one order of a workshop, keeps what was typed when it is refused, and shows the new sums', async () => {
  const page = await open('/pages/out/index?tab=1')
  await page.getByRole('heading', { name: '绍兴柯桥顺达制衣厂' }).click()
  await page.getByRole('radio').first().click()
  await press(page, '结算').click()
  const amount = page.getByLabel('结算金额')
  await amount.fill('1000000')
  await press(page, '确定').click()
  await page.getByText(/未结金额只有/).waitFor()
  expect(await amount.inputValue()).toBe('1000000')

  await amount.fill('100.5')
  await answerNext({ path: `${ORDER}/settle`, delay: 300 })
  await press(page, '确定').dblclick()
  await page.getByText('2414.28').waitFor()
  expect(await sent('settle')).toHaveLength(2)
  await page.locator('.nav-back:visible').click()
  await page.getByText('4700.28').waitFor()
})
