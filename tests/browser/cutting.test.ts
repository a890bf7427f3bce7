/*
 * Fills in the grid of a cutting order as a user would and checks the order that is sent to be
 * created. Colours and sizes are chosen first, because the rows stand for colours and the pairs of
 * fields in them for sizes. Numbers typed into one field spread to others, so most expectations
 * follow from that copying. The tests of failure put a refused or lost answer before a submit and
 * compare the successive requests. A successful submit ends on the print page, whose address
 * carries the id of the new order.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { answerNext, open, sentTo, useBrowser } from './browser'

const CREATE = '/garment/product/orders/create'

useBrowser()

/** The field of a colour's row: bundles and pieces of the first size, then those of the next. */
const field = (page: Page, row: number, at: number) => page.locator('tbody tr').nth(row).locator('input').nth(at)

async function choose(page: Page, ...names: string[]) {
  // The match is exact because a loose one for S would also find any longer label with an s in it.
  for (const name of names) await page.locator('.choice-chip').getByText(name, { exact: true }).click()
}

/** A long press, and a drag onto another item. */
async function drag(page: Page, item: Locator, target: Locator) {
  // Both places are measured before the press, since a lifted item may shift the others.
  const [from, to] = [(await item.boundingBox())!, (await target.boundingBox())!]
  await page.mouse.move(from.x + 10, from.y + 10)
  await page.mouse.down()
  // Moving before the item is lifted would not be a drag, as the long press has to take hold
  // first.
  await page.locator('.lifted').waitFor()
  await page.mouse.move(to.x + 10, to.y + 10)
  await page.mouse.up()
}

it('cuts a style that was picked: copied down and right, sizes reordered, and listed with its pieces', async () => {
  const page = await open()
  await page.locator('.nav-icon').click()
  await page.getByText('新建裁床单').click()
  await page.getByText('请选择款名').click()
  await page.locator('.list-card').getByText('亚麻休闲衬衫').click()

  await choose(page, '米杏', '豆绿', 'S', 'M', 'L')
  // Bundles are copied down and pieces to the right. The 3 reaches S of the second colour, and the
  // 20 reaches M and L of the first. The 15 starts at M and goes on to L, which leaves S of the
  // second colour at 0 pieces.
  await field(page, 0, 0).fill('3')
  await field(page, 0, 1).fill('20')
  await field(page, 1, 3).fill('15')
  await page.getByText('尺码排序').click()
  const sizes = page.locator('.drag-item')
  // Taking S onto the place of L moves the other two up, and the grid's order of sizes becomes the
  // order in the request.
  await drag(page, sizes.nth(0), sizes.nth(2))
  expect(await sizes.allTextContents()).toEqual(['M', 'L', 'S'])
  // Three bundles of S and one each of the others, 20 pieces in all; of the second colour none of S, 15 of the others.
  await page.getByText('总件数：130 件').waitFor()
  await page.getByPlaceholder('请输入裁床编号').fill(' C-1 ')
  await page.getByRole('button', { name: '提交' }).click()

  await expect.poll(() => page.url()).toMatch(/print\?id=48&hideNav=1$/)
  const [body] = await sentTo(CREATE)
  expect(body).toMatchObject({ style_id: 5, colors: ['米杏', '豆绿'], dimensions: ['M', 'L', 'S'], order_no: ' C-1 ' })
  // Cells go colour by colour, sizes in their new order. The one without pieces is sent as well,
  // as 3×0.
  expect(body.gongfeis.map((cell: any) => `${cell.color} ${cell.dimension} ${cell.bundle_num}×${cell.num}`)).toEqual([
    ...['米杏 M 1×20', '米杏 L 1×20', '米杏 S 3×20'],
    ...['豆绿 M 1×15', '豆绿 L 1×15', '豆绿 S 3×0'],
  ])

  await page.goBack()
  await page.locator('.list-card').first().getByText('130').waitFor()
})

it('asks about a taken cutting number, and keeps form, own bundle numbers and token when creating fails', async () => {
  const page = await open('/pages/model/fei/index?id=1')
  await choose(page, '白色', 'S')
  await field(page, 0, 0).fill('2')
  await field(page, 0, 1).fill('10')
  await page.getByText('自定义扎号').click()
  const numbers = page.locator('.scroll-table input')
  // Two bundles are numbered from 1, so typing 2 for the first collides with the second. Counting
  // on downwards from the first then gives 2 and 3.
  await numbers.nth(0).fill('2')
  const submit = page.getByRole('button', { name: '提交' })
  await submit.click()
  await page.getByText('扎号重复: 2').waitFor()
  await page.getByText('向下递增').first().click()

  await answerNext({ path: '/garment/product/orders/check-order-no', code: 1001 })
  await page.getByPlaceholder('请输入裁床编号').fill('C-1')
  await submit.click()
  // This answer is prepared only now because the create request waits for the question about the
  // taken number to be confirmed.
  await answerNext({ path: CREATE, code: 500, msg: '系统繁忙' })
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('系统繁忙').waitFor()
  expect(await numbers.nth(1).inputValue()).toBe('3')
  await submit.click()

  await expect.poll(() => page.url()).toContain('print?id=48')
  const [first, second] = await sentTo(CREATE)
  // The bodies are compared as a whole. Anything the form makes up for an attempt, a token
  // included, must therefore be kept for the next one.
  expect(second).toEqual(first)
  // The typed number stays a string while the counted one is a number, and the comparison tells
  // them apart.
  expect(first.customize_data.map(({ pk, bundle_num }: any) => [pk, bundle_num])).toEqual([
    [1, '2'],
    [2, 3],
  ])
})

