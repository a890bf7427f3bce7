/*
 * Works through the list of styles and the pages it leads to, and checks that a save from one
 * place doesn't undo what was done in another. The list sends whole styles when a switch is
 * flipped, so its copy has to keep up with changes made elsewhere. The tests count requests to
 * tell a reload from a page shown again, and compare the bodies that were sent. The last one runs
 * the same conflict over three different pages.
 */
import { expect, it } from 'vitest'
import type { Page } from 'playwright-core'
import { answerNext, ask, asked, open, sentTo, useBrowser } from './browser'

const LIST = '/garment/style/info/page'
const EDIT = '/garment/style/info/edit'
const TABLE = '/garment/style/process/create'
const SYNC = '/garment/product/orders/sync'

useBrowser()

it('keeps a colour that was added while cutting when the list then saves the style', async () => {
  const page = await open('/pages/model/list')
  const style = page.locator('.list-card').first()
  await style.getByText('开裁床单').click()
  await page.getByRole('button', { name: '添加颜色' }).click()
  await page.getByPlaceholder('请输入颜色名称').fill('晚霞')
  await page.locator('.van-dialog__confirm').click()
  // The colour is saved from the cutting page, as the first of the two edits compared below.
  await expect.poll(async () => (await asked(EDIT)).length).toBe(1)
  await page.locator('.van-dialog').waitFor({ state: 'hidden' })

  await page.goBack()
  // The switch must wait for the second load of the list, as the first one doesn't know the new
  // colour.
  await expect.poll(async () => (await asked(LIST)).length).toBe(2)
  await style.getByRole('switch').click()
  await expect.poll(async () => (await asked(EDIT)).length).toBe(2)
  const [added, switched] = await sentTo(EDIT)
  expect(added.colors).toContain('晚霞')
  expect(switched.colors).toEqual(added.colors)
})

it('finds a style, hides its prices, hands its processes on, throws it away and takes it back', async () => {
  const page = await open('/pages/model/list')
  // Earlier pages stay in the document, and the one on top comes last. The locator is looked up
  // anew on each use, so it follows along.
  const top = page.locator('.page').last()
  const cards = top.locator('.list-card')
  const search = page.getByPlaceholder('款号或款名')
  await search.fill('YR2315')
  await page.keyboard.press('Enter')
  await expect.poll(() => cards.count()).toBe(1)
  const style = cards.first()
  await style.getByText('￥14.85').waitFor()

  // A picture goes only when that was meant.
  await style.getByRole('button', { name: '删除' }).click()
  await page.getByText('确定删除这张图片吗？').waitFor()
  await page.locator('.van-dialog__cancel').click()

  // Nothing stays of a switch that fails, neither on the page nor in what it saves next.
  const priceSwitch = style.getByRole('switch')
  await answerNext({ path: EDIT, code: 500, msg: '没有保存' })
  await priceSwitch.click()
  await page.getByText('没有保存').waitFor()
  // The refused switch falls back to 公开. Without this wait the next tap could come before that.
  await style.getByText('公开').waitFor()
  await priceSwitch.click()
  await style.getByText('隐藏').waitFor()
  expect(await style.textContent()).not.toContain('￥')
  const saved = await sentTo(EDIT)
  expect(saved).toHaveLength(2)
  // The second body has the price hidden and 14.85 intact, so hiding a price doesn't erase it.
  expect(saved[1]).toMatchObject({ id: 12, price: 14.85, processs_id: 12, processs: { id: 12, mobile_price: false } })
  // The switch applies to the processes too: none of them may stay open.
  expect(saved[1].processs.process.every(({ open }: { open: boolean }) => !open)).toBe(true)
  expect((await asked(TABLE)).at(-1)!.body).toMatchObject({ mobile_price: false, many: false, type: '0', name: '' })

  await style.getByText('同步工序').click()
  const orders = page.locator('.order')
  await orders.nth(3).waitFor()
  await page.getByRole('button', { name: '同步' }).click()
  await page.getByText('请先勾选要同步的裁床单').waitFor()
  await orders.nth(2).click()
  await orders.nth(0).click()
  await page.getByRole('button', { name: '同步' }).click()
  await page.getByText('裁床单的工序会被替换，确定同步吗？').waitFor()
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('同步成功').waitFor()
  // The first request is sent without force and leads to the question. Confirming repeats it for
  // the same orders with force set.
  expect(await sentTo(SYNC)).toEqual([
    { ids: [45, 21], style_id: '12', force: false },
    { ids: [45, 21], style_id: '12', force: true },
  ])

  // Back in the list, which was not loaded anew.
  await style.getByText('更多').click()
  // The count is taken just before the removal, so that the one request more is the reload it
  // causes.
  const requests = (await asked(LIST)).length
  await page.getByRole('button', { name: '移到回收站' }).click()
  await top.getByText('暂无数据').waitFor()
  expect(await asked(LIST)).toHaveLength(requests + 1)

  await page.getByText('款式回收站').click()
  await style.getByText('YR2315-A').waitFor()
  await style.getByText('更多').click()
  await page.getByRole('button', { name: '删除款式' }).click()
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('款式已有裁床单，不能删除').waitFor()
  // The refusal leaves the dialog open, and it would cover the card's menu.
  await page.locator('.van-dialog__cancel').click()
  await style.getByText('更多').click()
  await page.getByRole('button', { name: '恢复款式' }).click()
  await top.getByText('暂无数据').waitFor()

  // The restored style has to show up in the list without another search.
  await page.goBack()
  await style.getByText('YR2315-A').waitFor()
})

