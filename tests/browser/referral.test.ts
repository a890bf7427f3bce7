/*
 * Tests the commission pages in a browser: withdrawing what is pending, correcting a payee,
 * handing in leads and sharing a card. Every test but the last calls takeEverything before it
 * opens its page. answerNext then decides how the next request to one path ends, a button sends
 * that request, and the result is read both from the page and from the server, through ask or the
 * list that asked gives.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, findNothing, open, openPhone, press, takeEverything, useBrowser } from './browser'

useBrowser()

const RECORDS = '/distribution/record'
const SETTLE = '/distribution/settle'
const LEADS = '/distribution/clue'
const OWNER = { Token: 'demo-owner', lang: 'zh' }

const dialog = (page: Page) => page.locator('.van-dialog:visible')
/**
 * Asks the server and not the page, so that a withdrawal which the page doesn't know of is counted
 * too.
 */
const withdrawals = async () => (await ask(`${SETTLE}/page`, {})).data

it('withdraws the pending commission once though the answer gets lost, and shows what is left of it', async () => {
  await takeEverything()
  const before = await withdrawals()
  const page = await open('/pages/distribution/index', OWNER)
  await press(page, '结佣提现')
  const account = page.getByLabel('收款人账号', { exact: true })
  await account.fill('6222 0212')
  await press(page, '银行卡')
  await page.getByRole('option', { name: '支付宝' }).click()
  await press(page, '提交')
  // The number typed for a bank card doesn't pass for an Alipay account: after the change of type,
  // the form asks for an account again.
  await page.getByText('请填写收款账号').waitFor()
  await account.fill('139 0000 0001')

  // A broken request books nothing, so the list keeps its length and the user may submit again.
  await answerNext({ path: `${SETTLE}/create`, broken: true })
  await press(page, '提交')
  await findNothing(page)
  expect(await withdrawals()).toHaveLength(before.length)

  // Here the withdrawal is booked and only its answer is missing. The page has to find that out by
  // itself, and pressing the button again must lead on to the overview instead of booking a second
  // time.
  await answerNext({ path: `${SETTLE}/create`, lost: true })
  await press(page, '提交')
  await page.getByText('已经成功').waitFor()
  await press(page, '提交')
  await page.getByRole('heading', { name: '分销', exact: true }).waitFor()
  await page.getByRole('article').filter({ hasText: '结佣待审核' }).first().waitFor()
  // count() doesn't wait, so it comes after the article that proves the overview has loaded. With
  // nothing left to withdraw, the button is gone.
  expect(await page.getByRole('button', { name: '结佣提现' }).count()).toBe(0)

  // The newest withdrawal comes first. That the others equal the earlier list proves that exactly
  // one was added by two lost or broken requests and three presses.
  const [booked, ...others] = await withdrawals()
  expect(others).toEqual(before)
  expect(booked).toMatchObject({ account_name: '陈国强', account_type: 2, account: '139 0000 0001', amount: '7454.00' })
})

it('says so when the commission went to the payee whom the user had entered before', async () => {
  await takeEverything()
  const page = await open('/pages/distribution/withdraw', OWNER)
  const account = page.getByLabel('收款人账号', { exact: true })
  // The amount shows that the page has loaded what it needs before the answers below are arranged
  // for its later requests.
  await page.getByText('7454.00').waitFor()
  await account.fill('6222 0001')
  await answerNext({ path: `${SETTLE}/create`, lost: true })
  // The list is read before the withdrawal, and once more after it.
  await answerNext({ path: `${RECORDS}/wait-settle-list` })
  // With this second reading broken, the page can't tell whether the withdrawal was booked, and
  // has to say just that.
  await answerNext({ path: `${RECORDS}/wait-settle-list`, broken: true })
  await press(page, '提交')
  await page.getByText('还不知道是否成功').waitFor()

  // The user now enters another account, but the withdrawal already went to 6222 0001. The page
  // must say so and not send a second one: create is requested once in all, and 0.00 is left.
  await account.fill('6222 0002')
  await press(page, '提交')
  await page.getByText('用的是上次填写的收款信息').waitFor()
  await page.getByText('0.00', { exact: true }).waitFor()
  expect(await asked(`${SETTLE}/create`)).toHaveLength(1)
})

it('corrects a wrong payee over what was changed meanwhile', async () => {
  await takeEverything()
  const page = await open('/pages/distribution/historyRecode', OWNER)
  await press(page, '修改收款信息')
  const account = dialog(page).getByLabel('收款人账号', { exact: true })
  await account.fill('6222 0000')
  // Changes the same record behind the open dialog, whose fields were filled before this.
  await ask(`${SETTLE}/edit`, {
    id: 3,
    account_name: '陈国强（禾衣）',
    account_type: 1,
    account: '6222 0212 0200 8816',
  })

  await answerNext({ path: `${SETTLE}/edit`, code: 500, msg: '暂时不能修改' })
  await press(page, '确定')
  await page.getByText('暂时不能修改').waitFor()
  // A refusal leaves the dialog open with what was typed, so that pressing the button again is
  // enough.
  expect(await account.inputValue()).toBe('6222 0000')
  await press(page, '确定')
  await dialog(page).waitFor({ state: 'detached' })
  // Only the account comes from the dialog. Name and type are those set meanwhile, so the dialog
  // must not write its older values over them.
  expect((await withdrawals()).find(({ id }: any) => id === 3)).toMatchObject({
    ...{ account_name: '陈国强（禾衣）', account_type: 1, account: '6222 0000', status: 0 },
  })
})

it('takes whoever is no member to his leads, where one is handed in once', async () => {
  await takeEverything()
  const page = await open('/pages/distribution/index', { Token: 'staff-11-a1', lang: 'zh' })
  await press(page, '提交线索')
  await dialog(page).getByLabel('公司名称').fill('桐乡崇福皮草厂')
  // The lead is stored though its answer is lost. It has to appear as a card, without being sent
  // again.
  await answerNext({ path: `${LEADS}/create`, lost: true })
  await press(page, '确定')
  const card = page.getByRole('article').filter({ hasText: '桐乡崇福皮草厂' })
  await card.getByText('待确认').waitFor()
  expect(await asked(`${LEADS}/create`)).toHaveLength(1)

  await card.getByRole('button', { name: '收款信息' }).click()
  await dialog(page).getByLabel('收款人姓名').fill('李桂兰')
  await press(page, '确定')
  // The label of the button changes once a payee is stored, which shows that the card was brought
  // up to date.
  await card.getByRole('button', { name: '修改收款信息' }).waitFor()

  await page.goBack()
  await page.getByText('待结佣金').waitFor()
  // The list of commission records is never requested for somebody who is no member.
  expect(await asked(`${RECORDS}/page`)).toEqual([])
})

it('shares a card in the user’s name', async () => {
  const phone = await openPhone({ route: '/pages/distribution/index' })
  const view = phone.frameLocator('[data-testid="view-1"]')
  await view.getByText('更多', { exact: true }).click()
  await view.getByRole('menuitem', { name: '推广分享' }).click()
  // The page runs in a frame, but the card is handed to the phone around it, so its title is
  // looked for outside of the frame.
  await phone.locator('pre').getByText('"title": "Quenloft-陈国强-计件生产管理分享推广"').waitFor()
})
