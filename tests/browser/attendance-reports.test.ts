/*
 * Opens the attendance pages in a browser and holds what they show against what the back end says
 * when asked past the page. The expected figures are worked out here from raw days, so the page's
 * own sums are tested and not just copied. In some tests `answerNext` first spoils one answer,
 * then the page is tapped, and the request log tells how often it really asked. The spoiling has
 * to come before the tap that sends the request. The back end is reset before each test, so a
 * deletion in one doesn't reach the next.
 */
import type { FrameLocator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, openPhone, press, sentTo, useBrowser } from './browser'

useBrowser()

const REPORTS = '/pages/attendance-worker/workerRecord'
const CHECKING = '/garment/checking'

async function choosePerson(page: Page, name: string) {
  await page.locator('.pick-open').nth(1).click()
  await page.getByPlaceholder('搜索').fill(name)
  await page.keyboard.press('Enter')
  await page.getByRole('option', { name }).click()
  await press(page, '确定')
}

/** The cells of each row, once there are so many rows. The next ones come at the page's end. */
async function rowsOf(page: Page, count: number) {
  const rows = page.locator('.report .row:not(.head)')
  // Scrolling is part of the count, so each poll can bring in further rows. The wait ends at
  // exactly `count`; more rows than that fail it as well.
  async function countAtEnd() {
    await page.evaluate(() => scrollTo(0, document.body.scrollHeight))
    return rows.count()
  }
  await expect.poll(countAtEnd).toBe(count)
  return Promise.all((await rows.all()).map((row) => row.getByRole('cell').allInnerTexts()))
}

it('says of one person what the days say, one by one and added up', async () => {
  const { data: people } = await ask('/company/staff/page', { filter: { realname: '王秀英' } })
  const today = new Date()
  const first = new Date(today.getFullYear(), today.getMonth(), 1)
  // The Swedish locale writes local dates as 2026-03-01. `toISOString` would turn to UTC first,
  // and midnight of the 1st east of Greenwich would become the last day of the month before.
  const attendance_date = [first, today].map((day) => day.toLocaleDateString('sv'))
  const { data: days } = await ask(`${CHECKING}/record/page`, {
    ...{ filter: { staff_id: people[0].id, attendance_date }, op: {}, pageNo: 1, pageSize: 31 },
  })
  // A record can lack its `clock_time`. Such a one gives neither a time in the daily row nor a day
  // of attendance in the month.
  const clocked = (day: any) => day.records.filter((clock: any) => clock.clock_time)
  // 570 minutes become 9.50h.
  const hours = (minutes: number) => `${(minutes / 60).toFixed(2)}h`

  const page = await open(REPORTS)
  await choosePerson(page, '王秀英')
  const rows = await rowsOf(page, days.length)
  const expected = days.map((day: any) => [
    day.attendance_date,
    clocked(day)
      .map(({ clock_time, status }: any) => clock_time + (status === 3 ? '（异常）' : ''))
      .join(' '),
    hours(day.work_time),
  ])
  // Both sides are sorted, as the order of the rows isn't what is tested. Arrays are compared as
  // joined text here, which begins with the date.
  expect(rows.map((cells) => [cells[1], cells[6], cells[7]]).sort()).toEqual(expected.sort())

  await page.getByRole('tab', { name: '按月统计' }).click()
  // Without this wait `rowsOf` could still count the daily rows, and on the 1st of a month take
  // the only one for the month's.
  await page.getByText('应出勤').waitFor()
  const [month] = await rowsOf(page, 1)
  // Minutes are added before they are rounded: two days of 100 make 3.33h, while adding two
  // rounded 1.67h would give 3.34h.
  const minutes = days.reduce((sum: number, day: any) => sum + day.work_time, 0)
  expect([month![0], month![3], month![8]]).toEqual([
    '王秀英',
    String(days.filter((day: any) => clocked(day).length).length),
    hours(minutes),
  ])
})

const openMenu = (page: Page | FrameLocator) => page.locator('.nav-icon').click()

/** The entries of the menu, once they are these. */
async function expectMenu(page: Page, ...names: string[]) {
  await openMenu(page)
  await expect.poll(async () => (await page.getByRole('menuitem').allInnerTexts()).join().trim()).toBe(names.join())
}

