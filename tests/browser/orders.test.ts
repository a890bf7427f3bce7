/*
 * Covers the list of orders from start to finish: loading, searching, filtering, locking, and
 * keeping its place when the user leaves and comes back. Many tests disturb the start with broken
 * addresses, failing networks, refused storage or a lost login, and expect the list to appear in
 * the end or a message that says what went wrong. What was loaded is mostly judged by the requests
 * to the list path. The last test repeats the basic steps inside the phone app.
 */
import { expect, it } from 'vitest'
import { address, answerNext, asked, newPage, open, openPhone, sentTo, useBrowser } from './browser'

const LIST = '/garment/product/orders/page'
const STATUS = '/garment/product/orders/changeStatus'

useBrowser()

it('shows every order, finds one, and filters by origin', async () => {
  const page = await open()
  const cards = page.locator('.list-card')
  await cards.nth(9).waitFor()
  while (!(await page.getByText('到底了哦~').isVisible())) {
    const count = await cards.count()
    await page.mouse.wheel(0, 9000)
    // Waits for more cards or for the end of the list. Without it the loop would go on scrolling
    // before the rows of the last scroll had arrived.
    await expect.poll(async () => (await cards.count()) > count || page.getByText('到底了哦~').isVisible()).toBeTruthy()
  }
  expect(await cards.count()).toBe(47)

  await page.getByPlaceholder('款号、款名或床次').fill('羽绒')
  await page.keyboard.press('Enter')
  await expect.poll(() => cards.filter({ hasNotText: '羽绒' }).count()).toBe(0)
  // An empty list would pass the check above too, so there must be a hit as well.
  expect(await cards.count()).toBeGreaterThan(0)
  await page.locator('.search-box .van-icon-clear').click()

  await page.getByText('来源').click()
  await page.getByRole('option', { name: '自产' }).click()
  await page.getByText('确定').click()
  // Looks at the latest request to the list, and polls because it may not have been sent yet when
  // 确定 returns.
  await expect.poll(async () => (await asked(LIST)).at(-1)!.body).toMatchObject({ filter: { outgoing_status: 0 } })
  await page.getByText('来源').click()
  await page.getByText('重置').click()
  await page.getByText('确定').click()
  await expect.poll(async () => (await asked(LIST)).at(-1)!.body).toMatchObject({ filter: {} })
})

it('locks an order once, and then offers only what a locked one allows', async () => {
  const page = await open('/', { lang: 'en', Token: 'demo-owner' })
  const card = page.locator('.list-card').first()
  await card.getByText('More').click()
  await page.getByRole('button', { name: 'Outsource', exact: true }).waitFor()
  await page.getByRole('button', { name: 'Lock' }).click()
  // Holds the answer back for 300 ms, so that the second click of the double click falls into the
  // time when the first request is still open.
  await answerNext({ path: STATUS, delay: 300 })
  await page.locator('.van-dialog__confirm').dblclick()
  // A padlock takes the place of the order's state.
  await card.locator('.card-tags img').waitFor()
  expect(await sentTo(STATUS)).toEqual([{ id: '47', status: 2, field: 'orders_status' }])

  await card.getByText('More').click()
  await page.getByRole('button', { name: 'Unlock' }).waitFor()
  // Compares the whole menu with its order, so an entry that a locked order must not offer makes
  // the test fail too.
  expect(await page.locator('.menu .menu-row').allTextContents()).toEqual([
    'Outsource',
    'View processes',
    'Departments',
    'Unlock',
    'Share',
  ])
})

