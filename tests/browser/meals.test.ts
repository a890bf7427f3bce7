import dayjs from 'dayjs'
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, asked, newPage, open, setCompanyClock, takeEverything, useBrowser } from './browser'

useBrowser()

const ORDER = '/garment/meal/staff/create'
/** On Sundays nobody has ordered anything yet. */
const SUNDAY = dayjs().startOf('week').add(7, 'day')
const day = (ahead: number) => SUNDAY.add(ahead, 'day').format('YYYY-MM-DD')

/** Opens a page at a time of that Sunday, both on the phone and in the office. */
async function openAt(time: string, route: string, Token = 'demo-owner') {
  await setCompanyClock(`${day(0)} ${time}`)
  const page = await newPage()
  await page.clock.install({ time: new Date(`${day(0)}T${time}`) })
  return open(route, { Token, lang: 'zh' }, page)
}

const [TODAY, TOMORROW] = [0, 1]
const meal = (page: Page, name: string, at = TODAY) =>
  page.locator('.meal-steps').nth(at).getByRole('listitem').filter({ hasText: name })
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

it('orders a meal once though the answer gets lost, until its deadline, and anew after midnight', async () => {
  await takeEverything()
  const page = await openAt('09:28:00', '/pages/order-food/index')
  const halal = meal(page, '清真午餐')
  const order = halal.getByRole('button', { name: '订餐', exact: true })
  const cancel = halal.getByRole('button', { name: '取消订餐' })
  await answerNext({ path: ORDER, lost: true })
  await order.click()
  await cancel.waitFor()
  expect((await asked(ORDER)).map(({ body }) => body)).toEqual([{ cancel: false, meal_id: 3 }])

  await page.clock.fastForward('03:00')
  await cancel.waitFor({ state: 'detached' })
  await halal.getByText('已订').waitFor()
  expect(await meal(page, '清真午餐', TOMORROW).getByRole('button').count()).toBe(1)

  await setCompanyClock(`${day(1)} 00:01:00`)
  await page.clock.fastForward('14:30:00')
  await order.click()
  await cancel.waitFor()
  await meal(page, '清真午餐', TOMORROW).getByRole('button', { name: '订餐', exact: true }).click()
  await expect.poll(async () => (await asked(ORDER)).at(-1)!.body).toMatchObject({ meal_date: day(2) })
})

it('asks before it cancels what was served already', async () => {
  const page = await openAt('12:05:00', '/pages/order-food/index')
  const lunch = meal(page, '午餐', TOMORROW).first()
  await lunch.getByRole('button', { name: '取消订餐' }).click()
  await page.getByText('已经过了用餐时间').waitFor()
  await press(page, '取消')
  expect(await asked('/garment/meal/staff/cancel')).toEqual([])
  await lunch.getByText('已订').waitFor()
})
