import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { ask, open, openPhone, useBrowser } from './browser'

useBrowser()

/** Nothing is set for them, and they have reported nothing yet today. */
const ZHOU = { id: 14, name: '周丽娟', mobile: '13900000014', department: '缝制一组' }
const ZHENG = { id: 7, name: '郑海涛', mobile: '13900000007', department: '裁剪车间' }

async function report({ mobile, id }: typeof ZHOU, ticket: string, processes: string[]) {
  const route = `/pages/my/phoneScanning/phoneScanning?no=${ticket}&staff_id=${id}`
  const phone = await openPhone({ who: mobile, route })
  const page = phone.frameLocator('[data-testid="view-1"]')
  for (const process of processes) await page.locator('.process:visible').getByText(process).click()
  const sent = phone.waitForResponse('**/gongfei/log/create*')
  await page.getByRole('button', { name: '确认上报' }).click()
  await sent
  await phone.close()
}

/** The list of what a department earns today, narrowed further where needed. */
async function openList(department: string, process?: string) {
  const page = await open('/pages/remuneration/list')
  for (const [by, name] of Object.entries({ 部门: department, 工序: process })) {
    if (!name) continue
    await page.locator('.wage-row').first().waitFor()
    await page.getByRole('button', { name: by }).click()
    await page.getByRole('option', { name, exact: true }).click()
    await page.locator('.van-popup:visible').getByText('确定').click()
  }
  await page.locator('.wage-row').first().waitFor()
  return page
}

async function choose(page: Page, action: string) {
  await page.locator('.nav-icon').click()
  await page.getByRole('menuitem', { name: action }).click()
}

/** What each page says of somebody's work of today. */
async function shown({ id, name, mobile, department }: typeof ZHOU) {
  const list = await openList(department)
  const row = list.locator('.wage-row', { hasText: name })
  const due = await row.locator('.wage-total b').textContent()
  await row.locator('.wage-total').click()
  const settled = await row.locator('.value-columns > *').first().textContent()
  await list.close()

  const payroll = await open(`/pages/dashboard/salaryDetail?id=${id}&type=0`)
  const income = payroll.locator('.value-columns > *', { hasText: '总收入' })
  await expect.poll(() => income.textContent()).toMatch(/[1-9]/)
  const payrollSays = await income.textContent()
  await payroll.close()

  const phone = await openPhone({ who: mobile, route: '/pages/remuneration/salary-detail' })
  const sums = phone.frameLocator('[data-testid="view-1"]').locator('.board-sums dd')
  await expect.poll(() => sums.first().textContent()).toMatch(/[1-9]/)
  const ownPhoneSays = await sums.last().textContent()
  await phone.close()
  return [due, settled, payrollSays, ownPhoneSays].map((text) => Number(text!.replace(/.*：|[¥元]/g, '')))
}

async function payOut(department: string) {
  const page = await openList(department)
  await choose(page, '发放工资')
  for (const part of ['已结算', '未结算']) await page.locator('.payout-parts').getByText(part).click()
  await page.locator('.van-dialog__confirm:visible').click()
  await page.getByText('发放成功').waitFor()
  await page.close()
}

it('pays each piece once, and every page knows', { timeout: 300_000 }, async () => {
  await report(ZHOU, 'GF47-1', ['合肩', '上领'])
  await report(ZHENG, 'GF47-2', ['合肩'])
  expect([await shown(ZHOU), await shown(ZHENG)]).toEqual([
    [33.95, 0, 33.95, 33.95],
    [11.2, 0, 11.2, 11.2],
  ])

  const list = await openList(ZHOU.department, '合肩')
  await choose(list, '结算工资')
  await list.locator('.van-dialog__confirm').click()
  await list.getByText('结算成功').waitFor()
  const settled = [22.75, 11.2, 33.95, 33.95]
  expect([await shown(ZHOU), await shown(ZHENG)]).toEqual([settled, [11.2, 0, 11.2, 11.2]])

  await payOut(ZHOU.department)
  const paid = [0, 33.95, 33.95, 33.95]
  expect(await shown(ZHOU)).toEqual(paid)

  const payouts = await open('/pages/remuneration/payment-history')
  const payout = payouts.locator('article').first()
  const cells = payout.getByRole('row', { name: ZHOU.name }).getByRole('cell')
  await cells.first().waitFor()
  expect(await payouts.locator('article').count()).toBe(2)
  expect(await cells.allTextContents()).toEqual(['1', ZHOU.name, '70', '33.95', '0', '33.95'])
  await payout.getByRole('button', { name: '取消发放' }).click()
  await payouts.locator('.van-dialog__confirm').click()
  await expect.poll(() => payouts.locator('article').count()).toBe(1)
  expect(await shown(ZHOU)).toEqual(settled)

  await payOut(ZHOU.department)
  expect(await shown(ZHOU)).toEqual(paid)
  const [settlement] = (await ask('/garment/wage/settle/page', {})).data
  const details = await open(`/pages/remuneration/settle-record-detail?id=${settlement.id}`)
  await details.getByText('按员工').click()
  await details.locator('.settled-card', { hasText: ZHOU.name }).getByText('￥11.2').waitFor()
})
