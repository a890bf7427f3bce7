/** Styles, samples and stock, and what goes to other companies and comes back. */
import { ask, button } from './browser'
import { confirmDialog, count, countOf, testLosses } from './lost-answers'

const STYLES = '/garment/style/info'
const CUSTOMERS = '/garment/customer/info'
/**
 * This path and the next differ by one letter but lead to different kinds of orders, with
 * different fields and requests.
 */
const OUTGOING = '/garment/outgoing/order'
const OLDER = '/garment/outgoing/orders'

const style = async (id: number) => (await ask(`${STYLES}/get?id=${id}`)).data
const outgoingOrder = async (id: number) => (await ask(`${OUTGOING}/get?id=${id}`)).data
/**
 * Order 1 is the one that the pages of the older orders below open.
 */
const olderOrder = async () => (await ask(`${OLDER}/get?id=1`)).data

testLosses([
  {
    name: 'a new style',
    route: '/pages/model/add?id=3&copy=1',
    path: `${STYLES}/create`,
    // The page opens as a copy of style 3, so it can be saved without filling anything in.
    send: (page, tap) => tap(button(page, '保存')),
    booked: count(STYLES),
    once: [1],
    isUnclear: true,
  },
  {
    name: 'a style’s prices hidden',
    route: '/pages/model/list',
    path: `${STYLES}/edit`,
    send: (page, tap) => tap(page.locator('.list-card').first().getByRole('switch')),
    // The switch goes from 1 to 0, a change of -1. The first card in the list has to be style 14
    // for this to show.
    booked: async () => [Number((await style(14)).processs.mobile_price)],
    once: [-1],
  },
  {
    name: 'a style deleted for good',
    route: '/pages/model/list',
    path: `${STYLES}/del`,
    send: async (page, tap) => {
      // If the dialog is still open from an earlier attempt, only its confirmation is tapped
      // again; the menu behind it could not be reached.
      if (!(await confirmDialog(page).isVisible())) {
        await page.locator('.list-card').first().getByText('更多').click()
        await button(page, '删除款式').click()
      }
      await tap(confirmDialog(page))
    },
    booked: count(STYLES),
    once: [-1],
  },
  {
    name: 'a colour that is added to a style',
    route: '/pages/model/add?id=3',
    path: `${STYLES}/edit`,
    fill: (page) => page.getByPlaceholder('请输入颜色').fill('晚霞'),
    send: (page, tap) => tap(button(page, '保存')),
    // Saving sends the whole style to be edited, so the number of its colours shows whether the
    // new one was added once or twice.
    booked: async () => [(await style(3)).colors.length],
    once: [1],
  },
  {
    name: 'a process that is added to a style',
    route: '/pages/model/newWork?id=3',
    path: `${STYLES}/edit`,
    // The name is typed without a locator and goes wherever the focus is, so adding a process has
    // to put the focus in the new row. Its price is the last one in the grid.
    fill: async (page) => {
      await button(page, '添加工序').click()
      await page.keyboard.type('钉商标')
      await page.locator('.process-grid .price input').last().fill('0.2')
    },
    send: (page, tap) => tap(button(page, '完成')),
    booked: async () => [(await style(3)).processs.process.length],
    once: [1],
  },
  {
    name: 'a colour of the factory',
    route: '/pages/model/model-color',
    path: '/garment/style/color/create',
    fill: async (page) => {
      await button(page, '添加颜色').click()
      await page.getByPlaceholder('请输入颜色').fill('晚霞')
    },
    send: (page, tap) => tap(confirmDialog(page)),
    booked: count('/garment/style/color'),
    once: [1],
  },
  {
    name: 'a process bound to a position',
    route: '/pages/steady-work/add',
    path: '/garment/fixed/info/new',
    // The binding is looked up under style 14, so the style ticked here has to be that one.
    fill: async (page) => {
      await page.locator('.row', { hasText: 'GZ2401' }).locator('.tick').click()
      await button(page, '下一步').click()
    },
    // The panel is opened and a position ticked on each attempt; only the button that closes the
    // choice sends the request.
    send: async (page, tap) => {
      await page.locator('.row', { hasText: '合肩' }).getByText('绑定').click()
      await page.locator('.binding-panel .row .tick').nth(1).click()
      await tap(button(page, '确定'))
    },
    // The list of bindings is asked for by style, so its length grows by one with the new binding.
    booked: async () => [(await ask('/garment/fixed/info/list-by-style?style_id=14')).data.length],
    once: [1],
  },
  {
    name: 'samples',
    route: '/pages/model/sample/add?orderId=45',
    path: '/garment/sample/info/create',
    // The names are matched exactly, or "L" would also find "XL".
    fill: async (page) => {
      for (const name of ['砖红', 'L']) await page.getByRole('checkbox', { name, exact: true }).click()
    },
    send: (page, tap) => tap(button(page, '保存')),
    booked: count('/garment/sample/info'),
    once: [1],
    isUnclear: true,
  },
  {
    name: 'garments taken into stock',
    route: '/pages/stock/index',
    path: '/garment/stock/info/in',
    send: async (page, tap) => {
      await page.locator('.list-card', { hasText: 'YR2315-A' }).getByText('入库').click()
      // The word is on the card's button as well, so the fields are looked for within the dialog
      // that contains it.
      const dialog = page.getByRole('dialog').filter({ hasText: '入库' })
      await dialog.getByPlaceholder('请输入数量').fill('100')
      // Colour and size are chosen by their exact names, since "XL" is part of longer sizes too.
      for (const name of ['砖红', 'XL']) await dialog.getByText(name, { exact: true }).click()
      await tap(dialog.getByText('确定'))
    },
    booked: count('/garment/stock/instock'),
    once: [1],
    isUnclear: true,
  },
  {
    name: 'a new customer',
    route: '/pages/custom/form?handle=add',
    path: `${CUSTOMERS}/create`,
    fill: async (page) => {
      await page.getByText('手动添加').click()
      // The same short value does for all three fields, as only the number of customers is
      // compared.
      for (const label of ['公司名称', '负责人', '联系电话']) await page.getByRole('textbox', { name: label }).fill('1')
    },
    send: (page, tap) => tap(button(page, '保存')),
    booked: count(CUSTOMERS),
    once: [1],
  },
  {
    name: 'a customer let go',
    route: '/pages/custom/customManage',
    path: `${CUSTOMERS}/del`,
    send: async (page, tap) => {
      await button(page, '解除合作').click()
      await tap(confirmDialog(page))
    },
    booked: count(CUSTOMERS),
    once: [-1],
  },
  {
    name: 'the check of an older order',
    route: '/pages/out/checkNum?id=1',
    path: `${OLDER}/check`,
    send: (page, tap) => tap(button(page, '确认')),
    // The time itself differs from run to run, so only whether there is one counts: from 0 to 1.
    booked: async () => [(await olderOrder()).check_time ? 1 : 0],
    once: [1],
  },
  {
    name: 'the payment of an older order',
    route: '/pages/out/closeAccount?id=1',
    path: `${OLDER}/settle`,
    // Nothing is filled in; the wait makes sure that the order is shown before it is paid.
    fill: (page) => page.getByText('外发数量').waitFor(),
    send: (page, tap) => tap(page.getByText('确认结算')),
    // The payment is seen by the time of the last update, which works only because the order has
    // none beforehand.
    booked: async () => [(await olderOrder()).update_time ? 1 : 0],
    once: [1],
  },
  {
    name: 'a shipment of an older order',
    route: '/pages/out/productReturn?item={"id":1,"title":"返工发货"}',
    path: '/garment/outgoing/flow/create',
    fill: (page) => page.getByRole('checkbox').nth(1).click(),
    send: (page, tap) => tap(page.getByText('确认发货')),
    // The shipments of order 1 alone are counted, so those of other orders do not matter.
    booked: async () => [await countOf('/garment/outgoing/flow', { outgoing_id: 1 })],
    once: [1],
  },
  {
    name: 'a new outgoing order',
    route: '/pages/production/out/index?id=47',
    path: `${OUTGOING}/create`,
    // The workshop and the date are each chosen in a picker that has to be confirmed before the
    // next field can be reached. The date is taken as the picker offers it. One row is ticked at
    // the end, as the order needs something to send out.
    fill: async (page) => {
      await button(page, '承接方').click()
      await page.getByText('萧山锦绣制衣加工厂').click()
      await button(page, '确定').click()
      await button(page, '交货日期').click()
      await button(page, '确定').click()
      await page.getByText('按件外发').click()
      // With `exact`, labels that merely contain the word for the price are left out.
      await page.getByLabel('单价', { exact: true }).fill('3.5')
      await page.getByRole('row').nth(1).getByRole('checkbox').click()
    },
    send: (page, tap) => tap(button(page, '外发')),
    booked: count(OUTGOING),
    once: [1],
  },
  {
    name: 'a bundle taken off an outgoing order',
    route: '/pages/out/editOutgoing?id=12',
    path: `${OUTGOING}/edit`,
    fill: (page) => page.getByRole('row').nth(1).getByRole('checkbox').click(),
    send: (page, tap) => tap(button(page, '保存')),
    // Order 12 loses the bundle whose tick was removed, so its list is one shorter.
    booked: async () => [(await outgoingOrder(12)).gongfeis.length],
    once: [-1],
  },
  {
    name: 'a new price of an outgoing order',
    route: '/pages/out/index',
    path: `${OUTGOING}/edit`,
    fill: async (page) => {
      await page.locator('.outgoing-card').first().getByText('修改单价').click()
      await page.getByLabel('单价', { exact: true }).fill('12')
    },
    send: (page, tap) => tap(confirmDialog(page)),
    // Counts the bundles that cost 12. The price is entered once for the order and has to reach
    // all nine of its bundles, none of which had it before. `Number` makes a price sent as text
    // comparable.
    booked: async () => [(await outgoingOrder(12)).gongfeis.filter(({ price }: any) => Number(price) === 12).length],
    once: [9],
  },
  {
    name: 'a cancelled outgoing order that is deleted',
    route: '/pages/out/index',
    path: `${OUTGOING}/del`,
    // The first request to this path cancels order 12 and leaves it in the list, where its card
    // then offers to delete it. The same path removes it for good the second time, which is the
    // change of -1.
    prepare: () => ask(`${OUTGOING}/del`, { ids: 12 }),
    send: async (page, tap) => {
      // Taps in quick succession are one.
      await page.locator('.toast').waitFor({ state: 'hidden' })
      await tap(page.locator('.outgoing-card').first().getByText('删除'))
    },
    booked: count(OUTGOING),
    once: [-1],
  },
  {
    name: 'a part of what a workshop is owed',
    route: '/pages/out/new-goto-settle?outgoingCompanyId=2',
    path: `${OUTGOING}/settle`,
    fill: async (page) => {
      await page.getByRole('radio').first().click()
      await button(page, '结算').click()
      await page.getByLabel('结算金额').fill('10')
    },
    send: (page, tap) => tap(confirmDialog(page)),
    // The payment is entered for the workshop with id 2 and shows on order 3. Rounding keeps small
    // remainders of decimal sums out of the comparison, so 10 paid once is 10, and twice would be
    // 20.
    booked: async () => [Math.round((await outgoingOrder(3)).settled_amt)],
    once: [10],
  },
])
