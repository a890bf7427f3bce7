/*
 * Checks that wage settings and commissions are saved completely and not twice, also when requests
 * fail on the way. Faults are set up just before the step they should hit, and the requests that
 * arrived are then compared with what the server holds.
 */
import dayjs from 'dayjs'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, findNothing, open, sentTo, useBrowser } from './browser'

useBrowser()

const CREATE = '/garment/wage/settings/create'
const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
const settingOf = async (id: number) => (await ask(`/garment/wage/settings/get-by-staff?staffId=${id}`)).data
/**
 * Lists whose settings were sent, in order, the test's own requests included. Number() evens out
 * ids sent as text.
 */
const people = async () => (await sentTo(CREATE)).map(({ staff_id }) => Number(staff_id))

it('changes one amount of a person, and keeps what a colleague has set meanwhile', async () => {
  const page = await open('/pages/remuneration/emolument-detail?id=11')
  await field(page, '全勤奖').fill('250')
  // The colleague saves after the page has loaded, so the page's own copy is out of date by the
  // time it saves.
  const theirs = { ...(await settingOf(11)), overtime_pay: 77, remark: '夜班', custom: [{ name: '房补', wage: '100' }] }
  await ask(CREATE, theirs)
  await page.getByRole('button', { name: '保存' }).dblclick()
  await page.getByText('保存成功').waitFor()
  // One request is the colleague's, the other the page's, so the double click saved once.
  expect(await people()).toEqual([11, 11])
  const { id: _id, ...kept } = theirs
  expect(await settingOf(11)).toMatchObject({ ...kept, atten_bonus: '250' })
})

// Person 13 meets the fault. A lost answer isn't followed by a repeat, a broken request is
// repeated once, and after two broken ones 14 isn't reached: the next save starts over with 12.
it.each([
  ['goes on after a lost answer', { lost: true }, '房补', [12, 13, 14]],
  ['sends once more what got lost', { broken: true }, '车补', [12, 13, 13, 14]],
  ['stops at what gets lost twice', { broken: true, times: 2 }, '饭补', [12, 13, 13, 12, 13, 14]],
])('sets the same for several people, and %s', async (_what, fault, item, sent) => {
  await answerNext({ path: '/garment/wage/settings/get-by-staff', lost: true })
  const page = await open('/pages/remuneration/salarysetting?ids=12,13,14')
  await page.getByText('自定义工资项').click()
  await page.getByPlaceholder('名称').fill(item)
  await page.locator('.van-dialog__confirm').click()
  await field(page, item).fill('20')
  await answerNext({ path: CREATE, where: { staff_id: 13 }, ...fault })
  const save = async () => {
    await page.getByRole('button', { name: '保存' }).click()
    await page.locator('.van-dialog', { hasText: '3 人' }).locator('.van-dialog__confirm').click()
  }
  await save()
  if ('times' in fault) {
    await findNothing(page)
    await save()
  }
  await page.getByText('保存成功').waitFor()
  expect(await people()).toEqual(sent)
  // Each case has an item name of its own, so an amount left by another case can't pass for this
  // one.
  for (const id of [12, 13, 14]) expect((await settingOf(id)).custom).toContainEqual({ name: item, wage: '20' })
})

it('pays a commission once, though the answer got lost', async () => {
  const payouts = async () => (await ask('/garment/wage/issue/page', { pageNo: 1, pageSize: 100 })).data.length
  const before = await payouts()
  const page = await open('/pages/remuneration/take-commission')
  await field(page, '金额').fill('10')
  await page.getByText('固定提成').click()
  await field(page, '提成').fill('50')
  await page.getByRole('button', { name: '发放提成' }).click()
  await page.getByText('选择发放月份').waitFor()
  await answerNext({ path: '/garment/wage/commission/issue', lost: true })
  await page.locator('.sheet-confirm').dblclick()
  await page.getByText('已经成功').waitFor()
  await page.getByText('选择发放月份').waitFor({ state: 'hidden' })
  expect(await sentTo('/garment/wage/commission/create')).toEqual([{ price: '10', type: '1', rate: '50' }])
  // dayjs counts months from 0, the request from 1: July is 6 here and 7 there.
  expect(await sentTo('/garment/wage/commission/issue')).toEqual([{ month: dayjs().month() + 1 }])
  expect(await payouts()).toBe(before + 1)
})
