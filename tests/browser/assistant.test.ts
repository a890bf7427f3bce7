/*
 * Talks to the assistant on the chat page, in a plain browser and inside the phone app, and looks
 * at the page that shows its use. Prepared answers that are late, lost or broken are set right
 * before the tap they are meant for. The bodies sent to SEND then show whether a question went out
 * once, again or not at all, which the messages on the page alone would not tell.
 */
import dayjs from 'dayjs'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, asked, open, openPhone, sentTo, takeEverything, useBrowser } from './browser'

useBrowser()

const SEND = '/ai/chat/send'
const CHAT = '/pages/aichat/aichat'
const OWNER = { Token: 'demo-owner', lang: 'zh' }

const questions = () => sentTo(SEND)
const lastMessage = (page: Page) => page.locator('.message').last()

it('asks once though send is tapped twice, and shows the answer’s table', async () => {
  const page = await open(CHAT, OWNER)
  await page.locator('.message').first().waitFor()
  // The second of delay keeps the answer pending while the second tap and the tapped phrase below
  // come in.
  await answerNext({ path: SEND, delay: 1000 })
  await page.getByPlaceholder('请输入问题').fill(' 昨天各组完成了多少件 ')
  await page.getByRole('button', { name: '发送' }).dblclick()
  await lastMessage(page).getByText('正在思考').waitFor()
  // force skips Playwright's checks, so the tap is made even if the phrase can't be used at the
  // moment. It must not become a second question.
  await page.getByText('本月的计件工资', { exact: true }).click({ force: true })

  const table = lastMessage(page).getByRole('table')
  await table.getByRole('columnheader', { name: '上报次数' }).waitFor()
  expect(await table.getByRole('row').filter({ hasText: '缝制二组' }).getByRole('cell').count()).toBe(3)
  // The spaces typed around the question are gone from what was sent.
  expect(await questions()).toEqual([{ message: '昨天各组完成了多少件', history: [] }])
})

it('finds an answer that got lost on its way, and asks anew after a question that did', async () => {
  const page = await open(CHAT, OWNER)
  const wages = page.locator('.word').getByText('本月的计件工资')
  await wages.waitFor()
  // A broken request never gets the question through, so the page asks for another try. With a
  // lost answer, the question has arrived, and the page finds the reply without asking again. Two
  // taps thus make two requests, not three.
  await answerNext({ path: SEND, broken: true })
  await wages.click()
  await page.getByText('请求失败，请重试').waitFor()
  await answerNext({ path: SEND, lost: true })
  await wages.click()
  await lastMessage(page).getByText('的计件工资一共').waitFor()
  expect((await questions()).length).toBe(2)
})

it('puts earlier talks above what was asked before they came', async () => {
  // Holds the earlier talks back for three seconds, so that the new question is on the page before
  // them.
  await answerNext({ path: '/ai/chat/recentHistory', delay: 3000 })
  const page = await open(CHAT, OWNER)
  await page.locator('.word').getByText('裁床单的进度').click()
  await lastMessage(page).getByRole('cell', { name: '47', exact: true }).waitFor()
  await page.locator('.question').getByText('各部门有多少人').waitFor()
  // Within this test, the name asked stands for the texts on the page and hides the imported
  // helper.
  const asked = await page.locator('.question').allInnerTexts()
  expect(asked.slice(-2)).toEqual(['本月各组完成了多少件？', '裁床单的进度'])
})

it('stays quick with an answer of two thousand rows', async () => {
  const page = await open(CHAT, OWNER)
  // The numbers run from 0 to 1999, so GF47-1999 is the last row, with an amount of 1999 / 4 =
  // 499.75.
  const rows = Array.from({ length: 2000 }, (_, at) => ({
    工菲号: `GF47-${at}`,
    款式: '圆领短袖T恤',
    件数: at,
    金额: at / 4,
  }))
  await answerNext({ path: SEND, data: { reply: null, data: rows } })
  await page.getByPlaceholder('请输入问题').fill('全部工菲')
  await page.keyboard.press('Enter')
  // Without exact, GF47-5 would also match GF47-50 and others, and waiting on several matches
  // fails.
  await lastMessage(page).getByRole('cell', { name: 'GF47-5', exact: true }).waitFor()
  // Only part of the 2000 rows may be in the document at once; scrolling to the end must then
  // bring up the last one.
  expect(await lastMessage(page).getByRole('row').count()).toBeLessThan(200)
  await page.locator('.messages').evaluate((list) => list.scrollTo(0, list.scrollHeight))
  await lastMessage(page).getByRole('cell', { name: 'GF47-1999' }).waitFor()
})

it('asks about a scanned ticket when its user says so', async () => {
  const phone = await openPhone({ route: CHAT })
  const view = phone.frameLocator('[data-testid="view-1"]')
  const field = view.getByPlaceholder('请输入问题')
  await field.fill('到哪了？')
  // The icon is in the page within the frame, while the scanner belongs to the phone around it,
  // hence the change from view to phone.
  await view.locator('form .van-icon').click()
  await phone.getByRole('textbox', { name: 'Code' }).fill('GF40-1~20~M')
  await phone.getByRole('button', { name: 'Scan', exact: true }).click()
  // The ticket is added behind the words already typed, and nothing is sent until Enter is
  // pressed.
  await expect.poll(() => field.inputValue()).toBe('到哪了？[工菲号: GF40-1~20~M]')
  expect(await questions()).toEqual([])
  await field.press('Enter')
  await view.getByText('GF40-1 是第 1 扎').waitFor()
})

it('keeps own phrases: added once though the answer gets lost, and deleted after a long press', async () => {
  await takeEverything()
  const phone = await openPhone({ route: CHAT })
  const view = phone.frameLocator('[data-testid="view-1"]')
  const word = view.locator('.word').filter({ hasText: '三组产量' })
  await view.getByLabel('添加快捷短语').click()
  await view.getByPlaceholder('请输入快捷短语').fill(` 三组产量${'字'.repeat(50)}`)
  await answerNext({ path: '/ai/shortcutWords/create', lost: true })
  await view.getByText('确定').click()
  await word.waitFor()
  // A space, four characters and fifty 字 make 55. Cut to 50, that leaves 45 of the 字, and without
  // the space 49 characters are sent.
  expect(await sentTo('/ai/shortcutWords/create')).toEqual([{ word: `三组产量${'字'.repeat(45)}` }])

  // Holding for 700 ms counts as a long press, which offers deletion. A short tap on a phrase asks
  // it as a question, so the list of questions must stay empty.
  await word.getByRole('button').first().click({ delay: 700 })
  await word.locator('.van-icon').click()
  await view.getByRole('button', { name: '确定' }).click()
  await word.waitFor({ state: 'detached' })
  expect(await questions()).toEqual([])
})

it('shows what the assistant has cost today, and keeps it when the days are cleared', async () => {
  const page = await open('/pages/my/vipCenter/ai-use-recode', OWNER)
  await page.getByText('林玉琴').waitFor()
  await page.getByRole('button', { name: '重置' }).click()
  await page.getByText('请选择').waitFor()
  expect(await page.getByText('林玉琴').isVisible()).toBe(true)
  const today = dayjs().format('YYYY-MM-DD')
  // Clearing the days must not load anything, so the request for today, made on opening, remains
  // the only one.
  const [request, ...others] = await asked('/ai/callLog/staffStat')
  expect(request!.body).toMatchObject({ startTime: `${today} 00:00:00`, endTime: `${today} 23:59:59` })
  expect(others).toEqual([])
})
