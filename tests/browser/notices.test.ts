/*
 * Checks company notices from both ends: an owner fills in and publishes a notice, then staff
 * tokens open the message list to look for it. Tests either go through the form or post straight
 * to the create path, and then compare what the page shows with the request bodies that went out.
 * Prepared answers have to be set before the click that sends the request they are meant for. The
 * last test leaves notices aside and follows a cancelled work report to the worker's messages and
 * to the log.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, sentTo, takeEverything, useBrowser } from './browser'

useBrowser()

const PATH = '/garment/msg/info'
const WORDS = '新到的牛仔布缩水大，裁前先预缩一天'
/** Two cutters, and the head of a group. */
const [CUTTER, OTHER_CUTTER, HEAD] = ['staff-7-test', 'staff-8-test', 'staff-10-test']

/**
 * Stops before 发布, so that a test can still choose readers or prepare a lost answer while the form
 * stands filled in.
 */
async function write(page: Page) {
  await page.getByRole('button', { name: '发通知' }).click()
  await page.getByPlaceholder('请输入标题').fill('预缩')
  await page.getByPlaceholder('请输入通知内容').fill(WORDS)
}

async function chooseCutters(shown: Locator) {
  await shown.getByText('指定岗位可见').click()
  await shown.getByText('选择岗位').click()
  await shown.getByText('裁剪工').click()
  await shown.getByRole('button', { name: '确定' }).click()
  // Callers press 发布 right after this, so the chosen position has to be on show first.
  await shown.getByText('裁剪工').waitFor()
}

async function seenBy(Token: string) {
  const page = await open('/pages/message-user/index', { Token })
  await page.getByText('公司通知').click()
  // This is another notice in the same list. Once it shows, the list has loaded, and a count of 0
  // for the card means that the notice is missing rather than still on its way.
  await page.getByText('元旦放假一天').waitFor()
  return { page, card: page.locator('article').filter({ hasText: WORDS }) }
}

it('shows a notice for one position to its holders and to nobody else', async () => {
  const page = await open('/pages/my/infromManage/infromManage', { Token: 'demo-owner' })
  // A locator is resolved again at each use, so this one follows whichever page is visible at the
  // time.
  const shown = page.locator('.page:visible')
  await write(page)
  await page.getByText('谁可以看').click()

  // Who is chosen first no longer counts.
  await shown.getByText('指定员工可见').click()
  await shown.getByText('选择员工').click()
  await shown.getByText('沈建华').click()
  await shown.getByRole('button', { name: '确定' }).click()
  await chooseCutters(shown)
  // The double click stands for an impatient user. The list of one body below fails if both clicks
  // publish.
  await shown.getByRole('button', { name: '发布' }).dblclick()
  await shown.getByText('通知管理').waitFor()
  // The position takes the place of the person picked before it: dep_see holds 6 and staff_see is
  // null, although a name had been confirmed.
  expect(await sentTo(`${PATH}/create`)).toEqual([
    { msg_img: [], type: 1, content: WORDS, title: '预缩', dep_see: [6], staff_see: null },
  ])

  for (const Token of [CUTTER, OTHER_CUTTER]) expect(await (await seenBy(Token!)).card.count()).toBe(1)
  // The owner wrote the notice and still must not find it, since the owner doesn't hold the
  // position.
  for (const Token of [HEAD, 'demo-owner']) expect(await (await seenBy(Token!)).card.count()).toBe(0)
})

