/*
 * Follows staff from application to position: listing, adding, letting in, refusing and choosing
 * people. Most checks compare the requests to one address, which changes a single field of one or
 * more people, with what was tapped. That record also counts the changes a test sends itself in a
 * colleague's place, so the expected totals grow through a test. The helpers search, switch
 * departments and read the names that are visible.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, button, leaveOut, open, openPhone, sentTo, useBrowser } from './browser'

useBrowser()

const CHANGE = '/company/staff/changeStatus'
const tab = (page: Page, name: string) => page.getByRole('tab', { name })
const names = (page: Page) => page.locator('.page:visible .person-picture ~ .person-words .person-name')
const sent = () => sentTo(CHANGE)

async function search(page: Page, text: string) {
  await page.getByRole('searchbox').fill(text)
  await page.getByRole('searchbox').press('Enter')
}

it('lists people by department and name, adds one with a clean account, and gives those a position who are chosen', async () => {
  const page = await open('/pages/staff-management/index')
  await tab(page, '全部(47)').waitFor()
  await tab(page, '缝制一组').click()
  await search(page, '王')
  await expect.poll(() => names(page).allTextContents()).toEqual(['王秀英'])
  // The search text stays in force over the change of department, so the list below holds just the
  // two people named 王.
  await tab(page, '全部(47)').click()

  await button(page, '新增员工').click()
  const confirm = page.locator('.van-dialog__confirm:visible')
  await page.getByLabel('姓名').fill('王新')
  await confirm.click()
  await page.getByText('请填写账号').waitFor()
  await page.getByLabel('账号').fill('wang new')
  await page.getByLabel('密码', { exact: true }).fill('pw')
  await confirm.click()
  await expect.poll(() => names(page).allTextContents()).toEqual(['王秀英', '王新'])
  // The first attempt stopped at the missing account. The space in 'wang new' is gone from what is
  // sent.
  expect((await asked('/company/staff/enterNew')).at(-1)!.body).toMatchObject({ realname: '王新', account: 'wangnew' })

  await button(page, '更多操作').click()
  await page.getByText('批量分配岗位').click()
  await search(page, '王新')
  await names(page).getByText('王新').click()
  await button(page, '确定').click()
  await page.getByRole('paragraph').getByText('1 名员工').waitFor()
  await page.getByText('会计').click()
  await button(page, '确认分配').click()
  await page.getByText('会计 · wangnew').waitFor()
  // The new person's id isn't known beforehand, so any string of digits will do.
  expect(await sent()).toEqual([{ field: 'pos_id', id: expect.stringMatching(/^\d+$/), status: 4 }])
})

it('lets applicants in with a position first, and nobody whom a colleague has answered meanwhile', async () => {
  const page = await open('/pages/onboarding-review/index')
  const card = (name: string) => page.locator('.card', { hasText: name })
  // The next person moves up under the second tap, and the answer gets lost.
  await answerNext({ path: CHANGE, lost: true })
  await page.getByText('拒绝').first().dblclick()
  await card('龙小燕').waitFor({ state: 'detached' })
  // The second tap must not refuse whoever has moved up into the first place.
  expect(await sent()).toHaveLength(1)

  // Where the back end doesn't tell how a request stands, it decides itself.
  await answerNext({ path: '/company/staff/get', code: 500, msg: '没有权限' })
  await card('万家宝').getByText('同意').click()
  await page.getByRole('option', { name: '会计' }).click()
  await page.locator('.sheet-confirm').click()
  await card('万家宝').waitFor({ state: 'detached' })
  // The failed lookup is no reason to stop or to bother the user with its message.
  expect(await page.getByText('没有权限').count()).toBe(0)
  const { id } = (await ask('/company/staff/page', { search: '万家宝' })).data[0]
  // The position goes first, so that nobody is let in without one.
  expect((await sent()).slice(1)).toEqual([
    { field: 'pos_id', id, status: 4 },
    { field: 'login_status', id, status: 1 },
  ])

  const { id: other } = (await ask('/company/staff/page', { search: '钱雨桐' })).data[0]
  await ask(CHANGE, { field: 'login_status', id: other, status: 1 })
  await card('钱雨桐').getByText('拒绝').click()
  await page.getByText('这个申请已经处理过了').waitFor()
  await card('钱雨桐').waitFor({ state: 'detached' })
  // One refusal, two requests for 万家宝 and the colleague's own make four, so the page sent none for
  // 钱雨桐.
  expect(await sent()).toHaveLength(4)

  await answerNext({ path: CHANGE, code: 500, msg: '岗位已停用' })
  await card('付强').getByText('同意').click()
  // The sheet opens with 会计 from the time before, so it can be confirmed without choosing again.
  await page.getByText('选择岗位：会计').waitFor()
  await page.locator('.sheet-confirm:visible').click()
  await page.getByText('岗位已停用').waitFor()
  expect(await card('付强').count()).toBe(1)
  // The fifth request is the refused position. Letting the person in was not tried after it.
  expect(await sent()).toHaveLength(5)

  // Nobody can tell whether the answer has arrived, but the list shows it.
  await leaveOut('/company/staff/get', 'login_status')
  await answerNext({ path: CHANGE, lost: true })
  await card('付强').getByText('拒绝').click()
  await card('付强').waitFor({ state: 'detached' })
})

it('keeps a choice of people over a search but not over a department, and comes back past it', async () => {
  const page = await open('/pages/staff-management/staff-depart')
  // The department page is opened first and the selection entered from it, so that there is a page
  // to come back to.
  await page.evaluate(() => (location.hash = '#/pages/staff-management/employee-selection?type=bulkAssignment'))
  await page.getByText('沈建华').click()
  // Changing the department drops 沈建华. The search after it keeps 朱爱华, and with 高艳红 that makes 2.
  await tab(page, '缝制二组').click()
  await page.getByText('朱爱华').click()
  await search(page, '高')
  await expect.poll(() => names(page).allTextContents()).toEqual(['高艳红'])
  await page.getByText('高艳红').click()
  await page.getByText('已选 2 人').waitFor()
  await button(page, '确定').click()
  await page.getByText('2 名员工').waitFor()
  await page.getByText('会计').click()
  await button(page, '确认分配').click()
  // The return skips the selection page, which lies between the two in the history.
  await expect.poll(() => page.url()).toContain('staff-depart')
  expect(await sent()).toEqual([{ field: 'pos_id', id: '20,21', status: 4 }])
})

it('gives the phone app the one person that it has asked for', async () => {
  const phone = await openPhone({ route: '/pages/staff-management/employee-selection?scanning=1' })
  const view = phone.frameLocator('[data-testid="view-1"]')
  await view.getByText('沈建华').click()
  // With scanning=1 a second tap replaces the first person instead of adding to the choice.
  await view.getByText('徐佳怡').click()
  await view.getByText('确定').click()
  await phone.getByText('Chosen staff member').waitFor()
  expect(await phone.locator('body').textContent()).toMatch(/"realname": ?"徐佳怡"/)
})
