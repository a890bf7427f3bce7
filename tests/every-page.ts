/** Opens any page as a phone does that was never there before. */
import type { Browser, BrowserContextOptions, Page, Route } from 'playwright-core'
import type { HandOver } from '../src/core/hand-over'
import en from '../src/locales/en/app'
import zh from '../src/locales/zh-Hans/app'
import { pagePath, pageTable, type PageAddress } from '../src/screen/page-table'

/**
 * The width is also the limit in `faultsOf`: a page may be longer than the screen, but not wider
 * than 375 px.
 */
export const PHONE = {
  viewport: { width: 375, height: 740 },
  hasTouch: true,
  isMobile: true,
  userAgent: 'Mozilla/5.0 (Linux; Android 10) AppleWebKit/537.36 Chrome/120 Mobile Safari/537.36',
} satisfies BrowserContextOptions

const LANGUAGES = ['zh', 'en'] as const
type Language = (typeof LANGUAGES)[number]
/**
 * How a page stands: as the back end answers, without a row in any list, with a failure; or filled, for whoever has set
 * the phone to large text.
 */
export type State = 'filled' | 'empty' | 'failed' | LargeText
/** Newer web views enlarge the text alone, older ones all lengths that hang on the root's size. */
export const LARGE_TEXT = {
  'large-text': '-webkit-text-size-adjust: 130%',
  'large-lengths': 'font-size: calc(100vw / 20 * 1.3)',
}
type LargeText = keyof typeof LARGE_TEXT
/**
 * One page in one language. `page` is the same object for both languages of a visit, while `bytes`
 * and `errors` begin anew with each.
 */
interface Visit {
  page: Page
  /** What came over the network. */
  bytes: number
  /**
   * Uncaught exceptions, errors on the console, and "shows nothing" when the page was not drawn in
   * time. `faultsOf` takes them over word for word.
   */
  errors: string[]
}
interface Waiting {
  address: string
  state: State
}
/**
 * It is awaited before the page goes on to the next language, so whatever it measures or
 * photographs has to be finished when its promise resolves.
 */
export type Look = (visit: Visit, address: string, lang: Language, state: State) => Promise<void>
const AT_ONCE = 8

