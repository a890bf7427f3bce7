/** A factory and the workshop that sews for it, each in a window of its own. */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { address, ask, newPage, open, press } from './browser'

export const ORDER = '/garment/outgoing/order'
const WORKSHOP = '萧山锦绣制衣加工厂'

/** In a list whose rows all have such a button: that of the first row. */
export const pressFirst = (page: Pick<Page, 'getByRole'>, name: string) =>
  page.getByRole('button', { name, exact: true }).first().click()

/** Opens a page as the phone app does: in a document of its own. */
export async function go(page: Page, route: string) {
  await page.goto('about:blank')
  await open(route, undefined, page)
}

export async function signIn(who: 'factory' | 'workshop') {
  const page = await newPage()
  await page.goto(`${address}/?${who}`)
  return page
}

/** Sends the next bundles of a cutting order out for a price a piece, whole or for one of their processes. */
export async function sendOut(
  page: Page,
  bundles: number,
  price: string,
  { order = 47, process }: { order?: number; process?: string } = {},
) {
  await go(page, `/pages/production/out/index?id=${order}`)
  await press(page, '承接方')
  await page.getByText(WORKSHOP).click()
  await press(page, '确定')
  await press(page, '交货日期')
  await press(page, '确定')
  await page.getByText(process ? '按工序外发' : '按件外发').click()
  if (process) {
    await press(page, '外发工序')
    // All are chosen at first.
    for (const other of await page.getByRole('option').filter({ hasNotText: process }).all()) await other.click()
    await press(page, '确定')
  }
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

async function tickRows(page: Page, rows: number[]) {
  for (const row of rows) await page.getByRole('row').nth(row).getByRole('checkbox').click()
}

/** The workshop delivers these bundles of an outgoing order, whole. */
export async function deliver(workshop: Page, order: number, rows: number[]) {
  await go(workshop, `/pages/out/delivery?id=${order}`)
  await tickRows(workshop, rows)
  await press(workshop, '确认交货')
  await workshop.getByText('交货成功').waitFor()
}

/** The sender takes these bundles in, and opens the page on which they are inspected. */
export async function takeIn(sender: Page, order: number, rows: number[]) {
  await go(sender, `/pages/out/confirmReceipt?id=${order}`)
  await tickRows(sender, rows)
  await press(sender, '确认收货')
  await sender.getByText('收货成功').waitFor()
  await go(sender, `/pages/out/inspection?id=${order}&cid=2`)
}

/** One of the workshop's sewing workers. */
const SEWER = '13800000003'

/** A page in which the sewing worker is signed in, and who that is. */
export async function signInSewer() {
  const page = await open('/', { Token: 'gone' })
  await page.getByLabel('手机号').fill(SEWER)
  await page.getByPlaceholder('请输入密码').fill('123456')
  await page.getByRole('checkbox').click()
  await press(page, '登录')
  await page.locator('.list-card').first().waitFor()
  const query = { pageNo: 1, pageSize: 1, filter: { mobile: SEWER } }
  return { page, id: (await ask('/company/staff/page', query, 'demo-workshop')).data[0].id }
}

/** The sewing worker reports a process on a bundle of the workshop's own cutting order. */
export async function reportAt({ page, id }: Awaited<ReturnType<typeof signInSewer>>, ticket: string, process: string) {
  await go(page, `/pages/my/phoneScanning/phoneScanning?no=${ticket}&staff_id=${id}`)
  await page.getByText(process).click()
  await press(page, '确认上报')
  await page.getByText(process).waitFor({ state: 'detached' })
}

type Pieces = [taken: number, left: number, waiting: number]
type Amounts = [total: string, settled: string, owed: string]

/** What both companies find when they open their lists anew: the state, the pieces, and the money. */
export async function expectBoth(
  { sender, workshop }: Record<'sender' | 'workshop', Page>,
  status: string,
  [taken, left, waiting]: Pieces,
  [total, settled, owed]: Amounts,
) {
  const sides = [
    { page: sender, list: '/pages/out/index', card: '.outgoing-card' },
    { page: workshop, list: '/pages/out/receive-page', card: '.incoming-card' },
  ]
  const pieces = `${taken}已收数量${left}未交数量${waiting}待收数量`
  const texts = [status, pieces, `${total}总金额${settled}已结金额${owed}未结金额`]
  for (const { page, list, card } of sides) {
    await go(page, list)
    const shown = async () => (await page.locator(card).first().innerText()).replace(/\s/g, '')
    for (const text of texts) await expect.poll(shown, { message: list }).toContain(text)
  }
}
