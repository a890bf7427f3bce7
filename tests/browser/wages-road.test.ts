/*
 * Follows the work of two people from their phones through settlement, payout, a payout taken back
 * and a second payout. After the steps that move money, the wage list, the payroll page and the
 * worker's own phone must agree. The amounts carry over from step to step, so the order matters.
 */
import { expect, it } from 'vitest'
import { ask, open, useBrowser } from './browser'
import { chooseAction, openWages, payOut, reportWork, wagesShown, ZHENG, ZHOU } from './wage-pages'

useBrowser()

// Needs more than the configured 120 seconds: wagesShown runs seven times and opens three pages
// each time.
it('pays each piece once, and every page knows', { timeout: 300_000 }, async () => {
  await reportWork(ZHOU, 'GF47-1', ['合肩', '上领'])
  await reportWork(ZHENG, 'GF47-2', ['合肩'])
  expect([await wagesShown(ZHOU), await wagesShown(ZHENG)]).toEqual([
    [33.95, 0, 33.95, 33.95],
    [11.2, 0, 11.2, 11.2],
  ])

  const list = await openWages(ZHOU.department, '合肩')
  await chooseAction(list, '结算工资')
  await list.locator('.van-dialog__confirm').click()
  await list.getByText('结算成功').waitFor()
  // Of 33.95, the 11.2 for 合肩 are settled and 22.75 remain due. Zheng did the same process, but in
  // another department, so nothing changes for him.
  const settled = [22.75, 11.2, 33.95, 33.95]
  expect([await wagesShown(ZHOU), await wagesShown(ZHENG)]).toEqual([settled, [11.2, 0, 11.2, 11.2]])

  await payOut(ZHOU.department)
  const paid = [0, 33.95, 33.95, 33.95]
  expect(await wagesShown(ZHOU)).toEqual(paid)

  const payouts = await open('/pages/remuneration/payment-history')
  const payout = payouts.locator('article').first()
  const cells = payout.getByRole('row', { name: ZHOU.name }).getByRole('cell')
  await cells.first().waitFor()
  expect(await payouts.locator('article').count()).toBe(2)
  expect(await cells.allTextContents()).toEqual(['1', ZHOU.name, '70', '33.95', '0', '33.95'])
  await payout.getByRole('button', { name: '取消发放' }).click()
  await payouts.locator('.van-dialog__confirm').click()
  await expect.poll(() => payouts.locator('article').count()).toBe(1)
  // Taking the payout back makes the 22.75 due again, but leaves the earlier settlement of 11.2
  // standing.
  expect(await wagesShown(ZHOU)).toEqual(settled)

  await payOut(ZHOU.department)
  expect(await wagesShown(ZHOU)).toEqual(paid)
  const [settlement] = (await ask('/garment/wage/settle/page', {})).data
  const details = await open(`/pages/remuneration/settle-record-detail?id=${settlement.id}`)
  await details.getByText('按员工').click()
  await details.locator('.settled-card', { hasText: ZHOU.name }).getByText('￥11.2').waitFor()
})