/** A record of the demo factory for each page that shows nothing without one. */
const WITH_RECORD: PageAddress[] = [
  '/pages/attendance-worker/ShiftManagement/addShift?id=10',
  '/pages/attendance-worker/ShiftManagement/shift-plan?id=3',
  '/pages/attendance-worker/ShiftManagement/batch-scheduling?id=3',
  '/pages/attendance-worker/ShiftManagement/viewShift?id=12',
  '/pages/attendance-worker/attendance-rules/addGroup?id=2',
  '/pages/attendance-worker/addRule?id=1',
  '/pages/attendance-worker/holidaySetting?id=9',
  '/pages/attendance-worker/leaveDetail?id=10',
  '/pages/attendance-worker/leaveDetails?id=1',
  '/pages/attendance-worker/overtime-salary-create?id=1',
  '/pages/attendance-worker/ruleDetail?id=1',
  '/pages/cancel-accounting/all?id=22',
  '/pages/custom/customDetail?id=8',
  '/pages/custom/form?handle=edit&id=8',
  '/pages/dashboard/salaryDetail?id=22&type=2',
  '/pages/dashboard/styleDetail?ordersId=40&type=4&startDate=2020-01-01&endDate=2099-12-31',
  '/pages/message-user/message-detail?title=公司通知&label=公司通知',
  '/pages/distribution/detail?id=2',
  '/pages/model/add?id=12',
  '/pages/model/fei/dept?id=40',
  '/pages/model/fei/index?id=12',
  '/pages/model/newWork?id=12',
  '/pages/model/process?sid=12',
  '/pages/model/sample?id=12',
  '/pages/model/sample/add?orderId=45',
  '/pages/model/sample/info?id=1',
  '/pages/model/sample/print?id=1',
  '/pages/model/viewstyle?id=12',
  '/pages/my/bedScanning/bedScanning?no=GF47-1&staff_id=11',
  '/pages/my/infromManage/revocationInfo/revocationInfo?title=公司通知',
  '/pages/my/phoneScanning/phoneScanning?no=GF47-1&staff_id=11',
  '/pages/my/selectPrick/selectPrick?id=47&no=1&staff_id=11',
  '/pages/out/change-num?id=9',
  '/pages/out/checkNum?id=2',
  '/pages/out/closeAccount?id=2',
  '/pages/out/confirmReceipt?id=5',
  '/pages/out/delivery?id=8',
  '/pages/out/flowDetail?item={"id":1,"desk_no":"3"}',
  '/pages/out/goToSettle?id=5',
  '/pages/out/historyDelivery?id=5',
  '/pages/out/historyInspection?id=5&cid=4',
  '/pages/out/historyTakeDelivery?id=5',
  '/pages/out/inspection?id=5&cid=4',
  '/pages/out/logistics?id=1',
  '/pages/out/editOutgoing?id=12',
  '/pages/out/history-outgoing-log?operation_type=2',
  '/pages/out/new-goto-settle?outgoingCompanyId=2&companyName=萧山锦绣制衣加工厂',
  '/pages/out/new-receive-settle-list?companyId=3',
  '/pages/out/newWork?outgoingOrderId=9',
  '/pages/out/new-settle-detail?order_id=5&received_company_id=4&outgoing_no=WF261210005',
  '/pages/out/outgoingDetail?id=5',
  '/pages/out/outgoingProduct?id=31',
  '/pages/out/productReturn?item={"id":1,"title":"成品回货"}',
  '/pages/out/receivingDetail?id=13&type=receive',
  '/pages/out/receivingProduct?id=44',
  '/pages/out/scan-receive-list?inputValue=HL46-1',
  '/pages/out/settleDetail?id=1',
  '/pages/out/view-outgoing-process?id=6',
  '/pages/out/view-received-process?id=14',
  '/pages/production/collect?id=40',
  '/pages/production/out/index?id=47',
  '/pages/production/out/out-work?id=47',
  '/pages/production/print?id=40',
  '/pages/production/print-template-edit?id=1',
  '/pages/production/print-template-print?id=1',
  '/pages/production/schedule?id=40',
  '/pages/production/tally?id=906',
  '/pages/production/viewProcess?id=40',
  '/pages/production/viewprogress?id=40',
  '/pages/production/workdetail?id=906',
  '/pages/production/worklist?id=40',
  '/pages/production/worknumber?id=40',
  '/pages/production-schedule/allstyle-summary?start=2020-01-01&end=2099-12-31',
  '/pages/production-schedule/detail?id=40',
  '/pages/production-schedule/processProgress/processProgress?id=40',
  '/pages/production-schedule/productionScheduleDetail/productionScheduleDetail?id=906',
  '/pages/production-schedule/progressDetails/progressDetails?id=3&name=合侧缝',
  '/pages/quality-control/print?id=10',
  '/pages/quality-control/qcQuality?data={"no":2,"name":"合侧缝","maxNum":20,"gongfei_id":906,"logs":[{"staff_id":22}]}',
  '/pages/remuneration/by-staff-style-record?id=2&staff_id=22&staff_name=王小燕',
  '/pages/remuneration/by-style-record-detail?id=2&style_id=3&style_name=商务翻领POLO衫',
  '/pages/remuneration/emolument-detail?id=11',
  '/pages/remuneration/salary-detail?id=22',
  '/pages/remuneration/salarysetting?ids=11,12',
  '/pages/remuneration/settle-record-detail?id=2',
  '/pages/resign/salary-detail?id=35',
  '/pages/school/video?id=2',
  '/pages/staff-management/assign?ids=12,13',
  '/pages/staff-management/authority?id=12,20&staff=1',
  '/pages/staff-management/frame-detail?id=3',
  '/pages/staff-management/info?id=12',
  '/pages/staff-management/role-detail?id=8',
  '/pages/stock/info?id=12',
]

/**
 * The amounts have to agree, as for a real order: 1870 settled and 7480 open make the total of
 * 9350.
 */
const ORDER_TO_SETTLE = {
  ...{ id: 5, outgoing_no: 'WF261210005', outgoing_company_id: 4, logistics_type: 1, price: 9.35, hide: 0 },
  ...{ outgoing_company: { id: 4, name: '绍兴柯桥顺达制衣厂' }, style: { id: 3, name: '直筒牛仔裤' } },
  ...{ delivery_time: '2026-12-28', total_amt: 9350, settled_amt: 1870, unsettle_amt: 7480, gongfeis: [] },
}

