/*
 * Creates and edits attendance groups through the form and the pages behind it, then compares the
 * result with what the API has stored. A group is put together over several pages: a line of the
 * form opens a page or a sheet, and its choice must show on the form after coming back, before
 * anything is saved. Several tests change data through ask, lose an answer or open a second group
 * in between, to check that a save neither repeats itself nor mixes up groups or overwrites the
 * work of others.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, press, takeEverything, useBrowser } from './browser'

const RULES = '/garment/checking/rules'
const PAGES = '/pages/attendance-worker/attendance-rules'

useBrowser()

/**
 * Searches the visible page only, as pages further back can stay in the document with lines of the
 * same label.
 */
const line = (page: Page, label: string) => page.locator('.page:visible .form-line', { hasText: label })
/**
 * Searches by name, so a group that was renamed has to be looked up under its new name.
 */
const stored = async (search: string) => (await ask(`${RULES}/page`, { search })).data
const back = (page: Page) => page.evaluate(() => history.back())

/** Chooses the ways, and comes back to the group. */
async function turnMachineOn(page: Page) {
  await line(page, '打卡方式').click()
  // Asking for a switch that is off makes this wait in vain if the machine is on already, rather
  // than turn it off.
  await page.getByRole('switch', { name: '考勤机打卡', checked: false }).click()
  // Going back before the switch has turned could leave the group without the machine.
  await page.getByRole('switch', { name: '考勤机打卡', checked: true }).waitFor()
  await back(page)
  await line(page, '打卡方式').getByText('考勤机打卡').waitFor()
}

async function chooseStaff(page: Page, ...names: string[]) {
  await line(page, '考勤人员').click()
  // The options are tapped in the order of the names, and the choice counts only once 确定 is
  // pressed.
  for (const name of names) await page.getByRole('option', { name }).click()
  await press(page, '确定')
}

async function chooseType(page: Page, type: string) {
  await line(page, '考勤类型').click()
  await page.getByRole('radio', { name: type }).click()
  await page.locator('.van-popup:visible').getByRole('button', { name: '确定' }).click()
}

/** Taps weekdays on and off. */
async function setWorkdays(page: Page, ...days: string[]) {
  // Unlike the helpers above, this one stays on the page of the working hours, so that the caller
  // can go on there and must press 确定 itself.
  await line(page, '考勤时间').click()
  for (const day of days) await press(page, day)
}

it('makes a group with fixed hours from nothing, opens it again, and changes its days', async () => {
  const page = await open(`${PAGES}/index`)
  await press(page, '新增考勤组')
  await page.getByLabel('考勤组名称').last().fill('样衣间')
  await chooseStaff(page, '沈建华')
  await press(page, '保存')
  await page.getByText('请设置考勤时间').waitFor()
  // Wednesday and Monday are turned on here. Later, on the saved group, Monday is tapped off and
  // Friday on, which leaves the stored week of [3, 5].
  await setWorkdays(page, '周三', '周一')
  await page.getByText('未设置').last().click()
  await page.locator('.page:visible .nav-icon').click()
  await page.getByRole('checkbox', { name: '夜班' }).first().click()
  await press(page, '确定')
  await page.getByLabel('下班时间').getByText('次日 06:00').waitFor()
  await press(page, '确定')
  await page.getByText('夜班 22:00-次日 06:00').waitFor()
  await press(page, '确定')
  await turnMachineOn(page)
  await press(page, '保存')

  await page.locator('.page:visible .group', { hasText: '样衣间' }).click()
  await line(page, '考勤类型').waitFor()
  // The type of a saved group can't be changed. The tap is forced past Playwright's checks, and no
  // radio button may have come up by the end.
  await line(page, '考勤类型').click({ force: true })
  await setWorkdays(page, '周一', '周五')
  await page.getByText('按法定节假日休息').click()
  await page.getByText('节假日安排').waitFor()
  await back(page)
  await press(page, '确定')
  // Even without an answer, saving must lead back to the list, with the change stored.
  await answerNext({ path: `${RULES}/edit`, lost: true })
  await press(page, '保存')
  await page.locator('.page:visible .group', { hasText: '样衣间' }).waitFor()
  expect(await page.getByRole('radio').count()).toBe(0)
  // An end on the next day is stored as hours counted on past midnight: 06:00 becomes 24 + 6 =
  // 30:00.
  const shift = { type: 2, begin: '22:00', end: '30:00', end_is_next_day: true }
  expect(await stored('样衣间')).toMatchObject([
    { support_checking_way: [3], sync_holiday: 1, time_range: { week: [3, 5], time_range: [shift] } },
  ])
})

