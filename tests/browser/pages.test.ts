import { expect, it } from 'vitest'
import type { PageAddress } from '../../src/screen/page-table'
import { everyPage, faultsOf, visitAll } from '../every-page'
import { address as server, browser, useBrowser } from './browser'

/** What may come over the network at a cold start, in KB: a tenth more than the benchmark allows. */
const MARK = 132
/** The first page that people see, and the one that all open at the same minute. */
const OWN_MARKS: Record<string, number> = {
  '/pages/production/list': 99,
  '/pages/attendance-worker/attendanceWorker': 110,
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

/** What workers, clerks and workshops open every day, many of them with their phone's text at 130 %. */
const OFTEN_OPENED: PageAddress[] = [
  '/pages/attendance-worker/attendanceWorker',
  '/pages/attendance-worker/attendanceRecord',
  '/pages/attendance-worker/leave',
  '/pages/attendance-worker/applicationRecord',
  '/pages/attendance-worker/approve',
  '/pages/attendance-worker/ShiftManagement/personal-shift-plan-view',
  '/pages/cancel-accounting/index',
  '/pages/dashboard/index',
  '/pages/message-user/index',
  '/pages/model/add',
  '/pages/model/list',
  '/pages/my/bedScanning/bedScanning',
  '/pages/my/phoneScanning/phoneScanning',
  '/pages/my/selectPrick/selectPrick',
  '/pages/order-food/index',
  '/pages/out/confirmReceipt',
  '/pages/out/delivery',
  '/pages/out/index',
  '/pages/out/inspection',
  '/pages/out/new-goto-settle',
  '/pages/out/receive-page',
  '/pages/production/list',
  '/pages/production/print',
  '/pages/production/workdetail',
  '/pages/production/worklist',
  '/pages/production-schedule/index',
  '/pages/quality-control/qcAdministration',
  '/pages/quality-control/repairDetail',
  '/pages/remuneration/list',
  '/pages/remuneration/salary-detail',
  '/pages/staff-management/index',
]

it('keeps words and buttons in their places when the phone enlarges its text', { timeout: 0 }, async () => {
  const faults: string[] = []
  const addresses = (await everyPage(browser, server)).filter((address) =>
    OFTEN_OPENED.includes(address.split('?')[0] as PageAddress),
  )
  expect(addresses).toHaveLength(OFTEN_OPENED.length)
  await visitAll(
    browser,
    server,
    addresses,
    async (visit, address, lang, state) => {
      const found = await faultsOf(visit, address)
      faults.push(...found.map((fault) => `${address} (${lang}, ${state}) ${fault}`))
    },
    ['large-text', 'large-lengths'],
  )
  expect(faults).toEqual([])
})