/** What pages find in storage, where the one before leaves it. */
const HANDED_OVER: Partial<HandOver> = {
  ai_history_dialogue_detail: {
    ...{ id: 1, index: 0, tokens: 374, ask: '昨天各组完成了多少件？哪个组最快？' },
    reply: '各组完成情况：\n\n| 部门 | 上报次数 | 件数 |\n|---|---|---|\n| 缝制一组 | 81 | 1995 |\n\n件数按工序累计。',
  },
  attendanceGroupTimeSetting: {
    selectDay: [1, 2, 3, 4, 5, 6],
    selectedShifts: [{ id: 1, name: '早班', timeText: '08:00-12:00、13:00-17:30 8小时30分钟' }],
    flows: { week: [1, 2, 3, 4, 5, 6], time_range: [] },
  },
  bath_settle_selected_orders: [ORDER_TO_SETTLE],
  checkinLocationSetting: {
    enableLocation: true,
    location: {
      ...{ name: '工厂大门', address: '浙江省杭州市余杭区临平大道 528 号 3 幢', range: 300, lng: 120.3, lat: 30.42 },
      ...{ province: '浙江省', city: '杭州市', area: '余杭区', province_id: 330000, city_id: 330100, area_id: 330110 },
    },
  },
  checkinWifiSetting: {
    enableWifi: true,
    enablePc: false,
    wifiList: [
      { ssid: 'HeYi-Office', bssid: '3C:46:D8:0A:51:7E', strict_mode: 1 },
      { ssid: '二楼缝制车间 5G（请勿外传密码，访客请连访客网络）', bssid: 'A4:5E:60:C2:18:09', strict_mode: 0 },
    ],
  },
  data: { id: 1, staff_id: 11, style: { id: 1, name: '圆领短袖T恤' } },
  editWorkTimeDraft: {
    list: [
      {
        ...{ id: 3, name: '中班' },
        time_range_vo_list: [
          { type: 2, begin: '14:00', end: '18:00' },
          { type: 2, begin: '18:30', end: '26:30' },
        ],
      },
    ],
  },
}

/** The addresses of all pages that have been written, which the build itself knows. */
export async function everyPage(browser: Browser, server: string): Promise<string[]> {
  // The list of written pages exists only in the running app, so the start page is loaded first.
  // Its keys lack the leading `/pages/`, which is why the filter strips it. A path with a record
  // then gets its query: `/pages/stock/info` becomes `/pages/stock/info?id=12`, while a path
  // without one stays bare.
  const page = await browser.newPage()
  await page.goto(server)
  const written = await page.evaluate(() => Object.keys(window.built!.pages))
  await page.close()
  return pageTable
    .map(pagePath)
    .filter((path) => written.includes(path.replace('/pages/', '')))
    .map((path) => WITH_RECORD.find((address) => address.split('?')[0] === path) ?? path)
}

/** Opens a page where nothing is stored yet. The first language pays for the code, which brings the texts of both. */
async function visit(browser: Browser, server: string, { address, state }: Waiting, look: Look) {
  // A context has its own storage and cache, so visits that run side by side neither see each
  // other's data nor save each other a download.
  const context = await browser.newContext(PHONE)
  const page = await context.newPage()
  if (state === 'empty' || state === 'failed') {
    // Catches what goes to the back end, except addresses with `userInfo` further on. Those are
    // answered as usual, so the user is known even where all else is empty or fails.
    await page.route(/\/fast\/com\/(?!.*userInfo)/, (route) => answer(route, state))
  } else if (state !== 'filled') {
    // Runs before the page's own scripts in every document, thus for both languages. An adopted
    // sheet needs no element to hang on, which matters because the document may still be bare at
    // this moment. `!important` lets it win over a root size that the page sets itself.
    await page.addInitScript((declaration) => {
      const sheet = new CSSStyleSheet()
      sheet.replaceSync(`html { ${declaration} !important }`)
      document.adoptedStyleSheets = [sheet]
    }, LARGE_TEXT[state])
  }
  // The listeners below are attached once and write to whatever this variable holds, so each
  // language gets its own count. It has to be set before the first `goto`, since events may come
  // from then on.
  let visit: Visit
  page.on('pageerror', (error) => visit.errors.push(error.message))
  page.on('console', (message) => message.type() === 'error' && visit.errors.push(message.text()))
  // The DevTools protocol tells sizes as they were transferred, so compressed code counts with its
  // compressed size. Playwright offers such a session for Chromium browsers only, and the events
  // come only after `Network.enable`.
  const devtools = await context.newCDPSession(page)
  await devtools.send('Network.enable')
  devtools.on('Network.loadingFinished', ({ encodedDataLength }) => (visit.bytes += encodedDataLength))
  // Storage is reset for each document before the app reads it, so the second language finds the
  // same values as the first and nothing that the first visit left. Values are stored as JSON
  // text.
  await page.addInitScript((values) => {
    localStorage.clear()
    for (const [key, value] of Object.entries(values)) localStorage.setItem(key, JSON.stringify(value))
  }, HANDED_OVER)

  for (const lang of LANGUAGES) {
    visit = { page, bytes: 0, errors: [] }
    // Token and language travel in the hash as one encoded value, so that its quotes and braces do
    // not disturb the query. In English, `/pages/stock/info?id=12` is opened as
    // `/?en#/pages/stock/info?id=12&app=…`.
    const app = encodeURIComponent(JSON.stringify({ Token: 'demo-owner', lang }))
    // With another query the document is loaded anew.
    await page.goto(`${server}/?${lang}#${address}${address.includes('?') ? '&' : '?'}app=${app}`)
    await page.waitForLoadState('networkidle')
    // On a busy machine a page may still be drawing what has long arrived.
    await page.waitForFunction(isDrawn).catch(() => visit.errors.push('shows nothing'))
    await look(visit, address, lang, state)
  }
  await context.close()
}

