/*
 * Lets a workshop accept, give back and finish orders, in the browser and in the phone app. Each
 * of the three steps is combined with each of the three mishaps, which makes nine tests. They
 * check the result through ask, whatever the page claims, and count the requests through asked.
 */
import { expect, it } from 'vitest'
import { answerNext, ask, asked, findNothing, open, openPhone, takeEverything, useBrowser } from './browser'

const ORDER = '/garment/outgoing/order'
const TICKET = '/garment/product/gongfei'

useBrowser()

/** Steps of a workshop that may happen only once, and how the demo factory stands afterwards. */
const STEPS = [
  {
    step: 'accepts an order',
    address: '/pages/out/receivingDetail?id=13&type=receive',
    path: `${ORDER}/receive`,
    button: '接单',
    isDone: async () => (await ask(`${ORDER}/get?id=13`)).data.outgoing_status === 2,
  },
  {
    step: 'gives an order back',
    // It is accepted first.
    prepare: () => ask(`${ORDER}/receive`, { id: 13 }),
    address: '/pages/out/receive-page',
    path: `${ORDER}/cancelReceive`,
    button: '取消接单',
    // Giving back returns the status from 2, accepted, to 1, so the order can be accepted again.
    isDone: async () => (await ask(`${ORDER}/get?id=13`)).data.outgoing_status === 1,
  },
  {
    step: 'marks a bundle as finished',
    address: '/pages/out/receivingProduct?id=44',
    path: `${TICKET}/finish`,
    button: '手动完成',
    // Any finished bundle will do, as the test taps the first button without knowing whose it is.
    isDone: async () =>
      (await ask('/garment/product/orders/order-progress?id=44&log=1')).data.gongfeis.some(
        ({ finished }: { finished: boolean }) => finished,
      ),
  },
]

/**
 * The delay of 300 ms keeps the first request open while the second tap comes. Only a request that
 * was lost may be sent again, which again marks.
 */
const LOSSES = [
  { loss: 'two taps', play: { delay: 300 } },
  { loss: 'a lost answer', play: { lost: true } },
  { loss: 'a lost request', play: { broken: true, delay: 600 }, again: true },
]

it.each(STEPS.flatMap((step) => LOSSES.map((loss) => ({ ...step, ...loss }))))(
  '$step once: $loss',
  async ({ prepare, address, path, button, isDone, play, again }) => {
    await prepare?.()
    await takeEverything()
    const page = await open(address)
    const target = page.getByRole('button', { name: button, exact: true }).first()
    await target.waitFor()
    await answerNext({ path, ...play })
    await target.dblclick()
    // The double tap made one request, which failed. The later tap makes the second, hence the 2
    // below.
    if (again) {
      await findNothing(page)
      await target.click()
    }
    await expect.poll(isDone).toBe(true)
    // The wording depends on the way there: a page that lost the answer may say that the step has
    // already been done.
    await page
      .getByText(/成功|已取消接单|已经/)
      .first()
      .waitFor()
    expect(await asked(path)).toHaveLength(again ? 2 : 1)
  },
)

it('finds an order by a scanned ticket, and leaves it alone once its sender has cancelled it', async () => {
  const page = await open('/pages/out/scan-receive-list?inputValue=GF45-1~50~M', { Token: 'demo-workshop' })
  await page.getByText('没有更多了').waitFor()
  expect(await page.locator('.incoming-card').count()).toBe(1)
  await page.getByRole('button', { name: '接单', exact: true }).click()
  await page.getByText('接单明细').waitFor()
  // Cancelled directly on the server while the details are open, so the page can't know of it yet.
  await ask(`${ORDER}/del`, { ids: 7 })
  // The list beneath has a button of the same name, and the one in the details comes last.
  await page.getByRole('button', { name: '接单', exact: true }).last().click()
  await page.getByText('发出方已经撤回').waitFor()
  // Zero requests show that the page looks at the order again before it tries to accept it.
  expect(await asked(`${ORDER}/receive`)).toHaveLength(0)
})

it('takes a scanned order in the phone app, where every page has a web view of its own', async () => {
  const phone = await openPhone({ route: '/pages/out/receive-page' })
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  const press = (number: number, name: string) =>
    view(number).getByRole('button', { name, exact: true }).first().click()
  const isClosed = (number: number) => phone.getByTestId(`view-${number}`).waitFor({ state: 'detached' })
  await view(1).locator('.incoming-card').first().getByText('待接单').waitFor()
  await view(1).locator('.nav-icon').click()
  await view(1).getByRole('menuitem', { name: '扫码接单' }).click()
  await view(2).locator('button.scan').click()
  await phone.getByRole('textbox', { name: 'Code' }).fill('HL46-1')
  await phone.getByRole('button', { name: 'Scan', exact: true }).click()
  await press(3, '接单')
  await view(4).getByText('接单明细').waitFor()
  await press(4, '接单')

  const prices = view(5).locator('.process-grid .price input')
  await prices.first().waitFor()
  for (const field of await prices.all()) await field.fill('0.1')
  await press(5, '完成')
  await isClosed(5)
  // Closed from the top down, each one gone before the next is tapped, because a view covers those
  // below it.
  for (const number of [4, 3, 2]) {
    await view(number).locator('.nav-back').click()
    await isClosed(number)
  }
  // Nothing here reloads the first view, so the new status proves that it has refreshed by itself.
  await view(1).locator('.incoming-card').first().getByText('已接单').waitFor()
})
