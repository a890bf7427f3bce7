/*
 * Checks how customers are added, edited and dropped, mainly when an answer gets lost on its way
 * or somebody else edits the same record. The pages are operated by hand, and the outcome is read
 * from the requests that were sent or, through stored, from the service itself. A lost answer
 * means that the change has been made though the page was not told, so the tests count requests or
 * records to rule out a second one.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, press, sentTo, takeEverything, useBrowser } from './browser'

const CUSTOMERS = '/garment/customer/info'

useBrowser()

const stored = async (search: string) => (await ask(`${CUSTOMERS}/page`, { search })).data

/** Finds a company by its number, and takes it for as long as the picker offers: today. */
async function chooseCompany(page: Page) {
  // The blanks around the number are dropped before the search, which goes out as 20002.
  await page.locator('input[type=search]:visible').fill(' 20002 ')
  await press(page, '确定')
  await page.getByRole('radio').click()
  await press(page, '确定')
  // Saving without a last day has to be refused first. The picker is then confirmed as it opens,
  // without turning a wheel.
  await press(page, '保存')
  await page.getByText('请选择有效期').waitFor()
  await page.getByRole('button', { name: '有效期至' }).first().click()
  await press(page, '确定')
}

it('adds a registered company, once, and hands it to the order that asked for it', async () => {
  await takeEverything()
  const page = await open('/pages/custom/form?handle=add&jump=outjump')
  expect(await page.getByText('手动添加').count()).toBe(0)
  await chooseCompany(page)
  // The double click and the lost answer both tempt the page to send twice. It must still report
  // success after a single create request.
  await answerNext({ path: `${CUSTOMERS}/create`, lost: true })
  await page.getByRole('button', { name: '保存', exact: true }).dblclick()
  await page.getByText('已经成功').waitFor()

  expect(await sentTo('/company/info/match-list')).toMatchObject([{ filter: { sn: '20002' } }])
  const [request, ...others] = await asked(`${CUSTOMERS}/create`)
  expect(others).toEqual([])
  const { expireTime, company_cooperate } = request!.body as any
  expect(expireTime).toMatch(/^\d{4}-\d\d-\d\d$/)
  // The bare date is sent along with a time at the very end of that day, so the cooperation
  // includes its last day.
  expect(company_cooperate).toMatchObject({ cooperate_company_id: 2, status: 1, expire_time: `${expireTime} 23:59:59` })
  // The order's page gets its customer through localStorage, as JSON under selectData. The id is
  // that of the cooperating company, 2.
  const handed = await page.evaluate(() => localStorage.getItem('selectData'))
  expect(JSON.parse(handed!)).toMatchObject({ id: 2, name: '萧山锦绣制衣加工厂' })
})

it('completes a new customer that had arrived without a word, in the place of adding it again', async () => {
  await takeEverything()
  const page = await open('/pages/custom/form?handle=add')
  await page.getByText('手动添加').click()
  const type = (label: string, text: string) => page.getByRole('textbox', { name: label }).fill(text)
  await type('公司名称', '湖州织里童装')
  await type('负责人', '费建国')
  await type('联系电话', '0572-1')
  await answerNext({ path: `${CUSTOMERS}/create`, lost: true })
  // With the list broken as well, the page can't look up whether the customer was made, and has to
  // say that it doesn't know.
  await answerNext({ path: `${CUSTOMERS}/page`, broken: true })
  await press(page, '保存')
  await page.getByText('还不知道是否成功').waitFor()
  await type('联系电话', '0572-2222222')
  await press(page, '保存')
  await page.getByText('已经成功').waitFor()
  // Matching a list also checks its length. A second record of the same name would fail here, as
  // would the first phone number, 0572-1.
  expect(await stored('湖州织里童装')).toMatchObject([{ principal: '费建国', phone: '0572-2222222' }])
})

it('changes only what was typed, and leaves what others have changed meanwhile', async () => {
  // This copy serves twice: as the base of the colleague's edit and as the expectation for all
  // fields that nobody touched, the last day included.
  const [customer] = await stored('绍兴柯桥')
  const page = await open('/pages/custom/customManage')
  await page.getByText('修改客户').nth(1).click()
  await page.getByLabel('负责人').last().fill('俞小妹')
  await page.getByLabel('备注').last().fill('月底对账')
  // The wheels begin at the customer's own last day.
  await page.getByRole('button', { name: '有效期至' }).first().click()
  await press(page, '确定')
  // The colleague's edit comes while the form is open and still holds the old phone. Saving the
  // whole form would bring that number back.
  await ask(`${CUSTOMERS}/edit`, { ...customer, phone: '13600000099' })
  await press(page, '保存')
  await page.locator('article', { hasText: '月底对账' }).waitFor()
  const typed = { principal: '俞小妹', remark: '月底对账' }
  expect(await stored('绍兴柯桥')).toMatchObject([{ ...customer, ...typed, phone: '13600000099' }])
})

it('ends the cooperation with one customer and shows the others that were searched for', async () => {
  const page = await open('/pages/custom/customManage')
  const search = page.locator('input[type=search]')
  await search.fill('厂')
  await search.press('Enter')
  await expect.poll(() => page.locator('article').count()).toBe(2)
  await page.getByText('解除合作').first().click()
  await page.getByText('是否解除与绍兴柯桥顺达制衣厂的合作关系').waitFor()
  await answerNext({ path: `${CUSTOMERS}/del`, lost: true })
  await page.locator('.van-dialog__confirm').click()
  await expect.poll(() => page.locator('article').count()).toBe(1)
  // One request for one id: the lost answer must not lead to a second deletion. The search for 厂
  // stays in force, which leaves one card of two.
  expect(await sentTo(`${CUSTOMERS}/del`)).toEqual([{ ids: [8] }])
})
