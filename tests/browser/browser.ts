/** For each test file a phone's browser, and a server of its own with the production build and the stand-ins. */
import type { Server } from 'node:net'
import { chromium, type Browser, type BrowserContext, type BrowserContextOptions, type Page } from 'playwright-core'
import { afterAll, beforeAll, beforeEach } from 'vitest'
import type { LoggedRequest, Play } from '../../standins/backend/test-handle'
import { serveBuild } from '../../standins/serve'
import { PHONE } from '../every-page'

export let browser: Browser
let server: Server
export let address: string

export function useBrowser() {
  beforeAll(async () => {
    ;({ address, server } = await serveBuild(process.env.DIST || 'dist'))
    browser = await chromium.launch({ executablePath: process.env.CHROMIUM })
  })
  beforeEach(async ({ task, onTestFailed }) => {
    const before = browser.contexts()
    onTestFailed(() => takePictures(task.name, before))
    await backend('reset')
  })
  afterAll(async () => {
    await browser.close()
    server.close()
  })
}

/** What the pages of a failed test show at its end. */
async function takePictures(test: string, before: BrowserContext[]) {
  const contexts = browser.contexts().filter((context) => !before.includes(context))
  for (const [at, page] of contexts.flatMap((context) => context.pages()).entries()) {
    const path = `test-results/failed/${test.replace(/\W+/g, '-')}-${at + 1}.png`
    await page.screenshot({ path })
    console.log(`What page ${at + 1} shows: ${path}`)
  }
}

/** A browser that was never here before. */
export async function newPage(options: BrowserContextOptions = PHONE): Promise<Page> {
  const page = await (await browser.newContext(options)).newPage()
  page.setDefaultTimeout(30_000)
  return page
}

/** Opens one of the front end's addresses, with the launch record of whoever opens it. */
export async function open(route = '/', app?: Record<string, unknown>, inPage?: Page): Promise<Page> {
  const page = inPage ?? (await newPage())
  const query = app ? `${route.includes('?') ? '&' : '?'}app=${encodeURIComponent(JSON.stringify(app))}` : ''
  await page.goto(`${address}/#${route}${query}`)
  return page
}

/** Opens the phone stand-in with these settings. */
export async function openPhone(settings: Record<string, string> = {}): Promise<Page> {
  const page = await newPage({ viewport: { width: 1200, height: 900 } })
  await page.goto(`${address}/phone/?${new URLSearchParams(settings)}`)
  return page
}

type Place = Pick<Page, 'getByRole'>

/** The button of this name; of several the last one, which lies on top. */
export const button = (place: Place, name: string) => place.getByRole('button', { name, exact: true }).last()

export const press = (place: Place, name: string) => button(place, name).click()

/** Waits until a page hasn't found what got lost, and lets the time pass in which that may still arrive. */
export async function findNothing(page: Page) {
  await page.getByText('暂时没有查到').waitFor()
  await page.evaluate(() => {
    const { now } = Date
    Date.now = () => now() + 3000
  })
}

/** The test handle of the back end. */
async function backend(what: string, body?: object) {
  const method = body || what === 'reset' ? 'POST' : 'GET'
  const answer = await fetch(`${address}/fast/com/_test/${what}`, { method, body: JSON.stringify(body) })
  return answer.json()
}

/** Decides how the back end answers the next request of a path. */
export const answerNext = (play: Play) => backend('next', play)

/** From now on the back end refuses nothing, as the real one may. */
export const takeEverything = () => backend('take-everything', {})

/** From now on the answers of a path lack these members, as those of the real back end may. */
export const leaveOut = (path: string, ...members: string[]) => backend('leave-out', { path, members })

/** Sets the company's clock. A page has its own: `page.clock`. */
export const setCompanyClock = (time: string) => backend('clock', { time })

/** What the back end says to somebody, past the page: a GET, or a POST with a body. */
export async function ask(path: string, body?: object, Token: 'demo-owner' | 'demo-workshop' = 'demo-owner') {
  const headers = { Token, 'Content-Type': 'application/json' }
  const answer = await fetch(`${address}/fast/com${path}`, {
    method: body ? 'POST' : 'GET',
    headers,
    body: body && JSON.stringify(body),
  })
  return answer.json()
}

/** What the back end was asked under a path, oldest first. */
export async function asked(path: string): Promise<LoggedRequest[]> {
  const log: LoggedRequest[] = await backend('log')
  return log.filter((request) => request.path === path)
}

/** The bodies of these requests. */
export const sentTo = async (path: string): Promise<any[]> => (await asked(path)).map(({ body }) => body)
