/*
 * Drives the pages on which bundles are received, delivered and inspected, and checks that a move
 * reaches the server once even if a tap is doubled or an answer goes missing. The table of moves
 * says how to fill in a page, what must be sent and which figures the server must hold afterwards.
 * Two tests run through that table; the other two let a colleague change a bundle by a direct
 * request while the page still shows the old figures.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import {
  answerNext,
  ask,
  asked,
  button,
  findNothing,
  open,
  openPhone,
  press,
  sentTo,
  takeEverything,
  useBrowser,
} from './browser'

const ORDER = '/garment/outgoing/order'

useBrowser()

/** The first bundle of a page, ticked, and the button that moves it. */
const MOVES = [
  {
    work: 'receipt',
    address: '/pages/out/confirmReceipt?id=5',
    path: `${ORDER}/confirmReceipt`,
    // Index 1 is the first bundle, as another checkbox comes before it. The refused -3 must not
    // reach the server, or the count of requests below would be one too high.
    async prepare(page: Page) {
      await page.getByRole('checkbox').nth(1).click()
      await page.getByLabel('收货数量').first().fill('-3')
      await press(page, '确认收货')
      await page.getByText('数量不能小于 0').waitFor()
      await page.getByLabel('收货数量').first().fill('30')
    },
    button: '确认收货',
    sent: { id: 5, gongfeis: [{ id: 120, qty: 30 }] },
    figures: { receive_num: 30, remaining_num: 5 },
  },
  {
    work: 'delivery',
    address: '/pages/out/delivery?id=8',
    path: '/garment/outgoing/delivery/create',
    // The bundle has 30 pieces to deliver, so 12 leave the 18 expected below.
    async prepare(page: Page) {
      await page.getByRole('checkbox').nth(1).click()
      await page.getByLabel('本次交货').first().fill('12')
    },
    button: '确认交货',
    sent: { outgoing_order_id: 8, deliver: [{ quantity: '12', remark: '' }] },
    figures: { deliver_num: 12, remaining_num: 18 },
  },
  {
    work: 'inspection',
    address: '/pages/out/inspection?id=5&cid=4',
    path: `${ORDER}/deliverCheck`,
    async prepare(page: Page) {
      // What is ticked is inspected, whichever was tapped.
      await page.getByRole('checkbox').nth(1).click()
      await press(page, '验货')
      await page.getByText('部分接收').click()
      // 31 + 5 = 36 is one more than the 35 pieces that wait, so it is refused; 30 + 5 = 35
      // passes. The dialog keeps the 5 meanwhile, and just the received number is typed anew.
      await page.getByLabel('收货数量').fill('31')
      await page.getByLabel('退货数量').fill('5')
      await press(page, '确定')
      await page.getByText('合计超过了待验数量').waitFor()
      await page.getByLabel('收货数量').fill('30')
    },
    button: '确定',
    sent: { gongfeis: [{ outgoing_gongfei_id: 115, receive_way: 2, receive_qty: 30, reject_qty: 5, scrap_qty: 0 }] },
    figures: { finish_num: 30, reject_num: 5, remaining_num: 5 },
  },
]

const LOSSES = [
  { loss: 'two taps', play: { delay: 300 } },
  { loss: 'a lost answer', play: { lost: true } },
  { loss: 'a lost request', play: { broken: true }, again: true },
]

it.each(MOVES.flatMap((move) => LOSSES.map((loss) => ({ ...move, ...loss }))))(
  'moves a bundle once: $work, $loss',
  async ({ address, path, prepare, button: name, sent, figures, play, again }) => {
    await takeEverything()
    const page = await open(address)
    await prepare(page)
    await answerNext({ path, ...play })
    await button(page, name).dblclick()
    if (again) {
      await findNothing(page)
      await press(page, name)
    }
    // The page leaves by itself.
    await page.getByText(/历史$/).waitFor({ state: 'hidden' })

    const requests = await asked(path)
    // A broken request is recorded too, so trying again makes two. In the other cases the second
    // tap must add nothing.
    expect(requests).toHaveLength(again ? 2 : 1)
    expect(requests.at(-1)!.body).toMatchObject(sent)
    const id = Number(new URLSearchParams(address.split('?')[1]).get('id'))
    const { gongfeis } = (await ask(`${ORDER}/get?id=${id}`)).data
    expect(gongfeis).toContainEqual(expect.objectContaining(figures))
    expect(await page.evaluate(() => localStorage.getItem('outgoing_list_patch_id'))).toContain(String(id))
    // Whoever moves the rest isn't asked about this part.
    expect(await page.evaluate(() => localStorage.getItem('work_under_way'))).toBe('[]')
  },
)

