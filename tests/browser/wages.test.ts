/*
 * Checks the wage list, the pages of a single person's wages, those for leavers and the overtime
 * wages. Most tests act on a page and then compare the request it sent with what was on display,
 * so that nobody is settled for people or days other than those shown. Pages opened through
 * openPhone sit in a frame, while toasts, the log and the download button belong to the phone
 * around it.
 */
import { readFile } from 'node:fs/promises'
import dayjs from 'dayjs'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, asked, open, openPhone, sentTo, useBrowser } from './browser'
import { chooseAction } from './wage-pages'

useBrowser()

const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true })
/**
 * Gives undefined as long as nothing was asked, so a poll can start before the first request.
 */
const bodyOf = async (path: string) => (await asked(path)).at(-1)?.body

it('settles the people and the period that the list shows, and nothing after a failed load', async () => {
  const page = await open('/pages/remuneration/list')
  await page.locator('.wage-row').first().waitFor()
  // Makes the load for yesterday fail. With no list to go by, settling must end in a message and
  // send nothing.
  await answerNext({ path: '/garment/wage/info/page', code: 500, msg: '忙' })
  await tab(page, '昨天').click()
  await page.locator('.wage-row').first().waitFor({ state: 'detached' })
  await chooseAction(page, '结算工资')
  await page.getByText('数据获取失败').first().waitFor()
  expect(await asked('/garment/wage/info/settle')).toEqual([])

  await tab(page, '本月').click()
  await page.locator('.wage-row').first().waitFor()
  await page.getByRole('button', { name: '部门' }).click()
  await page.getByRole('option', { name: '缝制二组' }).click()
  await page.locator('.van-popup:visible').getByText('确定').click()
  // Waits for the nine of this department, as rows of the unfiltered list may still be there right
  // after the choice.
  await expect.poll(() => page.locator('.wage-row').count()).toBe(9)
  await chooseAction(page, '结算工资')
  const month = dayjs()
  // The question names plain days, while the request has to cover them from 00:00:00 on the first
  // to 23:59:59 on the last.
  const days = [month.startOf('month'), month.endOf('month')].map((day) => day.format('YYYY-MM-DD')).join(' ~ ')
  await page.locator('.van-dialog').getByText(`${days} · 9 人`).waitFor()
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('结算成功').waitFor()
  expect(await bodyOf('/garment/wage/info/settle')).toEqual({
    staff_ids: [20, 21, 22, 23, 24, 26, 27, 28, 29],
    create_time: [month.format('YYYY-MM-01 00:00:00'), month.endOf('month').format('YYYY-MM-DD 23:59:59')],
  })
})

it('forgets the chosen style with the view that shows it', async () => {
  const page = await open('/pages/remuneration/list')
  await page.locator('.wage-row').first().waitFor()
  await tab(page, '按款式查看').click()
  await page.getByRole('button', { name: '选择款式' }).click()
  await page.getByRole('option').first().click()
  await page.locator('.van-popup:visible').getByText('确定').click()
  await expect.poll(() => bodyOf('/garment/wage/info/page')).toHaveProperty('style_id')
  await tab(page, '按月查看').click()
  // The last request known so far has a style_id, so this passes only once the other view has sent
  // one without it.
  await expect.poll(() => bodyOf('/garment/wage/info/page')).not.toHaveProperty('style_id')
  await page.locator('.wage-row').first().waitFor()
  await page.getByRole('button', { name: '部门' }).waitFor()
})

it('lists a period of the user’s own from the moment that was picked', async () => {
  const page = await open('/pages/remuneration/list')
  await page.locator('.wage-row').first().waitFor()
  await tab(page, '自定义').click()
  const sheet = page.locator('.van-popup:visible')
  // A dispatched event reaches the hour even where it is scrolled out of the picker's view, which
  // a real click might not.
  await sheet.getByText('02时').dispatchEvent('click')
  await sheet.getByText('确定').click()
  const today = dayjs().format('YYYY-MM-DD')
  const create_time = [`${today} 02:00:00`, `${today} 23:59:59`]
  await expect.poll(() => bodyOf('/garment/wage/info/page')).toMatchObject({ create_time })
  // The same two moments go to the list as create_time and to the totals as start_time and
  // end_time.
  const [start_time, end_time] = create_time
  expect(await bodyOf('/employees/panel/total')).toMatchObject({ type: 4, start_time, end_time })
})

