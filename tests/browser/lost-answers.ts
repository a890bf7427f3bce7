/**
 * Work, money and deletions on a network that loses requests and answers, with a back end that refuses nothing: what
 * counts is what is booked in the end, and what the user was told.
 */
import type { Locator, Page } from 'playwright-core'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { answerNext, ask, asked, browser, findNothing, open, takeEverything, useBrowser } from './browser'

export interface Work {
  name: string
  route: string
  /** The request that does the work. */
  path: string
  prepare?: () => Promise<unknown>
  /** Brings the page to where the work can be sent. */
  fill?: (page: Page) => Promise<unknown>
  /** Ends with the tap that sends. */
  send: (page: Page, tap: (button: Locator) => Promise<void>) => Promise<unknown>
  /** What the back end has booked of it, and how that changes when the work is done once. */
  booked: () => Promise<number[]>
  once: number[]
  /** Nothing tells the page whether the work has arrived: the user decides. */
  isUnclear?: boolean
  /** Not to find it proves nothing: then the user decides as well. */
  isHidden?: boolean
  /** After a loss, a tap only looks, and the next one sends. */
  looksFirst?: boolean
  /** What else is said when the request got lost. */
  lost?: string
}

export const confirmDialog = (page: Page) => page.locator('.van-dialog__confirm:visible').last()

export const countOf = async (path: string, query = {}) => (await ask(`${path}/page`, query)).totalCount
/** How many records a list has, or those of them that match. */
export const count =
  (path: string, filter = {}) =>
  async () => [await countOf(path, { filter })]
export const ticket = async (id: string) => (await ask(`/garment/product/gongfei/get?id=${id}`)).data

/** Whether to send again what may have arrived. */
const question = (page: Page) => page.locator('.van-dialog', { hasText: '再提交一次' })
const UNCLEAR = '没有收到回复，可能已经保存'
const click = (button: Locator) => button.click()
const doubleClick = (button: Locator) => button.dblclick()

/** Opens the page with all filled in. Gives it, and what has been booked since. */
async function start({ route, prepare, fill, booked }: Work) {
  await prepare?.()
  const before = await booked()
  const page = await open(route)
  await fill?.(page)
  return { page, change: async () => (await booked()).map((now, at) => now - before[at]!) }
}

/** Holds that each of these is booked once, whatever gets lost and however often the user taps. */
export function testLosses(works: Work[]) {
  const cases = works.map((work) => [work.name, work] as const)
  useBrowser()
  beforeEach(() => takeEverything())
  afterEach(() => Promise.all(browser.contexts().map((context) => context.close())))

  it.each(cases)('books %s once when the answer gets lost', async (_, work) => {
    const { page, change } = await start(work)
    await answerNext({ path: work.path, lost: true })
    await work.send(page, click)
    if (work.isUnclear) {
      await page.getByText(UNCLEAR).waitFor()
      await work.send(page, click)
      await question(page).locator('.van-dialog__cancel').click()
    } else await page.getByText('成功').first().waitFor()
    expect(await change()).toEqual(work.once)
  })

  it.each(cases)('tells when %s got lost on the way, and then books it once, whatever the taps', async (_, work) => {
    const { page, change } = await start(work)
    const isUnclear = work.isUnclear || work.isHidden
    await answerNext({ path: work.path, broken: true })
    await work.send(page, click)
    if (isUnclear || work.lost) await page.getByText(work.lost ?? UNCLEAR).waitFor()
    else await findNothing(page)
    expect(await change()).toEqual(work.once.map(() => 0))
    const { length } = await asked(work.path)

    if (work.looksFirst) await work.send(page, click)
    await answerNext({ path: work.path, delay: 300 })
    await work.send(page, doubleClick)
    if (isUnclear) await question(page).locator('.van-dialog__confirm').dblclick()
    await expect.poll(change).toEqual(work.once)
    expect(await asked(work.path)).toHaveLength(length + 1)
  })
}
