/*
 * Edits, copies and creates attendance rules through the pages, then reads the rules back or looks
 * at the request to see what was stored. The tests put a colleague's edit, a lost answer or a
 * failing staff list in the way of saving. The expected dates come from the current month and
 * year, just as the days picked on the calendar do, so the tests don't depend on the day they run.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, openPhone, press, useBrowser } from './browser'

const PAGES = '/pages/attendance-worker'
const RULES = '/garment/checking/rules'

useBrowser()

const getRule = async (id: number) => (await ask(`${RULES}/get?id=${id}`)).data
/**
 * EQ asks for the whole name, and the large page brings all rules of that name in one answer, so
 * that a rule saved twice would show up as a second row.
 */
const findRules = async (rule_name: string) =>
  (await ask(`${RULES}/page`, { pageNo: 1, pageSize: 999, filter: { rule_name }, op: { rule_name: 'EQ' } })).data

/** Chooses days of this month on the calendar. */
async function chooseDays(page: Page, ...days: number[]) {
  const calendar = page.locator('.van-calendar')
  // getMonth counts from 0, so in March this takes index 2, the third month drawn. It relies on
  // the calendar starting with January.
  const month = calendar.locator('.van-calendar__month').nth(new Date().getMonth())
  // Without exact, day 3 would also match 13, 23 and 30.
  for (const day of days) await month.getByText(String(day), { exact: true }).click()
  await calendar.getByRole('button', { name: '确定' }).click()
  // The pages have a 确定 of their own, which callers press next. The calendar has to be out of the
  // way by then.
  await calendar.waitFor({ state: 'hidden' })
}
function dayOfMonth(day: number) {
  const today = new Date()
  // In March 2026, day 3 gives 2026-03-03: getMonth returns 2 and is raised by one, and short
  // parts are padded to two digits.
  return [today.getFullYear(), today.getMonth() + 1, day].map((part) => String(part).padStart(2, '0')).join('-')
}

it('changes of a rule only what the user has changed, and lists it so as soon as it is saved', async () => {
  const before = await getRule(1)
  const phone = await openPhone({ route: `${PAGES}/addRule?id=1` })
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  await view(1).getByLabel('规则名称').last().fill('老厂区（北门）')
  // A colleague's change, made while the form is already open with the older values. If saving
  // sent the whole form back, buka_times would be reset and employee 20 would drop out again.
  await ask(`${RULES}/edit`, { id: 1, buka_times: 5, staff_ids: [...before.staff_ids, 20] })
  // The delay keeps the save under way long enough for the list to be seen with the old name
  // first, and then with the new one.
  await answerNext({ path: `${RULES}/edit`, delay: 2000 })
  await view(1).getByRole('button', { name: '确定' }).last().click()
  await view(2).getByText(before.rule_name).waitFor()
  await view(2).getByText('老厂区（北门）').waitFor()
  // Later spreads win, so this reads as the old rule with the user's new name, the colleague's two
  // changes and sync_holiday set to 1.
  expect(await getRule(1)).toEqual({
    ...before,
    ...{ rule_name: '老厂区（北门）', buka_times: 5, sync_holiday: 1 },
    ...{ staff_ids: [...before.staff_ids, 20], staffs: [...before.staffs, expect.objectContaining({ id: 20 })] },
  })
})

