/*
 * Plans shifts on the schedule page of group 3 and compares what the page shows with what is
 * stored, which ask reads apart from the page. A stored month is a list of days, each with a
 * number dd and a shift code bcbh. The tests read the list first, let the page change it, and
 * expect the same list with just the planned day replaced.
 */
import type { Page } from 'playwright-core'
import { beforeEach, expect, it } from 'vitest'
import { answerNext, ask, asked, open, takeEverything, useBrowser } from './browser'

const SCHEDULES = '/garment/checking/paiban'
const PAGE = '/pages/attendance-worker/ShiftManagement/shift-plan?id=3'

useBrowser()
beforeEach(takeEverything)

const now = new Date()
/**
 * getMonth counts from 0 while the requests count from 1, so January is 0 here and 1 there.
 */
const thisMonth = { year: now.getFullYear(), month: now.getMonth() + 1 }
const monthOf = async (staff_id: number, month = thisMonth) =>
  (await ask(`${SCHEDULES}/staff-month`, { staff_id, ...month })).data
/** A day's code in the place of another one. */
const withDay = (days: { dd: number; bcbh: string }[], dd: number, bcbh: string) =>
  [...days.filter((day) => day.dd !== dd), { dd, bcbh }].sort((one, other) => one.dd - other.dd)

/** The members of the group, in its order. */
async function members(): Promise<{ id: number; realname: string }[]> {
  return (await ask('/garment/checking/rules/get?id=3')).data.staffs
}

/**
 * nth counts from 0, so day 2 is the cell at index 1. This holds only as long as the name in front
 * isn't a cell by its role.
 */
const dayOf = (page: Page, name: string, day: number) =>
  page
    .getByRole('row')
    .filter({ hasText: name })
    .getByRole('cell')
    .nth(day - 1)

async function choose(page: Page, shift: string) {
  await page.getByRole('button', { name: shift }).click()
  await page.locator('.sheet-confirm:visible').click()
}

it('plans one day over what others have planned meanwhile, and finds out after a lost answer that it was stored', async () => {
  const [{ id, realname }] = (await members()) as [any]
  const page = await open(PAGE)
  // The page must have read the month before day 20 is changed behind its back, or it would
  // already know of the change.
  await expect.poll(() => dayOf(page, realname, 2).innerText()).not.toBe('')
  const before = await monthOf(id)
  const changed = withDay(before.daily_pai_ban, 20, 'B6')
  await ask(`${SCHEDULES}/edit`, { ...before, paiban: changed })

  await answerNext({ path: `${SCHEDULES}/edit`, lost: true })
  await dayOf(page, realname, 2).click()
  await choose(page, 'B5 - 行政班')
  await page.getByText('已经成功').waitFor()
  // Both days have to be there. Had the page sent the month as it first read it, day 20 would have
  // lost its B6.
  expect((await monthOf(id)).daily_pai_ban).toEqual(withDay(changed, 2, 'B5'))
  await expect.poll(() => dayOf(page, realname, 2).innerText()).toBe('B5\n行政班')
  expect(await dayOf(page, realname, 20).innerText()).toBe('B6\n上午半天班')
})

it('keeps a month that it couldn’t read, and shows what is stored where a day was refused', async () => {
  const [{ id, realname }] = (await members()) as [any]
  const { daily_pai_ban: before } = await monthOf(id)
  // This is set before the page opens, because the month is asked for while it loads.
  await answerNext({ path: `${SCHEDULES}/page`, code: 500, msg: '服务器繁忙' })
  const page = await open(PAGE)
  await page.getByText('排班加载失败，请重试').waitFor()
  const second = dayOf(page, realname, 2)
  expect(await second.innerText()).toBe('')

  const refused = ['他请假了', '人手不够'].map((reason) => ({ check_result_item: { reason } }))
  // The refusal comes with code 200, as reasons within the data. The third item has none and must
  // not add a line to the message.
  await answerNext({ path: `${SCHEDULES}/batch-paiban-check`, code: 200, data: [...refused, {}] })
  await second.click()
  await page.getByText('排休').click()
  await page.getByText('他请假了\n人手不够').waitFor()
  // The cell was empty after the failed load, so a text in it shows that the month has been read
  // since.
  await expect.poll(() => second.innerText()).not.toBe('')
  expect((await monthOf(id)).daily_pai_ban).toEqual(before)

  await second.click()
  await page.getByText('排休').click()
  await page.getByText('保存成功').waitFor()
  await expect.poll(() => second.innerText()).toBe('休息')
  expect((await monthOf(id)).daily_pai_ban).toEqual(withDay(before, 2, 'X'))
})

