/*
 * Takes one order through its whole life in two browsers, the sender's and the workshop's, and
 * after nearly every step expects the same status, piece counts and amounts on both sides. Each
 * step needs the state the one before it left behind, so they can't be reordered or run alone. The
 * 70 pieces at 2.00 make the 140.00 that stands until the number of pieces changes.
 */
import { expect, it } from 'vitest'
import { ask, press, useBrowser } from './browser'
import {
  deliver,
  expectBoth,
  go,
  ORDER,
  pressFirst,
  reportAt,
  sendOut,
  settle,
  signIn,
  signInSewer,
  takeIn,
} from './two-companies'

useBrowser()

it(
  'shows both companies the same of an order, from its sending to its last payment',
  { timeout: 300_000 },
  async () => {
    const sender = await signIn('factory')
    const workshop = await signIn('workshop')
    const both = { sender, workshop }

    await sendOut(sender, 2, '2')
    // Relies on the list beginning with the newest order, which is the one just sent out.
    const [{ id }] = (await ask(`${ORDER}/page`, { pageNo: 1, pageSize: 1 })).data
    await expectBoth(both, '待接单', [0, 70, 0], ['140.00', '0.00', '140.00'])

    await pressFirst(workshop, '接单')
    await workshop.getByText('总扎数').waitFor()
    await pressFirst(workshop, '接单')
    await press(workshop, '添加工序')
    await workshop.keyboard.type('整件缝制')
    await workshop.locator('.process-grid .price input').fill('1.5')
    await press(workshop, '完成')
    await workshop.locator('.process-grid').waitFor({ state: 'detached' })
    await expectBoth(both, '已接单', [0, 70, 0], ['140.00', '0.00', '140.00'])

    const { product_orders_id } = (await ask(`${ORDER}/get?id=${id}`, undefined, 'demo-workshop')).data
    const sewer = await signInSewer()
    // Seen here first, so that its absence after the sewer's report means something: once work is
    // reported, the order can no longer be called off.
    await workshop.getByText('取消接单').first().waitFor()
    await reportAt(sewer, `GF${product_orders_id}-1`, '整件缝制')
    await expectBoth(both, '已接单', [0, 70, 0], ['140.00', '0.00', '140.00'])
    expect(await workshop.locator('.incoming-card').first().getByText('取消接单').count()).toBe(0)

    await deliver(workshop, id, [1, 2])
    await expectBoth(both, '已接单', [0, 0, 70], ['140.00', '0.00', '140.00'])

    await takeIn(sender, id, [1, 2])
    await pressFirst(sender, '验货')
    await sender.getByText('部分接收').click()
    await sender.getByLabel('收货数量').fill('30')
    await sender.getByLabel('退货数量').fill('5')
    await press(sender, '确定')
    await sender.getByText('验货成功').waitFor()
    // Of 70 pieces 5 go back, so 65 are taken in and 5 are with the workshop again. The amount
    // doesn't follow yet.
    await expectBoth(both, '已接单', [65, 5, 0], ['140.00', '0.00', '140.00'])

    // The five were cut wrongly and can't be mended.
    await go(workshop, `/pages/out/change-num?id=${id}`)
    await workshop.getByRole('textbox', { name: '申请数量' }).first().fill('30')
    await pressFirst(workshop, '提交')
    await workshop.getByText('申请已提交').waitFor()
    await go(sender, '/pages/out/change-num-audit')
    await pressFirst(sender, '审批')
    await sender.getByRole('radio', { name: '同意' }).click()
    await press(sender, '提交')
    await sender.getByText('审批已提交').waitFor()
    // With the change approved the five are no longer owed: 65 at 2.00 make 130.00, and nothing
    // but the payment is left.
    await expectBoth(both, '待结算', [65, 0, 0], ['130.00', '0.00', '130.00'])

    await settle(sender, 0, '50')
    await expectBoth(both, '待结算', [65, 0, 0], ['130.00', '50.00', '80.00'])
    // 130.00 less the 50.00 already paid leaves exactly 80.00, and only this second payment
    // completes the order.
    await settle(sender, 0, '80')
    await expectBoth(both, '已完成', [65, 0, 0], ['130.00', '130.00', '0.00'])
  },
)
