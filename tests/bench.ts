/**
 * Measures the production build in a browser that is as slow as the factories' phones, however fast the machine is on
 * which it runs.
 */
import { chromium, type Page } from 'playwright-core'
import { decode } from '../src/core/decode'
import { encode } from '../src/core/encode'
import { withQuery } from '../src/screen/address'
import { serveBuild } from '../standins/serve'
import { selfSigned } from './certificate'
import { everyPage, visitAll } from './every-page'
import { slowLine } from './line'

/** What `someWork` takes on such a phone, in milliseconds. With it, earlier builds need as long as was measured then. */
const PHONE_TAKES = 130
/** What a back end takes to answer many rows over it, in milliseconds. */
const ANSWER_AFTER = 800
const RUNS = Number(process.env.RUNS) || 5
/** What an office opens in a morning, one after the other. */
const FURTHER_PAGES = [
  '/pages/model/list',
  '/pages/production/worklist?id=40',
  '/pages/production/batch',
  '/pages/my/phoneScanning/phoneScanning?no=1',
  '/pages/stock/index',
]

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM,
  // A certificate that is refused first costs two round trips more.
  args: ['--ignore-certificate-errors'],
})

/** What a page does all the time: it reads values, makes elements of them, and has them laid out. */
function someWork() {
  const began = performance.now()
  for (let turn = 0; turn < 5; turn++) {
    const list = document.createElement('ul')
    for (let at = 0; at < 200; at++) {
      const row = document.createElement('li')
      row.textContent = JSON.stringify({ at, name: `row ${at}` })
      list.append(row)
    }
    document.body.replaceChildren(list)
    void list.offsetHeight
  }
  return performance.now() - began
}

/** How many times as fast as a phone this machine is: that changes within minutes where others work on it, too. */
async function timesAsFast() {
  const times: number[] = []
  for (let time = 0; time < 5; time++) {
    const page = await browser.newPage()
    times.push(await page.evaluate(someWork))
    await page.close()
  }
  return Math.max(1, PHONE_TAKES / median(times))
}

/** A phone that has never seen the front end, and the bytes that came over its network. */
async function newPhone() {
  const context = await browser.newContext({
    viewport: { width: 375, height: 740 },
    deviceScaleFactor: 2,
    isMobile: true,
  })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  const wire = { bytes: 0, code: 0 }
  const codeRequests = new Set<string>()
  await devtools.send('Network.enable')
  const rate = await timesAsFast()
  await devtools.send('Emulation.setCPUThrottlingRate', { rate })
  devtools.on('Network.requestWillBeSent', ({ requestId, request }) => {
    if (request.url.includes('/assets/')) codeRequests.add(requestId)
  })
  devtools.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    wire.bytes += encodedDataLength
    if (codeRequests.has(requestId)) wire.code += encodedDataLength
  })
  /** Whether the machine is still as fast as when the phone was made. Else the phone was another one on the way. */
  const isSteady = async () => Math.abs((await timesAsFast()) / rate - 1) < 0.1
  return { page, wire, isSteady, close: () => context.close() }
}

/** When something that these selectors name was first on the screen, by the page's own clock. */
async function timesOf(page: Page, address: string, selectors: string[]) {
  await page.addInitScript((selectors) => {
    const times: Record<string, number> = ((window as any).times = {})
    const watch = new MutationObserver(() => {
      for (const selector of selectors) {
        if (selector in times || !document.querySelector(selector)) continue
        times[selector] = NaN
        // Behind the frame in which it is painted.
        requestAnimationFrame(() =>
          setTimeout(() => {
            times[selector] = performance.now()
            if (selectors.every((selector) => times[selector])) console.log('all shown')
          }),
        )
      }
    })
    watch.observe(document, { childList: true, subtree: true })
  }, selectors)
  // To ask the page again and again would take some of its time.
  const allShown = page.waitForEvent('console', (message) => message.text() === 'all shown')
  await page.goto(address)
  await allShown
  const times: Record<string, number> = await page.evaluate('times')
  return selectors.map((selector) => times[selector]!)
}

/** The bytes of a page when nothing more comes. The first quiet moment may lie before its pictures are asked for. */
async function onceLoaded(page: Page, bytes: () => number) {
  let before
  do {
    before = bytes()
    await page.waitForTimeout(1000)
  } while (bytes() !== before)
  return before
}

async function timeTo(page: Page, selector: string, start: () => Promise<unknown>) {
  const began = performance.now()
  void start()
  await page.waitForSelector(selector)
  return performance.now() - began
}

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]!
const kb = (bytes: number) => `${(bytes / 1024).toFixed(1)} KB`
const ms = (time: number) => `${Math.round(time)} ms`

