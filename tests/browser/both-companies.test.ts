import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { ask, open, useBrowser } from './browser'
import { go, ORDER, press, sendOut, settle, signIn } from './two-companies'

useBrowser()

const SEWER = '13800000003'

/** A page in which one of the workshop's sewing workers is signed in, and who that is. */
async function signInSewer() {
  const page = await open('/', { Token: 'gone' })
  await page.getByLabel('手机号').fill(SEWER)
  await page.getByPlaceholder('请输入密码').fill('123456')
  await page.getByRole('checkbox').click()
  await press(page, '登录')
  await page.locator('.list-card').first().waitFor()
  const query = { pageNo: 1, pageSize: 1, filter: { mobile: SEWER } }
  return { page, id: (await ask('/company/staff/page', query, 'demo-workshop')).data[0].id }
}

async function tickRows(page: Page, rows: number[]) {
  for (const row of rows) await page.getByRole('row').nth(row).getByRole('checkbox').click()
}

it(
  'shows both companies the same of an order, from its sending to its last payment',
  { timeout: 300_000 },
  async () => {
    const sender = await signIn('factory')
    const workshop = await signIn('workshop')
    const sides = [
      { page: sender, list: '/pages/out/index', card: '.outgoing-card' },
      { page: workshop, list: '/pages/out/receive-page', card: '.incoming-card' },
    ]
    /** What both find when they open their lists anew: the state, pieces taken, to deliver and on their way, and money. */
    async function expectBoth(status: string, [taken, left, waiting]: number[], [total, settled, owed]: string[]) {
      const pieces = `${taken}已收数量${left}未交数量${waiting}待收数量`
      const texts = [status, pieces, `总金额：${total}`, `已结金额：${settled}`, `未结金额：${owed}`]
      for (const { page, list, card } of sides) {
        await go(page, list)
        const shown = async () => (await page.locator(card).first().innerText()).replace(/\s/g, '')
        for (const text of texts) await expect.poll(shown, { message: list }).toContain(text)
      }
    }

    await sendOut(sender, 2, '2')
    const [{ id }] = (await ask(`${ORDER}/page`, { pageNo: 1, pageSize: 1 })).data
    await expectBoth('待接单', [0, 70, 0], ['140.00', '0.00', '140.00'])

    await press(workshop, '接单')
    await workshop.getByText('总扎数').waitFor()
    await press(workshop, '接单')
    await press(workshop, '添加工序')
    await workshop.keyboard.type('整件缝制')
    await workshop.locator('.process-grid .price input').fill('1.5')
    await press(workshop, '完成')
    await workshop.locator('.process-grid').waitFor({ state: 'detached' })
    await expectBoth('已接单', [0, 70, 0], ['140.00', '0.00', '140.00'])

    const { product_orders_id } = (await ask(`${ORDER}/get?id=${id}`, undefined, 'demo-workshop')).data
    const sewer = await signInSewer()
    await workshop.getByText('取消接单').first().waitFor()
    await go(sewer.page, `/pages/my/phoneScanning/phoneScanning?no=GF${product_orders_id}-1&staff_id=${sewer.id}`)
    await sewer.page.getByText('整件缝制').click()
    await press(sewer.page, '确认上报')
    await sewer.page.getByText('整件缝制').waitFor({ state: 'detached' })
    await expectBoth('已接单', [0, 70, 0], ['140.00', '0.00', '140.00'])
    expect(await workshop.locator('.incoming-card').first().getByText('取消接单').count()).toBe(0)

    await go(workshop, `/pages/out/delivery?id=${id}`)
    await tickRows(workshop, [1, 2])
    await press(workshop, '确认交货')
    await workshop.getByText('交货成功').waitFor()
    await expectBoth('已接单', [0, 0, 70], ['140.00', '0.00', '140.00'])

    await go(sender, `/pages/out/confirmReceipt?id=${id}`)
    await tickRows(sender, [1, 2])
    await press(sender, '确认收货')
    await sender.getByText('收货成功').waitFor()
    await go(sender, `/pages/out/inspection?id=${id}&cid=2`)
    await press(sender, '验货')
    await sender.getByText('部分接收').click()
    await sender.getByLabel('收货数量').fill('30')
    await sender.getByLabel('退货数量').fill('5')
    await press(sender, '确定')
    await sender.getByText('验货成功').waitFor()
    await expectBoth('已接单', [65, 5, 0], ['140.00', '0.00', '140.00'])

    // The five were cut wrongly and can't be mended.
    await go(workshop, `/pages/out/change-num?id=${id}`)
    await workshop.getByRole('textbox', { name: '申请数量' }).first().fill('30')
    await press(workshop, '提交')
    await workshop.getByText('申请已提交').waitFor()
    await go(sender, '/pages/out/change-num-audit')
    await press(sender, '审批')
    await sender.getByRole('radio', { name: '同意' }).click()
    await press(sender, '提交')
    await sender.getByText('审批已提交').waitFor()
    await expectBoth('待结算', [65, 0, 0], ['130.00', '0.00', '130.00'])

    await settle(sender, 0, '50')
    await expectBoth('待结算', [65, 0, 0], ['130.00', '50.00', '80.00'])
    await settle(sender, 0, '80')
    await expectBoth('已完成', [65, 0, 0], ['130.00', '130.00', '0.00'])
  },
)