it('copies a rule, with other times and another place, and adds it once though the answer got lost', async () => {
  const source = await getRule(1)
  const page = await open(`${PAGES}/workerSetting`)
  await page.locator('article', { hasText: source.rule_name }).getByText('复制').click()
  await press(page, '确定')
  await page.getByText('请输入规则名称').waitFor()
  await page.getByLabel('规则名称').last().fill('新厂区')
  await press(page, '选择')
  await chooseDays(page, 3, 5)

  await page.getByText('工作日 1、2、3、4、5、').click()
  // The two days pressed replace the five shown before. If they were toggled within those five,
  // Monday would be gone, but the result is 1 and 7, sorted although Sunday was pressed first.
  await press(page, '周日')
  await press(page, '周一')
  await page.getByLabel('上班').click()
  // Confirmed untouched, the sheet gives its starting time, 00:00. The closing time is typed
  // instead, and cancelling the sheet after it must leave the 17:30 in place.
  await page.locator('.sheet-confirm').click()
  await page.getByLabel('下班').first().fill('17:30')
  await page.locator('.sheet-cancel').click()
  await page.locator('.sheet-cancel').waitFor({ state: 'hidden' })
  await press(page, '确定')
  await page.getByText('工作日 1、7、').waitFor()

  await press(page, '在地图上选择')
  await page.waitForURL(/positioning/)
  // Stands in for choosing a point on the map: the place and the range are left in localStorage,
  // where the form picks them up on return. The range is stored as text and ends up as the number
  // 500.
  await page.evaluate(() => {
    const place = { name: '当前位置', address: '', lng: 120.1, lat: 30.2, city: '', province_id: '' }
    localStorage.setItem('selectedLocation', JSON.stringify(place))
    localStorage.setItem('punch-in-range', '500')
  })
  await page.goBack()
  await page.getByText('杭州市萧山区当前位置').waitFor()

  await answerNext({ path: `${RULES}/create`, lost: true })
  await press(page, '确定')
  await page.waitForURL(/workerSetting/)
  await page.getByText('已经成功').waitFor()
  await page.locator('article', { hasText: '新厂区' }).last().waitFor()
  await page.goBack()
  // Going back leads to the form that has been saved. Its button has to stay disabled, or the same
  // rule could be added again.
  expect(await page.getByRole('button', { name: '确定' }).last().isDisabled()).toBe(true)
  const [copy, ...others] = await findRules('新厂区')
  expect(others).toEqual([])
  expect(copy).toMatchObject({
    ...{ effective_time: `${dayOfMonth(3)} 00:00:00`, expiry_time: `${dayOfMonth(5)} 23:59:59` },
    ...{ staff_ids: source.staff_ids, reporting_ids: source.reporting_ids, day_off: source.day_off, sync_holiday: 1 },
    flows: {
      week: [1, 7],
      clock_time: [{ start_time: '00:00', end_time: '17:30' }],
      over_time: [{}],
      sleep_time: [{}],
    },
    address: { ...source.address, address: '当前位置', lng: 120.1, lat: 30.2, radius: 500 },
  })
})

it('makes a holiday rule for everybody who works here, once they are known', async () => {
  // When the page opens, when it shows again, and when the rule is to be saved.
  await answerNext({ path: '/company/staff/page', where: { pageSize: 999 }, code: 500, msg: '', times: 3 })
  const page = await open(`${PAGES}/holidaySetting`)
  await press(page, '确定')
  await page.getByText('请选择汇报对象').waitFor()
  await page.getByText('汇报对象：').click()
  await page.getByRole('option').first().click()
  await press(page, '确定')
  expect(await page.locator('input[aria-label="适用员工："]').inputValue()).toBe('全部员工')
  await press(page, '添加')
  await chooseDays(page, 9, 7)
  await press(page, `删除 ${dayOfMonth(7)}`)
  await press(page, '添加')
  await chooseDays(page, 4)

  const failure = page.getByText('数据获取失败')
  // The message from the earlier failure has to be gone first. Otherwise the wait after the press
  // would be met by the old one.
  await failure.waitFor({ state: 'hidden' })
  await press(page, '确定')
  await failure.waitFor()
  // As long as the staff are unknown, the rule must not be created, since it would be saved
  // without the people it is meant for.
  expect(await asked(`${RULES}/create`)).toEqual([])
  await press(page, '确定')
  await page.waitForURL(/holiSettingList/)
  const year = new Date().getFullYear()
  const { data: staff } = await ask('/company/staff/page', { pageNo: 1, pageSize: 999, filter: { login_status: 1 } })
  const body = (await asked(`${RULES}/create`))[0]!.body as { staff_ids: number[] }
  // Days 9 and 7 were picked, 7 was deleted and 4 added later, which leaves 4 and 9 in order of
  // date and not of picking.
  expect(body).toMatchObject({
    ...{ rule_name: `${year}年节假日设置`, rule_type: '节假日', holidays: [dayOfMonth(4), dayOfMonth(9)] },
    ...{ effective_time: `${year}-01-01 00:00:00`, expiry_time: `${year}-12-31 23:59:59` },
  })
  // Both lists are sorted the same way, so the comparison is about who is in them and not about
  // their order.
  expect(body.staff_ids.sort()).toEqual(staff.map(({ id }: { id: number }) => id).sort())
})