function report(what: string, value: string, mark = '') {
  console.log(`${what.padEnd(52)}${value.padStart(10)}${mark && `   (mark: ${mark})`}`)
}

const runs = new Map<string, { taken: number[]; mark?: string }>()

/** Keeps what something took in one of several runs. The middle one counts: the machine's speed may change by the second. */
function took(what: string, time: number, mark?: string) {
  runs.set(what, { taken: [...(runs.get(what)?.taken ?? []), time], mark })
}

/**
 * Opens a page over a slow line, in the phone app or in a browser, and gives the times at which something and at which
 * what the selector names was to be seen. The phone app names a back end that is another host than the page's.
 */
async function coldStart(route: string, selector: string, app?: object) {
  const shown: number[] = []
  const drawn: number[] = []
  let bytes = 0
  for (let spare = RUNS; shown.length < RUNS;) {
    const { page, wire, isSteady, close } = await newPhone()
    const line = slowLine()
    const over = async ({ address }: { address: string }) =>
      `https://127.0.0.1:${await line.to(Number(address.split(':')[2]))}`
    const url = `${await over(backend)}/fast/com`
    const opened = app ? withQuery(route, { app: { ...app, url } }) : route
    const times = await timesOf(page, `${await over(secure)}/#${opened}`, ['#app *', selector])
    const isFair = await isSteady()
    bytes = await onceLoaded(page, () => wire.bytes)
    await close()
    line.close()
    if (!isFair && spare-- > 0) continue
    shown.push(times[0]!)
    drawn.push(times[1]!)
  }
  return { bytes, shown: median(shown), drawn: median(drawn) }
}

const IN_APP = { App: 1, isSecurity: 1, lang: 'zh' }
const OWNER = { ...IN_APP, Token: 'demo-owner' }
const WORKER = { ...IN_APP, Token: 'staff-22-bench' }

async function coldStarts() {
  for (const [how, app, mark] of [
    ['In the phone app', OWNER, '1700 ms'],
    ['In a browser', undefined, ''],
  ] as const) {
    const { bytes, shown, drawn } = await coldStart('/pages/production/list', '.list-card', app)
    report(`${how}: the entry page, on the wire`, kb(bytes), '90 KB')
    report(`${how}: something to see`, ms(shown))
    report(`${how}: first order card`, ms(drawn), mark)
  }
  for (const [what, route, selector, mark] of [
    ['the clock', '/pages/attendance-worker/attendanceWorker', '.clock time', '1800 ms'],
    ['first row of one’s own wages', '/pages/remuneration/salary-detail', '.value-columns', '2000 ms'],
    ['a scanned ticket', '/pages/my/phoneScanning/phoneScanning?no=1', '.value-columns', ''],
  ] as const) {
    report(`In the phone app: ${what}`, ms((await coldStart(route, selector, WORKER)).drawn), mark)
  }
}

async function heaviestPage(server: string) {
  let heaviest = { bytes: 0, address: '' }
  await visitAll(browser, server, await everyPage(browser, server), async ({ bytes }, address) => {
    if (bytes > heaviest.bytes) heaviest = { bytes, address }
  })
  report('The heaviest page, on the wire', kb(heaviest.bytes), '120 KB')
  console.log(`  ${heaviest.address}`)
}

async function furtherPages(address: string) {
  const { page, wire, close } = await newPhone()
  await timesOf(page, address, ['.list-card'])
  const added: number[] = []
  const codeOnceLoaded = () => onceLoaded(page, () => wire.code)
  for (const [at, further] of FURTHER_PAGES.entries()) {
    const before = await codeOnceLoaded()
    await page.evaluate((address) => (location.hash = address), further)
    await page.waitForFunction((count) => document.querySelectorAll('.page .nav-bar').length > count, at + 1)
    added.push((await codeOnceLoaded()) - before)
  }
  report('The code of a further page', kb(median(added)), '10 KB')
  await close()
}

async function slowestFrame(page: Page) {
  return page.evaluate(async () => {
    let slowest = 0
    let before = performance.now()
    for (let step = 0; step < 120; step++) {
      scrollBy(0, 600)
      await new Promise(requestAnimationFrame)
      const now = performance.now()
      slowest = Math.max(slowest, now - before)
      before = now
    }
    return slowest
  })
}

