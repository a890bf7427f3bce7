/*
 * Checks when the first requests of a page go out, counted per path by asked. Several tests hold
 * back base.js until a request has or hasn't been seen, so the order of sending is proved rather
 * than guessed from timing. One test reloads the web view inside the phone shell, and the last
 * puts a freshly built start-up script into the built document to see which host gets the token.
 */
import { readFile } from 'node:fs/promises'
import { expect, it } from 'vitest'
import { startScript } from '../../build/start-script'
import { asked, newPage, open, openPhone, useBrowser } from './browser'

useBrowser()

it.each([
  ['/', '/garment/product/orders/page'],
  ['/pages/production/worklist?id=40', '/garment/product/gongfei/page'],
  ['/pages/production/print?id=40', '/garment/product/orders/get'],
  ['/pages/production/workdetail?id=1', '/garment/product/gongfei/get'],
  ['/pages/model/list', '/garment/style/info/page'],
  ['/pages/out/index', '/garment/outgoing/order/page'],
  ['/pages/out/editOutgoing?id=12', '/garment/outgoing/order/get'],
  ['/pages/production/out/index?id=47', '/garment/product/orders/selectOutgoing'],
  ['/pages/dashboard/index', '/admin/user/userInfo'],
  ['/pages/my/phoneScanning/phoneScanning?no=1', '/garment/product/gongfei/get'],
  ['/pages/remuneration/salary-detail', '/admin/user/userInfo'],
  ['/pages/stock/index', '/garment/stock/info/page'],
  ['/pages/attendance-worker/attendanceWorker', '/garment/checking/record/today'],
  ['/pages/attendance-worker/attendanceWorker', '/garment/checking/rules/time'],
  ['/pages/attendance-worker/attendanceWorker', '/admin/user/userInfo'],
])('asks for what %s shows while its code loads, and not once more', async (route, path) => {
  const page = await newPage()
  // If the request depended on base.js, both would wait for each other and the poll would fail
  // after 30 seconds. The handler has to be set before open, which is when the script is fetched.
  await page.route('**/base.js', async (request) => {
    await expect.poll(() => asked(path), { timeout: 30_000 }).toHaveLength(1)
    await request.continue()
  })
  await open(route, { lang: 'zh', isSecurity: 1, Token: 'demo-owner' }, page)
  await page.waitForSelector('.page')
  // A second request by the loaded code would come about now, so the count is taken only once the
  // network is quiet.
  await page.waitForLoadState('networkidle')
  expect(await asked(path)).toHaveLength(1)
})

it.each([
  ['/pages/my/phoneScanning/phoneScanning?no=1', '/garment/product/gongfei/get'],
  ['/pages/attendance-worker/attendanceWorker', '/garment/checking/record/today'],
])('leaves %s to ask by itself while another page sends what its answer may lack', async (route, path) => {
  const page = await newPage()
  await page.addInitScript(() => {
    localStorage.setItem('work_under_way', JSON.stringify([{ works: [], page: '', since: Date.now() }]))
  })
  await page.route('**/base.js', async (request) => {
    // Waiting for userInfo first gives the zero below its meaning: without it, the path could be
    // missing merely because nothing had been sent yet.
    await expect.poll(() => asked('/admin/user/userInfo'), { timeout: 30_000 }).toHaveLength(1)
    expect(await asked(path)).toHaveLength(0)
    await request.continue()
  })
  await open(route, { lang: 'zh', isSecurity: 1, Token: 'demo-owner' }, page)
  await expect.poll(() => asked(path)).toHaveLength(1)
})

it.each(['android', 'ios', 'functions'])('asks once more when its web view loads it anew (%s)', async (kind) => {
  const phone = await openPhone({ kind })
  const card = phone.frameLocator('iframe').locator('.list-card').first()
  await card.waitFor()
  // The listener comes before the reload so that the event can't be missed. Without waiting for
  // it, the card of the old document would satisfy the next wait.
  const isLoaded = phone.waitForEvent('framenavigated')
  await phone.evaluate('phone.views[0].page.location.reload()')
  await isLoaded
  await card.waitFor()
  expect(await asked('/garment/product/orders/page')).toHaveLength(2)
})

/** The built document, as it is with these settings. */
async function documentWith(env: Record<string, string>) {
  const { configResolved, transformIndexHtml } = startScript() as any
  configResolved({ env })
  const script = await transformIndexHtml('<!-- The start-up script -->')
  const html = await readFile(`${process.env.DIST || 'dist'}/index.html`, 'utf8')
  // The script is passed through a function because a plain string would have sequences such as $&
  // in it replaced. Only the first script element without attributes is exchanged.
  return html.replace(/<script>[^]*?<\/script>/, () => script)
}

it.each([
  ['https://linked.test', ['linked.test', 'of the link']],
  ['https://stranger.test', ['localhost', '']],
])('asks %s so early only where links may name it: else a login would go to strangers', async (url, expected) => {
  const body = await documentWith({ VITE_LINKED_SERVERS: 'https://linked.test' })
  const page = await newPage()
  const sent: unknown[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/orders/page')) sent.push([new URL(request.url()).hostname, request.headers().token])
  })
  await page.route(/\/$/, (request) => request.fulfill({ body, contentType: 'text/html' }))
  // With all script files aborted, only the script within the document is left to send what is
  // collected in sent.
  await page.route('**/*.js', (request) => request.abort())
  await page.route('https://*.test/**', (request) => request.fulfill({ json: { code: 200, data: [] } }))
  await open('/', { url: `${url}/fast/com`, Token: 'of the link' }, page)
  await expect.poll(() => sent).toEqual([expected])
})
