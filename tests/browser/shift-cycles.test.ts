/*
 * Sets up shifts, a repeating cycle and a week's plan through the app's pages, and checks what
 * those pages then show. The first test chooses the shifts that a cycle may use, gives one to a
 * day and then retypes the cycle's length. The second puts a cycle and then a single day into the
 * calendar. Nothing is carried from one test to the other, as each opens its own page.
 */
import { expect, it } from 'vitest'
import { open, useBrowser } from './browser'

useBrowser()

const PAGES = '/pages/attendance-worker/ShiftManagement'

it('lays out a cycle from the shifts that were chosen, and keeps its days while their number is typed', async () => {
  const page = await open(`${PAGES}/scheduleSetting`)
  await page.getByText('排班周期').click()
  const days = page.locator('.form-line', { hasText: /^第 \d+ 天/ })
  await days.first().click()
  await page.getByText('请先在排班设置中选择班次').waitFor()
  await page.goBack()

  await page.getByText('考勤班次').click()
  for (const name of ['早班', '夜班']) await page.getByRole('checkbox', { name }).first().click()
  await page.getByRole('button', { name: '确定' }).last().click()
  await page.getByText('夜班 22:00-次日 06:00 8小时').waitFor()
  await page.getByText('排班周期').click()
  await days.nth(1).click()
  await page.getByRole('option', { name: '夜班' }).click()

  const length = page.getByLabel('周期天数').last()
  const shifts = async () => (await days.allInnerTexts()).map((text) => /夜班|请选择/.exec(text)?.[0])
  await length.fill('1')
  expect(await shifts()).toEqual(['请选择'])
  // Day 2 was hidden at length 1 but not forgotten, so 夜班 is back at length 3.
  await length.fill('3')
  expect(await shifts()).toEqual(['请选择', '夜班', '请选择'])
  // Enter settles the empty field at 1 and drops the days beyond it, which is why all 31 days are
  // blank afterwards.
  await length.fill('')
  await length.press('Enter')
  expect(await length.inputValue()).toBe('1')
  await length.fill('40')
  expect(await length.inputValue()).toBe('31')
  expect(await shifts()).toEqual(Array(31).fill('请选择'))
})

it('plans a week: a cycle for one person, then a day for everybody', async () => {
  const page = await open(`${PAGES}/scheduleCalendar`)
  const plan = () =>
    page
      .locator('.row:has(> b)')
      .evaluateAll((rows) =>
        rows.map((row) => [...row.querySelectorAll('button')].map((day) => day.textContent!.trim()[0]).join('')),
      )
  const sheet = page.locator('.van-popup')
  // The cycle starts on the tapped fifth day, so 早中夜 fill days 5 to 7.
  await page.locator('.row button').nth(4).click()
  await sheet.getByRole('tab', { name: '周期' }).click()
  await sheet.getByText('三班倒').click()
  await sheet.getByText('确定').click()
  await expect.poll(plan).toEqual(['休休休休早中夜', '休休休休休休休', '休休休休休休休'])

  await page.locator('.in-view button').first().click()
  await page.getByText('批量排班').click()
  await sheet.getByText('B - 中班').click()
  await sheet.getByText('确定').click()
  await page.getByText('排班成功').waitFor()
  expect(await plan()).toEqual(['中休休休早中夜', '中休休休休休休', '中休休休休休休'])
})
