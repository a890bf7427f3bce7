/*
 * Tests how a workshop completes the processes of an order it has received. Finishing takes two
 * requests, one that edits the style and then one that syncs the order, and the first test spoils
 * either of them in three ways. The prices read back from the order show whether both took effect.
 * The second test covers an order with reported work, where the sync needs the user's consent.
 */
import { expect, it } from 'vitest'
import { answerNext, ask, asked, button, findNothing, open, press, sentTo, takeEverything, useBrowser } from './browser'

const EDIT = '/garment/style/info/edit'
const SYNC = '/garment/product/orders/sync'
const WORKSHOP = 'demo-workshop'

useBrowser()

/** The set-up of a received order, opened on top of the first page. */
async function openSetUp(id: number, Token: string) {
  const page = await open('/', { Token })
  await page.locator('.nav-bar').waitFor()
  // Changing the hash leaves the first page below, so finishing has somewhere to return to.
  await page.evaluate((id) => (location.hash = `/pages/out/newWork?outgoingOrderId=${id}`), id)
  await page.getByText('接单单价').waitFor()
  return page
}

const LOSSES = [
  { loss: 'two taps', play: { delay: 300 } },
  { loss: 'a lost answer', play: { lost: true } },
  { loss: 'a lost request', play: { broken: true }, again: true },
]

it.each([EDIT, SYNC].flatMap((path) => LOSSES.map((loss) => ({ path, ...loss }))))(
  'prices the processes of an accepted order and adds one: $loss of $path',
  async ({ path, play, again }) => {
    await ask('/garment/outgoing/order/receive', { id: 6 }, WORKSHOP)
    await takeEverything()
    const page = await openSetUp(6, WORKSHOP)
    // Processes that came with the order can't be deleted; the attempt must only bring a message.
    await page.locator('.process-grid .delete').first().click()
    await page.getByText('这道工序不能删除').waitFor()
    const prices = page.locator('.process-grid .price input')
    await prices.first().fill('1.5')
    await press(page, '添加工序')
    await page.keyboard.type('装箱')
    // 1.5 + 50 = 51.5 is more than the price of the order. The page asks before it sends anything,
    // so after 取消 no edit may have gone out.
    await prices.nth(1).fill('50')

    await press(page, '完成')
    await page.getByText('工序总工价高于接单单价').waitFor()
    await press(page, '取消')
    expect(await asked(EDIT)).toHaveLength(0)

    // With 1.5 + 0.5 = 2 the total no longer raises the question, and the double tap goes straight
    // to saving.
    await prices.nth(1).fill('0.5')
    await answerNext({ path, ...play })
    await button(page, '完成').dblclick()
    if (again) {
      await findNothing(page)
      await press(page, '完成')
    }
    await page.locator('.process-grid').waitFor({ state: 'detached' })

    const address = '/garment/product/orders/get-by-outgoing-order-id?outgoingOrderId=6'
    const { receive_order } = (await ask(address, undefined, WORKSHOP)).data
    expect(receive_order.process.map(({ price }: any) => price)).toEqual(['1.5', '0.5'])
    // The sync follows a successful edit. If the edit gets lost, the first attempt never reaches
    // the sync, so it is sent once in total; only a lost sync is sent twice.
    expect(await asked(SYNC)).toHaveLength(again && path === SYNC ? 2 : 1)
    expect(await page.evaluate(() => localStorage.getItem('outgoing_list_patch_id'))).toContain('6')
  },
)

it('asks before it replaces processes that work was reported on', async () => {
  const page = await openSetUp(9, 'demo-owner')
  for (const answer of ['取消', '确定']) {
    await press(page, '完成')
    await page.getByText('裁床单的工序会被替换').waitFor()
    await press(page, answer)
  }
  await page.locator('.process-grid').waitFor({ state: 'detached' })
  // The first round sends a sync without force and ends with 取消. The second sends another without
  // force, and 确定 repeats it with force: false, false, true.
  expect((await sentTo(SYNC)).map(({ force }) => force)).toEqual([false, false, true])
})