it('plans a day of another month for one person, and begins with this month when the calendar opens again', async () => {
  const [{ id, realname }] = (await members()) as [any]
  // Date carries over the end of the year: in December the month becomes 12, which gives January
  // of the next year.
  const next = new Date(now.getFullYear(), now.getMonth() + 1)
  const nextMonth = { year: next.getFullYear(), month: next.getMonth() + 1 }
  const [before, planned] = [await monthOf(id), await monthOf(id, nextMonth)]

  const page = await open(PAGE)
  await page.getByRole('tab', { name: '个人日历' }).click()
  await page.getByRole('button', { name: '请选择员工' }).click()
  await page.getByRole('option', { name: realname }).click()
  await page.locator('.sheet-confirm:visible').click()
  const marks = page.locator('.trelka-calendar .in-view .label')
  await expect.poll(() => marks.count()).toBe(before.daily_pai_ban.length)

  // The sheet that slides away still holds the calendar.
  await page.locator('.van-overlay').waitFor({ state: 'hidden' })
  const frame = (await page.locator('.trelka-calendar .frame').boundingBox())!
  // Dragging 250 pixels to the left turns to the next month. The steps in between make it a
  // movement rather than a jump.
  await page.mouse.move(frame.x + 300, frame.y + 20)
  await page.mouse.down()
  await page.mouse.move(frame.x + 50, frame.y + 20, { steps: 5 })
  await page.mouse.up()
  await expect.poll(() => marks.count()).toBe(planned.daily_pai_ban.length)
  await page.locator('.in-view').getByRole('button', { name: '15' }).click()
  await page.getByText('排休').click()
  // One more mark appears only because day 15 of that month had no shift before. Replacing one
  // would leave the count as it was.
  await expect.poll(() => marks.count()).toBe(planned.daily_pai_ban.length + 1)
  expect((await monthOf(id, nextMonth)).daily_pai_ban).toEqual(withDay(planned.daily_pai_ban, 15, 'X'))
  expect(await monthOf(id)).toEqual(before)

  await page.getByRole('tab', { name: '按天查看' }).click()
  await page.getByRole('button', { name: realname }).waitFor()
  await page.getByRole('tab', { name: '个人日历' }).click()
  await expect.poll(() => marks.count()).toBe(before.daily_pai_ban.length)
})

it('shows the month that was planned for many people at once', async () => {
  const page = await open(PAGE)
  await page.getByText('下一页').click()
  // The second page is opened first, so that 1/2 further down proves a return to the first one.
  await page.getByText('2/2').waitFor()
  await page.getByText('批量排班').click()
  await expect.poll(() => page.url()).toContain('batch-scheduling?id=3')
  // This puts into storage what tells the schedule page, once it is shown again, which month was
  // planned.
  await page.evaluate(() => localStorage.setItem('shiftPlanBatchRefresh', '{"year":2027,"month":3}'))
  await page.goBack()
  await page.getByText('2027年3月').waitFor()
  await page.getByText('1/2').waitFor()
  const [last] = (await asked(`${SCHEDULES}/page`)).slice(-1)
  // A page of the schedule holds ten people, so the last request has to name the first ten
  // members, in the order of the group.
  const staff_id = (await members()).slice(0, 10).map(({ id }) => id)
  expect(last!.body).toMatchObject({ filter: { staff_id, year: 2027, month: 3 } })
  // Whoever plans on is still in that month.
  await page.getByText('批量排班').click()
  await page.locator('.card', { hasText: '2027年3月' }).waitFor()
})

it('loads shifts that have failed to come when a day is to be planned', async () => {
  const [{ realname }] = (await members()) as [any]
  await answerNext({ path: '/garment/checking/banci/page', code: 500, msg: '' })
  const page = await open(PAGE)
  await page.getByText('班次加载失败').waitFor()
  await dayOf(page, realname, 2).click()
  await choose(page, 'B5 - 行政班')
  await page.getByText('保存成功').waitFor()
})
