/*
 * Applies for leave and overtime through the forms, and agrees to or rejects applications on the
 * approver's pages. What the page shows is compared with what the API returns and with the number
 * of requests sent. The tests that fill in a form set the company's clock and the browser's clock
 * to the same moment of MONDAY before the page opens, so the offered times and the expected hours
 * don't depend on when the tests run.
 */
import dayjs from 'dayjs'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, newPage, open, setCompanyClock, useBrowser } from './browser'

useBrowser()

const CREATE = '/garment/checking/apply/create'
const AUDIT = '/garment/checking/apply/audit'
const PAGE = '/garment/checking/apply/page'

/** A day on which the owner works from half past eight to twelve, and again from one. */
const MONDAY = dayjs().subtract(7, 'day').startOf('week').add(1, 'day').format('YYYY-MM-DD')

it('applies for leave once, though the answer is lost, and an approver agrees', async () => {
  // MONDAY lies in the past on whatever day this runs. On a Wednesday, it goes back to the
  // Wednesday before, to the Sunday that starts that week, and one day on, which is nine days ago.
  await setCompanyClock(`${MONDAY} 09:00:00`)
  const page = await newPage()
  // The clock has to be installed before open, so that the page's code never sees the real time.
  await page.clock.install({ time: new Date(`${MONDAY}T09:00:00`) })
  await open('/pages/attendance-worker/leave', undefined, page)

  const sheet = page.locator('.van-popup:visible')
  const confirm = () => sheet.getByRole('button', { name: '确定' }).click()
  const lines = page.locator('.form-line')
  await lines.filter({ hasText: '开始时间' }).click()
  // The start is confirmed as offered, at 09:00. Only the hour of the end is changed, to 11, which
  // gives the 2.0 hours awaited below.
  await confirm()
  await lines.filter({ hasText: '结束时间' }).click()
  await sheet.getByText('11时').click()
  await confirm()
  await lines.filter({ hasText: '2.0 小时' }).waitFor()

  const submit = page.getByRole('button', { name: '提交' })
  // This early submit lacks a reason. If it sent a request all the same, the count of CREATE
  // further down would be 2.
  await submit.click()
  await page.getByText('请填写请假原因').waitFor()
  await page.getByRole('textbox').last().fill('孩子发烧')
  await page.getByRole('button', { name: '添加', exact: true }).click()
  await page.getByText('沈建华').click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.locator('.page:visible').getByText('沈建华').waitFor()

  await answerNext({ path: CREATE, lost: true })
  await submit.click()
  await page.getByText('提交成功').waitFor()
  // The page reports success without sending the application again, although it never got the
  // answer to its only request.
  expect(await asked(CREATE)).toHaveLength(1)
  // Takes the first entry, so this relies on the list starting with the application just made.
  const [application] = (await ask(PAGE, {})).data
  // From 09:00 to 11:00 are 2 × 3600 = 7200 seconds. Status 2 is also what the tests below filter
  // by to find applications still waiting.
  expect(application).toMatchObject({
    ...{ apply_type: '1', start_date: `${MONDAY} 09:00:00`, end_date: `${MONDAY} 11:00:00`, apply_time: 7200 },
    ...{ reason: '孩子发烧', status: 2 },
  })

  const approver = await open('/pages/attendance-worker/approve')
  const card = approver.locator('article').filter({ hasText: '孩子发烧' })
  await card.getByRole('button', { name: '同意' }).click()
  await approver.locator('.van-dialog__confirm').click()
  // A locator searches anew on each use: the card is gone from this list, and the same locator
  // finds it again under 已处理.
  await expect.poll(() => card.count()).toBe(0)
  await approver.getByRole('tab', { name: '已处理' }).click()
  await card.click()
  await approver.locator('.page:visible').getByText('沈建华 · 已通过').waitFor()
  expect(await approver.locator('.page:visible').getByRole('button', { name: '同意' }).count()).toBe(0)
})

