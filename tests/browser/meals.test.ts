/*
 * Takes the meal pages through ordering, cancelling, confirming and summing up, at chosen hours of
 * a Sunday and the Monday after it. Deadlines depend on two clocks, that of the page and that of
 * the company in the back end, which have to be set to the same time before a page opens. The
 * company’s clock is shared, so opening a later page moves it for the earlier ones, too. What
 * others do meanwhile is sent straight to the back end, and the outcome is read both from the
 * screen and from the requests that arrived.
 */
import dayjs from 'dayjs'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import {
  answerNext,
  ask,
  asked,
  newPage,
  open,
  openPhone,
  press,
  sentTo,
  setCompanyClock,
  takeEverything,
  useBrowser,
} from './browser'

useBrowser()

const MEALS = '/garment/meal/info'
const ORDERS = '/garment/meal/staff'
const ORDER = `${ORDERS}/create`
/** On Sundays nobody has ordered anything yet. */
const SUNDAY = dayjs().startOf('week').add(7, 'day')
/**
 * Counts from that Sunday: 0 is the Sunday itself, 1 the Monday, 2 the Tuesday.
 */
const day = (ahead: number) => SUNDAY.add(ahead, 'day').format('YYYY-MM-DD')

/** Opens a page at a time of that Sunday or of a day after it, both on the phone and in the office. */
async function openAt(time: string, route: string, Token = 'demo-owner', ahead = 0) {
  await setCompanyClock(`${day(ahead)} ${time}`)
  const page = await newPage()
  // Installed before the page is opened, so its scripts see this time from their first line on.
  await page.clock.install({ time: new Date(`${day(ahead)}T${time}`) })
  return open(route, { Token, lang: 'zh' }, page)
}

const [TODAY, TOMORROW] = [0, 1]
/**
 * The name is matched as a part of the text, so 午餐 finds 清真午餐 as well. The index chooses between
 * the list of today and that of tomorrow.
 */
const meal = (page: Page, name: string, at = TODAY) =>
  page.locator('.meal-steps').nth(at).getByRole('listitem').filter({ hasText: name })

it('orders a meal once though the answer gets lost, until its deadline, and anew after midnight', async () => {
  await takeEverything()
  // Nobody has to wait for tomorrow's meals to order one of today.
  await answerNext({ path: `${MEALS}/page`, where: { today: false }, delay: 3000 })
  const page = await openAt('09:28:00', '/pages/order-food/index')
  const halal = meal(page, '清真午餐')
  // Exact, because 取消订餐 contains 订餐 and would match, too.
  const order = halal.getByRole('button', { name: '订餐', exact: true })
  const cancel = halal.getByRole('button', { name: '取消订餐' })
  await answerNext({ path: ORDER, lost: true })
  await order.click()
  await cancel.waitFor()
  // The page finds the order although the answer was lost, so it must not have sent a second one.
  expect(await sentTo(ORDER)).toEqual([{ cancel: false, meal_id: 3 }])

  // Three minutes on, from 09:28 to 09:31, which passes the deadline: the order stays but can no
  // longer be cancelled. Tomorrow’s meal keeps its button.
  await page.clock.fastForward('03:00')
  await cancel.waitFor({ state: 'detached' })
  await halal.getByText('已订').waitFor()
  expect(await meal(page, '清真午餐', TOMORROW).getByRole('button').count()).toBe(1)

  // Fast-forwarding moves the page’s clock only, so the company’s is set by hand. 09:31 and 14
  // hours 30 minutes make 00:01 of the next day, the same time as here.
  await setCompanyClock(`${day(1)} 00:01:00`)
  await page.clock.fastForward('14:30:00')
  await order.click()
  await cancel.waitFor()
  // The lists have moved on by a day, so tomorrow is now the Tuesday, day(2), and the order has to
  // carry that date.
  await meal(page, '清真午餐', TOMORROW).getByRole('button', { name: '订餐', exact: true }).click()
  await expect.poll(async () => (await asked(ORDER)).at(-1)!.body).toMatchObject({ meal_date: day(2) })
})