/** The sheet of a group's validity, with its last day set to one of this year. */
async function setLastYear(page: Page, year: number) {
  await line(page, '有效期').click()
  const sheet = page.locator('.van-popup:visible', { hasText: '开始日期' })
  await sheet.getByText('结束日期').click()
  // The wheels open in a second popup while the sheet is still visible, so each is told apart by a
  // text of its own.
  const wheels = page.locator('.van-popup:visible', { hasText: `${year}年` })
  // The event goes straight to the year's element, since a normal click would need it to be in
  // view and uncovered on the wheel.
  await wheels.getByText(`${year}年`).dispatchEvent('click')
  await wheels.getByRole('button', { name: '确定' }).click()
  // The sheet is returned still open, because one caller leaves it with 关闭 and the other with 确定.
  return sheet
}

it('makes a scheduled group, once though its answer gets lost, and goes on to its schedules', async () => {
  await takeEverything()
  const page = await open(`${PAGES}/index`)
  await press(page, '新增考勤组')
  await chooseType(page, '按排班上下班')
  // Each save stops at the first thing missing: the name, then the staff, then the way to clock
  // in.
  await press(page, '保存')
  await page.getByText('请输入考勤组名称').waitFor()
  await page.getByLabel('考勤组名称').last().fill('夜班保安')
  await press(page, '保存')
  await page.getByText('请选择考勤人员').waitFor()
  await chooseStaff(page, '沈建华', '徐佳怡')
  await line(page, '考勤人员').locator('input').waitFor()
  await press(page, '保存')
  await page.getByText('请设置打卡方式').waitFor()
  await turnMachineOn(page)

  await answerNext({ path: `${RULES}/create`, lost: true })
  // On a slow line, the question's code comes a moment after the answer.
  await page.route('**/dialog-kit.js', async (route) => {
    // This is one more tap on save, made after the group is stored and before the question can
    // appear. It must not create a second group.
    await page.locator('.page-foot .van-button--primary:visible').last().click({ force: true })
    await route.continue()
  })
  await page.getByRole('button', { name: '保存' }).dblclick()
  await page.getByText('现在去排班吗').waitFor()
  // An array in toMatchObject must match in length too, so this also proves that there is just one
  // such group.
  expect(await stored('夜班保安')).toMatchObject([
    { rule_type: '按排班上下班', support_checking_way: [3], staffs: [{ realname: '沈建华' }, { realname: '徐佳怡' }] },
  ])
  expect(await asked(`${RULES}/create`)).toHaveLength(1)
  await page.locator('.van-dialog__confirm').click()
  await expect.poll(() => page.url()).toContain('ShiftManagement/scheduleindex?hideNav=1')
})