it('leaves the next approver his turn, though an answer is lost', async () => {
  const [waiting] = (await ask(PAGE, { type: 'audit', filter: { status: ['2'], approval_id: 2 } })).data
  const page = await open('/pages/attendance-worker/approve')
  const card = page.locator('article').filter({ hasText: waiting.reason })
  // This stays in place until the first AUDIT request, which comes only after the second warning
  // is confirmed, as the first one is cancelled.
  await answerNext({ path: AUDIT, lost: true })
  // Looks only at the value beside 当前审批人, as the names may stand elsewhere on the card too.
  const approver = (name: string) => card.locator('.named-value', { hasText: '当前审批人' }).getByText(name)
  await approver('沈建华').waitFor()
  const isWarned = () => page.locator('.van-dialog:visible').getByText('现在轮到沈建华审批，不是你').waitFor()
  await card.click()
  await page.locator('.page:visible').getByRole('button', { name: '同意' }).click()
  await isWarned()
  await page.locator('.van-dialog__cancel').click()
  await page.goBack()
  await card.getByRole('button', { name: '同意' }).click()
  await isWarned()
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('操作成功').waitFor()
  await approver('陈国强').waitFor()
  // One request moves the turn from 沈建华 to 陈国强. Sending it again after the lost answer would agree
  // in the place of 陈国强 as well.
  expect(await asked(AUDIT)).toHaveLength(1)
})

it.each([
  ['approve', 'asks'],
  ['leaveDetail', ''],
])('rejects what an approver rejects, on the page %s', async (route, asks) => {
  const [{ id, reason }] = (await ask(PAGE, { type: 'audit', filter: { status: ['2'], approval_id: 1 } })).data
  const page = await open(`/pages/attendance-worker/${route}?id=${id}`)
  // The application is an article in the list but a whole page in the detail view. A page comes
  // before the articles inside it, so last() picks the inner one where both match.
  const application = page.locator('.page, article').filter({ hasText: reason }).last()
  await application.getByRole('button', { name: '拒绝' }).click()
  // The list asks for confirmation before it rejects; the detail page rejects at once.
  if (asks) await page.locator('.van-dialog__confirm').click()
  await expect.poll(async () => (await ask(`/garment/checking/apply/get?id=${id}`)).data.status).toBe(4)
})

it.each([
  ['overtime within working hours', 'overtimeLeave', ['17时', '18时'], '上班时间'],
  ['a leave that ends before it starts', 'leave', ['17时', '15时'], '结束时间必须晚于开始时间'],
])('takes no %s', async (_what, route, hours, words) => {
  await setCompanyClock(`${MONDAY} 16:00:00`)
  const page = await newPage()
  await page.clock.install({ time: new Date(`${MONDAY}T16:00:00`) })
  await open(`/pages/attendance-worker/${route}`, undefined, page)
  const sheet = page.locator('.van-popup:visible')
  // The index pairs each line with its hour: 0 is the start and takes 17时, 1 is the end and takes
  // 18时 or 15时.
  for (const [at, line] of ['开始时间', '结束时间'].entries()) {
    await page.locator('.form-line').filter({ hasText: line }).click()
    await sheet.getByText(hours[at]!).click()
    await sheet.getByRole('button', { name: '确定' }).click()
  }
  const told = page.locator('.van-dialog').getByText(words)
  await told.waitFor()
  await page.getByText('0.0 小时').waitFor()
  await page.locator('.van-dialog__confirm').click()
  // The first dialog must be gone before submitting, or the wait after it could be met by the old
  // dialog instead of a new one.
  await told.waitFor({ state: 'hidden' })
  await page.getByRole('button', { name: '提交' }).click()
  await page
    .locator('.van-dialog')
    .getByText(/结束时间|上班时间/)
    .waitFor()
  expect(await asked(CREATE)).toEqual([])
})