it('orders the same meal for two who share a phone, while the answer to the first is on its way', async () => {
  const page = await openAt('09:00:00', '/pages/order-food/index', 'staff-11-a1')
  // Only requests with the first one’s token are held back, so the second person’s order can be
  // answered while this one waits.
  await answerNext({ path: ORDER, token: 'staff-11-a1', delay: 20_000 })
  await press(meal(page, '清真午餐'), '订餐')
  await expect.poll(() => asked(ORDER)).toHaveLength(1)
  const app = { Token: 'staff-12-a1', lang: 'zh' }
  // A second page in the same context shares its storage, as two people on one phone do. An order
  // still pending for the first must not block the second.
  const other = await open('/pages/order-food/index', app, await page.context().newPage())
  await press(meal(other, '清真午餐'), '订餐')
  await meal(other, '清真午餐').getByRole('button', { name: '取消订餐' }).waitFor()
})

it('asks before it cancels what was served already, and not before what comes tomorrow', async () => {
  const { data } = await ask(`${MEALS}/page`, { today: false })
  // The whole record is sent with a later deadline, so that at 12:05 the meal has been served but
  // may still be cancelled.
  await ask(`${MEALS}/edit`, { ...data.find(({ id }: any) => id === 2), deadline: '13:00' })
  await setCompanyClock(`${day(0)} 09:00:00`)
  await ask(ORDER, { meal_id: 2 })
  const page = await openAt('12:05:00', '/pages/order-food/index')
  // The first match is taken, since 午餐 also finds 清真午餐.
  const cancel = (at: number) => meal(page, '午餐', at).first().getByRole('button', { name: '取消订餐' }).click()
  await cancel(TODAY)
  await page.getByText('已经过了用餐时间').waitFor()
  await press(page, '取消')
  // Declining the question must send nothing. Tomorrow’s meal is then cancelled without one, which
  // makes the single request expected below.
  expect(await asked(`${ORDERS}/cancel`)).toEqual([])
  await cancel(TOMORROW)
  await expect.poll(() => asked(`${ORDERS}/cancel`)).toHaveLength(1)
})

it('sums up the orders of the chosen meal only, though another one has its name in it', async () => {
  await setCompanyClock(`${day(1)} 09:00:00`)
  // Adds an order of the meal whose name contains the other’s, so a filter by part of the name
  // would show in the sum.
  await ask(ORDER, { meal_id: 3, meal_date: day(1) })
  const page = await openAt('09:00:00', '/pages/order-food/order-record', 'demo-owner', 1)
  await page.getByText('￥61.5').waitFor()
  await press(page, '餐次')
  await page.getByRole('option').first().waitFor()
  // The sheet covers the title bar, too, whose button would open another page.
  await page.mouse.click(350, 22)
  await press(page, '餐次')
  await page.getByRole('option', { name: '午餐', exact: true }).click()
  await press(page, '确定')
  // 61.5 less 48 leaves 13.5 for the other meals. Cancelling one portion then takes off 12 and
  // gives 36.
  await page.getByText('￥48').waitFor()
  expect(await page.getByRole('row').filter({ hasText: '清真' }).count()).toBe(0)
  await press(page.getByRole('row').nth(1), '取消')
  await press(page.locator('.van-dialog'), '确定')
  await page.getByText('￥36').waitFor()
})

