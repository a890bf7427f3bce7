/*
 * Tests what all pages share: signing in again, several tabs, the phone's views, failed scripts
 * and the fixed bars. Most tests disturb one thing, such as an expired login, an aborted script or
 * a half-copied file, and then check that the user gets on without losing what was typed. Those
 * about the phone reach its pages through numbered frames, while the phone's own storage and
 * messages are read outside of them. Two need a server or header lines of their own.
 */
import { cp, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import type { FrameLocator, Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { serveBuild } from '../../standins/serve'
import { address, answerNext, newPage, open, openPhone, useBrowser } from './browser'

const CUSTOMERS = '/garment/customer/info/page'
const STYLES = '/garment/style/info/page'
const OWNER = '13900000001'

useBrowser()

/**
 * Works wherever the login form is showing, whether it was opened directly or the page was led
 * there by an expired login. The terms have to be ticked before submitting.
 */
async function signIn(page: Page, mobile: string) {
  await page.getByLabel('手机号').fill(mobile)
  await page.getByPlaceholder('请输入密码').fill('123456')
  await page.locator('.terms .van-checkbox').click()
  await page.locator('button[type=submit]').click()
}

const styleNumber = (page: Page | FrameLocator) => page.getByPlaceholder('请输入款号')

describe('an expired login', () => {
  // The last value is what the form must hold afterwards: the text for the person who typed it,
  // and nothing for somebody else.
  it.each([
    ['the same person', OWNER, 'VL-1'],
    ['somebody else', '13900000011', ''],
  ])('brings %s back to the page, whose form then holds what this person typed', async (_, mobile, typed) => {
    const page = await open('/pages/model/add')
    // The waiting starts before the typing, so an answer that comes in between isn't missed. The
    // login expires only after the user is known, because the form is kept for that person.
    const known = page.waitForResponse(/userInfo/)
    await styleNumber(page).click()
    await styleNumber(page).fill('VL-1')
    await known
    await answerNext({ path: CUSTOMERS, code: 401 })
    // Opening the list of customers sends the request that is answered with 401.
    await page.getByText('客户', { exact: true }).click()
    await signIn(page, mobile)
    await page.waitForURL(/model\/add$/)
    await expect.poll(() => styleNumber(page).inputValue()).toBe(typed)
  })

  it('loads what could not be loaded, and stays renewed after a reload', async () => {
    const page = await open('/pages/model/list')
    await page.getByText('新增款式').waitFor()
    await page.locator('.search-box input').click()
    await answerNext({ path: STYLES, code: 401 })
    await page.keyboard.press('Enter')
    await signIn(page, '13900000011')
    await page.locator('article, .list-card, .style-card').first().waitFor()
    const token = () => page.evaluate(() => localStorage.getItem('Token'))
    const renewed = await token()
    await page.reload()
    await page.getByText('新增款式').waitFor()
    // The token is stored as JSON, hence the quotation mark in the patterns. It must be the new
    // one, and the reload must not replace it.
    expect([renewed, await token()]).toEqual([expect.stringMatching(/^"staff-11-/), renewed])
    await page.goto(`${address}/?factory`)
    await expect.poll(token).toMatch(/^"demo-owner-/)
  })
})

// The last two values are the contents of all style number fields and the number of messages about
// the new user. An empty list means that the page itself is gone, not merely its text.
it.each([
  ['the same person', OWNER, ['VL-1'], 0],
  ['somebody else', '13800000001', [], 1],
])(
  'keeps the open pages only for the person whose they are: %s signs in on another tab',
  async (_, mobile, forms, toasts) => {
    const page = await open('/pages/model/add')
    // A page of the same browser context shares its storage, as a second tab does.
    const other = await open('/login', undefined, await page.context().newPage())
    const known = page.waitForResponse(/userInfo/)
    await styleNumber(page).click()
    await styleNumber(page).fill('VL-1')
    await known
    // The first answer about the user has been awaited above, so this one can only come from the
    // change of login.
    const found = page.waitForResponse(/userInfo/)
    await signIn(other, mobile)
    await found
    await page.getByRole('progressbar').waitFor({ state: 'detached' })
    expect(await page.getByText('现在登录的是 何秀珍').count()).toBe(toasts)
    // evaluateAll doesn't wait and gives an empty list when nothing matches, so the progress bar
    // has to be gone before.
    expect(await styleNumber(page).evaluateAll((fields) => fields.map((field: any) => field.value))).toEqual(forms)
  },
)

it.each(['android', 'ios', 'functions'])(
  'keeps what a page was handed through a reload of its web view, and forgets it with the page (%s)',
  async (kind) => {
    const phone = await openPhone({ kind, route: '/pages/model/add' })
    const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
    // Reads the storage of the phone's page, not by way of one of its views.
    const stored = () => phone.evaluate(() => localStorage.getItem('FormData'))
    await styleNumber(view(1)).fill('VL-1')
    await view(1).getByRole('button', { name: '工序表', exact: true }).click()
    const addProcess = view(2).getByText('添加工序')
    await addProcess.waitFor()
    // This text runs in the browser, where phone is a global of the page and not the constant
    // above. Index 1 is the second view.
    await phone.evaluate('phone.views[1].page.location.reload()')
    await addProcess.click()
    expect(await stored()).toContain('VL-1')
    await view(2).locator('.nav-back').click()
    await expect.poll(() => phone.evaluate('phone.views.length')).toBe(1)
    // Going back closes the view, and what was stored for it must not reach the next page that
    // opens.
    expect(await stored()).toBeNull()
  },
)

it('shows the reason of a refusal beside the page’s own words, also where the phone shows them', async () => {
  const phone = await openPhone({ route: '/pages/model/fei/dept?id=47' })
  const page = phone.frameLocator('[data-testid="view-1"]')
  await answerNext({ path: '/garment/product/orders/changeDep', code: 1001, msg: '部门已停用' })
  await page.getByText('提交').click()
  // The pattern wants the server's reason and the page's own words in one message, shown by the
  // phone outside of the frame.
  await phone
    .getByTestId('toast')
    .getByText(/部门已停用\s修改失败/)
    .waitFor()
})

it.each(['更多', '修改单价'])('leaves open what the first half of a double tap has opened: %s', async (name) => {
  const page = await open('/pages/out/index')
  const opener = page.getByText(name, { exact: true }).first()
  await opener.waitFor()
  // However busy the machine, no time passes between the taps.
  await page.evaluate(() => Object.defineProperty(Event.prototype, 'timeStamp', { value: 1 }))
  await opener.click()
  const { x, y } = (await opener.boundingBox())!
  await page.locator('.van-overlay').first().waitFor()
  // Clicks on the same spot by coordinates, as a finger would. The click of a locator would wait
  // until nothing covers the opener.
  await page.mouse.click(x + 5, y + 5)
  // An overlay with neither class has finished opening and isn't closing, so the second tap did
  // not shut it.
  await page.locator('.van-overlay:not(.van-fade-enter-active, .van-fade-leave-active)').first().waitFor()
})

it('covers no other page while a request of one hangs', async () => {
  const page = await open('/pages/model/list')
  await page.getByText('新增款式').click()
  await answerNext({ path: CUSTOMERS, delay: 60_000 })
  await page.getByText('客户', { exact: true }).click()
  await page.getByRole('progressbar').waitFor()
  await page.goBack()
  // This click gets through only if nothing covers the list, though the request of the page just
  // left is still waiting.
  await page.getByText('新增款式').click()
})

it('offers a way on where the application script doesn’t come', async () => {
  const phone = await openPhone({ route: '/pages/model/list' })
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  const opener = view(1).getByText('新增款式')
  await opener.waitFor()
  // Aborts the script for views opened from now on. The first view has loaded its own already.
  await phone.route('**/base.js', (script) => script.abort())
  await opener.click()
  await view(2).getByRole('button', { name: '返回 / Back' }).click()
  await expect.poll(() => phone.evaluate('phone.views.length')).toBe(1)

  await opener.click()
  // Numbers of closed views aren't used again: the second is closed, so this one is the third.
  const again = view(3).getByRole('button', { name: '点击重试 / Try again' })
  await again.waitFor()
  await phone.unroute('**/base.js')
  await again.click()
  await styleNumber(view(3)).waitFor()
})

it('opens under the header lines of an earlier release, which know another start-up script', async () => {
  const page = await newPage()
  // Matches the document itself, whose address ends in a slash.
  await page.route(/\/$/, async (route) => {
    const response = await route.fetch()
    const { 'content-security-policy': policy, ...lines } = response.headers()
    // The hash in the policy is what allows an inline script with exactly that content. Without
    // it, the browser refuses to run the script.
    const earlier = policy!.replace(/'sha256-[^']+'/, '')
    await route.fulfill({ response, headers: { ...lines, 'content-security-policy': earlier } })
  })
  // Only the first attempt fails, so that the button finds the script when it tries again.
  await page.route('**/start.js', (script) => script.abort(), { times: 1 })
  await open('/pages/model/list', undefined, page)
  await page.getByRole('button', { name: '点击重试 / Try again' }).click()
  await page.getByText('新增款式').waitFor()
})

it.each([
  ['half', 0.5],
  ['empty', 0],
])('gets a page back whose file was %s, while a release was being copied', async (_, share) => {
  const folder = await mkdtemp(`${tmpdir()}/release-`)
  // Works on a copy, because the other tests are served from the build itself.
  await cp(process.env.DIST || 'dist', folder, { recursive: true })
  const [build] = await readdir(`${folder}/assets`)
  const file = `${folder}/assets/${build}/pages/model/list.js`
  const code = await readFile(file)
  // For half of an odd length, subarray drops the fraction: 1001 bytes are cut to 500. A share of
  // 0 leaves an empty file.
  await writeFile(file, code.subarray(0, code.length * share))
  const { address, server } = await serveBuild(folder)
  const page = await newPage()
  await page.goto(`${address}/#/pages/model/list`)
  const again = page.getByRole('button', { name: '重试' })
  await again.waitFor()
  // The copying is finished now, and trying again must load the whole file rather than repeat the
  // earlier failure.
  await writeFile(file, code)
  await again.click()
  await page.getByText('新增款式').waitFor()
  server.close()
  await rm(folder, { recursive: true })
})

it('offers to try again where a record can’t be drawn, and then draws it', async () => {
  const page = await open('/pages/model/list')
  // A number where the page expects colours makes drawing fail though the request succeeded. Only
  // this one answer is arranged, so the next attempt gets the real record.
  await answerNext({ path: '/garment/style/info/get', code: 200, data: { id: 1, colors: 5 } })
  await page.evaluate(() => (location.hash = '/pages/model/viewstyle?id=1'))
  await page.getByText('这个页面暂时无法显示').waitFor()
  await page.getByText('重试').click()
  await page.locator('.page:visible').getByText('款号').first().waitFor()
})

it.each(['/pages/production/batch', '/pages/production/recyclebin'])(
  'keeps the bars of %s at the window, and its last row clear of them',
  async (address) => {
    const page = await open(address)
    await page.getByText(/到底了|点击加载更多|暂无数据/).waitFor()
    const places = () =>
      page.evaluate(() => {
        const box = (selector: string) => document.querySelector(selector)!.getBoundingClientRect()
        // The foot is at the window's edge when the distance below it rounds to 0. The content may
        // reach one pixel past the top of the foot, which leaves room for fractions.
        const foot = box('.page-foot')
        return {
          title: box('.nav-bar').top,
          foot: Math.round(innerHeight - foot.bottom),
          clear: box('.page-content').bottom <= foot.top + 1,
        }
      })
    // Before scrolling, rows may lie behind the foot, so clear isn't compared yet. At the very end
    // it has to be true.
    expect(await places()).toMatchObject({ title: 0, foot: 0 })
    await page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
    expect(await places()).toEqual({ title: 0, foot: 0, clear: true })
  },
)
