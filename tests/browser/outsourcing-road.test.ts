/*
 * Plays a whole deal between a factory that sends work out and a workshop that delivers it, each
 * signed in on its own page. Two orders go out; the first is delivered, received and inspected in
 * part, the second gets a new price, and both are paid in full. Each step builds on the ones
 * before it, and at the end several views have to agree on the sums.
 */
import { expect, it } from 'vitest'
import { ask, press, useBrowser } from './browser'
import { go, ORDER, pressFirst, sendOut, settle, signIn } from './two-companies'

useBrowser()

it(
  'sends half of an order out at two prices, takes it back in parts, and pays for it',
  { timeout: 300_000 },
  async () => {
    const sender = await signIn('factory')
    const workshop = await signIn('workshop')
    const owed = async () => (await ask(`${ORDER}/outgoing/company/settle/statistic?pageNo=1&pageSize=1`)).data[0]
    // Taken before anything is sent out, since the last check expects the total to grow by 490 +
    // 980 = 1470 and the unpaid sum to stay as it was.
    const before = await owed()
    await sendOut(sender, 7, '2')
    await sendOut(sender, 7, '3')
    // The newest order comes first, so the one sent out second is at index 0 here and on the cards
    // below.
    const [second, first] = (await ask(`${ORDER}/page`, { pageNo: 1, pageSize: 2 })).data
    for (const { id } of [first, second]) await ask(`${ORDER}/receive`, { id }, 'demo-workshop')

    await go(workshop, `/pages/out/delivery?id=${first.id}`)
    for (const [row, quantity] of ['35', '20'].entries()) {
      await workshop
        .getByRole('row')
        .nth(row + 1)
        .getByRole('checkbox')
        .click()
      await workshop.getByLabel('本次交货').nth(row).fill(quantity)
    }
    await press(workshop, '确认交货')
    await workshop.getByText('交货成功').waitFor()

    await go(sender, `/pages/out/confirmReceipt?id=${first.id}`)
    await sender.getByRole('checkbox').first().click()
    await press(sender, '确认收货')
    await sender.getByText('收货成功').waitFor()
    await go(sender, `/pages/out/inspection?id=${first.id}&cid=2`)
    await pressFirst(sender, '验货')
    await sender.getByText('部分接收').click()
    // Of the first bundle's 35 pieces 30 are kept, and the 5 returned count as undelivered again.
    // With the 20 of the other bundle that gives 50 received and 245 - 50 = 195 open.
    await sender.getByLabel('收货数量').fill('30')
    await sender.getByLabel('退货数量').fill('5')
    await press(sender, '确定')
    await sender.getByText('验货成功').waitFor()

    await go(sender, '/pages/out/index')
    await pressFirst(sender, '修改单价')
    // 245 pieces at 4 make the 980.00 that is paid below.
    await sender.getByLabel('单价', { exact: true }).fill('4')
    await press(sender, '确定')
    await sender.getByText('980.00').first().waitFor()
    await settle(sender, 0, '980')
    await settle(sender, 1, '200')
    await settle(sender, 1, '290')

    // Of 245 pieces, 30 and 20 are back; 490 is what they all come to, and is paid. Every page says so.
    const texts: [route: string, block: string, texts: string[]][] = [
      ['/pages/out/index', '.outgoing-card >> nth=1', ['50已收数量', '195未交数量', '490.00总金额', '0.00未结金额']],
      [`/pages/out/outgoingDetail?id=${first.id}`, '.sums', ['总扎数:7', '总金额:490.00']],
      // Of the second bundle, 20 of 35 pieces are back and wait for their inspection: none is to be received.
      [`/pages/out/outgoingDetail?id=${first.id}`, 'section >> nth=1 >> [role=row] >> nth=2', ['352002.000000']],
      ['/pages/out/new-goto-settle?outgoingCompanyId=2', 'article >> nth=1', ['245总件数', '已结金额：490.00']],
      [
        '/pages/out/index?tab=1',
        '.company-card >> nth=0',
        [`总金额：${(before.total_amt + 1470).toFixed(2)}`, `未结金额：${before.un_settle_amt.toFixed(2)}`],
      ],
    ]
    for (const [route, block, wanted] of texts) {
      await go(sender, route)
      // Without white space a number and its label on the next line read as one text, such as
      // 50已收数量.
      const shown = async () => (await sender.locator(block).innerText()).replace(/\s/g, '')
      for (const text of wanted) await expect.poll(shown, { message: route }).toContain(text)
    }
  },
)
