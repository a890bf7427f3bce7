/*
 * Plays a factory's week from a new style to the payout and checks that every page visited
 * afterwards tells the same figures. All expectations are computed from a few constants at the
 * top: prices, sizes of bundles and who sews what. The steps run in the order of the work, because
 * each builds on records of the former ones. The check functions at the end only read, each in a
 * tab of its own. Changing a price or a number of pieces moves the expected figures along.
 */
import dayjs from 'dayjs'
import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { ask, press, useBrowser } from './browser'
import { expectBoth, go, settle, signIn } from './two-companies'
import { payOut, reportWork, wagesShown, ZHENG, ZHOU } from './wage-pages'
import { attend, cut, findEmployee, makeStyle, printTickets, rework, settleWages, sewElsewhere } from './week-steps'

useBrowser()

const NAME = '一周衬衫'
const NUMBER = 'YZ-7'
const PRICES = { 合肩: 0.6, 上领: 0.9, 锁边: 0.35 }
type Process = keyof typeof PRICES
/**
 * The order of the keys is the order of the processes, and the style is made from the same object.
 */
const PROCESSES = Object.keys(PRICES) as Process[]

/** What some pieces are paid when they go through these processes. */
const pay = (pieces: number, processes = PROCESSES) =>
  Number((pieces * processes.reduce((sum, process) => sum + PRICES[process], 0)).toFixed(2))

// Three bundles of M and one of L. Zhou sews all of L, Zheng and a workshop one bundle of M, and two are left.
const [M, L] = [20, 30]
/**
 * That makes 90 pieces, of which 50 are done and 40 are left.
 */
const ALL = 3 * M + L
const DONE = M + L
const LEFT = ALL - DONE
/**
 * Zheng and the workshop share one bundle, she two processes and it the third. Together they
 * finish it, so each process ends at 50 pieces done.
 */
const FOR_ZHENG: Process[] = ['合肩', '上领']
const FOR_WORKSHOP: Process = '锁边'
/**
 * Zhou earns 30 × 1.85 = 55.5 for 90 pieces counted per process, Zheng 20 × 1.5 = 30 for 40.
 */
const EARNED = [
  { person: ZHOU, works: PROCESSES.length, pieces: L * PROCESSES.length, wage: pay(L) },
  { person: ZHENG, works: FOR_ZHENG.length, pieces: M * FOR_ZHENG.length, wage: pay(M, FOR_ZHENG) },
]
/**
 * The workshop's 16.00 is invoiced and stays out of this sum of 85.5.
 */
const WAGES = EARNED.reduce((sum, { wage }) => sum + wage, 0)
const OUTSIDE_PRICE = 0.8
const INVOICE = (M * OUTSIDE_PRICE).toFixed(2)

/** Waits until a part of a page shows these texts, whatever space is between their words. */
async function expectTexts(part: Locator, ...texts: (string | number)[]) {
  // With all space removed, neighbouring cells run together. Expected texts are therefore glued
  // the same way and must contain no blanks themselves.
  const shown = async () => (await part.first().innerText()).replace(/\s/g, '')
  for (const text of texts) await expect.poll(shown).toContain(String(text))
}

/** A row of the table that the page shows. */
const row = (page: Page, text: string) => page.locator('.scroll-table .row:not(.head)', { hasText: text })

async function checkProduction(page: Page, order: number) {
  // 50 of 90 is 55.56% on the first page and 55.6% on the next, as they round differently.
  const progress = (100 * DONE) / ALL
  await go(page, '/')
  await expectTexts(page.locator('.list-card'), NAME, `件数：${ALL}`, `${progress.toFixed(2)}%`)
  await go(page, '/pages/production-schedule/index')
  await expectTexts(page.locator('.list-card'), NAME, `裁床件数：${ALL}`, `${progress.toFixed(1)}%`)
  const today = dayjs().format('YYYY-MM-DD')
  await go(page, `/pages/production-schedule/allstyle-summary?start=${today}&end=${today}`)
  await expectTexts(page.locator('.card', { hasText: NAME }), `${NAME}${DONE}`)
  await go(page, `/pages/production/schedule?id=${order}`)
  // Done, left and all follow the name, as in 合肩504090.
  for (const name of PROCESSES) await expectTexts(row(page, name), `${name}${DONE}${LEFT}${ALL}`)
  await go(page, '/pages/quality-control/testingDetails')
  await page.getByRole('tab', { name: '按裁床单' }).click()
  // Three faulty pieces of 90 are 3.33%.
  await expectTexts(row(page, NAME), `${ALL}3${(300 / ALL).toFixed(2)}%`)
}

