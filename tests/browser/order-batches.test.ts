/*
 * Locks several orders at once and shares single ones, first inside the phone app and then in a
 * plain browser. In the app the batch page opens as a second view over the list, and the share
 * message ends up in a dialog where it can be read back. In the browser the link is copied or,
 * failing that, shown.
 */
import { expect, it } from 'vitest'
import { address, asked, open, openPhone, sentTo, useBrowser } from './browser'

useBrowser()

it('locks the ticked orders in the order of ticking, and shares one with a password', async () => {
  const phone = await openPhone()
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  const list = view(1)
  await list.locator('.nav-icon').click()
  await list.getByText('批量锁定').click()

  const batch = view(2)
  const card = (desk: number) => batch.locator('.list-card', { hasText: `床次：${desk}` })
  // A search forgets what was ticked before it.
  await card(47).getByRole('checkbox').click()
  await batch.getByPlaceholder('款号或款名').fill('羽绒')
  await phone.keyboard.press('Enter')
  // The ticks have to wait for the search result. Order 47 was ticked before the search and is
  // gone from the list now.
  await card(47).waitFor({ state: 'detached' })
  await card(45).getByRole('checkbox').click()
  // A card ticks wherever it is tapped.
  await card(46).getByText('件数').click()
  await batch.getByRole('button', { name: '确定' }).dblclick()
  await card(46).waitFor({ state: 'detached' })
  // One request in spite of the double click, with the ids in the order of ticking and without 47.
  expect(await sentTo('/garment/product/orders/changeStatus')).toEqual([
    { id: '45,46', status: 2, field: 'orders_status' },
  ])
  await batch.locator('.nav-back').click()

  const shared = list.locator('.list-card', { hasText: '床次：46' })
  await shared.locator('.card-tags img').waitFor()
  await shared.getByText('更多').click()
  await list.getByRole('button', { name: '分享' }).click()
  const dialog = list.getByRole('dialog')
  await dialog.getByRole('switch').click()
  await dialog.getByText('确定').click()
  // With the switch on and nothing typed, the dialog stays open and asks for the password.
  await phone.getByTestId('toast').getByText('请输入访问密码').waitFor()
  await dialog.getByPlaceholder('请输入访问密码').fill(' 2468 ')
  await dialog.getByText('确定').dblclick()

  const shown = phone.getByTestId('dialog')
  await shown.locator('img').waitFor()
  const [created, ...more] = await asked('/share/link/create')
  expect(more).toEqual([])
  const title = '杭州禾衣制衣有限公司裁床单 第46床 轻薄短款羽绒服(YR2310)'
  // The spaces typed around the password are trimmed. Whatever day the link expires, it lasts
  // until the end of it.
  expect(created!.body).toEqual({
    name: title,
    password: '2468',
    expire_time: expect.stringMatching(/^\d{4}-\d\d-\d\d 23:59:59$/),
    share_tag: '裁床单',
    share_source_id: 46,
  })
  // The app's dialog prints the message it was given as JSON, so the test can read exactly what
  // would be shared.
  const sent = JSON.parse((await shown.locator('pre').textContent())!)
  expect(sent).toMatchObject({ title, description: title, appId: 'wx0000000000000000' })
  expect(sent.webpageUrl).toBe(`${address}/h5/#/${sent.path}`)
  await shown.getByText('Done').click()

  // The next time the same link is changed.
  await dialog.waitFor({ state: 'detached' })
  await shared.getByText('更多').click()
  await list.getByRole('button', { name: '分享' }).click()
  await dialog.getByRole('switch').click()
  await dialog.getByText('确定').click()
  // Sharing the order again changes link 5 and creates no new one. Until the request has been sent
  // the body is undefined, which fails the match and keeps the poll going.
  await expect.poll(async () => (await asked('/share/link/edit'))[0]?.body).toMatchObject({ id: 5, password: '' })
})

it.each([true, false])('gives the link to whoever shares in a browser, which copies it: %j', async (copies) => {
  const page = await open()
  await page.context().grantPermissions(copies ? ['clipboard-read', 'clipboard-write'] : [])
  if (!copies) {
    // Takes away both ways of copying, the clipboard object and execCommand, so that showing the
    // link is all that remains.
    await page.evaluate(() => {
      Object.defineProperty(navigator, 'clipboard', { value: undefined })
      document.execCommand = () => false
    })
  }
  await page.locator('.list-card').first().getByText('更多').click()
  await page.getByRole('button', { name: '分享' }).click()
  await page.getByRole('dialog').getByText('确定').click()
  const link = new RegExp(`^${address}/h5/#/.+`)
  // Ends the test here when copying is impossible: the link itself has to be readable on the page.
  if (!copies) return page.getByText(link).waitFor()
  await page.getByText('链接已复制').waitFor()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(link)
})
