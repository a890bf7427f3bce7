/** A factory and the workshop that sews for it, each in a window of its own. */
import type { Page } from 'playwright-core'
import { address, newPage, open } from './browser'

export const ORDER = '/garment/outgoing/order'
const WORKSHOP = '萧山锦绣制衣加工厂'

export const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).first().click()

/** Opens a page as the phone app does: in a document of its own. */
export async function go(page: Page, route: string) {
  await open(route, undefined, page)
  await page.reload()
}

export async function signIn(who: 'factory' | 'workshop') {
  const page = await newPage()
  await page.goto(`${address}/?${who}`)
  return page
}

/** Sends the next bundles of a cutting order out, for a price a piece. */
export async function sendOut(page: Page, bundles: number, price: string) {
  await go(page, '/pages/production/out/index?id=47')
  await press(page, '承接方')
  await page.getByText(WORKSHOP).click()
  await press(page, '确定')
  await press(page, '交货日期')
  await press(page, '确定')
  await page.getByText('按件外发').click()
  await page.getByLabel('单价', { exact: true }).fill(price)
  for (let row = 1; row <= bundles; row++) await page.getByRole('row').nth(row).getByRole('checkbox').click()
  await press(page, '外发')
  const card = page.locator('.outgoing-card').first()
  await card.getByText('待外发').waitFor()
  await card.getByRole('button', { name: '外发', exact: true }).click()
  await card.getByText('待接单').waitFor()
}

/** Pays something for the order that stands there in the list. */
export async function settle(page: Page, order: number, amount: string) {
  const card = page.locator('.outgoing-card').nth(order)
  await card.getByRole('button', { name: '结算', exact: true }).click()
  await page.getByLabel('结算金额').fill(amount)
  await press(page, '确定')
  await page.getByLabel('结算金额').waitFor({ state: 'hidden' })
}
