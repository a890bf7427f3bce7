/*
 * Tests how progress is followed: reports on a bundle, tickets marked as finished, counts of a day
 * and the choice for a report. The tests act on the page and then compare its texts with the
 * requests it sent, since a button may look right after a request too many. Lost and broken
 * answers are arranged just before the tap they are meant for.
 */
import { expect, it } from 'vitest'
import { answerNext, ask, open, sentTo, useBrowser } from './browser'

useBrowser()

const FINISH = '/garment/product/gongfei/finish'
const REOPEN = '/garment/product/gongfei/cancelFinish'
/**
 * Gives one list of ids for each request, so that the number of requests is compared along with
 * their content.
 */
const idsSent = async (path: string) => (await sentTo(path)).map(({ ids }) => ids)

it('shows what was reported on a bundle wherever its order is followed', async () => {
  const page = await open('/pages/my/phoneScanning/phoneScanning?no=GF47-1&staff_id=11')
  const go = async (route: string) => {
    // Moving by the hash keeps the application running, so the later pages must show the new
    // report without a fresh start. The last visible page is the one just opened.
    await page.evaluate((route) => (location.hash = route), route)
    return page.locator('.page:visible').last()
  }
  await page.getByText('上领').click()
  await page.getByRole('button', { name: '确认上报' }).click()
  await page.getByText('上报成功').waitFor()

  const totals = await go('/pages/production/schedule?id=47')
  const row = totals.getByRole('row', { name: '上领' })
  // The 35 pieces just reported stand in the third cell, and 35 + 910 makes the 945 in the last
  // one.
  await expect.poll(() => row.getByRole('cell').allTextContents()).toEqual(['2', '上领', '35', '910', '945'])
  await row.getByText('上领').click()
  await page.getByRole('cell', { name: '数量： 35' }).waitFor()

  const order = await go('/pages/production-schedule/detail?id=47')
  await order.getByPlaceholder('输入扎号搜索').fill('01')
  await expect
    .poll(() => order.locator('.ticket').allTextContents())
    .toEqual([expect.stringMatching(/扎号：1 .*11\.1%/)])
  await order.locator('.ticket').click()
  await page.locator('.process', { hasText: '上领' }).getByText('已完成 35件').waitFor()
})

it('marks tickets as finished and takes it back, one or several, whatever gets lost', async () => {
  const page = await open('/pages/production/viewprogress?id=40')
  const mark = (row: number) => page.locator('.mark').nth(row)
  // Looks at the first four tickets only, which are the ones this test touches.
  const texts = async () => (await page.locator('.mark').allTextContents()).slice(0, 4).map((text) => text.trim())
  // A button names what a tap would do, so an unfinished ticket reads 手动完成 and a finished one
  // 取消完成.
  const [open_, done] = ['手动完成', '取消完成']
  await mark(0).waitFor()
  const ids = (await ask('/garment/product/orders/get?id=40')).data.gongfeis.map(({ id }: { id: number }) => id)

  // The second tap doesn't take back what the first has done.
  await mark(0).dblclick()
  await expect.poll(texts).toEqual([done, open_, open_, open_])
  // The ticket is finished although the answer is lost, so the button has to change all the same.
  await answerNext({ path: FINISH, lost: true })
  await mark(1).click()
  await expect.poll(texts).toEqual([done, done, open_, open_])
  // This time nothing reaches its goal: the page asks to try again later, and the button keeps its
  // text.
  await answerNext({ path: FINISH, broken: true })
  await mark(2).click()
  await page.getByText('暂时没有查到，请稍后再点一次').waitFor()
  expect(await texts()).toEqual([done, done, open_, open_])
  // Three requests for three tickets: neither the double tap nor the lost answer led to another
  // one.
  expect(await idsSent(FINISH)).toEqual([[ids[0]], [ids[1]], [ids[2]]])

  const choose = async (entry: string) => {
    await page.locator('.nav-icon').click()
    await page.getByRole('menuitem', { name: entry, exact: true }).click()
  }
  // Chosen with nothing ticked, the entry only asks for ticks. Chosen again below, it does the
  // work.
  await choose('批量完成')
  await page.getByText('请勾选需要处理的工菲').waitFor()
  // The numbers count tickets from 0 as mark does. The table's header is row 0, so ticket 1 stands
  // in row 2.
  for (const row of [1, 2, 3])
    await page
      .getByRole('row')
      .nth(row + 1)
      .getByRole('checkbox')
      .click()
  await choose('批量完成')
  await expect.poll(texts).toEqual([done, done, done, done])
  // The ticks outlast the first choice, so the same three tickets are taken back. The first ticket
  // was never ticked and stays finished.
  await choose('批量取消完成')
  await expect.poll(texts).toEqual([done, open_, open_, open_])
  // Ticket 1 was finished already and is left out of the request, though it was ticked.
  expect((await idsSent(FINISH)).at(-1)).toEqual([ids[2], ids[3]])
  expect(await idsSent(REOPEN)).toEqual([[ids[1], ids[2], ids[3]]])
})

