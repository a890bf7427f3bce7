/*
 * Tests the table of a style's processes, for a saved style and for a new one that exists only in
 * localStorage. Each test opens an editor above the first page, types into the grid by line number
 * and column class, and then looks at the requests that were sent. Refusals, delays and double
 * taps are arranged just before the tap they are meant for. What counts is that typed work
 * survives a failure, that saving happens once, and that leaving early doesn't disturb the pages
 * below.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, asked, open, useBrowser } from './browser'

const EDIT = '/garment/style/info/edit'
const GET = '/garment/style/info/get'
/** A style of which a lot has been sewn. */
const SHIRT = 4

useBrowser()

/** Opens an editor on top of the first page. */
async function openEditor(route: string, storage: Record<string, unknown> = {}) {
  // The first page must be there already, so that the editor has something to go back to. Changing
  // just the hash keeps it alive, where loading a new address would not.
  const page = await open()
  await page.locator('.list-card').first().waitFor()
  await page.evaluate(
    ([route, storage]) => {
      // Stored before the hash changes, because the editor finds its draft there when it opens.
      // Values are written as JSON.
      for (const [key, value] of Object.entries(storage)) localStorage.setItem(key, JSON.stringify(value))
      location.hash = route
    },
    [route, storage] as const,
  )
  return page
}

const count = (page: Page, count: number) => page.getByText(`工序：${count}道`).waitFor()
/** Far from the window, lines are empty. */
const line = (page: Page, at: number) => page.locator('.process-grid .body > div > div').nth(at)
const field = (page: Page, at: number, name: string) => line(page, at).locator(`.${name} input`)
const complete = (page: Page) => page.getByRole('button', { name: '完成' })

it('changes a saved style’s processes, and keeps them through refusals and a second tap', async () => {
  const page = await openEditor(`/pages/model/newWork?id=${SHIRT}`)
  await count(page, 12)

  await line(page, 0).locator('.delete').click()
  await page.getByText('“做领”已有计件记录，不能删除').waitFor()
  // The message is a dialog, which has to be closed before the page can be used again.
  await page.locator('.van-dialog__confirm').click()

  await page.locator('.nav-icon').last().click()
  await page.getByText('历史工序').click()
  await page.locator('.entry').nth(2).click()
  await page.locator('.entry').nth(1).click()
  // Two entries tapped twice must still add two lines: 12 + 2 = 14, not 16.
  await page.getByRole('button', { name: '添加到工序表' }).dblclick()
  await count(page, 14)
  expect(await field(page, 12, 'name').inputValue()).toBe('检针')

  await page.getByRole('button', { name: '添加工序' }).click()
  // Goes to whatever has the focus, so the new line's name field must have received it.
  await page.keyboard.type('做领')
  await field(page, 14, 'price').fill('0.5')
  await complete(page).click()
  await page.getByText('工序名称重复:做领').waitFor()
  // Typed without a click: the refusal must put the cursor behind the duplicate name, which turns
  // 做领 into 做领2, as checked below.
  await page.keyboard.type('2')

  // The back end refuses this save. The page has to stay open with everything typed, as the next
  // attempt relies on it.
  await answerNext({ path: EDIT, code: 500, msg: '系统繁忙' })
  await complete(page).click()
  await page.getByText('添加失败').waitFor()
  expect(await field(page, 14, 'name').inputValue()).toBe('做领2')

  // The delay keeps the first save unanswered while the second tap arrives.
  await answerNext({ path: EDIT, delay: 300 })
  await complete(page).dblclick()
  await page.getByText('修改工序成功').waitFor()
  await page.locator('.list-card').first().waitFor()
  // The first request is the refused one and is skipped. The second is the save, and a third would
  // come from the double tap.
  const [, saved, ...more] = await asked(EDIT)
  expect(more).toEqual([])
  // 12 processes of before, two from the history and one typed make the 15 in the text.
  expect(saved!.body).toMatchObject({ id: SHIRT, style_no: 'CS2311', work: '共 15 道工序', colors: ['雾蓝', '白色'] })
  const { process, ...table } = (saved!.body as any).processs
  // The count of before is no longer right, and the back end has its own.
  expect(table).not.toHaveProperty('work')
  expect(process.slice(12).map(({ no, name }: any) => [no, name])).toEqual([
    [13, '检针'],
    [14, '拍绒'],
    [15, '做领2'],
  ])
  // The value is stored as JSON, so the quotes belong to the string.
  expect(await page.evaluate(() => localStorage.getItem('model_list_refresh_after_save'))).toBe('"1"')
})

