/*
 * Walks through three pages around the orders: the bin, the stock and the entry to editing
 * processes. The steps of a test build on each other, as the bin needs the orders deleted before
 * it and the stock figures add up over several bookings. Double clicks and a lost answer check
 * that work is booked once.
 */
import { expect, it } from 'vitest'
import { answerNext, asked, open, openPhone, sentTo, useBrowser } from './browser'

useBrowser()

it('deletes an order, restores it from the bin, and finds it in the list again', async () => {
  const page = await open()
  const card = (desk: number) => page.locator('.list-card', { hasText: `床次：${desk}` }).last()
  for (const desk of [45, 44]) {
    await card(desk).getByText('更多').click()
    await page.getByRole('button', { name: '删除' }).click()
    await page.locator('.van-dialog__confirm').click()
    await card(desk).waitFor({ state: 'detached' })
  }

  await page.locator('.nav-icon').click()
  await page.getByRole('menuitem', { name: '回收站' }).click()
  const restore = page.getByRole('button', { name: '恢复' })
  await card(45).waitFor()
  // Nothing is ticked yet, so this leads to a message and to no request. The single recover body
  // expected below confirms it.
  await restore.click()
  await page.getByText('请先勾选裁床单').waitFor()
  await card(44).getByRole('checkbox').click()
  await restore.dblclick()
  await card(44).waitFor({ state: 'detached' })
  expect(await sentTo('/garment/product/orders/recover')).toEqual([{ ids: [44] }])

  // Order 44 has left the bin by now, so this deletes 45 from there as well, and the bin is empty
  // afterwards.
  await page.getByText('全选').click()
  await page.getByRole('button', { name: '删除' }).click()
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('暂无数据').waitFor()

  await page.goBack()
  await card(44).waitFor()
  // Read once and without waiting, which is enough because 44 is already showing in the reloaded
  // list.
  expect(await card(45).count()).toBe(0)
})

it('takes garments into stock and out of it, but never more than there are', async () => {
  // The sums come with the first page of the list, and outlive the next one.
  await answerNext({ path: '/garment/stock/info/page', where: { pageNo: 2 }, code: 200, data: [] })
  const page = await open('/pages/stock/index')
  const card = page.locator('.list-card', { hasText: 'YR2315-A' })
  const dialog = page.getByRole('dialog')
  const total = page.locator('dd').last()
  const stock = card.getByText(/^库存总数：\d+$/)
  // "库存总数：120" is split at the colon and gives 120. For the total below, parseInt simply stops at
  // the unit, so "3400件" gives 3400.
  const before = parseInt((await stock.textContent())!.split('：')[1]!)
  const all = parseInt((await total.textContent())!)
  await page.evaluate(() => scrollTo(0, document.documentElement.scrollHeight))
  await page.getByText('到底了哦~').waitFor()
  // The second page came back empty. The total from the first page must still stand.
  expect(await total.textContent()).toBe(`${all}件`)

  async function book(button: string, num: string, size = 'XL') {
    await card.getByRole('button', { name: button }).click()
    await dialog.getByPlaceholder('请输入数量').fill(num)
    await dialog.getByText('砖红').click()
    // Confirmed without a size on purpose: the dialog has to ask for one and stay open. The double
    // click after the choice must book once.
    await dialog.getByText('确定').click()
    await page.getByText('请选择尺寸').waitFor()
    // Without exact, the size L would also match XL.
    await dialog.getByText(size, { exact: true }).click()
    await dialog.getByText('确定').dblclick()
    await dialog.waitFor({ state: 'detached' })
  }
  await answerNext({ path: '/garment/stock/info/in', lost: true })
  await book('入库', '300', 'L')
  await page.getByText('可能已经保存').waitFor()
  // Another size is other work, about which nobody is asked.
  await book('入库', '700')
  // The 300 whose answer got lost count as well: 300 + 700 = 1000. The 5000 are refused, and 400
  // taken out leave 600 more than before.
  await card.getByText(`库存总数：${before + 1000}`).waitFor()
  await book('出库', '5000')
  await page.getByText(/砖红 XL 只有 \d+ 件库存/).waitFor()
  await book('出库', '400')
  await card.getByText(`库存总数：${before + 600}`).waitFor()
  expect(await total.textContent()).toBe(`${all + 600}件`)
  // Two bookings in, although the first lost its answer and both were confirmed with a double
  // click.
  expect(await asked('/garment/stock/info/in')).toHaveLength(2)

  await page.getByText('库存记录').click()
  // The latest booking is expected on top, so it is 700 here and not the 300 booked before it.
  const firstRow = page.locator('.scroll-table .row').nth(1)
  await firstRow.getByText('700').waitFor()
  await page.getByRole('tab', { name: '出库' }).click()
  await firstRow.getByText('400').waitFor()
})

it('finds the processes to edit by a scanned ticket, and by bed and bundle', async () => {
  const phone = await openPhone({ route: '/pages/update-process/index' })
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  const entry = view(1)
  const toast = (text: string) => phone.getByTestId('toast').filter({ hasText: text }).waitFor()
  const scan = async (code: string) => {
    await entry.getByText('扫描').click()
    await phone.getByRole('textbox', { name: 'Code' }).fill(code)
    await phone.getByRole('button', { name: 'Scan', exact: true }).click()
  }
  const opened = () => sentTo('/garment/style/info/get')

  // Characters that have a meaning in an address have to survive the way to the input field. A
  // code that isn't found stays there to be corrected, while one that is found leaves the field
  // empty.
  await scan('100% & more')
  await toast('没有找到这张工菲')
  expect(await entry.getByLabel('手动输入').inputValue()).toBe('100% & more')
  await scan('GF45-2')
  // The match also fixes the length: the scan that found nothing has opened no style.
  await expect.poll(opened).toMatchObject([{ id: '12' }])
  await view(2).locator('.nav-back').click()
  expect(await entry.getByLabel('手动输入').inputValue()).toBe('')

  // The bundle can't be chosen before the bed, as bundles are offered for a given bed.
  await entry.getByText('请选择').last().click()
  await toast('请先选择床次')
  await entry.getByText('请选择').first().click()
  await entry.getByRole('option', { name: '44床' }).click()
  await entry.getByRole('button', { name: '44床' }).waitFor()
  await entry.getByRole('button', { name: '请选择' }).click()
  await entry.getByRole('option', { name: '扎' }).first().click()
  await expect.poll(opened).toMatchObject([{ id: '12' }, { id: '1' }])
})
