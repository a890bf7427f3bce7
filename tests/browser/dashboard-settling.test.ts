/*
 * Checks that wages are settled from the dashboard once and for the right amount, or not at all.
 * Every test starts with a report made at the service, so the worker has something unsettled. The
 * first follows the money from the sign-in through the dialog to the settlement's own page. The
 * other two let the page go stale, by a refused choice of days or by a colleague's settlement, and
 * expect a message in the place of the dialog.
 */
import dayjs from 'dayjs'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, takeEverything, useBrowser } from './browser'

useBrowser()

const WORKER = { id: 14, name: '周丽娟' }
const SETTLE = '/employees/panel/settle'
const value = (page: Page, name: string) => page.locator('.value-columns > *', { hasText: name }).first()

/** Ten pieces at 0.32 yuan. */
async function reportWork() {
  const ticket = (await ask('/garment/product/gongfei/get?id=GF47-1')).data
  // One report on the first process is worth 3.20, so the two in the first test come to 6.40.
  const processes = [{ index: ticket.record[0].no, num: 10 }]
  await ask('/garment/product/gongfei/log/create', { gongfei_id: ticket.id, staff_id: WORKER.id, processes })
}

it('settles a worker once, whatever gets lost, and the wage pages say the same', async () => {
  await reportWork()
  await takeEverything()

  const page = await open('/pages/dashboard/demo')
  const signIn = page.getByRole('button', { name: '登录' })
  await page.getByLabel('手机号').fill('13900000001')
  await page.getByPlaceholder('请输入密码').fill('wrong')
  await page.getByRole('checkbox').click()
  await signIn.click()
  await page.getByText('登录失败').waitFor()
  // After the failed sign-in only the password is replaced; phone number and tick must have
  // stayed.
  await page.getByPlaceholder('请输入密码').fill('123456')
  await signIn.click()

  const card = page.locator('.employee-wage', { hasText: WORKER.name })
  const button = (name: string) => card.getByRole('button', { name, exact: true })
  await button('结算').waitFor()
  // What is reported until the tap is settled, too.
  await reportWork()
  // The settlement is carried out but its answer is lost. The page has to find out by itself and
  // report success without asking for it twice.
  await answerNext({ path: SETTLE, lost: true })
  await button('结算').click()
  const question = page.locator('.van-dialog')
  // The card was loaded when 3.20 were open. The dialog must name 6.40, which shows that the sum
  // is fetched again at the tap.
  expect(await question.innerText()).toContain(`${dayjs().format('YYYY-MM-DD')} · 1 人\n¥6.40\n${WORKER.name}`)
  await question.getByRole('button', { name: '确定' }).click()
  await page.getByText('结算成功').waitFor()
  await page.getByPlaceholder('员工姓名').fill(` ${WORKER.name} `)
  await page.getByRole('button', { name: '搜索' }).click()
  await button('已结算').click()
  await page.getByText('已经结算过了').waitFor()
  // Counted after the tap on the settled card, so that one must not have sent a request either.
  expect(await asked(SETTLE)).toHaveLength(1)

  await card.getByText('未结算').click()
  await expect.poll(() => value(page, '未结算').textContent()).toContain('¥0.00')
  expect(await value(page, '已结算').textContent()).toContain('¥6.40')
  const [settlement] = (await ask('/garment/wage/settle/page', {})).data
  const record = await open(`/pages/remuneration/settle-record-detail?id=${settlement.id}`)
  await record.getByText('按员工').click()
  // This page writes the amount with a wider currency sign and without the last zero, unlike the
  // 6.40 of the dashboard.
  await record.locator('.settled-card', { hasText: WORKER.name }).getByText('￥6.4').waitFor()
})

it('settles nothing of a list whose days the page no longer shows', async () => {
  await reportWork()
  const page = await open('/pages/dashboard/index')
  const settle = page.locator('.employee-wage').first().getByRole('button', { name: '结算', exact: true })
  await settle.waitFor()
  await page.locator('.day-pair button').first().click()
  const sheet = page.locator('.van-popup:visible')
  // The event goes straight to the year in the wheel, which a pointer might not reach.
  await sheet.getByText(`${new Date().getFullYear() - 1}年`).dispatchEvent('click')
  await sheet.getByText('确定').click()
  const refusal = page.getByText('最多可选 6 个自然月')
  await refusal.waitFor()
  // The first message has to be gone. Otherwise the wait after the tap on settle could be met by
  // the old one.
  await refusal.waitFor({ state: 'detached' })
  await settle.click()
  await refusal.waitFor()
  expect(await page.locator('.van-dialog').count()).toBe(0)
})

it('settles nobody where a colleague has settled all who are chosen', async () => {
  await reportWork()
  const page = await open('/pages/dashboard/index')
  await page.getByPlaceholder('员工姓名').fill(WORKER.name)
  await page.getByRole('button', { name: '搜索' }).click()
  const card = page.locator('.employee-wage')
  // Until the search has left a single card, the checkbox could belong to somebody else.
  await expect.poll(() => card.count()).toBe(1)
  await card.getByRole('checkbox').click()
  const today = dayjs().format('YYYY-MM-DD')
  const create_time = [`${today} 00:00:00`, `${today} 23:59:59`]
  // This settles the worker behind the page's back, which still shows the card as ticked and open.
  await ask('/garment/wage/info/settle', { staff_ids: [WORKER.id], create_time })
  await page.locator('.all').getByRole('button', { name: '结算' }).click()
  await page.getByText('已经结算过了').waitFor()
  expect(await page.locator('.van-dialog').count()).toBe(0)
})