it('keeps the list and its place after the schedule, and loads it anew after other pages', async () => {
  const page = await open()
  await page.locator('.list-card').nth(9).waitFor()
  // Loading anew begins with page 1, while scrolling asks for later pages. Counting the requests
  // for page 1 therefore counts the fresh starts.
  const starts = async () => (await asked(LIST)).filter(({ body }) => (body as { pageNo: number }).pageNo === 1).length
  await page.evaluate(() => scrollTo(0, 700))
  await page.locator('.list-card').nth(3).getByText('生产进度').click()
  await page.locator('.nav-back:visible').click()
  // The place is restored some time after the way back, hence the poll. One start so far means
  // that the list was kept and not loaded again.
  await expect.poll(() => page.evaluate(() => scrollY)).toBe(700)
  expect(await starts()).toBe(1)

  await page.locator('.list-card').nth(3).getByText('工菲列表').click()
  // The first card is order 47, so index 3 is order 44.
  expect(page.url()).toMatch(/#\/pages\/production\/worklist\?id=44$/)
  await page.goBack()
  await expect.poll(starts).toBe(2)

  // From the schedule, too, where tickets were marked as finished.
  await page.locator('.list-card').nth(3).getByText('生产进度').click()
  await page.locator('button.name').first().click()
  await page.locator('.mark').first().click()
  await page.getByText('取消完成').first().waitFor()
  // Goes back two steps at once, over the schedule to the list. The list can't rely on having been
  // left for the schedule: finished tickets may have changed what it shows.
  await page.evaluate(() => history.go(-2))
  await expect.poll(starts).toBe(3)
})

it('comes back to a long list with all its rows, and goes on from there though its end was reached while it loaded', async () => {
  const page = await open()
  const cards = page.locator('.list-card')
  await cards.nth(9).waitFor()
  await page.evaluate(() => scrollTo(0, 300))
  await cards.nth(19).waitFor()
  // Twenty rows are on the page by now, and coming back asks for all of them in one request. The
  // delay leaves time to scroll while it is open.
  await answerNext({ path: LIST, where: { pageSize: 20 }, delay: 500 })
  // The wait is set up before the event that causes the request, so the answer can't slip by
  // unnoticed.
  const isAnswered = page.waitForResponse(`**${LIST}`)
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  // Cards have their height when they are drawn: only a second move there finds the page as high as it stays.
  for (const left of [1500, 1400]) {
    // Measured from the bottom: 1500 and then 1400 pixels are left below the top of the window,
    // near enough to the end to count as reaching it while the rows are still loading.
    await page.evaluate((left) => scrollTo(0, document.documentElement.scrollHeight - left), left)
    // Resolves after the next frame has been drawn: the callback runs before drawing, and the
    // timeout inside it after that.
    await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn))))
  }
  await isAnswered
  await page.getByText('点击加载更多').waitFor()
  expect(await cards.count()).toBe(20)
  // A small movement has to be enough to load the next rows, which brings the list from 20 to at
  // least 30.
  await page.mouse.wheel(0, 100)
  await cards.nth(29).waitFor()
})

it('scrolls a page that the phone app opens over a sheet', async () => {
  const page = await open()
  await page.locator('.list-card').first().getByText('更多').click()
  await page.getByRole('button', { name: '取消' }).waitFor()
  // The app asks for another page while the sheet is still open. A sheet that holds the page below
  // it in place must not do so for the page that follows.
  await page.evaluate(() => window.receiveAppMessages('route', { url: '/pages/production/batch' }))
  await page.locator('.check').nth(9).waitFor()
  await page.mouse.wheel(0, 500)
  await expect.poll(() => page.evaluate(() => scrollY)).toBeGreaterThan(0)
})

// The first address carries text that starts like JSON and isn't, the second has incomplete
// percent escapes, on which decodeURIComponent throws. Neither may keep the list from starting.
it.each(['/#/?app=%7Bbroken', '/#/?x=%E0%A4%A&y=%'])('starts at the broken address %s', async (path) => {
  const page = await newPage()
  await page.goto(address + path)
  await page.locator('.list-card').first().waitFor()
})

it.each([
  ['a gateway’s page instead of rows', { status: 502, contentType: 'text/html', body: '<html>Bad gateway</html>' }],
  ['an empty answer', { body: '' }],
  ['a network that is gone', undefined],
])('tells %s from an empty list, and tries again', async (_, answer) => {
  const page = await newPage()
  // Set before the page is opened, so that already the first request for the list fails. Without
  // an answer the request is aborted, as if there were no network.
  await page.route(`**${LIST}`, (route) => (answer ? route.fulfill(answer) : route.abort()))
  await page.goto(address)
  const again = page.getByText('加载失败，点击重试')
  await again.waitFor()
  // The route has to be lifted before the click, or the new try would fail like the first.
  await page.unroute(`**${LIST}`)
  await again.click()
  await page.locator('.list-card').first().waitFor()
})