it('counts one portion of a meal that was ordered for every day, cancelled, and ordered again by the manager', async () => {
  await takeEverything()
  const WORKER = 'staff-11-a1'
  const supper = '晚餐'
  const sunday = await openAt('09:00:00', '/pages/order-food/index', WORKER)
  // The tick orders the meal for every day, so tomorrow’s shows as ordered without a tap of its
  // own.
  await meal(sunday, supper).getByRole('checkbox').click()
  await meal(sunday, supper, TOMORROW).getByText('已订').waitFor()
  await meal(sunday, supper).getByRole('checkbox', { checked: true }).waitFor()

  const monday = await openAt('14:59:00', '/pages/order-food/index', WORKER, 1)
  // Cancels the Monday alone; the Tuesday must stay ordered.
  await meal(monday, supper).getByRole('button', { name: '取消订餐' }).click()
  await meal(monday, supper).getByText('未订').waitFor()
  await meal(monday, supper, TOMORROW).getByText('已订').waitFor()

  const sheet = (page: Page) => page.locator('.van-popup:visible')
  // The two pages that ask for a person use the same kind of sheet. Enter starts the search, and
  // the choice counts only once it is confirmed.
  async function choosePerson(page: Page) {
    await sheet(page).locator('input').fill('李桂兰')
    await sheet(page).locator('input').press('Enter')
    await sheet(page).getByRole('option', { name: '李桂兰' }).click()
    await sheet(page).getByText('确定').click()
  }
  const manager = await openAt('15:30:00', '/pages/order-food/createMeal-by-manager', 'demo-owner', 1)
  await press(manager, '请选择员工')
  await choosePerson(manager)
  await press(manager, '请选择餐次')
  // Confirming without a choice must give a message and leave the sheet open, as the next step
  // chooses in it.
  await sheet(manager).getByText('确定').click()
  await manager.locator('.toast').getByText('请选择餐次').waitFor()
  await sheet(manager).getByText(supper).click()
  await sheet(manager).getByText('确定').click()
  await answerNext({ path: `${ORDERS}/create-by-manager`, lost: true })
  await press(manager, '提交')
  await manager.getByText('已经成功').waitFor()
  const sent = await sentTo(`${ORDERS}/create-by-manager`)
  expect(sent).toEqual([{ staff_id: 11, meal_id: 4, date: day(1) }])

  const summary = await openAt('15:40:00', '/pages/order-food/count', 'demo-owner', 1)
  await press(summary, '员工')
  await choosePerson(summary)
  const row = summary.getByRole('row').filter({ hasText: day(1) })
  await expect.poll(() => row.count()).toBe(1)
  const headings = await summary.getByRole('columnheader').allInnerTexts()
  // The column is found by its heading, so its place may change. The daily order, the cancelled
  // one and the manager’s must add up to a single portion.
  expect(await row.getByRole('cell').nth(headings.indexOf(supper)).innerText()).toBe('1')
})

it('keeps what others have done meanwhile', async () => {
  const settings = await openAt('09:00:00', '/pages/order-food/setting')
  const lunch = async () => (await ask(`${MEALS}/page`, { today: false })).data.find(({ id }: any) => id === 2)
  await settings.getByRole('button', { name: '修改' }).nth(1).click()
  await settings.getByPlaceholder('请输入餐次名称').fill('工作午餐')
  // Changes the price while the form is open with the old one. Saving the new name must keep 13,
  // so this has to come between the opening and the confirmation.
  await ask(`${MEALS}/edit`, { ...(await lunch()), price: 13 })
  await settings.locator('.van-popup:visible').getByText('确定').click()
  await settings.getByRole('heading', { name: '工作午餐' }).waitFor()
  expect(await lunch()).toMatchObject({ name: '工作午餐', price: 13, deadline: '10:00', enable_status: 1 })

  await ask(`${ORDERS}/create`, { meal_id: 2 })
  const today = await openAt('10:01:00', '/pages/order-food/today')
  const card = today.locator('section').filter({ hasText: '工作午餐订餐人员' })
  const confirm = card.getByRole('button', { name: '确定' })
  await confirm.waitFor()
  // Somebody else confirms while the button is still on the screen. The tap that follows must end
  // in the confirmed state all the same.
  await ask(`${MEALS}/confirm`, { id: 2 })
  await confirm.click()
  await today.locator('.van-dialog__confirm').click()
  await card.getByText('已确认').waitFor()
})

it('exports the totals that are on the screen', async () => {
  const phone = await openPhone({ route: '/pages/order-food/count' })
  const view = phone.frameLocator('[data-testid="view-1"]')
  await view.getByText('按月统计').click()
  await view.getByRole('columnheader', { name: '午餐', exact: true }).waitFor()
  await view.getByText('导出').click()
  await phone.getByRole('button', { name: 'Download', exact: true }).click()
  await phone.getByTestId('toast').getByText('下载完成').waitFor()
  const [exported] = await asked(`${ORDERS}/summary/export`)
  // The export has to ask for the same as the latest summary request, whose totals are those shown
  // after the change to months.
  expect(exported!.body).toEqual((await asked(`${ORDERS}/summary`)).at(-1)!.body)
  expect(exported!.body).toMatchObject({ type: 'month', times: [expect.stringMatching(/-01$/), expect.any(String)] })
})