it('offers for a month only what can be done with it, and does it once', async () => {
  // The first question for the lock status fails. The month's menu must still get to know the
  // status, or it couldn't offer 冻结考勤 below.
  await answerNext({ path: `${CHECKING}/statistic-report/lock-status`, code: 500, msg: '' })
  const page = await open(REPORTS)
  await page.locator('.report').waitFor()
  await expectMenu(page, '导出')
  await page.mouse.click(10, 300)
  await page.getByRole('tab', { name: '按月统计' }).click()
  await expectMenu(page, '清空记录', '重新统计', '冻结考勤', '导出')

  // The lock takes effect but its answer never arrives. The page has to find out by itself, close
  // the dialog and offer 解冻考勤, all with one request.
  await answerNext({ path: `${CHECKING}/statistic-report/switch_lock_status`, lost: true })
  await page.getByText('冻结考勤').click()
  await press(page, '确定')
  await page.locator('.van-dialog').waitFor({ state: 'hidden' })
  await expectMenu(page, '清空记录', '重新统计', '解冻考勤', '导出')
  expect(await asked(`${CHECKING}/statistic-report/switch_lock_status`)).toHaveLength(1)

  // The question stays up for another try.
  await page.getByText('重新统计').click()
  await press(page, '确定')
  await page.getByText('该月已冻结').waitFor()
  await press(page, '取消')
  // The refused recount has changed nothing: the month is still locked and offers the same
  // entries.
  await expectMenu(page, '清空记录', '重新统计', '解冻考勤', '导出')
  await page.getByText('解冻考勤').click()
  await press(page, '确定')
  await page.locator('.van-dialog').waitFor({ state: 'hidden' })
  await expectMenu(page, '清空记录', '重新统计', '冻结考勤', '导出')

  await page.mouse.click(10, 300)
  await choosePerson(page, '王秀英')
  await openMenu(page)
  await page.getByText('重新统计').click()
  // `getMonth` counts from 0, so in March 2 + 1 gives 3月. The question must name both the month
  // and the person chosen, so that nobody recounts more than they mean to.
  await page.getByText(`确定重新统计考勤吗？ ${new Date().getMonth() + 1}月 · 王秀英`).waitFor()
})

it('shows what is left after a deletion whose answer got lost, and deletes again only when told so', async () => {
  const page = await open(REPORTS)
  await page.locator('.report').waitFor()
  await answerNext({ path: `${CHECKING}/record/del`, lost: true })
  await openMenu(page)
  await page.getByText('清空记录').click()
  await page.getByText('所有员工、所有月份').waitFor()
  await press(page, '确定')
  await page.getByText('暂无考勤记录').waitFor()
  // The dialog is still up after the lost answer. Confirming again mustn't send at once but first
  // ask whether to submit once more, and that is declined.
  await press(page, '确定')
  await page.locator('.van-dialog', { hasText: '再提交一次' }).getByRole('button', { name: '取消' }).click()
  // One request in all, so the declined one was never sent. Its empty body fits the question,
  // which spoke of all staff and all months.
  expect(await sentTo(`${CHECKING}/record/del`)).toEqual([{}])
})

it('says how the phone app’s download went', async () => {
  const phone = await openPhone({ route: REPORTS })
  // The phone shows the page in a frame, so the page's elements are reached through it, while the
  // buttons and toasts of the phone itself are not.
  const view = phone.frameLocator('[data-testid="view-1"]')
  for (const [answer, words] of [
    ['Refuse', '下载失败'],
    ['Download', '下载完成'],
  ] as const) {
    await openMenu(view)
    await view.getByText('导出').click()
    await phone.getByRole('button', { name: answer, exact: true }).click()
    await phone.getByTestId('toast').getByText(words).waitFor()
  }
})

it('adds a face machine once, gives it another name, and deletes it', async () => {
  const page = await open('/pages/attendance-worker/deviceManage')
  await page.getByLabel('设备名称').fill('食堂')
  await press(page, '添加')
  await page.getByText('请输入 SN 码', { exact: true }).waitFor()
  await page.getByLabel('SN 码', { exact: true }).fill('FM77')
  await answerNext({ path: `${CHECKING}/equ/create`, lost: true })
  // The log counts everything sent up to the check below: neither the attempt without an SN, nor
  // the second click, nor the lost answer may add a request.
  await page.getByRole('button', { name: '添加' }).dblclick()
  const card = page.locator('.device', { hasText: 'FM77' })
  await card.getByText('食堂').waitFor()
  expect(await asked(`${CHECKING}/equ/create`)).toHaveLength(1)

  await card.getByRole('button', { name: '编辑' }).click()
  await card.getByRole('textbox').fill('食堂南门')
  await card.getByRole('button', { name: '保存' }).click()
  await card.getByText('食堂南门').waitFor()
  await card.getByRole('button', { name: '删除' }).dblclick()
  await card.waitFor({ state: 'hidden' })
  // Two other machines remain. A second click that hit the next card would have left fewer.
  expect((await ask(`${CHECKING}/equ/page`, {})).data).toHaveLength(2)
})

it('shows a month of one’s own as soon as it is known whose', async () => {
  await answerNext({ path: '/admin/user/userInfo', code: 500, msg: '' })
  const page = await open('/pages/attendance-worker/attendanceStats')
  await page.getByRole('button', { name: '加载失败' }).click()
  // `first` is looked up anew each time, so this waits until no placeholder is left among the
  // figures.
  await page.locator('.figures').getByText('--').first().waitFor({ state: 'detached' })
  await page.locator('.day').first().waitFor()
})