async function largeTable(address: string) {
  const { page, close } = await newPhone()
  await page.goto(`${address}#/gallery`)
  await page.waitForSelector('.gallery-names')
  const shown = await timeTo(page, '.large-table [role="row"]', () =>
    page.evaluate(() => (location.hash = '#/gallery?show=w-scroll-table-large')),
  )
  took('Table of 2,000 rows and 12 columns shows', shown, '1000 ms')
  took('Slowest frame while it scrolls', await slowestFrame(page))
  await close()
}

/** The wages of as many people as the largest factories have, which come in one answer. */
async function wageList(address: string) {
  const { page, close } = await newPhone()
  const setting = { basic_pay: 3000, five_fund: 420, custom: [{ name: '餐补', wage: '300' }] }
  const data = Array.from({ length: 2000 }, (_, at) => ({
    ...{ id: at + 1, realname: `员工${at}`, mobile: '13900000000', sex: at % 2, avatar: [], setting },
    ...{ open_price: (at * 7919) % 5000, unopen_price: '12.5', settle_price: 300 },
  }))
  let answered = 0
  await page.route('**/wage/info/page*', async (request) => {
    await request.fulfill({ json: { code: 200, msg: '', data, totalCount: data.length } })
    answered = performance.now()
  })
  await page.goto(`${address}#/pages/remuneration/list`)
  await page.waitForSelector('.wage-row')
  took('Wages of 2,000 people show after their answer', performance.now() - answered, '1000 ms')
  await page.waitForSelector('.mask', { state: 'detached' })
  took('Slowest frame while they scroll', await slowestFrame(page))
  await close()
}

/** How long after a key press the screen shows it, in the longest process table that factories make. */
async function processTable(address: string) {
  const { page, close } = await newPhone()
  const sizes = ['XS', 'S', 'M', 'L', 'XL', '2XL', '3XL', '4XL']
  const process = Array.from({ length: 80 }, (_, at) => ({
    no: at + 1,
    name: `工序 ${at}`,
    price: '1.25',
    size_price: sizes.map((size) => ({ price: '1.25', sizes: [size] })),
  }))
  const form = JSON.stringify({ name: '', style_id: '', processs: { type: '1', process } })
  await page.addInitScript((form) => localStorage.setItem('FormData', form), form)
  await page.goto(`${address}#/pages/model/work`)
  await page.locator('.process-grid .price input').nth(5).focus()

  const times = await shownAfter(page, 'keydown', 20, () => page.keyboard.press('1'))
  took('A price typed among 80 processes and 8 sizes shows', median(times), '100 ms')
  await close()
}

/** How long after each of several taps or key presses the screen shows what it has done. */
async function shownAfter(page: Page, event: 'keydown' | 'click', count: number, run: () => Promise<unknown>) {
  await page.evaluate((event) => {
    const times: number[] = ((window as any).times = [])
    addEventListener(
      event,
      ({ timeStamp }) => requestAnimationFrame(() => setTimeout(() => times.push(performance.now() - timeStamp))),
      true,
    )
  }, event)
  for (let time = 1; time <= count; time++) {
    await run()
    await page.waitForFunction((time) => (window as any).times.length === time, time)
  }
  return page.evaluate<number[]>('times')
}

/** What is tapped most on the pages that follow an order. */
const ORDER_TAPS = {
  '/pages/production/viewprogress?id=1': ['A ticket ticked', '[role="cell"] .tick'],
  '/pages/production-schedule/detail?id=1': ['The table by colour', '.unfold'],
  '/pages/production-schedule/progressDetails/progressDetails?id=1&name=工序1': ['The open bundles', '.van-switch'],
} as const

async function largeOrder(address: string) {
  const remark = { finish_num: 20, finish_remark: '王秀英\n2026-03-05 10:20:30' }
  const process = Array.from({ length: 12 }, (_, at) => ({ no: at + 1, name: `工序${at}`, ...remark }))
  const gongfeis = Array.from({ length: 600 }, (_, at) => ({
    ...{ id: at, bundle_num: at, color: `颜色${at % 3}`, dimension: 'XL', num: 20, finish_num: 0, step: 40 },
    ...{ finished: at % 2, record: process },
  }))
  for (const [route, [what, selector]] of Object.entries(ORDER_TAPS)) {
    const { page, close } = await newPhone()
    await page.route('**/orders/get?*', (request) =>
      request.fulfill({ json: { code: 200, msg: '', data: { id: 1, process, gongfeis } } }),
    )
    await page.goto(`${address}#${route}`)
    const target = page.locator(selector).first()
    await target.waitFor()
    const times = await shownAfter(page, 'click', 10, () => target.click())
    took(`${what} of an order with 600 bundles shows`, median(times), '100 ms')
    await close()
  }
}