it('says so when a tap needs code that does not come', async () => {
  const page = await open()
  await page.locator('.list-card').first().getByText('更多').click()
  // The code for the dialog is fetched at the tap on 锁定, so blocking it after the list has loaded
  // is early enough.
  await page.route('**/dialog-kit*', (route) => route.abort())
  await page.getByRole('button', { name: '锁定' }).click()
  await page.getByText('没有成功，请检查网络后重试').waitFor()
})

it('starts where the browser refuses to store anything', async () => {
  const page = await newPage()
  // Init scripts run before the page's own on each load, the reload included. Here even reading
  // window.localStorage throws, so checking whether it exists is not enough.
  await page.addInitScript(() => {
    Object.defineProperty(window, 'localStorage', {
      get() {
        throw new Error('refused')
      },
    })
  })
  await page.goto(address)
  await page.locator('.list-card').first().waitFor()
  await page.reload()
  await page.locator('.list-card').first().waitFor()
})

it('signs in again after a lost login, and comes back to the page', async () => {
  const page = await open('/', { Token: 'gone' })
  await page.getByLabel('手机号').fill('13900000001')
  await page.getByPlaceholder('请输入密码').fill('123456')
  await page.getByRole('checkbox').click()
  await page.getByRole('button', { name: '登录' }).click()
  await page.locator('.list-card').first().waitFor()
  // The old token must leave the address together with the login it stood for.
  expect(page.url()).not.toContain('gone')
})

it('gives the login to no server that a link names', async () => {
  const page = await open()
  await page.locator('.list-card').first().waitFor()
  const tokens: (string | undefined)[] = []
  await page.route('https://stranger.test/**', (route) => {
    tokens.push(route.request().headers().token)
    // The header lets the browser send requests with headers of their own to this other origin.
    // Otherwise they might be stopped before their token could be seen.
    return route.fulfill({ json: { code: 500, msg: '' }, headers: { 'Access-Control-Allow-Headers': '*' } })
  })
  // The added query makes this a real load. If just the part after # changed, the browser would
  // stay in the running page.
  await page.goto(`${address}/?again#/?app=${encodeURIComponent('{"url":"https://stranger.test/"}')}`)
  // At least one request has to arrive there first. With none, the empty list of tokens below
  // would prove nothing.
  await expect.poll(() => tokens.length).toBeGreaterThan(0)
  expect(tokens.filter(Boolean)).toEqual([])
})

it.each<Record<string, string>>([
  { kind: 'android', inject: 'early' },
  { kind: 'ios', inject: 'late', secure: '1' },
  { kind: 'functions', inject: 'early', lang: 'en' },
])('is walked through in the phone app: $kind, $inject', async (settings) => {
  const phone = await openPhone(settings)
  const list = phone.frameLocator('[data-testid="view-1"]')
  await list.locator('.list-card').first().waitFor()
  if (settings.lang) await list.getByText('Cutting orders').waitFor()
  // Counted beforehand, because what matters is that coming back from the tickets adds exactly one
  // request.
  const requests = (await asked(LIST)).length

  await list.locator('.card-buttons .van-button').nth(1).click()
  const tickets = phone.frameLocator('[data-testid="view-2"]')
  await tickets.locator('.nav-back').click()
  await expect.poll(async () => (await asked(LIST)).length).toBe(requests + 1)

  // The app pushes a page into the view that is already open, and takes it away again. The list
  // has to be there afterwards.
  await phone.getByRole('button', { name: 'Push route' }).click()
  await list.locator('.nav-back').last().waitFor()
  await phone.getByRole('button', { name: 'Push back' }).click()
  await list.locator('.list-card').first().waitFor()
})
