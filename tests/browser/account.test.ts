/*
 * Drives a browser through the pages that show a rich text, through the closing of an account and
 * through the feedback form. Outcomes are read from the page, from localStorage and from the
 * requests recorded for a path. A prepared answer has to be set with answerNext before the step
 * that sends its request. The tests that close an account log in through ask first and hand token
 * and key to open, so that the page starts signed in.
 */
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, openPhone, useBrowser } from './browser'

useBrowser()

const HOSTILE = `
  <p onclick="document.title='run'">Harmless</p><script>document.title = 'run'</script>
  <img src="x" onerror="document.title='run'"><svg><script>document.title='run'</script></svg>
  <a href="javascript:document.title='run'">Script</a> <a href="https://example.com">Link</a>
  <form action="https://example.com"><input type="password" placeholder="Password"><button>Sign in</button></form>
  <div class="van-popup" id="app" style="position: fixed; inset: 0; z-index: 9999; margin-left: -50px; color: red">Cover</div>
  <iframe src="https://example.com"></iframe><style>.page { display: none }</style>`

it.each(['/pages/school/video?id=2', '/pages/my/privacy'])(
  'shows only what can be read of a text: %s',
  async (route) => {
    // One record is prepared for both paths, so the same steps serve either route, whichever path
    // its text comes from.
    const record = { name: '', title: '', public_day: '', content: HOSTILE }
    await answerNext({ path: '/garment/article/info/get', data: record })
    await answerNext({ path: '/protocol/info/get', data: record })
    const page = await open(route)
    const text = page.locator('.rich-text')
    // The two clicks would run the onclick and the javascript: address in HOSTILE. Each of those,
    // like the scripts and onerror, sets the title to 'run', which is what the title is checked
    // for.
    await text.getByText('Harmless').click()
    await text.getByText('Script').click()
    expect(await page.title()).not.toContain('run')
    // This looks at what is inside .rich-text, so the class of the container itself doesn't count.
    expect(await text.locator('script, form, input, button, iframe, style, [id], [class]').count()).toBe(0)
    // Of the Cover's declarations only the colour may stay; a fixed position with its z-index
    // would lay the text over the whole page.
    expect(await text.getByText('Cover').getAttribute('style')).toMatch(/^color: red;?$/)
    const link = text.getByText('Link')
    expect([await link.getAttribute('target'), await link.getAttribute('rel')]).toEqual([
      '_blank',
      'noopener noreferrer',
    ])
  },
)

it('closes an account with the code that was sent for it, and with no other', async () => {
  const { data } = await ask('/index/login', { mobile: '13900000012', pwd: '123456' })
  const page = await open('/pages/my/logout', { Token: data.token, k: data.key })
  await page.getByRole('button', { name: '注销账号' }).click()
  await page.locator('.van-dialog__confirm').click()

  const send = page.getByRole('button', { name: '获取验证码' })
  await send.click()
  // Takes the first six digits in a row within the element, so a longer number ahead of the code
  // there would be read instead.
  const code = /\d{6}/.exec(await page.getByText(/短信验证码：\d{6}/).innerText())![0]
  await page.getByText('13900000012').waitFor()
  // While it says 请等待, the button can still be tapped, but it answers with a notice and sends no
  // second request.
  await page.getByRole('button', { name: /请等待/ }).click()
  await page.getByText('验证码已发送').waitFor()
  expect(await asked('/sms/code/send')).toHaveLength(1)

  const field = page.getByPlaceholder('请输入验证码')
  const close = page.getByRole('button', { name: '确认注销' })
  // The wrong code is 111111, or 222222 if 111111 happens to be the real one, so the two differ in
  // every run.
  await field.fill(code === '111111' ? '222222' : '111111')
  await close.click()
  await page.getByText('验证码错误').waitFor()
  await field.fill(code)
  await close.click()
  await page.getByText('账号已注销').first().waitFor()
  expect(await page.evaluate(() => localStorage.getItem('Token'))).toBeNull()
  // The login that worked at the start is now refused, which shows that the account is closed on
  // the server and not just signed out here.
  expect((await ask('/index/login', { mobile: '13900000012', pwd: '123456' })).code).toBe(500)
})

it('leaves an account that is closed though the answer got lost, and says what to do if it isn’t', async () => {
  // This is the account that the test above closes, so each test relies on starting with its data
  // restored.
  const { data } = await ask('/index/login', { mobile: '13900000012', pwd: '123456' })
  const page = await open('/pages/my/logout', { Token: data.token, k: data.key })
  await page.getByRole('button', { name: '注销账号' }).click()
  await page.locator('.van-dialog__confirm').click()
  await page.getByRole('button', { name: '获取验证码' }).click()
  const code = /\d{6}/.exec(await page.getByText(/短信验证码：\d{6}/).innerText())![0]
  await page.getByPlaceholder('请输入验证码').fill(code)
  // With the answer lost, the page can't know whether the account was closed, so it signs out and
  // tells the user how to find out.
  await answerNext({ path: '/user/signout', lost: true })
  await page.getByRole('button', { name: '确认注销' }).click()
  await page.getByText('如果还能登录，请再注销一次').waitFor()
  expect(await page.evaluate(() => localStorage.getItem('Token'))).toBeNull()
})

it('sends feedback also after the phone app has kept a cancelled pick to itself', async () => {
  const phone = await openPhone({ route: '/pages/my/feedback/feedback' })
  const view = phone.frameLocator('[data-testid="view-1"]')
  await view.getByRole('button', { name: '添加图片' }).click()
  // The page inside the phone never hears how the pick ended, and submitting must not wait for
  // that.
  await phone.getByRole('button', { name: 'No answer' }).click()
  await view.getByRole('button', { name: '提交' }).click()
  await view.locator('.van-dialog__confirm').click()
  await expect.poll(() => asked('/feedback/user/create')).toHaveLength(1)
})