/** What is tapped on the form of an outgoing order. */
const FORM_TAPS = {
  'A bundle ticked': '[role="cell"] .tick',
  'A colour switched': '.chips .name',
  'Only what can go out': '.ready',
  'All bundles ticked': '.bar .van-checkbox',
} as const

async function largeForm(address: string) {
  const process = Array.from({ length: 12 }, (_, at) => ({ no: at + 1, name: `工序${at}`, outgoing: false }))
  const colors = ['颜色0', '颜色1', '颜色2']
  const gongfeis = Array.from({ length: 600 }, (_, id) => ({
    ...{ id, gongfei_no: `GF${id}`, bundle_num: id, color: colors[id % 3], dimension: 'XL', num: 20, price: 1.25 },
    ...{ remaining_outgoing_num: id % 4 && 20, record: process },
  }))
  const { page, close } = await newPhone()
  await page.route('**/selectOutgoing?*', (request) =>
    request.fulfill({
      json: { code: 200, msg: '', data: { id: 1, colors, dimensions: ['XL'], process, gongfeis } },
    }),
  )
  await page.goto(`${address}#/pages/production/out/index?id=1`)
  for (const [what, selector] of Object.entries(FORM_TAPS)) {
    const target = page.locator(selector).first()
    const times = await shownAfter(page, 'click', 10, () => target.click())
    took(`${what} of 600 to send out shows`, median(times), '100 ms')
  }
  await close()
}

/** How long it takes, from the arrival of the latest schedules, until these are on the screen. */
function drawnSchedules(page: Page, people: number, selector: string) {
  return page.evaluate(
    async ([people, selector]) => {
      let answer: PerformanceResourceTiming | undefined
      while (!answer || !document.querySelector(selector)) {
        await new Promise(requestAnimationFrame)
        const all = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
        answer = all.find(({ name, encodedBodySize }) => name.includes('paiban/page') && encodedBodySize > people * 700)
      }
      // Behind the frame in which they are painted.
      await new Promise((painted) => setTimeout(painted))
      return performance.now() - answer.responseEnd
    },
    [people, selector] as const,
  )
}

/** The schedule of the largest groups, with as many shifts as they have. */
async function largeGroup(address: string) {
  const { page, close } = await newPhone()
  const staffs = Array.from({ length: 500 }, (_, at) => ({
    ...{ id: at + 1, realname: `员工${(at * 7919) % 500}`, mobile: '13900000000', pos: { name: '平车工' } },
  }))
  const shifts = Array.from({ length: 40 }, (_, at) => ({
    ...{ id: at + 1, bh: `B${at + 1}`, name: `班次${at}` },
    time_range_vo_list: [{ type: 2, begin: '08:00', end: '17:30' }],
  }))
  const daily_pai_ban = Array.from({ length: 31 }, (_, at) => ({ dd: at + 1, bcbh: at % 7 ? `B${at + 1}` : 'X' }))
  const answer = (path: string, data: (body: any) => unknown[] | object) =>
    page.route(`**/checking/${path}*`, async (request) => {
      const found = data(request.request().postDataJSON())
      // As long as it takes at least over this network.
      await new Promise((come) => setTimeout(come, ANSWER_AFTER))
      const totalCount = Array.isArray(found) ? { totalCount: found.length } : {}
      await request.fulfill({ json: { code: 200, msg: '', data: found, ...totalCount } })
    })
  await answer('rules/get', () => ({ id: 3, staffs }))
  await answer('banci/page', () => shifts)
  await answer('paiban/page', ({ filter: { staff_id, year, month } }) =>
    staff_id.map((staff_id: number) => ({ id: staff_id, staff_id, year, month, daily_pai_ban })),
  )

  await page.goto(`${address}#/pages/attendance-worker/ShiftManagement/shift-plan?id=3`)
  took('The month table of 500 people after its answer', await drawnSchedules(page, 10, '.row .shift'), '100 ms')
  const turns = await shownAfter(page, 'click', 10, () => page.getByText('下一页').click())
  took('Its next page, tapped', median(turns), '100 ms')

  const opened = drawnSchedules(page, 500, 'ul:not(:has(.none)) .shift')
  await page.getByRole('tab').last().click()
  took('Their day after its answer', await opened, '100 ms')
  const day = page.locator('.in-view').getByRole('button')
  let at = 7
  const days = await shownAfter(page, 'click', 10, () => day.nth(at++).click())
  took('Another day, tapped', median(days), '100 ms')
  await close()
}

