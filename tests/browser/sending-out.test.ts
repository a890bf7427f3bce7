/*
 * Tests sending bundles out to another company: from an order, from a scanned ticket and from the
 * list, and changing such an order afterwards. Several tests first send something out through ask,
 * in the place of a colleague, so that the page meets bundles that are taken already. What counts
 * in the end is the request that the page sends, read through sent.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { ask, button, open, openPhone, sentTo, useBrowser } from './browser'

const ORDER = '/garment/outgoing/order'

useBrowser()

const sent = (name: string) => sentTo(`${ORDER}/${name}`)

/**
 * Needs only the two methods that a page and a frame inside the phone have in common, so it serves
 * both.
 */
async function chooseCompanyAndDay(page: Pick<Page, 'getByRole' | 'getByText'>) {
  await button(page, '承接方').click()
  await page.getByText('萧山锦绣制衣加工厂').click()
  await button(page, '确定').click()
  await button(page, '交货日期').click()
  // Takes the day that the picker opens with.
  await button(page, '确定').click()
}

it('sends chosen processes out by courier, at a price that only the sender sees, and none twice', async () => {
  const taken = (await ask('/garment/product/gongfei/get?id=GF47-1')).data
  // Bundle 1 is already out with seven processes, all but 2 and 4. The page will later try to send
  // the same seven.
  const record = [1, 3, 5, 6, 7, 8, 9].map((no) => ({ no, outgoing: true }))
  const gongfeis = [{ origin_gongfei_id: taken.id, num: taken.num, price: 1, record }]
  await ask(`${ORDER}/create`, { order_id: 47, outgoing_company_id: 2, outgoing_type: 1, gongfeis })
  const page = await open('/pages/production/out/index?id=47')
  await page.getByText('TX2406').waitFor()
  await button(page, '外发').click()
  await page.getByText('请选择承接方').waitFor()
  await chooseCompanyAndDay(page)

  await button(page, '物流').click()
  await page.getByText('快递', { exact: true }).click()
  await button(page, '确定').click()
  // Courier details are required, so confirming without them must be refused.
  await page.getByText('必填选为空').waitFor()
  await button(page, '快递公司').click()
  await page.getByText('中通快递').click()
  // Fields that are only readable are left out, because the texts are assigned by position:
  // entries() pairs the first with field 0 and the sixth with field 5.
  const typed = page.locator('.form-line input:not([readonly]):visible')
  for (const [at, text] of ['Ann', '138', 'Mill 1', 'Bob', '139', 'Mill 2'].entries()) await typed.nth(at).fill(text)
  await button(page, '确定').click()
  await page.getByText('快递信息').click()
  await page.getByText('快递公司: 中通快递').waitFor()

  await page.getByText('按工序外发').click()
  await button(page, '外发工序').click()
  // Clicking takes these two out of the choice: the request at the end holds processes 1, 3 and 5
  // to 9.
  for (const name of ['2 - 上领', '4 - 埋夹']) await page.getByRole('option', { name }).click()
  await button(page, '确定').click()
  await page.getByLabel('单价', { exact: true }).fill('5')
  // The switch hides the price from the other company and arrives as hide: 1 in the request.
  await page.getByRole('switch').click()
  await page.getByText('全选').click()
  // Another colour's bundles: all ticks are gone.
  await page.getByRole('checkbox', { name: '白色' }).click()
  await page.getByText('总扎数: 0').waitFor()
  await page.getByText('全选').click()
  await button(page, '外发').click()
  await page.getByText('这些扎号已经外发的工序').waitFor()
  // The refusal takes away the tick of the bundle that is already out, and 17 remain to be sent
  // with the next press.
  await page.getByText('总扎数: 17').waitFor()
  // A price of 0 is a valid price and must not be taken for an empty field. It also replaces the 5
  // for all bundles.
  await page.getByLabel('单价', { exact: true }).fill('0')
  await button(page, '外发').click()
  await page.getByText('外发管理').waitFor()

  // The first create request is the one this test sent itself at the start, so it is skipped.
  const [, order] = await sent('create')
  expect(order).toMatchObject({
    ...{ outgoing_company_id: 2, order_id: 47, outgoing_type: 1, hide: 1, logistics_type: 2, pickup_time: '' },
    logistics: [{ logistics_company: 'C2', sender_name: 'Ann', receiving_address: 'Mill 2' }],
  })
  expect(order.gongfeis).toHaveLength(17)
  const numbers = order.gongfeis[0].record.filter(({ outgoing }: any) => outgoing).map(({ no }: any) => no)
  expect([order.gongfeis[0].price, numbers]).toEqual([0, [1, 3, 5, 6, 7, 8, 9]])
})

