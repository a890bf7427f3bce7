/*
 * Fills in the style form and the pages it opens for colours, sizes, measures, processes and
 * categories, then checks what is saved. Choices made on a page of their own come back to the form
 * when they are confirmed, and the form sends them together in one request. The tests upset that
 * path with refused, delayed or failed answers, double taps and dictionary changes, and expect
 * nothing to be lost or saved twice. The last test does so in the phone app, where each page is a
 * view of its own.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, ask, asked, open, openPhone, sentTo, useBrowser } from './browser'

const GET = '/garment/style/info/get'
const CREATE = '/garment/style/info/create'
const EDIT = '/garment/style/info/edit'

useBrowser()

/** The line of the form with this label. */
const line = (page: Page, label: string) => page.locator('.form-line:visible', { has: page.getByLabel(label).first() })
const names = (tags: Locator) => tags.allTextContents()
/**
 * The name must match exactly, or L would also find XL. A second call on the same name unticks it
 * again.
 */
const choose = (page: Page, name: string) => page.getByRole('checkbox', { name, exact: true }).click()
const confirm = (page: Page) => page.locator('.block', { hasText: '确定' }).last().click()

it('makes a style with colours, sizes and measures, and finds it again changed', async () => {
  const page = await open('/pages/model/list')
  await page.getByText('新增款式').click()
  await line(page, '款名').locator('.form-arrow').click()
  await choose(page, 'V领T恤')
  await page.getByPlaceholder('请输入款号').fill('VL-1')

  // A typed colour, a ticked one, and one that the dictionary lacks.
  await page.getByPlaceholder('请输入颜色').fill('军绿')
  await line(page, '颜色').locator('.form-arrow').click()
  await choose(page, '酒红')
  await page.getByPlaceholder('搜索').fill('晚霞')
  await page.getByRole('button', { name: '添加颜色' }).click()
  await page.locator('.van-dialog__confirm').click()
  // Adding a colour to the dictionary doesn't tick it, so it still has to be chosen.
  await choose(page, '晚霞')
  await confirm(page)
  await line(page, '尺码').locator('.form-arrow').click()
  for (const size of ['S', 'M', 'L', 'XL', '均码']) await choose(page, size)
  await confirm(page)
  expect(await names(page.locator('.tags button'))).toEqual(['军绿', '酒红', '晚霞', 'S', 'M', 'L', 'XL', '均码'])

  await page.getByText('尺码表(cm)').click()
  await page.getByText('服装类目').click()
  await page.getByRole('button', { name: 'T恤', exact: true }).click()
  await page.getByText('智能尺寸表').click()
  // S and M are 4 apart, and the smart table carries that step on: L is never typed but holds 100
  // when the style is copied below.
  await page.getByLabel('胸围 S').fill('92')
  await page.getByLabel('胸围 M').fill('96')
  await page.getByLabel('衣长 L').fill('70')
  // Deleting the column takes the size off the style as well, so 均码 is missing from the dimensions
  // that are sent.
  await page.getByLabel('删除尺码 均码').click()

  await line(page, '工序表').click()
  await page.getByText('添加工序').click()
  await page.getByPlaceholder('工序名称').fill('合肩')
  await page.getByPlaceholder('工价').fill('0.32')
  await page.getByText('完成', { exact: true }).click()
  // The count may appear as text or within the field, so either will do.
  await page.getByText('共 1 道工序').or(page.locator('input[aria-label="工序表"]')).first().waitFor()

  // A refused save keeps all that was entered, and two taps save once.
  await answerNext({ path: CREATE, code: 1001, msg: '款号已存在' })
  const save = page.getByRole('button', { name: '保存' })
  await save.click()
  await page.getByText('款号已存在').waitFor()
  // The delay keeps the first save under way while the second tap arrives.
  await answerNext({ path: CREATE, delay: 300 })
  await save.dblclick()
  await page.getByText('添加成功').waitFor()
  const sent = await asked(CREATE)
  // One request is the refused save and one the double tap. Their equal bodies show that the
  // refusal cost none of the input.
  expect(sent).toHaveLength(2)
  expect(sent[1]!.body).toEqual(sent[0]!.body)
  expect(sent[1]!.body).toMatchObject({
    name: 'V领T恤',
    style_no: 'VL-1',
    dep_id: 0,
    category_id: 1,
    colors: ['军绿', '酒红', '晚霞'],
    dimensions: ['S', 'M', 'L', 'XL'],
    processs: { process: [{ name: '合肩', price: '0.32' }] },
  })

  // The list has the new style at once.
  const card = page.locator('.list-card', { hasText: 'VL-1' })
  // Opening the style from its card shows that the list's copy is enough to go on with, without a
  // manual reload.
  await card.getByText('修改款式').click()
  await page.getByLabel('删除 M').click()
  await page.getByText('尺码表(cm)').click()
  // The value typed here wins over the calculated one, so the copy shows 105 for XL.
  await page.getByLabel('胸围 XL').fill('105')
  await save.click()
  await page.getByText('修改成功').waitFor()

  await card.getByText('更多').click()
  await page.getByText('复制款式').click()
  await page.getByText('尺码表(cm)').click()
  // M was removed in the edit before, so the copy lacks it, while the measures of the other sizes
  // remain.
  expect(await names(page.locator('.tags button'))).toEqual(['军绿', '酒红', '晚霞', 'S', 'L', 'XL'])
  // A copy gets a style number of its own, here VL-1 with -1 added.
  expect(await page.getByPlaceholder('请输入款号').inputValue()).toBe('VL-1-1')
  const measures = ['胸围 S', '胸围 L', '胸围 XL', '衣长 L'].map((cell) => page.getByLabel(cell).inputValue())
  expect(await Promise.all(measures)).toEqual(['92', '100', '105', '70'])
})

