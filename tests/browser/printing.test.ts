/*
 * Checks printed tickets by reading the QR codes on the drawn labels, not just by looking at the
 * page. The first test narrows the tickets down, prints them in a built-in style, then creates a
 * template in the editor, chooses it and prints with it, also when it fails to load or has
 * changed. The others cover a change of language and lost answers while a template is saved or
 * deleted. Each print needs the choice made before it, so the steps build on each other.
 */
import { expect, it } from 'vitest'
import { answerNext, asked, open, openPhone, useBrowser } from './browser'
import { readLabel } from './read-label'

useBrowser()

it('prints tickets in a built-in style and with a template made for them; every code leads to its ticket', async () => {
  const phone = await openPhone({ route: '/pages/production/print?id=46' })
  // The number of a closed view isn't used again: the page of styles is view 2 the first time and
  // view 3 the second, with the template list at 4 and the editor at 5.
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  const closeTop = () => phone.getByRole('button', { name: 'Close', exact: true }).click()
  const print = view(1)

  // Prints what is ticked, reads the labels in their order and closes the preview, so that it can
  // be called again. A label without a readable code gives undefined, which makes the comparison
  // fail.
  async function printedCodes() {
    await print.getByRole('button', { name: '打印', exact: true }).click()
    const labels = phone.getByTestId('label')
    // all() doesn't wait, and would return an empty list if no label were drawn yet.
    await labels.first().waitFor()
    const codes: (string | undefined)[] = []
    for (const label of await labels.all()) codes.push(await readLabel(label))
    await phone.getByRole('button', { name: 'Done' }).click()
    return codes
  }
  const chooseStyle = () => print.getByText('工菲样式').click()

  // All tickets are ticked at first, and none after the choice of a size.
  await print.getByText('480').waitFor()
  // Leaves size S, with 4 of the 16 bundles; the last print of this test reads 'S' from four
  // labels.
  for (const size of ['M', 'L', 'XL']) await print.getByRole('checkbox', { name: size, exact: true }).click()
  // Since the choice of sizes has unticked everything, the box in the header ticks all that is
  // still listed.
  await print.getByRole('columnheader').getByRole('checkbox').click()
  // Bundle by bundle again, when colours no longer decide the order.
  await print.getByText('按颜色打印').click()
  await print.getByText('按颜色打印').click()
  await print.getByRole('checkbox', { name: '口袋' }).click()
  // Labels name the pieces and the bundles of the whole order, whatever is listed.
  await print.getByRole('button', { name: '打印', exact: true }).click()
  for (const total of ['总件数:480', '总扎数:16']) await phone.getByText(total).first().waitFor()
  await phone.getByRole('button', { name: 'Done' }).click()
  await chooseStyle()
  await view(2).getByText('76*130').click()
  await view(2).getByText('样式6').click()
  await view(2).getByText('确定').click()
  // The print page must have taken over the style before the next print starts.
  await print.getByText('76*130 样式6').waitFor()
  expect(await printedCodes()).toEqual(['GF46-1', 'GF46-2', 'GF46-3', 'GF46-4'])

  await chooseStyle()
  await view(3).getByText('自定义模板管理').click()
  await view(4).getByText('新建模板').click()
  const editor = view(5)
  await editor.getByPlaceholder('裁床工菲标签').fill('扎号 & 码')
  await editor.getByText('新增行').click()
  const choose = async (field: string, option: string) => {
    await editor.getByRole('button', { name: field, exact: true }).click()
    await editor.getByRole('option', { name: option, exact: true }).click()
  }
  await choose('行类型', '二维码+1标签')
  await choose('标签', '扎号')
  await editor.getByPlaceholder('不截断留空').fill('12')
  // The second tap comes while the first may still be saving. The check that follows allows one
  // request to create the template, and no more.
  await editor.getByText('保存模板').dblclick()
  await view(4).getByText('扎号 & 码').waitFor()
  const [created, ...more] = await asked('/print/garmentPrintTemplate/create')
  expect(more).toEqual([])
  // The paper wasn't touched in the editor, so 40*60 is its default. The template is looked for
  // under that paper further down.
  expect(created!.body).toMatchObject({ target_port: 0, name: '扎号 & 码', paper: '40*60' })
  // The content is sent as a JSON string inside the body, hence the parsing. The length typed as
  // '12' has become a number.
  expect(JSON.parse((created!.body as { content: string }).content).rows).toEqual([
    {
      ...{ type: 'qrcode-text1', label: 'quality.gongfei', label1: 'print.B/No', qrField: 'quality.gongfei' },
      ...{ content: '', fontSize: 'normal', maxLen: 12, noValHide: false },
    },
  ])
  // Closes the template list, view 4, to get back to the page of styles below it.
  await closeTop()

  await view(3).getByText('自定义模板', { exact: true }).click()
  await view(3).getByText('外发大标').waitFor()
  // From the tap on, no template for the other paper can be taken.
  await answerNext({ path: '/print/garmentPrintTemplate/list-by-paper', delay: 1000 })
  await view(3).getByText('40*60').click()
  // count() answers at once, while the new list is still held back. An assertion that retries
  // would also pass if the old template went away late.
  expect(await view(3).getByText('外发大标').count()).toBe(0)
  await view(3).getByRole('radio', { name: '扎号 & 码' }).click()
  // The preview has a sample ticket number, as no real ticket is involved yet.
  expect(await readLabel(view(3).locator('figure svg'))).toBe('000000-1-1')
  await view(3).getByText('扎号:扎号示').waitFor()
  // The page goes on living when the template doesn't come.
  await answerNext({ path: '/print/garmentPrintTemplate/get', times: 2, code: 500 })
  await view(3).getByText('确定').click()
  await print.getByText('40*60 扎号 & 码').waitFor()
  await print.getByRole('button', { name: '打印', exact: true }).click()
  await phone.getByTestId('toast').getByText('模板内容为空').waitFor()
  expect(await printedCodes()).toEqual(['GF46-1', 'GF46-2', 'GF46-3', 'GF46-4'])

  // Somebody has changed the template since it was chosen.
  const content = { rows: [{ type: 'qrcode', qrField: 'print.size' }] }
  await answerNext({ path: '/print/garmentPrintTemplate/get', code: 200, data: { content } })
  expect(await printedCodes()).toEqual(['S', 'S', 'S', 'S'])
})