it('shows no zeros for a wage that could not be read, and reads it again', async () => {
  // The figures come from two requests, and both are refused. Placeholders must then stand where a
  // 0 would read as a real wage, and the button has to load again.
  await answerNext({ path: '/garment/wage/info/page', code: 500, msg: '忙' })
  await answerNext({ path: '/employees/panel/total', code: 500, msg: '忙' })
  const page = await open('/pages/dashboard/salaryDetail?id=22&type=2')
  const again = page.getByRole('button', { name: '加载失败' })
  await again.waitFor()
  expect(await page.locator('.figures dd').allInnerTexts()).toEqual(['--', '--'])
  expect(await page.getByText('¥0.00').count()).toBe(0)
  await again.click()
  await page.locator('.payroll-name').waitFor()
})

it('leads from a day to its work, which is asked for once', async () => {
  const page = await open('/pages/remuneration/salary-detail?id=22')
  await page.locator('.card .value-columns').first().waitFor()
  await tab(page, '每日工资').click()
  const today = dayjs().format('YYYY-MM-DD')
  await page.getByRole('cell', { name: today }).click()
  await page.locator('.card .value-columns').first().waitFor()
  const day = { type: 4, staff_id: 22, start_time: `${today} 00:00:00`, end_time: `${today} 23:59:59` }
  for (const path of ['/data/panel/salaryDetailList', '/data/panel/salaryStatistics']) {
    // One request for the view the page opens with and one for the day that was tapped. A third
    // would mean that the day was asked for twice.
    expect(await asked(path)).toHaveLength(2)
    expect(await bodyOf(path)).toMatchObject(day)
  }
  // The day is today, but it was reached through the table, so the tab of that name must not look
  // chosen.
  expect(await tab(page, '今天').getAttribute('aria-selected')).toBe('false')
})

it('settles all that a leaver is due, and has the phone app close the page', async () => {
  const phone = await openPhone({ route: '/pages/resign/salary-detail?id=35' })
  const page = phone.frameLocator('[data-testid="view-1"]')
  await page.getByText('20/87').waitFor()
  await page.getByRole('button', { name: '结算' }).dblclick()
  await phone.getByTestId('toast').getByText('结算成功').waitFor()
  await phone.locator('#log').getByText('{"msg":"主动关闭","delta":1}').waitFor()
  // The period begins on 1 January two years back, whatever today's date, and runs to the end of
  // today.
  const [first, last] = [dayjs().subtract(2, 'year').format('YYYY-01-01'), dayjs().format('YYYY-MM-DD')]
  // A single entry, although the button was clicked twice.
  expect(await sentTo('/garment/wage/info/settle')).toEqual([
    { gongxu: null, create_time: [`${first} 00:00:00`, `${last} 23:59:59`], staff_ids: [35] },
  ])
})

it('shows a leaver who is settled where the phone app keeps the page open', async () => {
  const phone = await openPhone({ kind: 'ios', route: '/pages/resign/salary-detail?id=35' })
  const page = phone.frameLocator('[data-testid="view-1"]')
  await page.getByText('20/87').waitFor()
  // However busy the machine, no time passes between the two taps, but the answer comes.
  await page.locator('body').evaluate(() => {
    // Replaces the clock inside the page's own frame. A guard that compares Date.now() finds no
    // time between the taps, so the second must be held off in a way that also works once the
    // answer is there.
    const now = Date.now()
    Date.now = () => now
  })
  // The delay holds the button down for 200 ms in each click, real time in which the first answer
  // can arrive.
  await page.getByRole('button', { name: '结算' }).dblclick({ delay: 200 })
  await page.getByText('暂无数据').waitFor()
  expect(await asked('/garment/wage/info/settle')).toHaveLength(1)
})

