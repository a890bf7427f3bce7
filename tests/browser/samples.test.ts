/*
 * Follows samples from an order to the printed label inside the phone, where each step opens the
 * next numbered view. The request that creates the samples is compared in full, and the codes read
 * back from the two labels must be the ticket numbers which that request held.
 */
import { expect, it } from 'vitest'
import { asked, openPhone, useBrowser } from './browser'
import { readLabel } from './read-label'

useBrowser()

it('takes samples of an order, and prints labels whose codes lead back to their bundles', async () => {
  const phone = await openPhone({ route: '/pages/model/sample?id=12' })
  const view = (number: number) => phone.frameLocator(`[data-testid="view-${number}"]`)
  await view(1).getByText('床次：45').click()

  const add = view(2)
  for (const choice of ['砖红', 'L', 'S', 'XL']) await add.getByRole('checkbox', { name: choice, exact: true }).click()
  await add.getByRole('textbox').fill('3')
  await add.getByRole('row', { name: 'XL' }).getByText('删除').click()
  // A double tap must still create the samples once, which is why the list of further requests has
  // to be empty below.
  await add.getByText('保存').dblclick()
  await view(3).getByText('打印工菲').first().click()
  const [created, ...more] = await asked('/garment/sample/info/create')
  expect(more).toEqual([])
  // XL stays among the chosen sizes, but its row was deleted, so it has no log: three sizes and
  // two logs of 3 pieces.
  expect(created!.body).toEqual({
    orders_id: '45',
    style_id: 12,
    colors: ['砖红'],
    dimensions: ['L', 'S', 'XL'],
    logs: [
      { color: '砖红', dimension: 'L', bundle_num: 13, gongfei_no: 'GF45-13', origin_num: 50, num: 3 },
      { color: '砖红', dimension: 'S', bundle_num: 1, gongfei_no: 'GF45-1', origin_num: 50, num: 3 },
    ],
  })

  const print = view(4)
  // Without exact, this text would match number 13 as well.
  await print.getByText('编号：1', { exact: true }).click()
  await print.getByText('编号：13').click()
  await print.getByText('打印机').click()
  await print.getByText('佳博').click()
  await print.getByText('确定').click()
  await print.getByRole('button', { name: '打印', exact: true }).click()
  const labels = phone.getByTestId('label')
  // Both labels must be drawn before they are read, and the second one appearing shows that.
  await labels.nth(1).waitFor()
  expect([await readLabel(labels.nth(0)), await readLabel(labels.nth(1))]).toEqual(['GF45-1', 'GF45-13'])
})