async function answer(route: Route, state: 'empty' | 'failed') {
  // The failure lies in the body alone: without a `status`, `fulfill` answers with HTTP 200, so
  // the page has to read `code` to notice it.
  if (state === 'failed') return route.fulfill({ json: { code: 500, msg: '服务器繁忙', data: null } })
  // The real answer is fetched and only its lists are emptied, so all other fields keep the shape
  // that the page expects.
  const response = await route.fetch()
  const found = await response.json()
  if (Array.isArray(found.data)) found.data = []
  // Lists also come inside an object, under either name, and their total must go with them: `{
  // rows: [a, b], total: 2, page: 1 }` becomes `{ rows: [], total: 0, page: 1 }`. A single record
  // such as `{ id: 12 }` stays as it is.
  for (const list of ['rows', 'records']) if (found.data?.[list]) found.data = { ...found.data, [list]: [], total: 0 }
  if ('totalCount' in found) found.totalCount = 0
  // Status and headers are those of the real answer; `json` replaces its body.
  return route.fulfill({ response, json: found })
}

/** Runs in the browser: whether there is more than the title bar, and nothing that still loads. */
function isDrawn() {
  // Without a title bar this is empty, and then any text on the page counts as drawn.
  const title = document.querySelector<HTMLElement>('.nav-bar')?.innerText ?? ''
  return !document.querySelector('.sketch, .van-loading') && document.body.innerText.trim() !== title.trim()
}

/** Opens all these pages in every language, some at a time. `look` is told how each stands. */
export async function visitAll(
  browser: Browser,
  server: string,
  addresses: string[],
  look: Look,
  states: State[] = ['filled'],
) {
  // One entry for each pair: two addresses in three states make six visits, and each visit shows
  // both languages.
  const waiting = addresses.flatMap((address) => states.map((state) => ({ address, state })))
  async function work() {
    // All workers draw from the same list. `shift` takes an entry out in one go, with no `await`
    // in between, so no two of them get the same one. A worker ends when the list is empty.
    for (let next = waiting.shift(); next; next = waiting.shift()) await visit(browser, server, next, look)
  }
  // With fewer entries than workers, the rest end at once. A visit that throws makes the whole
  // call fail.
  await Promise.all(Array.from({ length: AT_ONCE }, work))
}

/**
 * Taken from the app's own texts, so a reworded message is still recognised. Both languages are
 * sought on every page, whichever it is shown in.
 */
const FAILURES = [zh, en].flatMap((texts) => [
  texts['app.load-failed'],
  texts['app.page-failed'],
  texts['app.page-broken'],
  texts['app.unknown-page'],
])
/** A value that is none, or the key of a text in its place. */
const NO_TEXT = /undefined|NaN|\[object Object\]|(?<![\w.@/-])[a-z]\w*\.[a-z][a-z-]+(?![\w.@/-])/gi

const CONTROLS = 'button, input, textarea, [role=button], [role=checkbox], [role=radio], [role=switch]'