it('has the phone app keep the payslips of those whom the list shows', async () => {
  const phone = await openPhone({ route: '/pages/remuneration/list' })
  const page = phone.frameLocator('[data-testid="view-1"]')
  await page.locator('.wage-row').first().waitFor()
  await page.locator('.nav-icon').click()
  await page.getByRole('menuitem', { name: '下载工资条' }).click()
  // The wait starts before the click and is awaited later, as a download that begins at once could
  // otherwise be missed.
  const saved = phone.waitForEvent('download')
  await phone.getByRole('button', { name: 'Download' }).click()
  expect(await readFile(await (await saved).path(), 'utf8')).toContain('陈国强')
  await phone.getByTestId('toast').getByText('下载完成').waitFor()
})

// The two counts lie on either side of a limit: at 3000 the tapped board opens, at 3001 a question
// comes first, and confirming it leads to the unsettled records.
it.each([
  [3000, '工资明细'],
  [3001, '未结算明细'],
])('with %i unsettled records, a tap on another board leads to %s', async (count, current) => {
  // Opens a page first, so that the made-up answer is in place before the leaver's page asks for
  // its records.
  const page = await open()
  const answer = {
    code: 200,
    msg: '',
    data: [
      { id: 1, num: '0.1', total: 0.2 },
      { id: 2, num: 0.2, total: '' },
    ],
  }
  await page.route('**/gongfei/log/page*', (request) => request.fulfill({ json: { ...answer, totalCount: count } }))
  await open('/pages/resign/salary-detail?id=35', undefined, page)
  await page.getByText(`2/${count}`).waitFor()
  // Two rows are loaded out of the total count. '0.1' + 0.2 must show as 0.3, neither joined as
  // text nor with the tail of binary fractions, and the empty total adds nothing.
  expect(await page.locator('.figures dd').allTextContents()).toEqual([`2/${count}`, '0.3 件', '0.2'])
  await tab(page, '工资明细').click()
  if (count > 3000) await page.locator('.van-dialog__confirm').click()
  await expect.poll(() => page.locator('[aria-selected="true"]').first().textContent()).toContain(current)
})

it('keeps overtime wages for types of jobs and the people chosen for them', async () => {
  const page = await open('/pages/attendance-worker/overtime-salary-page')
  await page.locator('.nav-icon').click()
  const submit = page.getByRole('button', { name: '提交' })
  await page.getByRole('textbox', { name: '工种' }).fill('临时工')
  // A lone minus sign is no amount and must be refused, whereas the 0 filled in next is valid and
  // is sent as a number.
  await page.getByRole('textbox', { name: '加班时薪' }).fill('-')
  await submit.click()
  await page.getByText('请输入加班时薪').waitFor()
  await page.getByRole('textbox', { name: '加班时薪' }).fill('0')
  await page.getByRole('button', { name: '选择员工' }).first().click()
  await page.getByText('郑海涛').click()
  await page.getByRole('button', { name: '确定' }).click()
  await submit.dblclick()

  const card = page.locator('.card', { hasText: '临时工' })
  await card.getByText('1 人').waitFor()
  // The double click created the group once, with the chosen person's id. Editing and deleting
  // then work on that same card, which leaves the group removed at the end.
  expect(await sentTo('/garment/wage/group/create')).toEqual([
    { group_name: '临时工', overtime_hourly: 0, staff_ids: [7] },
  ])
  await card.getByText('编辑').click()
  await page.getByRole('textbox', { name: '加班时薪' }).fill('19.5')
  await submit.click()
  await card.getByText('¥19.5').waitFor()
  await card.getByText('删除').click()
  await page.locator('.van-dialog__confirm').click()
  await card.waitFor({ state: 'detached' })
})