it('offers nothing to save while the style isn’t there', async () => {
  await answerNext({ path: GET, code: 500, msg: '服务器忙' })
  const page = await open('/pages/model/add?id=3')
  await page.getByText('加载失败，点击重试').waitFor()
  // Saving a form that hasn't loaded would overwrite the style with blanks, so there is no button
  // for it.
  expect(await page.getByText('保存').count()).toBe(0)
  await page.getByText('加载失败，点击重试').click()
  await page.getByText('保存').click()
  await page.getByText('修改成功').waitFor()
  // Nothing was edited, so the body must repeat what was loaded. The id is a string because it
  // comes from the route.
  expect((await asked(EDIT))[0]!.body).toMatchObject({
    id: '3',
    style_no: 'PL2403',
    colors: ['藏青', '白色', '浅灰'],
    dep_id: 3,
  })
})

it('saves no style without the picture that is still on its way', async () => {
  const page = await open('/pages/model/add?id=3')
  const picture = page.locator('.picture')
  await picture.getByRole('button', { name: '删除' }).click()
  // The slow answer holds up the upload, so the tap on save falls into that time.
  await answerNext({ path: '/upload/policy', delay: 500 })
  // The wait has to begin before the tap, or the event could pass unnoticed. It is awaited after
  // the tap, as it can't end sooner.
  const chooser = page.waitForEvent('filechooser')
  await picture.getByRole('button').click()
  await (await chooser).setFiles('public/static/my/image/logo.png')
  // The button may already show its loading state, in which case it has no 保存 to find it by.
  await page.locator('.van-button', { hasText: '保存' }).or(page.locator('.van-button--loading')).click()
  // The delete button is back once there is a picture again, so the upload has ended.
  await picture.getByRole('button', { name: '删除' }).waitFor()
  await page.getByRole('button', { name: '保存' }).click()
  await page.getByText('修改成功').waitFor()
  const saved = (await sentTo(EDIT)).map(({ style_img }) => style_img.length)
  // One request with one picture means that the early tap sent nothing.
  expect(saved).toEqual([1])
})

it('costs a style neither pictures nor measures when a size is added', async () => {
  const made = {
    colors: ['藏青', '晨雾'],
    colors_img: [
      { color: '藏青', img: '' },
      { color: '晨雾', img: '/static/my/image/logo.png' },
    ],
    dimensions: ['加大', 'L', 'M'],
    dimension_size: [{ pos: '胸围', size: '加大', dimension: '130' }],
  }
  // The style is stored with a size and measure of its own and a picture for one colour, which the
  // form must carry through untouched.
  await ask(EDIT, { id: 3, ...made })
  const page = await open('/pages/model/add?id=3')
  await line(page, '颜色').locator('.form-arrow').click()
  // The picker is confirmed without a change, but not before it has ticked the stored colour. That
  // round trip must keep the colour's picture.
  await page.getByRole('checkbox', { name: '晨雾', checked: true }).waitFor()
  await confirm(page)
  await line(page, '尺码').locator('.form-arrow').click()
  // From 加大, L, M the taps add XL, remove L and 加大, then append both again, which gives M, XL, 加大,
  // L. The measure of 加大 has to survive its absence.
  for (const size of ['XL', 'L', '加大', '加大', 'L']) await choose(page, size)
  await confirm(page)
  await page.getByRole('button', { name: '保存' }).click()
  await page.getByText('修改成功').waitFor()
  expect((await ask(`${GET}?id=3`)).data).toMatchObject({ ...made, dimensions: ['M', 'XL', '加大', 'L'] })
})

