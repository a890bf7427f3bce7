import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, takeEverything, useBrowser } from './browser'

const RULES = '/garment/checking/rules'
const PAGES = '/pages/attendance-worker/attendance-rules'

useBrowser()

const visible = (page: Page) => page.locator('.page:visible')
const line = (page: Page, label: string) => page.locator('.page:visible .form-line', { hasText: label })
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()
const stored = async (search: string) => (await ask(`${RULES}/page`, { search })).data
const back = (page: Page) => page.evaluate(() => history.back())

/** Chooses the ways, and comes back to the group. */
async function turnMachineOn(page: Page) {
  await line(page, '打卡方式').click()
  await page.getByRole('switch', { name: '考勤机打卡', checked: false }).click()
  await page.getByRole('switch', { name: '考勤机打卡', checked: true }).waitFor()
  await back(page)
  await line(page, '打卡方式').getByText('考勤机打卡').waitFor()
}

async function chooseStaff(page: Page, ...names: string[]) {
  await line(page, '考勤人员').click()
  for (const name of names) await page.getByRole('option', { name }).click()
  await press(page, '确定')
}

async function chooseType(page: Page, type: string) {
  await line(page, '考勤类型').click()
  await page.getByRole('radio', { name: type }).click()
  await page.locator('.van-popup:visible').getByRole('button', { name: '确定' }).click()
}

it('makes a scheduled group, once though its answer gets lost, and goes on to its schedules', async () => {
  await takeEverything()
  const page = await open(`${PAGES}/index`)
  await press(page, '新增考勤组')
  await chooseType(page, '按排班上下班')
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
  await page.getByRole('button', { name: '保存' }).dblclick()
  await page.getByText('现在去排班吗').waitFor()
  expect(await stored('夜班保安')).toMatchObject([
    { rule_type: '按排班上下班', support_checking_way: [3], staffs: [{ realname: '沈建华' }, { realname: '徐佳怡' }] },
  ])
  expect(await asked(`${RULES}/create`)).toHaveLength(1)
  await page.locator('.van-dialog__confirm').click()
  await expect.poll(() => page.url()).toContain('ShiftManagement/scheduleindex?hideNav=1')
})

it('saves of a group only what was changed, over what a colleague has changed meanwhile', async () => {
  const [before] = await stored('仓库自由打卡')
  const page = await open(`${PAGES}/index`)
  await visible(page).getByText('仓库自由打卡').click()
  await line(page, '每天最少打卡').locator('input').fill('4')
  await line(page, '有效期').click()
  await ask(`${RULES}/edit`, { id: before.id, rule_name: '仓库', staff_ids: [...before.staff_ids, 1] })
})
