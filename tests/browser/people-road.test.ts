/*
 * Walks the staff, shift and attendance pages as one story: a newcomer is approved, a shift and an
 * attendance group are created, he is scheduled for today, and his own view then shows that shift.
 * Later stages look up by name what earlier ones saved, so the order of the steps matters. The
 * pages are driven as a user would, and the back end is asked directly just to see that the shift
 * was saved and to learn his id.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { ask, open, press, useBrowser } from './browser'

useBrowser()

const NEWCOMER = '万家宝'
const ATTENDANCE = '/pages/attendance-worker'

const sheet = (page: Page) => page.locator('.van-popup:visible')
/**
 * Limited to the visible page, so that a line with the same label on a hidden one doesn't match.
 */
const line = (page: Page, label: string) => page.locator('.page:visible .form-line', { hasText: label })

async function pickTime(page: Page, label: string, time: string) {
  await page.getByLabel(label, { exact: true }).first().click()
  // '09:00' gives '09' at index 0 and '00' at index 1, and the index picks the column. A
  // dispatched click skips Playwright's checks of visibility and position, so an entry outside the
  // wheel's window can be chosen too.
  for (const [wheel, entry] of time.split(':').entries()) {
    await sheet(page).locator('.van-picker-column').nth(wheel).getByText(entry, { exact: true }).dispatchEvent('click')
  }
  await sheet(page).getByText('确定').click()
  // The next call looks for a visible sheet again, and would find this one if it were still
  // closing.
  await sheet(page).waitFor({ state: 'hidden' })
}

it('takes a newcomer from the door to his own month of shifts', { timeout: 180_000 }, async () => {
  const review = await open('/pages/onboarding-review/index')
  await review.locator('.card', { hasText: NEWCOMER }).getByText('同意').click()
  await review.getByRole('option', { name: '平车工' }).click()
  await review.locator('.sheet-confirm').click()
  // He has to be approved before the group page can find him among the staff.
  await review.locator('.card', { hasText: NEWCOMER }).waitFor({ state: 'detached' })

  const shift = await open(`${ATTENDANCE}/ShiftManagement/addShift`)
  await shift.getByLabel('班次名称').last().fill('新人班')
  await pickTime(shift, '上班时间', '09:00')
  await pickTime(shift, '下班时间', '15:30')
  for (const overtime of ['上班前加班', '下班后加班']) await shift.getByText(`允许${overtime}`).click()
  await press(shift, '确定')
  const shifts = async () => (await ask('/garment/checking/banci/page', { search: '新人班' })).data
  // Polled because the press returns before the shift is known to be saved; the schedule below
  // picks it by name.
  await expect.poll(async () => (await shifts()).length).toBe(1)

  const page = await open(`${ATTENDANCE}/attendance-rules/addGroup`)
  await page.getByLabel('考勤组名称').last().fill('新人组')
  await line(page, '考勤类型').click()
  await page.getByRole('radio', { name: '按排班上下班' }).click()
  await sheet(page).getByRole('button', { name: '确定' }).click()
  await line(page, '考勤人员').click()
  await page.locator('.page:visible').getByRole('searchbox').fill(NEWCOMER)
  await page.keyboard.press('Enter')
  await page.getByRole('option', { name: NEWCOMER }).click()
  await press(page, '确定')
  await line(page, '打卡方式').click()
  // The state is part of the locator: the click needs a switch that is off, and the next wait
  // needs it to be on.
  await page.getByRole('switch', { name: '考勤机打卡', checked: false }).click()
  await page.getByRole('switch', { name: '考勤机打卡', checked: true }).waitFor()
  // Goes back without a save button, so the line awaited next proves that the form took over the
  // switch.
  await page.evaluate(() => history.back())
  await line(page, '打卡方式').getByText('考勤机打卡').waitFor()
  await press(page, '保存')
  await page.locator('.van-dialog__confirm').click()

  await page.locator('.page:visible .group', { hasText: '新人组' }).click()
  await press(page, '批量排班')
  await press(page, '请选择班次')
  await sheet(page).getByText('新人班').click()
  await sheet(page).getByText('确定').click()
  await press(page, '请选择员工')
  await sheet(page).getByRole('option', { name: NEWCOMER }).click()
  await sheet(page).getByText('确定').click()
  // The button is named by the day of the month without a leading zero, such as '7', taken from
  // the clock of the test process.
  await press(page, String(new Date().getDate()))
  await press(page, '确定排班')
  await page.getByText('已为 1 人排班').waitFor()

  // Takes the first match, so the search must not find another member of staff before him. The id
  // goes into the token that opens the last page as him.
  const { id } = (await ask('/company/staff/page', { search: NEWCOMER })).data[0]
  const own = await open(`${ATTENDANCE}/ShiftManagement/personal-shift-plan-view`, { Token: `staff-${id}-road` })
  await own.locator('.in-view button').filter({ hasText: '新人班' }).waitFor()
  await own.locator('.card').getByText('09:00-15:30').waitFor()
})