it('starts from a scanned ticket, for a new customer, and sends nothing that a colleague has just sent', async () => {
  const phone = await openPhone({ route: '/pages/out/scan-outgoing' })
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  const scan = async (code: string) => {
    await phone.getByRole('textbox', { name: 'Code' }).fill(code)
    await phone.getByRole('button', { name: 'Scan', exact: true }).click()
  }
  // Counts the ticks in the cells of the table only, not other checkboxes of the page.
  const ticked = view(2).locator('[role=cell] [role=checkbox][aria-checked=true]')
  await view(1).getByText('扫描').click()
  await scan('GF47-1~35')

  const page = view(2)
  await button(page, '添加客户').click()
  const search = view(3).locator('input[type=search]')
  await search.fill('20002')
  await search.press('Enter')
  await view(3).getByRole('radio').click()
  await button(view(3), '确定').click()
  await button(view(3), '有效期至').click()
  await button(view(3), '确定').click()
  await button(view(3), '保存').click()
  // The customer saved in the third view must come back as the chosen company in the second.
  await expect.poll(() => page.getByLabel('承接方').first().inputValue()).toBe('萧山锦绣制衣加工厂')

  await button(page, '交货日期').click()
  await button(page, '确定').click()
  await page.getByText('按件外发').click()
  await page.getByLabel('单价', { exact: true }).fill('3')
  for (const code of ['GF47-1~35', 'GF47-1', 'GF47-2', 'GF47-1']) {
    await button(page, '扫描 工菲').click()
    await scan(code)
  }
  // Both spellings of the first code name the same ticket, and scanning it again doesn't untick
  // it: four scans, two ticks.
  await expect.poll(() => ticked.count()).toBe(2)

  const { id: origin_gongfei_id, num } = (await ask('/garment/product/gongfei/get?id=GF47-1')).data
  const terms = { order_id: 47, outgoing_company_id: 2, outgoing_type: 0 }
  // A colleague sends out GF47-1 while it is still ticked on the page.
  await ask(`${ORDER}/create`, { ...terms, gongfeis: [{ origin_gongfei_id, num, price: 1 }] })
  await button(page, '外发').click()
  // The first press sends nothing and only drops the taken bundle. It takes a second press to send
  // the one that is left.
  await expect.poll(() => ticked.count()).toBe(1)
  await button(page, '外发').click()
  await page.getByText('外发管理').waitFor()
  const [, order] = await sent('create')
  expect(order).toMatchObject({ ...terms, gongfeis: [{ gongfei_no: 'GF47-2', num: 35, price: 3, record: [] }] })
})

it('shows what was sent out on the list from which that began, too, and not only on the one after it', async () => {
  const phone = await openPhone({ route: '/pages/out/index' })
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  await view(1).getByRole('button', { name: '更多' }).first().click()
  await view(1).getByText('去外发').click()
  await view(2).getByText('更多').first().click()
  await view(2).locator('.van-popup').getByText('外发', { exact: true }).click()
  await view(3).getByText('TX2406').waitFor()
  await chooseCompanyAndDay(view(3))
  await view(3).getByText('按件外发').click()
  await view(3).getByLabel('单价', { exact: true }).fill('2')
  await view(3).getByText('全选').click()
  await button(view(3), '外发').click()
  await view(3).getByText('床次：47').waitFor()
  // Two views are closed to get back to the first list, which was loaded before anything was sent
  // and now has to show the new order.
  await button(phone, 'Close').click()
  await button(phone, 'Close').click()
  await view(1).getByText('床次：47').waitFor()
})

it('takes no bundle off an order that is only looked at by size, and select-all changes only what is listed', async () => {
  const page = await open('/pages/out/editOutgoing?id=12')
  const bundles = (count: number) => page.getByText(`总扎数: ${count}`).waitFor()
  await bundles(9)
  await page.getByRole('checkbox', { name: 'M', exact: true }).click()
  // Choosing by size changes which bundles are listed, not which are ticked, so the total stays at
  // 9.
  await bundles(9)
  await page.getByText('全选').click()
  // Select-all unticks six of the nine. The three that remain are of size M, and they are saved
  // with the price they had.
  await bundles(3)
  await button(page, '保存').click()
  // Waits until the request has been sent, as the line below reads it without waiting.
  await expect.poll(async () => (await sent('edit')).flatMap(({ gongfeis }) => gongfeis)).toHaveLength(3)
  const [{ gongfeis }] = await sent('edit')
  expect(gongfeis.map(({ dimension, price }: any) => [dimension, price])).toEqual(Array(3).fill(['M', 3.81]))
})
