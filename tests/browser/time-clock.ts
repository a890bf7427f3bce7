/** The clock-in page on a worker's phone, in a week to come that the test goes through day by day. */
import dayjs from 'dayjs'
import type { Page } from 'playwright-core'
import { ask, openPhone, setCompanyClock } from './browser'

export const CHECKING = '/garment/checking'
export const TODAY = `${CHECKING}/record/today`
/** She sews in the first team, which clocks in at the gate. */
export const WORKER = '13900000011'

/** A Monday without holidays around, after the demo factory's own records. */
const thisSummer = dayjs().month(6).startOf('month')
const summer = thisSummer.isAfter(dayjs()) ? thisSummer : thisSummer.add(1, 'year')
export const MONDAY = summer.date(8).add((8 - summer.date(8).day()) % 7, 'day')
export const day = (number: number) => MONDAY.add(number, 'day').format('YYYY-MM-DD')

/** On the day before, nobody has clocked in yet. The first team is to work at these hours. */
export async function beginWeek(begin = '08:00', end = '17:30') {
  const range = [{ type: 2, begin, end }]
  await ask(`${CHECKING}/rules/edit`, { id: 2, time_range: { week: [1, 2, 3, 4, 5, 6], time_range: range } })
  await setCompanyClock(`${day(-1)} 12:00:00`)
  await ask(`${CHECKING}/record/del`, {})
}

export const openClock = (settings: Record<string, string> = {}) =>
  openPhone({ route: '/pages/attendance-worker/attendanceWorker', ...settings })
export const clockOn = (phone: Page) => phone.frameLocator('[data-testid="view-1"]')

/** The company's clock and the phone's, whose page then shows again. */
export async function setTime(phone: Page, time: string) {
  await setCompanyClock(time)
  await phone.clock.setSystemTime(dayjs(time).toDate())
  const isRead = phone.waitForResponse((answer) => answer.url().includes(TODAY))
  await clockOn(phone)
    .locator('body')
    .evaluate(({ ownerDocument }) => ownerDocument.dispatchEvent(new Event('visibilitychange')))
  await isRead
  await clockOn(phone).locator('time').getByText(time.slice(11, 16)).waitFor()
}

/** Clocks in or out on a day of the week, counted from Monday. */
export async function clockIn(phone: Page, number: number, time: string, outcome: string) {
  await setTime(phone, `${day(number)} ${time}:00`)
  await clockOn(phone).locator('.clock').getByText('点击打卡').click()
  await clockOn(phone).locator('li', { hasText: time }).getByText(outcome).waitFor()
}