it('prints the chosen style after a change of language', async () => {
  const phone = await openPhone({ route: '/pages/production/print?id=46' })
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  await view(1).getByText('工菲样式').click()
  await view(2).getByText('样式5').click()
  await view(2).getByText('确定').click()
  await view(1).getByText('40*80 样式5').waitFor()

  // Only the first question mark is replaced, so the rest of the address stays as it was. The
  // phone loads anew and counts its views from 1 again.
  await phone.goto(phone.url().replace('?', '?lang=en&'))
  // The style was chosen as 样式5 and comes back as Layout 5, so the choice must not depend on the
  // translated name.
  await view(1).getByText('40*80 Layout 5').waitFor()
  await view(1).getByText('480').waitFor()
  await view(1).getByRole('button', { name: 'Print', exact: true }).click()
  expect(await readLabel(phone.getByTestId('label').first())).toBe('GF46-1')
})

it('keeps and deletes a template once, though the answers get lost', async () => {
  const page = await open('/pages/production/print-template-list')
  await page.getByText('新建模板').click()
  const name = page.getByPlaceholder('裁床工菲标签')
  await name.fill('腰头标')
  await page.getByText('新增行').click()
  // The template is created but the answer doesn't arrive, and the request for the list that could
  // settle the matter fails too. The page can't know the outcome and has to say so.
  await answerNext({ path: '/print/garmentPrintTemplate/create', lost: true })
  await answerNext({ path: '/print/garmentPrintTemplate/list-by-paper', broken: true })
  await page.getByText('保存模板').click()
  await page.getByText('还不知道是否成功').waitFor()
  // Saving again under another name must change the template that already exists: the card gets
  // the new name while the count of create requests stays at one.
  await name.fill('腰头小标')
  await page.getByText('保存模板').click()
  const card = page.locator('.card:visible', { hasText: '腰头小标' })
  await card.waitFor()
  expect(await asked('/print/garmentPrintTemplate/create')).toHaveLength(1)

  // The deletion takes place without an answer. The card must still go, and the last wait makes
  // sure that other templates are still listed.
  await answerNext({ path: '/print/garmentPrintTemplate/del', lost: true })
  await card.getByText('删除').click()
  await page.locator('.van-dialog__confirm').click()
  await card.waitFor({ state: 'detached' })
  await page.locator('.card:visible').first().waitFor()
})