// A case holds its name for the title, the route, the steps that change and save something, a
// reader for the changed value and the value expected. The steps leave the first process's price
// alone, since that is the one somebody else raises.
it.each<[string, string, (page: Page) => Promise<unknown>, (style: any) => unknown, unknown]>([
  [
    'the style form',
    '/pages/model/add?id=3',
    async (page) => {
      await page.getByPlaceholder('请输入款号').fill('PL-9')
      await page.getByRole('button', { name: '保存' }).click()
    },
    (style) => style.style_no,
    'PL-9',
  ],
  [
    'the process editor',
    '/pages/model/newWork?id=3',
    async (page) => {
      // Index 1 is the second process, so this page edits the very table in which the first price
      // has changed.
      await page.locator('.process-grid .body .price input').nth(1).fill('0.99')
      await page.getByRole('button', { name: '完成' }).click()
    },
    (style) => Number(style.processs.process[1].price),
    0.99,
  ],
  [
    'a colour added while cutting',
    '/pages/model/fei/index?id=3',
    async (page) => {
      await page.getByRole('button', { name: '添加颜色' }).click()
      await page.getByPlaceholder('请输入颜色名称').fill('晚霞')
      await page.locator('.van-dialog__confirm').click()
    },
    (style) => style.colors.at(-1),
    '晚霞',
  ],
])('keeps a price that somebody else has raised meanwhile when %s is saved', async (_, route, save, read, saved) => {
  const getStyle = async () => (await ask('/garment/style/info/get?id=3')).data
  const page = await open(route)
  await page.getByRole('button').nth(3).waitFor()
  // The page must have loaded the old price before it is raised, or there would be no conflict.
  // The test itself hasn't asked for the style yet, so the one request is the page's.
  await expect.poll(async () => (await asked('/garment/style/info/get')).length).toBe(1)
  await page.waitForLoadState('networkidle')

  const style = await getStyle()
  // The raise goes straight to the back end, so the open page still holds the former price when it
  // saves.
  style.processs.process[0].price = 8.88
  await ask(EDIT, { id: 3, processs: style.processs })
  await save(page)
  // The page's own change has to arrive first. Checking the raised price earlier would pass even
  // if the save then overwrote it.
  await expect.poll(async () => read(await getStyle())).toEqual(saved)
  expect(Number((await getStyle()).processs.process[0].price)).toBe(8.88)
})