it('publishes once and marks as read though answers get lost', async () => {
  await takeEverything()
  const page = await open('/pages/message-user/index', { Token: 'demo-owner' })
  await write(page)
  await answerNext({ path: `${PATH}/create`, lost: true })
  await page.getByRole('button', { name: '发布' }).click()
  await page.getByText('消息通知').waitFor()
  // The page moves on to the messages although the answer was lost, and it does so without a
  // second create. No readers were chosen this time, so the body has neither dep_see nor
  // staff_see.
  expect(await asked(`${PATH}/create`)).toHaveLength(1)
  expect((await asked(`${PATH}/create`))[0]!.body).toEqual({ msg_img: [], type: 1, content: WORDS, title: '预缩' })

  const { page: reader, card } = await seenBy(HEAD!)
  await answerNext({ path: `${PATH}/markedRead`, lost: true })
  await card.getByText('预缩', { exact: true }).waitFor()
  await card.getByRole('button', { name: '标为已读' }).click()
  await card.getByText('已读', { exact: true }).waitFor()
  await reader.getByRole('button', { name: '全部已读' }).click()
  await expect.poll(() => reader.getByText('未读', { exact: true }).count()).toBe(0)
  // With nothing left unread, the second press is answered with a message on the page and sends
  // nothing, which is why one markedAllRead request is expected after two presses.
  await reader.getByRole('button', { name: '全部已读' }).click()
  await reader.getByText('没有未读消息').waitFor()
  expect(await asked(`${PATH}/markedAllRead`)).toHaveLength(1)

  // Their number is gone as well.
  await reader.goBack()
  // The pattern allows the heading and a date, nothing between them: "公司通知 2026-1-1" passes, while
  // "公司通知 3 2026-1-1" fails because of the leftover number.
  await expect
    .poll(() => reader.locator('.page:visible article').first().innerText())
    .toMatch(/^公司通知\s+\d+-\d+-\d+$/)
})

it('marks all messages as read, also those that have not loaded yet', async () => {
  for (let count = 0; count < 12; count++) await ask(`${PATH}/create`, { type: 1, title: '预缩', content: WORDS })
  const page = await open('/pages/message-user/index', { Token: HEAD })
  await page.getByText('公司通知').click()
  await page.getByText('标为已读').first().waitFor()
  await page.getByRole('button', { name: '全部已读' }).click()
  // This proves something about the rows on the page alone. The rows that have not loaded are
  // covered by the length of the request body below.
  await expect.poll(() => page.getByText('标为已读').count()).toBe(0)
  const [marked] = await asked(`${PATH}/markedAllRead`)
  // At least 12 and not exactly 12, because other messages may be unread besides those posted
  // above.
  expect((marked!.body as number[]).length).toBeGreaterThanOrEqual(12)
})

it('asks before it sends a notice again that only others would see', async () => {
  const page = await open('/pages/my/infromManage/infromManage', { Token: 'demo-owner' })
  const shown = page.locator('.page:visible')
  await write(page)
  await page.getByText('谁可以看').click()
  await chooseCutters(shown)
  await answerNext({ path: `${PATH}/create`, lost: true })
  await shown.getByRole('button', { name: '发布' }).click()
  // The first test shows that such a notice doesn't appear among the owner's own messages. After a
  // lost answer the page therefore can't tell whether it was saved, and warns instead of reporting
  // success.
  await page.getByText('可能已经保存，请先核对').waitFor()
  await shown.getByRole('button', { name: '发布' }).click()
  await page.getByText('确定再提交一次吗').waitFor()
  // Pressing 发布 again has to stop at the question, with still one request sent. The second goes
  // out after the confirmation.
  expect(await asked(`${PATH}/create`)).toHaveLength(1)
  await page.locator('.van-dialog__confirm').click()
  await shown.getByText('通知管理').waitFor()
  expect(await asked(`${PATH}/create`)).toHaveLength(2)
})

it('tells a worker of a report that was taken back', async () => {
  const { data: reports } = await ask('/garment/product/gongfei/log/page', { filter: { settle_status: 1 } })
  const { id, staff_id, step_name, gongfei } = reports[0]
  await ask('/garment/product/gongfei/log/cancel', { id })

  // The token is put together from the report's own staff_id, so the page opens as the worker
  // whose report was cancelled.
  const page = await open('/pages/message-user/index', { Token: `staff-${staff_id}-test` })
  await page.getByText('登记撤销').click()
  await page.locator('.page:visible article').first().getByText(`工序名称：${step_name}`).waitFor()
  const { data: log } = await ask('/qv/log/page', { search: gongfei.gongfei_no })
  expect(log[0]).toMatchObject({ log_sub_type: '登记工序撤销记录', staff_name: '陈国强' })
})