it('keeps the chosen sizes in their order while the dictionary changes', async () => {
  const page = await open('/pages/model/add')
  await line(page, '尺码').locator('.form-arrow').click()
  // The second tap on M removes it, so 均码 and S are left.
  for (const size of ['均码', 'M', 'S', 'M']) await choose(page, size)

  await answerNext({ path: '/garment/style/dimension/create', code: 1001, msg: '尺码已存在' })
  await page.getByRole('button', { name: '自定义尺码' }).click()
  await page.getByPlaceholder('请输入尺码').last().fill('加大')
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('尺码已存在').waitFor()
  // The refused dialog stays open with its text, so confirming again is enough.
  await page.locator('.van-dialog__confirm').click()
  await choose(page, '加大')
  // M now joins at the end, behind 加大. Deleting 均码 from the dictionary then leaves S, 加大, M.
  await choose(page, 'M')

  await page.getByRole('button', { name: '删除 均码' }).click()
  await page.locator('.van-dialog__confirm:visible').click()
  await page.getByRole('button', { name: '删除 均码' }).waitFor({ state: 'detached' })
  await confirm(page)
  expect(await names(page.locator('.tags button'))).toEqual(['S', '加大', 'M'])
})

it('finds, adds and deletes categories, but none of the system’s own', async () => {
  const page = await open('/pages/model/style-category')
  const rows = page.locator('.page li')
  // This waits for the list to load. Otherwise the missing button for T恤 would mean nothing.
  await page.getByRole('button', { name: '删除 卫衣' }).waitFor()
  expect(await page.getByRole('button', { name: '删除 T恤' }).count()).toBe(0)

  await page.getByText('新增').click()
  const name = page.getByPlaceholder('请输入分类名称')
  // Blanks alone count as no name, and the spaces around a real name are cut off before it is
  // sent.
  await name.fill('  ')
  await page.locator('.van-dialog__confirm').click()
  await page.getByRole('status').getByText('请输入分类名称').waitFor()
  await name.fill(' 马甲 ')
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('添加成功').waitFor()
  expect(await sentTo('/garment/style/category/create')).toEqual([{ name: '马甲', pid: -1 }])

  await page.getByPlaceholder('请输入款式分类').fill(' 马 ')
  await page.keyboard.press('Enter')
  await expect.poll(() => names(rows)).toEqual(['马甲'])
  // The trimmed text is sent both as the search and as a filter on the name.
  expect((await asked('/garment/style/category/page')).at(-1)!.body).toMatchObject({
    search: '马',
    filter: { name: '马' },
    op: { name: 'LIKE' },
  })
  await page.getByRole('button', { name: '删除 马甲' }).click()
  await page.getByText('确定删除“马甲”吗？').waitFor()
  await page.locator('.van-dialog__confirm:visible').click()
  await page.getByText('暂无数据').waitFor()
})

it('isn’t saved by a double tap that closes the page of sizes above it, in the phone app', async () => {
  const phone = await openPhone({ route: '/pages/model/add?id=12' })
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  await view(1).locator('.form-line', { hasText: '尺码' }).locator('.form-arrow').click()
  const done = view(2).getByRole('button', { name: '确定' })
  // A trial click waits until the button is ready and still, without pressing it, so the position
  // measured next is the final one.
  await done.click({ trial: true })
  const { x, y, width, height } = (await done.boundingBox())!
  // The mouse goes to a fixed point and not to an element, so the second tap hits whatever lies
  // there once the upper page has gone.
  const tap = () => phone.mouse.click(x + width / 2, y + height / 2)
  await tap()
  await phone.getByTestId('view-2').waitFor({ state: 'detached' })
  await tap()
  // A tap that is meant for it counts.
  await view(1).getByPlaceholder('请输入款号').fill('YR-2')
  await view(1).getByRole('button', { name: '保存' }).click()
  await expect.poll(async () => (await sentTo(EDIT)).map(({ style_no }) => style_no)).toEqual(['YR-2'])
})
