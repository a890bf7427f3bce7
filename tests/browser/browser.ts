/** A phone's browser for the tests. */
import { chromium, type Browser, type BrowserContextOptions, type Page } from 'playwright-core'
import { afterAll, beforeAll, inject } from 'vitest'

const PHONE: BrowserContextOptions = {
  viewport: { width: 375, height: 740 },
  deviceScaleFactor: 2,
  hasTouch: true,
  isMobile: true,
  userAgent: 'Mozilla/5.0 (Linux; Android 10) AppleWebKit/537.36 Chrome/120 Mobile Safari/537.36',
}

let browser: Browser

export function useBrowser() {
  beforeAll(async () => {
    browser = await chromium.launch({ executablePath: process.env.CHROMIUM || '/usr/bin/chromium' })
  })
  afterAll(() => browser.close())
}

export interface OpenOptions {
  /** The launch record of whoever opens the page. */
  app?: Record<string, unknown>
  context?: BrowserContextOptions
}

/** A fresh browser at one of the front end's addresses. */
export async function open(address = '/', { app, context }: OpenOptions = {}): Promise<Page> {
  const page = await (await browser.newContext({ ...PHONE, ...context })).newPage()
  const query = app && `${address.includes('?') ? '&' : '?'}app=${encodeURIComponent(JSON.stringify(app))}`
  await page.goto(`${inject('address')}/#${address}${query ?? ''}`)
  return page
}

/** Tells the back end how to answer next. */
export async function answerNext(body: Record<string, unknown>) {
  await fetch(`${inject('address')}/fast/com/_test/next`, { method: 'POST', body: JSON.stringify(body) })
}