it.each(MOVES)('asks whoever does it again before the first answer: $work', async ({ address, path, ...move }) => {
  const page = await open(address)
  await answerNext({ path, delay: 10_000 })
  // The first round reloads the page while its request is still unanswered. The second fills the
  // page in again and presses the button, but the count stays at 1, because the page asks the user
  // instead of sending.
  for (let time = 0; time < 2; time++) {
    await move.prepare(page)
    await press(page, move.button)
    await expect.poll(() => asked(path)).toHaveLength(1)
    if (!time) await page.reload()
  }
  await page.getByText('上次可能已经保存').waitFor()
  expect(await asked(path)).toHaveLength(1)
})

it('ticks scanned bundles by their whole ticket number, and sends nothing that a colleague has just taken', async () => {
  const phone = await openPhone({ route: '/pages/out/confirmReceipt?id=5' })
  const page = phone.frameLocator('iframe')
  const ticked = page.locator('[role=row] [role=checkbox][aria-checked=true]')
  for (const code of ['GF31-28~35', 'GF31-28', 'GF31-27', 'GF31-28']) {
    await page.getByText('扫码勾选').click()
    await phone.getByRole('textbox', { name: 'Code' }).fill(code)
    await phone.getByRole('button', { name: 'Scan', exact: true }).click()
  }
  await expect.poll(() => ticked.count()).toBe(2)

  await page.getByLabel('收货数量').nth(1).fill('33')
  await page.getByText('2 扎 · 68 件').waitFor()
  // The colleague takes all 35 pieces of the first bundle, which with the 33 typed for the second
  // made up the 68 shown. The first click therefore sends nothing and unticks that bundle. The
  // second sends the other one, whose typed 33 has moved up to the first field.
  await ask(`${ORDER}/confirmReceipt`, { id: 5, gongfeis: [{ id: 120, qty: 35 }] })
  const confirm = page.getByRole('button', { name: '确认收货' })
  await confirm.click()
  await expect.poll(() => ticked.count()).toBe(1)
  expect(await page.getByLabel('收货数量').first().inputValue()).toBe('33')
  await confirm.click()
  await expect
    .poll(() => sentTo(`${ORDER}/confirmReceipt`))
    .toEqual([
      { id: 5, gongfeis: [{ id: 120, qty: 35 }] },
      { id: 5, gongfeis: [{ id: 121, qty: 33 }] },
    ])
})

it('delivers no number that nobody has typed, once a colleague has delivered some of a bundle', async () => {
  const page = await open('/pages/out/delivery?id=8')
  const ticked = page.locator('[role=row] [role=checkbox][aria-checked=true]')
  for (const row of [1, 2]) await page.getByRole('row').nth(row).getByRole('checkbox').click()
  await page.getByLabel('本次交货').first().fill('12')
  const { id, style_id, gongfeis } = (await ask(`${ORDER}/get?id=8`)).data
  const deliver = [{ outgoing_gongfei_id: gongfeis[0].id, quantity: 10, remark: '' }]
  await ask('/garment/outgoing/delivery/create', { outgoing_order_id: id, style_id, deliver })
  // The typed 12 would still fit into the 20 pieces left of 30, yet the page stops with a message.
  // It puts 20 into the field and takes one of the two ticks away, so the user has to decide
  // again.
  await press(page, '确认交货')
  await page.getByText('刚刚有变动').waitFor()
  expect(await page.getByLabel('本次交货').first().inputValue()).toBe('20')
  expect(await ticked.count()).toBe(1)
})