/** The sheets that plan the shifts of the largest groups. */
async function planningSheets(address: string) {
  const { page, close } = await newPhone()
  const staffs = Array.from({ length: 500 }, (_, id) => ({ id: id + 1, realname: `员工${id}`, mobile: '13900000000' }))
  const time_range_vo_list = [{ type: 2, begin: '08:00', end: '17:30' }]
  const shifts = Array.from({ length: 40 }, (_, id) => ({ id, bh: `B${id}`, name: `班次${id}`, time_range_vo_list }))
  const answer = (path: string, answer: object) =>
    page.route(path, (request) => request.fulfill({ json: { code: 200, msg: '', ...answer } }))
  await answer('**/checking/rules/get?*', { data: { id: 1, staffs } })
  await answer('**/checking/banci/page', { data: shifts, totalCount: shifts.length })
  await page.goto(`${address}#/pages/attendance-worker/ShiftManagement/batch-scheduling?id=1`)

  const sheet = page.locator('.van-popup:visible')
  for (const [at, what, row, end] of [
    [0, '40 shifts', '.row', '.sheet-confirm'],
    [1, '500 people', '[role="option"]', '.sheet-cancel'],
  ] as const) {
    const open = () => page.locator('.pick-open').nth(at).click()
    const leave = async () => {
      await sheet.locator(end).click()
      await sheet.waitFor({ state: 'hidden' })
    }
    // Its code comes with the first tap.
    await open()
    await leave()
    const opened: number[] = []
    for (let time = 0; time < 5; time++) {
      opened.push(...(await shownAfter(page, 'click', 1, open)))
      await leave()
    }
    took(`A sheet of ${what} opens`, median(opened), '100 ms')
    await open()
    let next = 0
    const ticked = await shownAfter(page, 'click', 5, () => sheet.locator(row).nth(next++).click())
    took(`A tap on one of ${what} shows`, median(ticked), '100 ms')
    await leave()
  }
  await close()
}

/** The month report of the largest factories, which grows by twenty people at each arrival at its end. */
async function monthReport(address: string) {
  const { page, close } = await newPhone()
  const row = { pos_name: '平车工', plan_work_days: 22, work_days: 21, work_time: 10_080, lateness_num: 2, lack_num: 1 }
  await page.route('**/month/report/page*', (request) => {
    const { pageNo, pageSize } = request.request().postDataJSON()
    const data = Array.from({ length: pageSize }, (_, at) => ({ ...row, staff_name: `员工${pageNo * pageSize + at}` }))
    return request.fulfill({ json: { code: 200, msg: '', data: pageNo > 100 ? [] : data, totalCount: 2000 } })
  })
  await page.goto(`${address}#/pages/attendance-worker/workerRecord`)
  await page.getByRole('tab').last().click()
  await page.waitForFunction(async () => {
    scrollTo(0, document.body.scrollHeight)
    return document.body.innerText.includes('没有更多了')
  })
  // Back to the first row, and until that is drawn.
  await page.evaluate(() => scrollTo(0, 0))
  await page.waitForTimeout(500)
  took('Slowest frame while the report of 2,000 people scrolls', await slowestFrame(page))
  await close()
}

async function scrambling() {
  const text = JSON.stringify(Array.from({ length: 2000 }, (_, id) => ({ id, name: `工序 ${id}`, price: id / 100 })))
  const began = performance.now()
  const rounds = 20
  for (let round = 0; round < rounds; round++) decode(await encode(text, '-ABCD-'), '-ABCD-')
  const seconds = (performance.now() - began) / 1000
  report('Scrambling and back, not slowed', `${((text.length * rounds) / 1e6 / seconds).toFixed(1)} MB/s`)
}

const build = 'node_modules/.bench/plain'
const plain = await serveBuild(build)
const gallery = await serveBuild('node_modules/.bench/gallery')
const certificate = selfSigned()
const secure = await serveBuild(build, certificate)
const backend = await serveBuild(build, certificate)

await coldStarts()
await heaviestPage(plain.address)
await furtherPages(`${plain.address}/`)
for (let run = 0; run < 3; run++) {
  await largeTable(`${gallery.address}/`)
  for (const measure of [wageList, processTable, largeOrder, largeForm, planningSheets, largeGroup, monthReport]) {
    await measure(`${plain.address}/`)
  }
}
for (const [what, { taken, mark }] of runs) report(what, ms(median(taken)), mark)
await scrambling()
await browser.close()
for (const { server } of [plain, gallery, secure, backend]) server.close()