it('saves of a group only what was changed, over what a colleague has changed meanwhile', async () => {
  const [{ id, staff_ids, wifi }] = await stored('仓库自由打卡')
  await ask(`${RULES}/edit`, { id, dep_id: [4] })
  // Only the first loading fails. Until the retry has brought the group, there must be no save
  // button, as saving a form that isn't filled could overwrite the group.
  await answerNext({ path: `${RULES}/get`, code: 500, msg: '' })
  const page = await open(`${PAGES}/addGroup?id=${id}`)
  const retry = page.getByText('加载失败')
  await retry.waitFor()
  expect(await page.getByRole('button', { name: '保存' }).count()).toBe(0)
  await retry.click()

  await line(page, '考勤人员').click()
  await page.getByRole('tab', { name: '员工' }).click()
  await page.getByRole('option', { name: '沈建华' }).click()
  await press(page, '确定')
  await turnMachineOn(page)
  await line(page, '每天最少打卡').getByRole('textbox').fill('4')
  // Leaving with 关闭 doesn't take the year back: the next save still complains that the end lies
  // before the start.
  await (await setLastYear(page, 2023)).getByRole('button', { name: '关闭' }).click()
  await press(page, '保存')
  await page.getByText('结束日期不能早于开始日期').waitFor()
  await (await setLastYear(page, 2030)).getByRole('button', { name: '确定' }).click()

  // While the form is open, a colleague renames the group, adds staff member 1 and sets the ways
  // to [1, 2]. The page still holds the older state of all three.
  await ask(`${RULES}/edit`, { id, rule_name: '仓库', staff_ids: [...staff_ids, 1], support_checking_way: [1, 2] })
  await press(page, '保存')
  await page.getByText('考勤组已保存').waitFor()
  const group = { free_summary_daily_min_clockin_times: 4, free_summary_min_interval_minute: 60, sync_holiday: 0, wifi }
  const saved = await stored('仓库')
  // Both changes are joined: staff member 1 comes from the colleague and 2 from this page, and way
  // 3 is added to the colleague's [1, 2]. The department set before the form was opened stays as
  // well.
  const members = { dep_id: [4], staff_ids: [...staff_ids, 1, 2], support_checking_way: [1, 2, 3] }
  expect(saved).toMatchObject([{ ...group, id, ...members, day_off_rule: { type: 1, week: [7] } }])
  expect(saved[0].expiry_time).toMatch(/^2030-.* 23:59:59$/)
})

it('keeps what belongs to a group while another one is edited on the pages behind it, or in another tab', async () => {
  const page = await open(`${PAGES}/addGroup`)
  await chooseType(page, '按排班上下班')
  await turnMachineOn(page)
  await line(page, '排班设置').getByRole('button', { name: '排班', exact: true }).click()
  await expect.poll(() => page.url()).toContain('scheduleindex')
  // Changing only the hash moves to the other group without loading the page anew, so what was
  // entered for the new group is still held when the history leads back to it.
  await page.evaluate((address) => (location.hash = address), `#${PAGES}/addGroup?id=2`)
  await line(page, '考勤时间').waitFor()
  await back(page)
  await expect.poll(() => page.url()).toContain('scheduleindex')
  await back(page)
  await line(page, '打卡方式').getByText('考勤机打卡', { exact: true }).waitFor()

  // A second page of the same context shares its localStorage, so anything kept there for group 2
  // could reach the first tab.
  const otherTab = await open(`${PAGES}/addGroup?id=2`, undefined, await page.context().newPage())
  await line(otherTab, '打卡方式').getByText('地点打卡').waitFor()
  // Sent by hand to make the first tab act as if its user had just come back to it; its own choice
  // must still be there.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await line(page, '打卡方式').getByText('考勤机打卡', { exact: true }).waitFor()
  await line(page, '打卡方式').click()
  await page.getByRole('switch', { checked: true }).click()

  // From here on, the list of machines is empty, so the switch just turned off can't be turned on
  // again.
  await page.route('**/equ/page*', (route) => route.fulfill({ json: { code: 200, data: [], totalCount: 0 } }))
  await page.getByRole('switch', { checked: false }).click()
  await page.getByText('还没有考勤机').waitFor()
  await back(page)
  // The refused switch must not leave a trace: the group ends up with no way to clock in.
  await line(page, '打卡方式').getByText('未设置').waitFor()
})
