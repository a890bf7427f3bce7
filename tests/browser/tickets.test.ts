/*
 * Walks one order through a correction: a ticket goes from 50 pieces down to 40, two workers'
 * reports are brought to the same sum, and the order's 1500 turns into 1490. The steps build on
 * one another, since the later figures appear only once both changes have gone through.
 */
import { expect, it } from 'vitest'
import { open, sentTo, useBrowser } from './browser'
import { readLabel } from './read-label'

useBrowser()

it('corrects a wrong quantity below what was reported, and then the reports, until all pages agree', async () => {
  const page = await open()
  const order = page.locator('.list-card', { hasText: '床次：45' })
  await order.getByText('1500').waitFor()
  await order.getByText('工菲列表').click()

  // Every question is answered with a double click, yet the check below allows just two requests:
  // one with refresh false, one with refresh true.
  const confirm = async (question: string) => {
    const dialog = page.locator('.van-dialog:visible', { hasText: question })
    await dialog.getByRole('button', { name: '确定' }).dblclick()
    await dialog.waitFor({ state: 'hidden' })
  }
  const quantity = page.locator('.num').first()
  const changed = page.getByPlaceholder('修改后的数量')
  // What was typed for one ticket isn't proposed for another.
  await page.locator('.num').nth(1).click()
  await changed.fill('7')
  await page.locator('.van-dialog__cancel:visible').click()
  await quantity.click()
  expect(await changed.inputValue()).toBe('')
  await changed.click()
  await page.keyboard.type('12.5')
  await expect.poll(() => changed.inputValue()).toBe('0')
  await changed.fill('40 件')
  await confirm('修改数量')
  await confirm('已上报 50 件')
  await confirm('多人工序')
  expect(await sentTo('/garment/product/gongfei/changeNum')).toEqual([
    { id: 906, num: 40, remark: '', refresh: false },
    { id: 906, num: 40, remark: '', refresh: true },
  ])

  await page.getByLabel('绗线 胡金凤').fill('15')
  await page.getByRole('button', { name: '确定' }).click()
  await confirm('修改上报记录')
  await expect.poll(() => quantity.textContent()).toBe('40')
  await page.getByText('1490').first().waitFor()

  await page.getByText('详情').first().click()
  expect(await readLabel(page.getByAltText('GF45-1'))).toBe('GF45-1')
  await page.getByText('计件记录').click()
  const reports = (column: string) => page.locator(`[id^="tally-${column}-0-"]`)
  await reports('name').first().waitFor()
  expect(await reports('name').allTextContents()).toEqual(['朱爱华', '胡金凤', '朱爱华(消)'])
  // The 50 marked 消 stays listed beside the new 25 + 15 = 40. At 2.6 a piece these come to 130, 65
  // and 39.
  expect(await reports('num').allTextContents()).toEqual(['25', '15', '50'])
  expect(await reports('total').allTextContents()).toEqual(['65', '39', '130'])

  // Back over the reports, the ticket's details and the ticket list to the order list.
  for (let pages = 3; pages; pages--) await page.goBack()
  await order.getByText('1490').waitFor()
})