it('clears the whole history, or nothing of it', async () => {
  const HISTORY = '/garment/style/process/history'
  const page = await openEditor('/pages/model/history')
  await page.locator('.entry').nth(9).waitFor()
  // The first confirmation fails while the history is being read. Nothing may have been deleted by
  // then, or a part of it would be gone.
  await answerNext({ path: `${HISTORY}/page`, code: 500, msg: '系统繁忙' })
  await page.getByText('清空').click()
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('系统繁忙').waitFor()
  expect(await asked(`${HISTORY}/del`)).toEqual([])
  // Confirmed again without another tap on 清空, so the failure must leave a dialog with that
  // button.
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('暂无记录').waitFor()
})

it('says that a style keeps its processes when all were deleted', async () => {
  const process = [{ no: 1, name: '上领', price: '1.2' }]
  const page = await openEditor('/pages/model/work', {
    FormData: { name: '衬衫', style_id: '', processs: { process } },
  })
  await line(page, 0).locator('.delete').click()
  await complete(page).click()
  await page.getByText('仍和原来一样').waitFor()
})

it('lets nothing be typed that could not be saved, until the style has loaded', async () => {
  // Set before the editor opens, because opening it requests the style. Only one answer is spoilt,
  // so the retry below succeeds.
  await answerNext({ path: GET, code: 500, msg: '系统繁忙' })
  const page = await openEditor(`/pages/model/newWork?id=${SHIRT}`)
  await page.getByText('加载失败，点击重试').waitFor()
  expect(await page.getByRole('button', { name: '添加工序' }).isDisabled()).toBe(true)
  await page.getByText('加载失败，点击重试').click()
  await count(page, 12)
})

it('prices a new style by size, and loses no page below when it is left while saving', async () => {
  const page = await openEditor('/pages/model/work', {
    FormData: { name: '衬衫', style_id: '', processs: { mobile_price: true, many: true, type: 0 } },
    choseSizeList: [{ name: 'S' }, { name: '均码' }],
  })
  await page.getByRole('button', { name: '分码工价' }).click()
  await page.getByRole('button', { name: '添加工序' }).click()
  await page.keyboard.type('上领')
  await field(page, 0, 'price').fill('1.2')
  // The second size gets a step of 0.15, and one tap on its plus adds it: 1.2 + 0.15 = 1.35. S has
  // no step and stays at 1.2.
  await page.locator('.heads .step input').nth(1).fill('0.15')
  await page.locator('.heads .van-icon-plus').nth(1).click()
  expect(await page.locator('.sums .size').allTextContents()).toEqual(['1.2', '1.35'])
  await page.locator('.nav-icon').last().click()
  await page.getByText('历史工序').click()
  await page.locator('.entry').nth(1).click()
  await page.getByRole('button', { name: '添加到工序表' }).click()
  const price = await field(page, 1, 'price').inputValue()
  // A process from the history must get its price for the second size as well. The line is then
  // deleted, so that one process is left to save.
  expect(await field(page, 1, 'size').nth(1).inputValue()).toBe(price)
  await line(page, 1).locator('.delete').click()

  await page.getByRole('switch').nth(1).click()
  await page.getByRole('button', { name: '选择' }).click()
  await page.getByPlaceholder('输入部位全名').fill('领子')
  await page.keyboard.press('Enter')
  // Enter adds the part with some delay, and the click that follows needs exactly one.
  await expect.poll(() => page.locator('.part').count()).toBe(1)
  await page.locator('.part').click()
  await page.getByRole('button', { name: '确定' }).click()

  // Holds the answer back for half a second, so that the page is left while the save is still
  // running.
  await answerNext({ path: '/garment/style/process/create', delay: 500 })
  await complete(page).click()
  // Pages below may have a back button too, and the last one belongs to the page on top.
  await page.locator('.nav-back').last().click()
  await page.locator('.list-card').first().waitFor()
  await expect.poll(async () => (await asked('/garment/style/process/create')).length).toBe(1)
  const [created] = await asked('/garment/style/process/create')
  expect(created!.body).toMatchObject({
    name: '衬衫',
    type: '1',
    process: [
      {
        no: 1,
        part: '领子',
        size_price: [
          { price: '1.2', sizes: ['S'] },
          { price: '1.35', sizes: ['均码'] },
        ],
      },
    ],
  })
  // The draft must be gone although the editor was left before its answer came, or the next new
  // style would start with it.
  expect(await page.evaluate(() => Object.keys(localStorage).filter((key) => /FormData|choseSize/.test(key)))).toEqual(
    [],
  )
})
