/*
 * Opens a user's own month of shifts, first with a failing answer and then by a retry, taps days
 * whose answers overtake each other, and swipes on to the next month. What that month must show is
 * asked from the server and reckoned from today's date.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, useBrowser } from './browser'

useBrowser()

const MONTH = '/garment/checking/paiban/staff-month'
const SHIFT = '/garment/checking/banci/get-by-bh'

const days = (page: Page) => page.locator('.in-view button:not(.pale)')

async function swipe(page: Page, way: number) {
  const { x, y, width } = (await page.locator('.frame').boundingBox())!
  await page.mouse.move(x + width / 2, y + 20)
  await page.mouse.down()
  await page.mouse.move(x + width / 2 + way, y + 20, { steps: 3 })
  await page.mouse.up()
}

it('shows the user’s own month after a failure, the day tapped last, and the month swiped to', async () => {
  await answerNext({ path: MONTH, code: 500, msg: '' })
  const page = await open('/pages/attendance-worker/ShiftManagement/personal-shift-plan-view')
  await page.getByText('个人排班加载失败').waitFor()
  expect(await page.getByText('这一天没有排班').count()).toBe(0)
  await page.getByRole('button', { name: '加载失败' }).click()

  const panel = page.locator('.card')
  await days(page).filter({ hasText: '行政班' }).first().click()
  await panel.getByText('13:00-17:30').waitFor()
  await answerNext({ path: SHIFT, delay: 500 })
  // Listening starts before the tap, and the promise is awaited later: the late answer for the
  // working day must be in before the panel is checked for still showing the day of rest.
  const late = page.waitForResponse((answer) => answer.url().includes(SHIFT))
  await days(page).filter({ hasText: '行政班' }).last().click()
  await days(page).filter({ hasText: '休息' }).first().click()
  await (await late).finished()
  const rest = /班次编号：X.*休息.*--/s
  await expect.poll(() => panel.textContent()).toMatch(rest)

  await swipe(page, -150)
  const { data } = await ask('/admin/user/userInfo', {})
  // A month index of 12 rolls over: in December this gives January of the next year, sent as month
  // 1.
  const next = new Date(new Date().getFullYear(), new Date().getMonth() + 1)
  const month = { staff_id: data.user.id, year: next.getFullYear(), month: next.getMonth() + 1 }
  await expect.poll(async () => (await asked(MONTH)).at(-1)!.body).toEqual(month)
  const planned = (await ask(MONTH, month)).data.daily_pai_ban
  await expect.poll(() => page.locator('.in-view .label').count()).toBe(planned.length)
  expect(await panel.textContent()).toMatch(rest)
})