async function checkWages(page: Page) {
  for (const { person, wage } of EARNED) {
    expect(await wagesShown(person)).toEqual([0, wage, wage, wage])
    const { data: settlements } = await ask('/garment/wage/settle/page', { staff_id: person.id })
    await go(page, `/pages/remuneration/settle-record-detail?id=${settlements[0].id}`)
    await expectTexts(page.locator('.settled-card'), NAME, `￥${wage}`)
  }
  await go(page, '/pages/remuneration/payment-history')
  // A row reads name, pieces, wage, 0 and wage again. Numbers lose their last zeros here, so
  // Zhou's wage is 55.5.
  const paid = EARNED.map(({ person, pieces, wage }) => `${person.name}${pieces}${wage}0${wage}`)
  await expectTexts(page.locator('article'), `￥${WAGES}`, ...paid)
}

async function checkDashboard(page: Page) {
  const openBoard = (name: string) => page.getByRole('tab', { name, exact: true }).click()
  await go(page, '/pages/dashboard/index')
  for (const { person, wage } of EARNED) {
    // The cards write two decimals, 55.50, unlike the summary table below with its 55.5.
    const amount = wage.toFixed(2)
    const card = await findEmployee(page, person.name)
    await expectTexts(card, `总收入：${amount}元`, `已结算：¥${amount}`, '未结算：¥0.00')
  }
  await openBoard('工资汇总')
  for (const { person, works, wage } of EARNED) {
    await expectTexts(page.locator('.card', { hasText: person.name }), `合计：${works}(件)¥${wage}`)
  }
  await openBoard('款式看板')
  // After the style number come 1 order, 90 pieces, 1.85 for a piece, 85.5 earned and 74 for the
  // 40 pieces left.
  await expectTexts(row(page, NAME), `${NUMBER}1${ALL}${pay(1)}${WAGES}${pay(LEFT)}`)

  await openBoard('工序看板')
  await press(page, '请选择款式')
  const sheet = page.locator('.van-popup:visible')
  await sheet.getByRole('option', { name: NAME }).click()
  for (const name of PROCESSES) await sheet.getByRole('option', { name, exact: true }).click()
  await press(sheet, '确定')
  await expectTexts(page.locator('.production-totals'), `${ALL}件`, `${DONE}件`, `${LEFT}件`)
  for (const name of PROCESSES) {
    // What the workshop has sewn is not among the factory's own wages.
    const own = name === FOR_WORKSHOP ? L : DONE
    // The rows give 50 × 0.6 = 30, 50 × 0.9 = 45 and 30 × 0.35 = 10.5, which add up to the 85.5 of
    // all wages.
    await expectTexts(row(page, name), `${name}${PRICES[name]}${own}${pay(own, [name])}`)
  }
}

it('agrees on every figure at the end of a week, from the style to the payout', { timeout: 400_000 }, async () => {
  const sender = await signIn('factory')
  const workshop = await signIn('workshop')

  await makeStyle(sender, NAME, NUMBER, PRICES)
  // The numbers go in pairs of bundles and pieces: 3 × 20 of M, then 1 × 30 of L.
  const order = await cut(sender, NUMBER, [3, M, 1, L])
  const tickets = await printTickets(order, ALL)
  expect(tickets).toHaveLength(4)
  // The last ticket is the bundle of L and the first is one of M. The two reports touch different
  // tickets and can run at once.
  await Promise.all([reportWork(ZHOU, tickets[3]!, PROCESSES), reportWork(ZHENG, tickets[0]!, FOR_ZHENG)])
  await Promise.all([rework(tickets[3]!, ZHOU), sewElsewhere(sender, workshop, order, FOR_WORKSHOP, OUTSIDE_PRICE)])
  // The three amounts are the whole invoice, what is settled and what is open. Settling moves the
  // 16.00 from the third to the second.
  await expectBoth({ sender, workshop }, '待结算', [M, 0, 0], [INVOICE, '0.00', INVOICE])
  await settle(sender, 0, INVOICE)
  // Two days, one of them without a fault, and 20 minutes late once.
  expect(await attend(ZHOU)).toEqual(expect.arrayContaining([ZHOU.name, '2', '1', '1/20', '18.67h']))
  // Wages are settled before they are paid out, as the payout starts from settled ones.
  await settleWages(sender, [ZHOU, ZHENG])
  await payOut(undefined, ['已结算'])

  // From here on the pages only tell what has happened.
  const newTab = () => sender.context().newPage()
  // New pages of the same context share the sender's sign-in. Each check needs its own, since they
  // run together and keep leaving for other addresses.
  await Promise.all([
    expectBoth({ sender, workshop }, '已完成', [M, 0, 0], [INVOICE, INVOICE, '0.00']),
    checkProduction(await newTab(), order),
    checkWages(await newTab()),
    checkDashboard(await newTab()),
  ])
})
