/*
 * Manages departments, positions and their rights, and prints staff cards, checking both the pages
 * and the stored records. Small helpers tap buttons and menu entries on the visible page, while
 * direct requests read the stored rights or change them as somebody else would. Several tests lose
 * an answer on purpose or alter data after a page has loaded, so that the page has to cope with a
 * state it doesn't know of. The printing test runs inside the phone app, where the page sits in a
 * frame and the dialog outside it.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, open, openPhone, sentTo, useBrowser } from './browser'
import { readLabel } from './read-label'

useBrowser()

/**
 * Pages left behind may still be in the document, so the search is limited to the visible one, and
 * the last match wins there.
 */
const button = (page: Page, name: string) =>
  page.locator('.page:visible').getByRole('button', { name, exact: true }).last()
const stored = async (path: string) => (await ask(path)).data

async function choose(page: Page, action: string) {
  await page.locator('.nav-icon:visible').click()
  await page.locator('.van-action-sheet__item', { hasText: action }).click()
}
async function enterName(page: Page, name: string) {
  await page.getByPlaceholder('请输入部门名称').last().fill(name)
  await page.locator('.van-dialog__confirm:visible').click()
}

it('adds a department once, renames it as it stands, and deletes it only when nobody is in it any more', async () => {
  const page = await open('/pages/staff-management/frame')
  await answerNext({ path: '/company/dep/create', lost: true })
  await button(page, '添加部门').click()
  await enterName(page, '试制组')
  await page.getByText('试制组（0）').click()
  // The answer was lost, but the department is listed and was requested a single time.
  expect(await sentTo('/company/dep/create')).toEqual([{ name: '试制组', pid: -1 }])
  await page.getByText('共0人').waitFor()

  const { id } = (await ask('/company/dep/page', { search: '试制组' })).data[0]
  // The right is set after the page has loaded. A rename that sent the page's own copy of the
  // department would wipe it out.
  await ask('/company/dep/edit', { id, app_power: [4] })
  await choose(page, '修改名称')
  // The slash and the question mark have a meaning in addresses, so the name must come through
  // them unchanged.
  await enterName(page, '打样/1组?')
  await page.getByRole('heading', { name: '打样/1组?' }).waitFor()
  expect(await stored(`/company/dep/get?id=${id}`)).toMatchObject({ name: '打样/1组?', app_power: [4] })

  // Somebody comes while the page still shows nobody.
  const move = (dep_id: number) => ask('/company/staff/changeStatus', { field: 'dep_id', id: 12, status: dep_id })
  await move(id)
  await choose(page, '删除部门')
  await page.getByText('还有员工，请先移走再删除').waitFor()
  await move(3)
  await choose(page, '删除部门')
  await page.locator('.van-dialog__confirm:visible').click()
  await button(page, '添加部门').waitFor()
  await expect.poll(() => page.getByText('打样').count()).toBe(0)
  // One request in all shows that the earlier attempt, with somebody in the department, was
  // stopped before a deletion was sent.
  expect(await sentTo('/company/dep/del')).toEqual([{ ids: id }])
})

it('takes a right from a position, and so from the pages of whoever holds it', async () => {
  const ACCOUNTANT = { mobile: '13900000005', pwd: '123456' }
  const { token } = (await ask('/index/login', ACCOUNTANT)).data
  // The token is from before the change, so the second visit shows that a right is lost without a
  // new login.
  const asAccountant = () => open('/pages/cancel-accounting/index', { Token: token })
  await (await asAccountant()).getByText('批量取消').waitFor()

  const page = await open('/pages/staff-management/role-detail?id=4&title=会计')
  await choose(page, '预设权限')
  await button(page, '批量取消计件').click()
  await button(page, '确定').click()
  await button(page, '添加员工').waitFor()
  expect(await stored('/company/position/get?id=4')).toMatchObject({ name: '会计', app_power: [4, 27, 6, 23, 24] })

  const hers = await asAccountant()
  // Before the list has loaded there is no 批量取消 either, so counting at once would prove nothing.
  await hers.locator('article').first().waitFor()
  expect(await hers.getByText('批量取消').count()).toBe(0)
})

it('gives whole departments what was tapped and leaves them the rest, or gives them all of a position’s rights', async () => {
  const rights = () => Promise.all([3, 4].map(async (id) => (await stored(`/company/dep/get?id=${id}`)).app_power))
  // Department 3 starts with a right that department 4 lacks, which is what the note 有的部门有 tells
  // of.
  await ask('/company/dep/edit', { id: 3, app_power: [10] })

  const page = await open('/pages/staff-management/frame')
  const openEditor = () =>
    page.evaluate(() => (location.hash = '#/pages/staff-management/authority?id=12,13,22&staff=1'))
  await openEditor()
  await page.getByText('缝制一组（10）、缝制二组（9）').waitFor()
  await page.getByText('有的部门有').waitFor()
  await button(page, '员工管理').click()
  await answerNext({ path: '/company/dep/edit', lost: true })
  await button(page, '确定').click()
  await button(page, '添加部门').waitFor()
  // The tapped right 1 reaches both departments, while 10 stays with department 3 and isn't spread
  // to 4.
  expect(await rights()).toEqual([[1, 10], [1]])

  await openEditor()
  await page.getByText('预设权限').click()
  await page.getByRole('option', { name: '厨师' }).click()
  await page.locator('.sheet-confirm:visible').click()
  await button(page, '确定').click()
  await button(page, '添加部门').waitFor()
  // A position's preset replaces what was there: 1 and 10 are gone from both.
  expect(await rights()).toEqual([
    [12, 26],
    [12, 26],
  ])
})

it('prints the chosen cards in their order, each with the code of its person', async () => {
  const phone = await openPhone({ route: '/pages/staff-management/print-qrcode' })
  const view = phone.frameLocator('[data-testid="view-1"]')
  const print = view.getByRole('button', { name: /^打印/ }).last()
  await view.getByText('徐佳怡').waitFor()
  await print.click()
  await phone.getByTestId('toast').getByText('请至少选择一张卡片').waitFor()
  await view.getByText('徐佳怡').click()
  await view.getByRole('searchbox').fill('陈国强')
  await view.getByRole('searchbox').press('Enter')
  // The first person is out of sight once the search applies, but the choice must outlast that.
  await view.getByText('徐佳怡').waitFor({ state: 'detached' })
  await view.getByText('陈国强').click()
  await print.click()

  const dialog = phone.getByTestId('dialog')
  const cards = dialog.locator('img')
  await cards.first().waitFor()
  // The codes are read from the pictures themselves, so a card with another person's code would be
  // noticed.
  expect(await Promise.all((await cards.all()).map(readLabel))).toEqual(['3', '1'])
  const { imageList, printer } = JSON.parse((await dialog.locator('pre').textContent())!)
  expect(printer).toBe('佳博')
  expect(imageList[1]).toEqual({ src: 'data:…', width: 40, height: 80, domWidth: 60, domHeight: 80, gap: 1 })
})
