/*
 * Adds, edits and borrows work shifts through the app's pages and compares the outcome with what
 * the back end was sent or now holds. The tests set times through one helper that works the
 * picker's wheels, and they use direct requests to look up a shift or to change it behind the
 * page's back. Times after midnight count on from 24:00, so 06:00 on the next day is stored as
 * 30:00.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, open, press, sentTo, takeEverything, useBrowser } from './browser'

const SHIFTS = '/garment/checking/banci'
const PAGES = '/pages/attendance-worker'

useBrowser()

const stored = async (search: string) => (await ask(`${SHIFTS}/page`, { search })).data

/** Sets a time on the wheels that a tap on this field opens. */
async function pick(page: Page, label: string, time: string, { at = 0, nextDay = false } = {}) {
  await page.getByLabel(label, { exact: true }).nth(at).click()
  const sheet = page.locator('.van-popup:visible')
  if (nextDay) await sheet.getByRole('tab', { name: '次日' }).click()
  // '22:00' gives wheel 0 the entry 22 and wheel 1 the entry 00.
  for (const [wheel, entry] of time.split(':').entries()) {
    const row = sheet.locator('.van-picker-column').nth(wheel).getByText(entry, { exact: true })
    // The click is dispatched to the entry itself, so it needn't be in view on its wheel.
    await row.dispatchEvent('click')
  }
  await sheet.getByText('确定').click()
  // A sheet that is still closing would be matched as the visible one by the next pick.
  await sheet.waitFor({ state: 'hidden' })
}

it('adds a night shift, once, though its answer gets lost', async () => {
  await takeEverything()
  const page = await open(`${PAGES}/ShiftManagement/index`)
  await page.getByText('新增班次').click()
  await page.getByLabel('班次名称').last().fill(' 通宵班 ')
  await pick(page, '上班时间', '22:00')
  await pick(page, '下班时间', '06:00')
  await page.getByText('工作时段的结束要晚于开始').waitFor()
  // 06:00 on the same day lies before 22:00, so the field stays empty instead of taking it.
  expect(await page.getByLabel('下班时间').innerText()).toBe('')
  await pick(page, '下班时间', '06:00', { nextDay: true })
  await press(page, '确定')
  await page.getByText('请填写上班前加班的时间').waitFor()
  for (const overtime of ['上班前加班', '下班后加班']) await page.getByText(`允许${overtime}`).click()

  await answerNext({ path: `${SHIFTS}/create`, lost: true })
  // Two taps and a lost answer are two chances to create the shift twice, yet a single request may
  // go out.
  await page.getByRole('button', { name: '确定' }).dblclick()
  await page.getByText('班次管理').waitFor()
  async function scroll() {
    await page.mouse.wheel(0, 9000)
    return page.getByText('通宵班').count()
  }
  await expect.poll(scroll).toBe(1)
  expect(await sentTo(`${SHIFTS}/create`)).toEqual([
    { name: '通宵班', time_range: [{ type: 2, begin: '22:00', end: '30:00' }], enable: 1 },
  ])
  expect(await page.getByText('22:00-次日 06:00').count()).toBe(2)
})

it('saves of a shift only what was changed, and nothing before it has loaded', async () => {
  const [shift] = await stored('大夜班')
  await answerNext({ path: `${SHIFTS}/get`, code: 500, msg: '' })
  const page = await open(`${PAGES}/ShiftManagement/addShift?id=${shift.id}`)
  const retry = page.getByText('加载失败')
  await retry.waitFor()
  expect(await page.getByRole('button', { name: '确定' }).count()).toBe(0)
  await retry.click()
  // The second period's end is changed, and 07:30 on the next day is stored as 31:30.
  await pick(page, '下班时间', '07:30', { at: 1, nextDay: true })
  const { id, time_range_vo_list: time_range } = shift
  // The shift gets a new name while the page still holds the old one. If the page saved all its
  // fields, the old name would come back and the search below would find nothing.
  await ask(`${SHIFTS}/edit`, { id, name: '通宵班', time_range })
  await press(page, '确定')
  await page.getByText('保存成功').waitFor()
  const [, last] = time_range
  expect(await stored('通宵班')).toMatchObject([{ id, time_range_vo_list: [time_range[0], { ...last, end: '31:30' }] }])
})

it('takes a group’s working time from a shift, and hands back what was made of it', async () => {
  const page = await open(`${PAGES}/attendance-rules/editWorkTime`)
  const handed = () => page.evaluate(() => JSON.parse(localStorage.getItem('acceptDataFromOpenedPage') ?? 'null'))
  await page.locator('.nav-icon').click()
  await page.getByRole('checkbox', { name: '早班' }).first().click()
  await page.getByRole('checkbox', { name: '夜班' }).first().click()
  // The count stays at 1 because ticking 夜班 replaces 早班.
  await page.getByText('已选 1 个班次').waitFor()
  await press(page, '确定')

  await page.getByLabel('下班时间').getByText('次日 06:00').waitFor()
  // Choosing a shift just fills the form. The result is handed over by the second 确定, with the
  // begin moved to 23:00 and thus 7 hours.
  expect(await handed()).toBeNull()
  await pick(page, '上班时间', '23:00')
  await press(page, '确定')
  await expect.poll(handed).toEqual({
    list: [
      {
        id: 4,
        name: '夜班',
        timeText: '23:00-次日 06:00 7小时',
        time_range_vo_list: [{ type: 2, begin: '23:00', end: '30:00', isNextDay: true, end_is_next_day: true }],
      },
    ],
  })
})
