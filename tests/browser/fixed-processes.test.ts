/*
 * Binds processes of a style to people, then edits and deletes such bindings, and looks at the
 * cards shown and at the bodies sent. Rows are found by a text they contain, and Playwright
 * refuses to click when several match, so each text has to be unique on the page at that moment.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, button, open, sentTo, useBrowser } from './browser'

const BINDINGS = '/garment/fixed/info/list-by-style'
const BIND = '/garment/fixed/info/new'

useBrowser()

const row = (page: Page, text: string) => page.locator('.row', { hasText: text })
const tick = (page: Page, text: string) => row(page, text).locator('.tick').click()

async function search(page: Page, text: string) {
  await page.locator('.search-box input:visible').fill(text)
  await page.keyboard.press('Enter')
}

it('binds a process to two people, moves one of them to another process, and takes him off it', async () => {
  const page = await open('/pages/steady-work/add')
  await tick(page, 'GZ2401')
  await button(page, '下一步').click()
  await row(page, '合肩').getByText('绑定').click()
  await page.getByRole('tab', { name: '员工' }).click()
  await tick(page, '郑海涛')
  await search(page, '高艳')
  await tick(page, '高艳红')
  await button(page, '确定').click()
  await row(page, '合肩').getByText('郑海涛、高艳红').waitFor()

  await page.goto(page.url().replace('/add', '/index'))
  // The pages below stay in the document.
  const cards = page.locator('article:visible')
  await search(page, '合肩')
  // A binding for two people shows up as a card for each. Waiting for 2 also means that the search
  // has taken effect before a card is picked.
  await expect.poll(() => cards.count()).toBe(2)
  await cards.filter({ hasText: '郑海涛' }).getByText('编辑').click()
  await tick(page, '钉扣')
  await button(page, '确认修改').click()
  // A locator searches anew at each use, so this one still finds the card after its process has
  // changed.
  const moved = cards.filter({ hasText: '郑海涛' })
  await moved.getByText('钉扣').waitFor()

  await moved.getByText('删除').click()
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('删除成功').waitFor()
  await expect.poll(() => cards.filter({ hasText: '郑海涛' }).count()).toBe(0)
  expect(await cards.filter({ hasText: '高艳红' }).count()).toBeGreaterThan(0)
})

it('changes only what the user changed, whichever answer comes last', async () => {
  const page = await open('/pages/steady-work/add')
  // The answer for style 13 is held back for 700 ms, so that it arrives after the other style has
  // been picked.
  await answerNext({ path: BINDINGS, where: { style_id: 13 }, delay: 700 })
  const late = page.waitForResponse((answer) => answer.url().includes('style_id=13'))
  // It has processes of the same names, with other people on them.
  await tick(page, 'TZ2402')
  await tick(page, 'GZ2401')
  await button(page, '下一步').click()
  // Unless the late answer has fully arrived before the panel opens, the test could pass without
  // having tried the overwriting.
  await (await late).finished()

  const sent = async () => (await sentTo(BIND)).map(({ process }) => process[0])
  await row(page, '上领').getByText('绑定').click()
  // Confirming without a change sends back what the panel holds, here nobody. Ids in these lists
  // would have come from the other style.
  await button(page, '确定').click()
  await expect.poll(sent).toMatchObject([{ current_step: '上领', staff_id_list: [], position_id_list: [] }])

  // One of the two on it stands further down than the list is loaded.
  await row(page, '做领').getByText('绑定').click()
  await page.getByRole('tab', { name: '员工' }).click()
  await search(page, '李桂兰')
  await tick(page, '李桂兰')
  await button(page, '确定').click()
  await row(page, '做领').getByText('杨翠萍', { exact: true }).waitFor()
  // Index 1 is the second request, as the first was for 上领. Only the unticked person is gone, and
  // 15 stays.
  expect((await sent())[1]).toMatchObject({ staff_id_list: [15], position_id_list: [] })
})