it('makes no 125 of 12.5 pieces, and asks before it empties the grid', async () => {
  const page = await open('/pages/model/fei/index?id=1')
  await choose(page, '白色', 'S', 'M', 'L')
  // Leaving a field does the copying. The 20 goes from S to M and L, then the 30 from M to L,
  // which gives 20, 30 and 30, or 80 pieces with one bundle each.
  for (const [at, pieces] of [
    [1, '20'],
    [3, '30'],
  ] as const) {
    await field(page, 0, at).fill(pieces)
    await field(page, 0, at).blur()
  }
  await field(page, 0, 3).focus()
  // Typing sends single keys, so the point arrives on its own after 12. The refused entry leaves
  // the former 30 in place, and no 5 may be appended to make 125.
  await page.keyboard.type('12.5')
  await page.getByText('不能输入小数点').waitFor()
  expect(await Promise.all([1, 3, 5].map((at) => field(page, 0, at).inputValue()))).toEqual(['20', '30', '30'])

  const clear = page.getByRole('button', { name: '清空' })
  await clear.click()
  await page.locator('.van-dialog__cancel').click()
  await page.getByText('总件数：80 件').waitFor()
  await clear.click()
  await page.locator('.van-dialog__confirm').click()
  await page.getByText('总件数：0 件').waitFor()
})

it('changes the departments of an order', async () => {
  const page = await open()
  await page.locator('.list-card').first().getByText('更多').click()
  await page.locator('.menu-row').getByText('生产部门').click()
  await page.locator('.van-cell').click()
  await page.getByRole('option', { name: '质检部' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '提交' }).click()
  await page.getByText('修改成功').waitFor()
  // One department is clicked, yet two ids are sent: the choice is added to what the order already
  // had.
  expect(await sentTo('/garment/product/orders/changeDep')).toEqual([{ id: '47', dep_ids: '4,6' }])
})

it('sends no pieces that were copied by the very tap on the button', async () => {
  const page = await open('/pages/model/fei/index?id=1')
  // A double tap chooses once.
  for (const name of ['白色', 'S', 'M']) await page.locator('.choice-chip').getByText(name, { exact: true }).dblclick()
  await field(page, 0, 1).fill('10')
  // The tap takes the focus from the field, and only then is the 10 copied to M. As nobody has
  // seen that number yet, the submit is held back once.
  await page.getByRole('button', { name: '提交' }).click()
  await page.getByText('请核对后再提交').waitFor()
  expect(await field(page, 0, 3).inputValue()).toBe('10')
  // M is the last size, so leaving this field copies nothing further and the next tap goes
  // through.
  await field(page, 0, 3).fill('12')
  await page.getByRole('button', { name: '提交' }).click()
  await expect.poll(() => page.url()).toContain('print?id=48')
  expect((await sentTo(CREATE)).map(({ gongfeis }) => gongfeis.map(({ num }: any) => num))).toEqual([[10, 12]])
})

it('tells that an earlier attempt has made an order, when the form has changed since', async () => {
  const page = await open('/pages/model/fei/index?id=1')
  await choose(page, '白色', 'S')
  await field(page, 0, 1).fill('10')
  const submit = page.getByRole('button', { name: '提交' })
  // The order is made here although the page hears nothing of it. That is why the one made at the
  // end has the id 49 and not 48.
  await answerNext({ path: CREATE, lost: true })
  await submit.click()
  await page.getByText('还不知道是否成功').waitFor()

  await page.getByPlaceholder('请输入裁床编号').fill('C-9')
  await submit.click()
  await page.getByText('已经生成了裁床单').waitFor()
  await page.locator('.van-dialog__confirm').click()
  await submit.click()
  await expect.poll(() => page.url()).toContain('print?id=49')
  // Three attempts in all: one without a number, one that is told of the earlier order, and a last
  // one that makes the second order.
  expect((await sentTo(CREATE)).map(({ order_no }) => order_no)).toEqual(['', 'C-9', 'C-9'])
})
