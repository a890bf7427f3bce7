import { expect, it } from 'vitest'
import { everyPage, faultsOf, visitAll } from '../every-page'
import { address as server, browser, useBrowser } from './browser'

/** What may come over the network at a cold start, in KB. */
const MARK = 120
/** The first page that people see, and the one that all open at the same minute. */
const OWN_MARKS: Record<string, number> = {
  '/pages/production/list': 90,
  '/pages/attendance-worker/attendanceWorker': 100,
}

useBrowser()

// However busy the machine is: each page has a limit of its own.
it('opens every page in both languages', { timeout: 0 }, async () => {
  const faults: string[] = []
  await visitAll(browser, server, await everyPage(browser, server), async (visit, address, lang) => {
    const found = await faultsOf(visit, address)
    if (visit.bytes > (OWN_MARKS[address] ?? MARK) * 1024) found.push(`takes ${Math.ceil(visit.bytes / 1024)} KB`)
    faults.push(...found.map((fault) => `${address} (${lang}) ${fault}`))
  })
  expect(faults).toEqual([])
})