it('leaves the buttons in sight where an order has no processes', async () => {
  const { data } = await ask('/garment/product/orders/get?id=40')
  // The real order with only its processes emptied: its tickets remain, and so must their buttons.
  await answerNext({ path: '/garment/product/orders/get', code: 200, data: { ...data, process: [] } })
  const page = await open('/pages/production/viewprogress?id=40')
  await page.locator('.mark').first().click()
  await expect.poll(() => idsSent(FINISH)).toEqual([[data.gongfeis[0].id]])
})

it('never shows the count of other days, and reports on what was chosen last', async () => {
  const page = await open('/pages/production-schedule/index')
  const count = page.locator('.count')
  // A number has to be there first, or the test couldn't tell whether an old one is left standing
  // after the refusal.
  await expect.poll(() => count.textContent()).toMatch(/^\s*\d+\s*$/)
  await answerNext({ path: '/garment/product/gongfei/log/finishNum', code: 500, msg: '系统忙' })
  await page.getByRole('button', { name: '昨天' }).click()
  await page.getByText('系统忙').waitFor()
  // The number of the earlier day would be wrong under the new one, so dashes take its place.
  expect((await count.textContent())!.trim()).toBe('--')

  await page.getByRole('tab', { name: '工序进度' }).click()
  await page.getByText('请选择款名').click()
  await page.getByText('YR2315-A').locator('visible=true').click()
  const chooseLay = async (lay: string) => {
    await page.locator('.selects .pick-open').first().click()
    await page.getByRole('option', { name: lay, exact: true }).click()
  }
  await chooseLay('45')
  // The lay's order isn't known yet when its tickets are asked for.
  await answerNext({ path: '/garment/product/orders/page', delay: 500 })
  await chooseLay('35')
  await page.getByRole('button', { name: '工菲' }).click()
  await page.getByRole('option', { name: 'GF35-2', exact: true }).click()
  await page.getByText('确定').locator('visible=true').click()
  await page.getByRole('row', { name: '绗线' }).waitFor()
  // One report is requested, and it names order 35 although 45 was chosen first and the order of
  // the new lay came late.
  expect(await sentTo('/production/report/processProgress')).toEqual([
    { style_id: 12, order_ids: [35], color: '', dimension: '', gongfei_ids: [expect.any(Number)] },
  ])
})

it('still shows the search that its list keeps to when the other tab is left', async () => {
  const page = await open('/pages/production-schedule/index')
  const field = page.getByPlaceholder('款号、款名或床次')
  await field.fill('YR2310')
  await field.press('Enter')
  await page.getByRole('tab', { name: '工序进度' }).click()
  await page.getByRole('tab', { name: '生产进度' }).click()
  // The list is still narrowed to this text, and an empty field would hide the reason from the
  // user.
  expect(await field.inputValue()).toBe('YR2310')
})
