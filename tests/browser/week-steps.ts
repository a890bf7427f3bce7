/** What people do in the course of a week, each step on the pages that are made for it. */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { ask, newPage, open, openPhone, press, setCompanyClock } from './browser'
import { inspect, REWORKS } from './inspect'
import { readLabel } from './read-label'
import { beginWeek, clockIn, day, openClock } from './time-clock'
import { deliver, go, ORDER, pressFirst, reportAt, sendOut, signInSewer, takeIn } from './two-companies'
import type { Worker } from './wage-pages'

export async function makeStyle(page: Page, name: string, number: string, prices: Record<string, number>) {
  await go(page, '/pages/model/list')
  await page.getByText('新增款式').click()
  await page.getByPlaceholder('请输入款名').fill(name)
  await page.getByPlaceholder('请输入款号').fill(number)
  for (const [field, value] of [
    ['颜色', '白色'],
    ['尺码', 'M'],
    ['尺码', 'L'],
  ] as const) {
    await page.getByPlaceholder(`请输入${field}`).fill(value)
    await page.keyboard.press('Enter')
    await page.locator('.tags').getByText(value, { exact: true }).waitFor()
  }
  await page.locator('.form-line', { has: page.getByPlaceholder('请设置工序') }).click()
  for (const [at, [process, price]] of Object.entries(prices).entries()) {
    await page.getByText('添加工序').click()
    await page.getByPlaceholder('工序名称').nth(at).fill(process)
    await page.getByPlaceholder('工价').nth(at).fill(String(price))
  }
  await press(page, '完成')
  await page.getByRole('button', { name: '保存' }).click()
  await page.getByText('添加成功').waitFor()
}

/** Cuts a style of the list: bundles of M and of L, so many with so many pieces each. Gives the order's id. */
export async function cut(page: Page, style: string, cells: number[]) {
  await page.locator('.list-card', { hasText: style }).getByText('开裁床单').click()
  for (const name of ['白色', 'M', 'L']) await page.locator('.choice-chip').getByText(name, { exact: true }).click()
  const fields = page.locator('tbody tr input')
  for (const [at, number] of cells.entries()) await fields.nth(at).fill(String(number))
  await press(page, '提交')
  await expect.poll(() => page.url()).toContain('print?id=')
  return Number(/print\?id=(\d+)/.exec(page.url())![1])
}

/** Prints all tickets of an order on a phone, and reads their codes. */
export async function printTickets(order: number, pieces: number) {
  const phone = await openPhone({ route: `/pages/production/print?id=${order}` })
  const page = phone.frameLocator('[data-testid="view-1"]')
  await page.getByText(String(pieces), { exact: true }).first().waitFor()
  await press(page, '打印')
  const labels = phone.getByTestId('label')
  await labels.first().waitFor()
  const codes = await Promise.all((await labels.all()).map(readLabel))
  await phone.close()
  return codes as string[]
}

/** An inspector finds three faulty pieces, their worker sews them anew, and the inspector is content. */
export async function rework(ticket: string, worker: Worker) {
  const { page, shown } = await inspect(ticket)
  for (let more = 0; more < 2; more++) await page.locator('.van-stepper__plus').click()
  await page.getByPlaceholder('请输入').fill('领口起皱')
  await press(page, '确定')
  await shown.getByText(`工菲：${ticket}`).waitFor()
  await page.close()
  for (const [Token, name] of [
    [`staff-${worker.id}-week`, '返工完成'],
    ['demo-owner', '确认合格'],
  ]) {
    const records = await open(REWORKS, { Token })
    const button = records.locator('article', { hasText: ticket }).getByRole('button', { name })
    await button.click()
    await button.waitFor({ state: 'detached' })
    await records.close()
  }
}

/** The first bundle of an order is sewn by a workshop for one process, and comes back without a fault. */
export async function sewElsewhere(sender: Page, workshop: Page, order: number, process: string, price: number) {
  await sendOut(sender, 1, String(price), { order, process })
  await go(workshop, '/pages/out/receive-page')
  await pressFirst(workshop, '接单')
  await workshop.getByText('总扎数').waitFor()
  await pressFirst(workshop, '接单')
  await workshop.locator('.process-grid .price input').fill('0.5')
  await press(workshop, '完成')
  await workshop.locator('.process-grid').waitFor({ state: 'detached' })

  const [{ id, product_orders_id }] = (await ask(`${ORDER}/receivePage`, { pageNo: 1, pageSize: 1 }, 'demo-workshop'))
    .data
  const sewer = await signInSewer()
  await reportAt(sewer, `GF${product_orders_id}-1`, process)
  await sewer.page.close()
  await deliver(workshop, id, [1])
  await takeIn(sender, id, [1])
  await pressFirst(sender, '验货')
  await press(sender, '确定')
  await sender.getByText('验货成功').waitFor()
}

/** A worker is there for two days, on the second of them late. Gives what the office reads of that month. */
export async function attend({ name, mobile }: Worker) {
  await beginWeek()
  const phone = await openClock({ who: mobile })
  await clockIn(phone, 0, '07:55', '已打卡')
  await clockIn(phone, 0, '17:31', '已打卡')
  await clockIn(phone, 1, '08:20', '迟到')
  await clockIn(phone, 1, '17:30', '已打卡')
  await phone.close()

  const office = await newPage()
  await office.clock.setSystemTime(`${day(1)}T18:00:00`)
  await open('/pages/attendance-worker/workerRecord', undefined, office)
  await office.getByRole('tab', { name: '按月统计' }).click()
  const row = office.locator('.report .row', { hasText: name })
  await row.waitFor()
  const cells = await row.getByRole('cell').allInnerTexts()
  await office.close()
  await setCompanyClock('')
  return cells
}

/** Settles people one by one on the owner's dashboard. */
export async function settleWages(page: Page, people: Worker[]) {
  await go(page, '/pages/dashboard/index')
  for (const { name } of people) {
    const card = await findEmployee(page, name)
    await press(card, '结算')
    await press(page.locator('.van-dialog'), '确定')
    await card.getByRole('button', { name: '已结算', exact: true }).waitFor()
  }
}

/** Somebody's card on the dashboard, when it is the only one. */
export async function findEmployee(page: Page, name: string) {
  await page.getByPlaceholder('员工姓名').fill(name)
  await press(page, '搜索')
  const card = page.locator('.employee-wage')
  await expect.poll(() => card.allInnerTexts()).toEqual([expect.stringContaining(name)])
  return card
}
