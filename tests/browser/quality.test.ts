/*
 * Follows faulty pieces from the inspector to the worker and back, and looks at what each page
 * sends. In the first test the inspector reports three pieces, the worker marks them as done, the
 * inspector approves them, and the report shows their share of the order. Answers are lost on the
 * way, so the pages must find out by themselves that a step has succeeded. The second test makes
 * the back end refuse a scrap and checks that the rework sent after it is free of its values.
 */
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, sentTo, takeEverything, useBrowser } from './browser'
import { inspect, REWORKS } from './inspect'

useBrowser()

const PATH = '/garment/qc/rework'
const TICKET = 'GF40-2'

it('sends three faulty pieces back to their worker once, though answers get lost, until the inspector approves', async () => {
  await takeEverything()
  const { data: ticket } = await ask(`/garment/product/gongfei/get?id=${TICKET}`)
  // The worker who has to get the rework, read from the ticket's own log and not from the page
  // under test.
  const worker = ticket.record[1].logs[0].staff_id

  const { page, shown } = await inspect(TICKET)
  const plus = page.locator('.van-stepper__plus')
  // The stepper starts at 1, so two taps make 3.
  await plus.click()
  await plus.click()
  await page.getByPlaceholder('请输入').fill('侧缝跳针')
  // The rework is created, but the page isn't told. It must go on to the label without sending a
  // second one, which would add an entry to the list compared below.
  await answerNext({ path: `${PATH}/create`, lost: true })
  await page.getByRole('button', { name: '确定' }).click()

  // The label to print lies above a new search.
  await shown.getByText(`工菲：${TICKET}`).waitFor()
  await page.goBack()
  await shown.getByText('扎号:').waitFor()
  const created = await asked(`${PATH}/create`)
  expect(created.map(({ body }) => body)).toEqual([
    expect.objectContaining({
      status: '1',
      rework_num: 3,
      staff_id: worker,
      remark: '侧缝跳针',
      gongfei_id: ticket.id,
    }),
  ])

  const workerPage = await open(REWORKS, { Token: `staff-${worker}-test` })
  const atWorker = workerPage.locator('article').filter({ hasText: TICKET })
  await answerNext({ path: `${PATH}/confirm`, lost: true })
  await atWorker.getByRole('button', { name: '返工完成' }).click()
  await workerPage.getByText('已经成功').waitFor()
  await expect.poll(() => atWorker.getByRole('button', { name: '返工完成' }).count()).toBe(0)

  const inspectorPage = await open(REWORKS)
  const atInspector = inspectorPage.locator('article').filter({ hasText: TICKET })
  await atInspector.getByRole('button', { name: '确认合格' }).click()
  await inspectorPage.getByText('已确认合格').waitFor()
  expect((await ask(`${PATH}/page`, { search: TICKET })).data).toMatchObject([{ status: '3', rework_num: 3 }])

  const report = await open('/pages/quality-control/testingDetails')
  await report.getByRole('tab', { name: '按裁床单' }).click()
  const { orders_num } = (await ask('/garment/product/orders/get?id=40')).data
  const order = report
    .getByRole('row')
    .filter({ hasText: `${orders_num}` })
    .filter({ hasText: '40' })
  // Three pieces as a percentage of the order are 3 / orders_num * 100, or 300 / orders_num: an
  // order of 400 pieces would show 0.75%.
  await order.getByText(`${(300 / orders_num).toFixed(2)}%`).waitFor()
})

it('leaves nothing of a refused scrap in the rework', async () => {
  const { page } = await inspect(TICKET)
  await page.getByPlaceholder('请输入').fill('重新压线')
  await page.getByRole('button', { name: '报废' }).click()
  const dialog = page.locator('.van-dialog')
  // More than the bundle holds. The page still sends it, and the refusal comes with the answer.
  await dialog.getByPlaceholder('报废数量').fill('500')
  await dialog.getByPlaceholder('报废原因').fill('熨烫烫黄')
  await dialog.getByRole('button', { name: '确定' }).click()
  await page.getByText('这扎只有').waitFor()
  await dialog.getByRole('button', { name: '取消' }).click()
  // The dialog has a button of the same name, so this one is looked for in the bar of the page.
  await page.locator('.bottom').getByRole('button', { name: '确定' }).click()
  await expect.poll(async () => (await asked(`${PATH}/create`)).length).toBe(2)
  // The scrap's count comes from a text field and is a string; the rework's comes from the stepper
  // and is a number. The second entry must have its own count of 1 and its own remark.
  expect(await sentTo(`${PATH}/create`)).toMatchObject([
    { status: '4', rework_num: '500', remark: '熨烫烫黄' },
    { status: '1', rework_num: 1, remark: '重新压线' },
  ])
})
