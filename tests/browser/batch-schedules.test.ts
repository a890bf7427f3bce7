/*
 * Plans shifts for several people at once and compares the page's request with the plan the back
 * end holds afterwards. `members` supplies two people of the group, `openFor` chooses them on the
 * page by name, and `monthOf` reads one person's month past the page. One test loses the answer to
 * the storing request, the other makes the check before it object.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, press, sentTo, takeEverything, useBrowser } from './browser'

const SCHEDULES = '/garment/checking/paiban'
const GROUP = 3

useBrowser()

const sheet = (page: Page) => page.locator('.van-popup:visible')

async function openFor(...people: string[]) {
  const page = await open(`/pages/attendance-worker/ShiftManagement/batch-scheduling?id=${GROUP}`)
  await press(page, '请选择员工')
  for (const name of people) {
    await sheet(page).locator('input').fill(name)
    await sheet(page).getByRole('option', { name }).first().click()
  }
  await sheet(page).getByText('确定').click()
  // The button now bears the chosen names, so finding it proves that the choice was taken over.
  // Pressing it opens the sheet again, which is then closed.
  await press(page, people.join('、'))
  await sheet(page).getByText('取消').click()
  return page
}

async function members() {
  const { data } = await ask(`/garment/checking/rules/get?id=${GROUP}`)
  return data.staffs.slice(0, 2) as { id: number; realname: string }[]
}

async function monthOf(staff_id: number, year: number, month: number) {
  const { data } = await ask(`${SCHEDULES}/staff-month`, { staff_id, year, month })
  // A month without any plan gives an empty object, which can still be spread into an expectation.
  return Object.fromEntries((data?.daily_pai_ban ?? []).map(({ dd, bcbh }: any) => [dd, bcbh]))
}

it('plans some days of some people, once, though the answer gets lost, and leaves their other days', async () => {
  // The back end would now accept a repeated plan instead of refusing it, so it is up to the page
  // alone to send it once.
  await takeEverything()
  const [one, other] = await members()
  const [year, month] = [new Date().getFullYear(), new Date().getMonth() + 1]
  const before = await monthOf(one!.id, year, month)
  const page = await openFor(one!.realname, other!.realname)
  await press(page, '请选择班次')
  await sheet(page).getByText('排休').click()
  // The days are tapped out of order, yet the request below must list 3 before 17.
  for (const day of ['17', '3']) await press(page, day)
  await answerNext({ path: `${SCHEDULES}/batch-paiban`, lost: true })
  await press(page, '确定排班')
  // The page writes this entry once it is through with the plan. Waiting for it keeps the log from
  // being read too early.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('shiftPlanBatchRefresh'))).toContain(String(year))

  const days = [3, 17].map((dd) => ({ dd, bcbh: 'X' }))
  const paiban_list = [one, other].map((person) => ({ staff_id: person!.id, daily_pai_ban_list: days }))
  const sent = await sentTo(`${SCHEDULES}/batch-paiban`)
  expect(sent).toEqual([{ rule_id: GROUP, year, month, paiban_list }])
  // Only the 3rd and 17th may differ from before; a day dropped or added elsewhere in the month
  // fails this.
  expect(await monthOf(one!.id, year, month)).toEqual({ ...before, 3: 'X', 17: 'X' })
})

it('shows what speaks against a plan, and stores it only for whoever wants it all the same', async () => {
  const [one] = await members()
  const page = await openFor(one!.realname)
  await press(page, '请选择班次')
  await sheet(page).getByText('早班').first().click()
  await sheet(page).getByText('确定').click()
  // The middle result has no objection and must leave no blank line in the message. The answer is
  // given twice because the plan is submitted twice, and each time checked anew.
  const data = ['1 is taken', '', '2 is taken'].map((reason) => ({ check_result_item: reason ? { reason } : null }))
  await answerNext({ path: `${SCHEDULES}/batch-paiban-check`, data, times: 2 })
  for (const day of ['1', '2']) await press(page, day)
  await press(page, '确定排班')
  const dialog = page.locator('.van-dialog:visible')
  expect(await dialog.locator('.van-dialog__message').innerText()).toBe('1 is taken\n2 is taken')
  await dialog.getByText('取消').click()
  // `asked` compares whole paths, so the check's own request, whose path merely begins the same,
  // isn't counted here.
  expect(await asked(`${SCHEDULES}/batch-paiban`)).toEqual([])
  await press(page, '确定排班')
  await dialog.getByText('确定').click()
  await page.getByText('已为 1 人排班').waitFor()
})
