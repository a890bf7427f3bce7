/** Work on bundles as people report it on their phones, and what the wage pages then say of it. */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { open, openPhone } from './browser'

export interface Worker {
  id: number
  name: string
  mobile: string
  department: string
}

/** Nothing is set for them, and they have reported nothing yet today. */
export const ZHOU: Worker = { id: 14, name: '周丽娟', mobile: '13900000014', department: '缝制一组' }
export const ZHENG: Worker = { id: 7, name: '郑海涛', mobile: '13900000007', department: '裁剪车间' }

export async function reportWork({ mobile, id }: Worker, ticket: string, processes: string[]) {
  const route = `/pages/my/phoneScanning/phoneScanning?no=${ticket}&staff_id=${id}`
  const phone = await openPhone({ who: mobile, route })
  const page = phone.frameLocator('[data-testid="view-1"]')
  for (const process of processes) await page.locator('.process:visible').getByText(process).click()
  const sent = phone.waitForResponse('**/gongfei/log/create*')
  await page.getByRole('button', { name: '确认上报' }).click()
  await sent
  await phone.close()
}

/** The list of what everybody earns today, or a department, narrowed further where needed. */
export async function openWages(department?: string, process?: string) {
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

export async function chooseAction(page: Page, action: string) {
  await page.locator('.nav-icon').click()
  await page.getByRole('menuitem', { name: action }).click()
}

/** What is due to somebody for today and what is settled, by the wage list. */
async function inWageList({ name, department }: Worker) {
  const page = await openWages(department)
  const row = page.locator('.wage-row', { hasText: name })
  const due = await row.locator('.wage-total b').textContent()
  await row.locator('.wage-total').click()
  const settled = await row.locator('.value-columns > *').first().textContent()
  await page.close()
  return [due, settled]
}

async function onPayrollPage({ id }: Worker) {
  const page = await open(`/pages/dashboard/salaryDetail?id=${id}&type=0`)
  const income = page.locator('.value-columns > *', { hasText: '总收入' })
  await expect.poll(() => income.textContent()).toMatch(/[1-9]/)
  const text = await income.textContent()
  await page.close()
  return text
}

async function onOwnPhone({ mobile }: Worker) {
  const phone = await openPhone({ who: mobile, route: '/pages/remuneration/salary-detail' })
  const sums = phone.frameLocator('[data-testid="view-1"]').locator('.board-sums dd')
  await expect.poll(() => sums.first().textContent()).toMatch(/[1-9]/)
  const text = await sums.last().textContent()
  await phone.close()
  return text
}

/** What each page says of somebody's work of today: due, settled, and all of it on the payroll page and his own phone. */
export async function wagesShown(worker: Worker) {
  const texts = await Promise.all([inWageList(worker), onPayrollPage(worker), onOwnPhone(worker)])
  return texts.flat().map((text) => Number(text!.replace(/.*：|[¥元]/g, '')))
}

/** Pays out what a department has earned today, or everybody: all of it, or only what is settled. */
export async function payOut(department?: string, parts = ['已结算', '未结算']) {
  const page = await openWages(department)
  await chooseAction(page, '发放工资')
  for (const part of parts) await page.locator('.payout-parts').getByText(part).click()
  await page.locator('.van-dialog__confirm:visible').click()
  await page.getByText('发放成功').waitFor()
  await page.close()
}