/** What nobody should see on a page. */
export async function faultsOf({ page, errors }: Visit, address: string) {
  // The function is sent to the browser as text and cannot see this module, so the selector goes
  // in as an argument and the helpers are declared inside, where hoisting lets them stand after
  // the `return`. Only plain values can come back, hence names and pieces of HTML in place of
  // elements.
  const { text, isEmpty, width, broken, nameless } = await page.evaluate((controls) => {
    // What stands in a field is not part of `innerText`, so values and placeholders are added to
    // the text by hand.
    const fields = [...document.querySelectorAll<HTMLInputElement>('input, textarea')]
    return {
      text: [document.body.innerText, ...fields.flatMap(({ value, placeholder }) => [value, placeholder])].join('\n'),
      isEmpty: !!document.querySelector('img[src*="noData"]'),
      width: document.documentElement.scrollWidth,
      broken: [...document.querySelectorAll('button')].filter(isBroken).map(({ innerText }) => innerText),
      nameless: [...document.querySelectorAll<HTMLElement>(controls)]
        .filter((control) => control.getClientRects().length && !isNamed(control))
        .map(({ outerHTML }) => outerHTML.slice(0, 150)),
    }

    /** Whether a screen reader has words for it. The sign of an icon is none; whoever ticks a row hears the row. */
    function isNamed(control: HTMLElement) {
      // The cast is for convenience: on an element that is no field, `placeholder` and `labels`
      // are undefined and simply do not count.
      const { textContent, placeholder, labels } = control as HTMLInputElement
      const picture = control.querySelector('[alt]:not([alt=""])')
      // The search starts at the parent, because a control with the role of a checkbox would
      // otherwise find itself and count as named.
      const whole = control.parentElement!.closest('[role=option], [role=checkbox], [role=group][aria-label]')
      return (
        textContent!.trim() || control.getAttribute('aria-label') || placeholder || labels?.length || picture || whole
      )
    }

    /** Whether a button's words lie outside of it, or it lies outside of the window where nobody can slide it in. */
    function isBroken(button: HTMLElement) {
      // A button without words has none that could spill; whether it has a name is for `isNamed`
      // to say.
      if (!button.innerText) return false
      const { left, right, top, bottom } = button.getBoundingClientRect()
      const words = document.createRange()
      // A range measures the contents themselves, which may reach beyond the button's own box.
      words.selectNodeContents(button)
      // A badge stands on its corner.
      const badge = button.querySelector('.badge')
      // The range now ends before the badge, so anything that follows the badge is left out as
      // well.
      if (badge) words.setEndBefore(badge)
      const word = words.getBoundingClientRect()
      // A long name that is cut on purpose goes on unseen.
      const isCut = [...button.querySelectorAll('*')].some((part) => getComputedStyle(part).overflow === 'hidden')
      // One pixel is allowed for rounding: with the button's edge at 40, words down to 40.8 pass
      // and words down to 41.5 do not.
      const isOutside = word.top < top - 1 || word.bottom > bottom + 1 || word.left < left - 1 || word.right > right + 1
      if (isOutside && !isCut) return true
      // If something around the button scrolls sideways, a place outside of the window is no
      // fault, since a finger can bring it in. Only when no ancestor does is the position held
      // against the window's edges.
      for (let box = button.parentElement; box; box = box.parentElement) {
        if (/auto|scroll/.test(getComputedStyle(box).overflowX)) return false
      }
      return left < 0 || right > innerWidth
    }
  }, CONTROLS)
  // Faults are gathered and not thrown, so one visit tells all that is wrong with a page.
  const faults = [...errors, ...FAILURES.filter((failure) => text.includes(failure))]
  // A key such as `app.load-failed` is caught here when it is shown in place of its text. `match`
  // gives null when nothing is found.
  for (const word of text.match(NO_TEXT) ?? []) faults.push(`shows "${word}"`)
  // The picture for "no data" is a fault only where the address names a record. The whole address
  // is compared, with its query.
  if (isEmpty && (WITH_RECORD as string[]).includes(address)) faults.push('shows no record')
  // The set names a button once, even if it stands in every row of a list.
  for (const words of new Set(broken)) faults.push(`has no room for the button "${words}"`)
  for (const control of new Set(nameless)) faults.push(`has no name for ${control}`)
  // `scrollWidth` grows with whatever sticks out at the right: 375 passes, 390 is told as "is 390
  // px wide".
  if (width > PHONE.viewport.width) faults.push(`is ${width} px wide`)
  return faults
}
