/**
 * Work, money and deletions on a network that loses requests and answers, with a back end that refuses nothing: what
 * counts is what is booked in the end, and what the user was told.
 */
import type { Locator, Page } from 'playwright-core'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { answerNext, ask, asked, browser, open, takeEverything, useBrowser } from './browser'

useBrowser()
beforeEach(() => takeEverything())
// Contexts that a test opened are closed after it, so no page of one work is left running while
// the next is counted. The hook returns the promise, so the next test waits for that.
afterEach(() => Promise.all(browser.contexts().map((context) => context.close())))

/**
 * The tests run these in a fixed order: prepare, a first look at booked, the route, fill, and then
 * send with a single or double tap. One test or the other calls send twice on the same page, so it
 * has to work again from whatever state a lost request leaves behind, while prepare and fill run
 * once.
 */
interface Work {
  name: string
  route: string
  /** The request that does the work. */
  path: string
  prepare?: () => Promise<unknown>
  /** Brings the page to where the work can be sent. */
  fill?: (page: Page) => Promise<unknown>
  /** Ends with the tap that sends. */
  send: (page: Page, tap: (button: Locator) => Promise<void>) => Promise<unknown>
  /** What the back end has booked of it, and how that changes when the work is done once. */
  booked: () => Promise<number[]>
  /**
   * Differences, not totals, in the order and number of what booked gives. An order that moves to
   * the bin is [-1, 1]: one fewer in the list, one more in the bin.
   */
  once: number[]
  /** Nothing tells the page whether the work has arrived: the user decides. */
  isUnclear?: boolean
  /** What else is said when the request got lost. */
  lost?: string
}

/**
 * A dialog that is in the page but not shown is passed over. Of several that are visible, the last
 * in the document counts.
 */
const confirmDialog = (page: Page) => page.locator('.van-dialog__confirm:visible').last()
const cards = (page: Page) => page.locator('.list-card').getByRole('checkbox')
/**
 * The exact name keeps 删除 from matching 删除款式. Where a page has several buttons of the same name,
 * the last one is taken, because a click on a locator that matches more than one element fails.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last()

/**
 * The rows are awaited first, so the menu is opened on a list that has loaded. Settling and paying
 * out wages both begin this way.
 */
async function chooseWageAction(page: Page, name: string) {
  await page.locator('.wage-row').first().waitFor()
  await page.locator('.nav-icon').click()
  await page.getByRole('menuitem', { name }).click()
}

const ORDERS = '/garment/product/orders'
const REPORT = '/garment/product/gongfei/log/create'
const STYLES = '/garment/style/info'
const CUSTOMERS = '/garment/customer/info'
const OUTGOING = '/garment/outgoing/order'
const OLDER = '/garment/outgoing/orders'
const STAFF = '/company/staff'

const countOf = async (path: string, query = {}) => (await ask(`${path}/page`, query)).totalCount
/**
 * Gives a function rather than a number, because booked is called before the work and again after
 * it and has to ask the back end each time.
 */
const count = (path: string) => async () => [await countOf(path)]
/**
 * Counts the staff that match a filter, so somebody who gets a position or moves into a department
 * shows up as one more.
 */
const staffWith = (filter: object) => async () => [await countOf(STAFF, { filter })]
const ticket = async (id: string) => (await ask(`/garment/product/gongfei/get?id=${id}`)).data
/**
 * Looks at the first record of the ticket only, so a report has to be for that process to be seen
 * here.
 */
const reportedOn = async (id: string) => (await ticket(id)).record[0].finish_num
const style = async (id: number) => (await ask(`${STYLES}/get?id=${id}`)).data
const olderOrder = async () => (await ask('/garment/outgoing/orders/get?id=1')).data
/**
 * Two counts, because deleting moves an order while deleting for good removes it: [-1, 1] for the
 * first, [0, -1] for the second.
 */
const inListAndBin = async () => [await countOf(ORDERS), await countOf(ORDERS, { deleted: true })]

const works: Work[] = [
  {
    name: 'a report on a scanned ticket',
    route: '/pages/my/phoneScanning/phoneScanning?no=GF47-1&staff_id=0',
    path: REPORT,
    // The process is chosen before the quantity, and the 5 typed here is the 5 that has to be
    // booked.
    fill: async (page) => {
      await page.getByText('合肩').click()
      await page.getByLabel('数量').fill('5')
    },
    send: (page, tap) => tap(button(page, '确认上报')),
    booked: async () => [await reportedOn('GF47-1')],
    once: [5],
  },
  {
    name: 'a report on a chosen bundle',
    route: '/pages/my/selectPrick/selectPrick?id=47&no=1&staff_id=0',
    path: REPORT,
    // No quantity is typed, so the page’s own number is sent: all 35 pieces of the bundle.
    fill: (page) => page.locator('.bundle').first().click(),
    send: (page, tap) => tap(button(page, '确认上报')),
    booked: async () => [await reportedOn('GF47-1')],
    once: [35],
  },
  {
    name: 'an order deleted from its menu',
    route: '/',
    path: `${ORDERS}/del`,
    // Only the last tap is the one under test; those before it are plain clicks. A second send
    // starts from the card again, so the dialog has to be gone after a loss.
    send: async (page, tap) => {
      await page.locator('.list-card').first().getByText('更多').click()
      await button(page, '删除').click()
      await tap(confirmDialog(page))
    },
    booked: inListAndBin,
    once: [-1, 1],
  },
  {
    name: 'ticked orders that are deleted',
    route: '/pages/production/batch?title=批量删除',
    path: `${ORDERS}/del`,
    // Both orders go out in one request, so the booking changes by two while the number of
    // requests grows by one.
    fill: async (page) => {
      for (const at of [0, 1]) await cards(page).nth(at).click()
    },
    send: (page, tap) => tap(button(page, '确定')),
    booked: inListAndBin,
    once: [-2, 2],
  },
  {
    name: 'an order deleted for good',
    route: '/pages/production/recyclebin',
    path: `${ORDERS}/del`,
    // Runs before the first count, so the two orders are already in the bin by then. Only one of
    // them is ticked later, which leaves the list as it was and the bin one shorter: [0, -1].
    prepare: () => ask(`${ORDERS}/del`, { ids: '47,46' }),
    fill: (page) => cards(page).first().click(),
    send: async (page, tap) => {
      await button(page, '删除').click()
      await tap(confirmDialog(page))
    },
    booked: inListAndBin,
    once: [0, -1],
  },
  {
    name: 'a bundle’s new quantity',
    route: '/pages/production/workdetail?id=GF47-1',
    path: '/garment/product/gongfei/changeNum',
    // The bundle stands at 35, so 36 gives a change of 1. Setting a quantity twice would book the
    // same number, which is why the count of requests matters here.
    fill: (page) => page.locator('.quantity input').fill('36'),
    send: (page, tap) => tap(button(page, '提交')),
    booked: async () => [(await ticket('GF47-1')).num],
    once: [1],
  },
  {
    name: 'a cutting order',
    route: '/pages/model/fei/index?id=1',
    path: `${ORDERS}/create`,
    fill: async (page) => {
      // Without the exact match, S would also be found in longer texts such as XS, since a plain
      // text search takes parts of words and ignores case.
      for (const name of ['白色', 'S']) await page.locator('.choice-chip').getByText(name, { exact: true }).click()
      for (const at of [0, 1]) await page.locator('tbody input').nth(at).fill('10')
    },
    send: (page, tap) => tap(button(page, '提交')),
    booked: count(ORDERS),
    once: [1],
    lost: '还不知道是否成功',
  },
  {
    name: 'a new style',
    route: '/pages/model/add?id=3&copy=1',
    path: `${STYLES}/create`,
    // Nothing is filled in: the form opens with style 3 to copy from and can be saved as it is. A
    // copy that is saved twice would raise the count by two.
    send: (page, tap) => tap(button(page, '保存')),
    booked: count(STYLES),
    once: [1],
    isUnclear: true,
  },
  {
    name: 'a style’s prices hidden',
    route: '/pages/model/list',
    path: `${STYLES}/edit`,
    // A switch is the hardest case for a double tap, since a second tap that counted would turn it
    // back. The change has to be -1 and not 0.
    send: (page, tap) => tap(page.locator('.list-card').first().getByRole('switch')),
    // Number makes the setting something that can be subtracted: from on to off is 0 - 1 = -1. The
    // first card of the list has to be style 14 for this to see the tap.
    booked: async () => [Number((await style(14)).processs.mobile_price)],
    once: [-1],
  },
  {
    name: 'a style deleted for good',
    route: '/pages/model/list',
    path: `${STYLES}/del`,
    send: async (page, tap) => {
      // After a loss the dialog may still be open and would cover the card, so the menu is used
      // only when there is none. isVisible answers at once and does not wait for a dialog to
      // appear.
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
    // An edit leaves the number of styles as it is, so the colours within the style are counted
    // instead.
    booked: async () => [(await style(3)).colors.length],
    once: [1],
  },
  {
    name: 'a process that is added to a style',
    route: '/pages/model/newWork?id=3',
    path: `${STYLES}/edit`,
    fill: async (page) => {
      await button(page, '添加工序').click()
      // The keys go to whatever has the focus, so this relies on the new row’s name field getting
      // it when the row is added. The price is then typed into the last row, which is the new one.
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
      // The dialog is opened here and not in send, so it has to stay open with its text after a
      // loss for the second send to find its button.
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
    // Leaves the page at its second step with the style chosen. What send does there can be
    // repeated without going back to the first.
    fill: async (page) => {
      await page.locator('.row', { hasText: 'GZ2401' }).locator('.tick').click()
      await button(page, '下一步').click()
    },
    send: async (page, tap) => {
      // The panel is opened and the position ticked on each send, so nothing of the earlier choice
      // is needed after a loss.
      await page.locator('.row', { hasText: '合肩' }).getByText('绑定').click()
      await page.locator('.binding-panel .row .tick').nth(1).click()
      await tap(button(page, '确定'))
    },
    booked: async () => [(await ask('/garment/fixed/info/list-by-style?style_id=14')).data.length],
    once: [1],
  },
  {
    name: 'samples',
    route: '/pages/model/sample/add?orderId=45',
    path: '/garment/sample/info/create',
    fill: async (page) => {
      // The exact name matters for L, which would otherwise match XL as well.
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
    // The whole dialog is filled in on each send, as it is opened anew from the card. Searching
    // within the dialog keeps 入库 and 确定 elsewhere on the page out of it.
    send: async (page, tap) => {
      await page.locator('.list-card', { hasText: 'YR2315-A' }).getByText('入库').click()
      const dialog = page.getByRole('dialog').filter({ hasText: '入库' })
      await dialog.getByPlaceholder('请输入数量').fill('100')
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
      // The text boxes are filled in only after the choice to add by hand. Their values do not
      // matter, since only the number of customers is looked at.
      await page.getByText('手动添加').click()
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
    // A time that is set counts as 1 and an empty one as 0, so the change is 1 whatever the time
    // is.
    booked: async () => [(await olderOrder()).check_time ? 1 : 0],
    once: [1],
  },
  {
    name: 'the payment of an older order',
    route: '/pages/out/closeAccount?id=1',
    path: `${OLDER}/settle`,
    // Nothing to fill in, but the tap must not come before the order is shown.
    fill: (page) => page.getByText('外发数量').waitFor(),
    send: (page, tap) => tap(page.getByText('确认结算')),
    booked: async () => [(await olderOrder()).update_time ? 1 : 0],
    once: [1],
  },
  {
    name: 'a shipment of an older order',
    route: '/pages/out/productReturn?item={"id":1,"title":"返工发货"}',
    path: '/garment/outgoing/flow/create',
    // The second checkbox of the page is the one to tick; the index starts at 0.
    fill: (page) => page.getByRole('checkbox').nth(1).click(),
    send: (page, tap) => tap(page.getByText('确认发货')),
    booked: async () => [await countOf('/garment/outgoing/flow', { outgoing_id: 1 })],
    once: [1],
  },
  {
    name: 'a new outgoing order',
    route: '/pages/production/out/index?id=47',
    path: `${OUTGOING}/create`,
    fill: async (page) => {
      // Each choice is closed with its own 确定 before the next one opens. The date is taken as it
      // is offered.
      await button(page, '承接方').click()
      await page.getByText('萧山锦绣制衣加工厂').click()
      await button(page, '确定').click()
      await button(page, '交货日期').click()
      await button(page, '确定').click()
      await page.getByText('按件外发').click()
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
    // The click unticks a bundle that belongs to the order, which is why the number of its bundles
    // falls by one.
    fill: (page) => page.getByRole('row').nth(1).getByRole('checkbox').click(),
    send: (page, tap) => tap(button(page, '保存')),
    booked: async () => [(await ask(`${OUTGOING}/get?id=12`)).data.gongfeis.length],
    once: [-1],
  },
  {
    name: 'piece work taken back',
    route: '/pages/cancel-accounting/all?id=22',
    path: '/garment/product/gongfei/log/cancel',
    fill: async (page) => {
      for (const at of [0, 2]) await page.locator('article').nth(at).click()
    },
    send: async (page, tap) => {
      await button(page, '提交').click()
      await tap(confirmDialog(page))
    },
    // Taking back does not remove anything from the log but adds to it: two ticked articles make
    // two more unsettled entries, hence 2 and not -2.
    booked: async () => [await countOf('/garment/product/gongfei/log', { filter: { staff_id: 22, settle_status: 0 } })],
    once: [2],
  },
  {
    name: 'a settlement of wages',
    route: '/pages/remuneration/list',
    path: '/garment/wage/info/settle',
    send: async (page, tap) => {
      await chooseWageAction(page, '结算工资')
      await tap(confirmDialog(page))
    },
    booked: count('/garment/wage/settle'),
    once: [1],
  },
  {
    name: 'a settlement for two on the dashboard',
    route: '/pages/dashboard/index',
    path: '/employees/panel/settle',
    // Reports one piece for each of the two, so both have wages to settle. The report needs the
    // ticket’s id, which is looked up by its number first.
    prepare: async () => {
      const { id } = await ticket('GF47-2')
      for (const staff_id of [14, 15]) {
        await ask(REPORT, { gongfei_id: id, staff_id, processes: [{ index: 1, num: 1 }] })
      }
    },
    fill: async (page) => {
      for (const at of [0, 1]) await page.locator('.employee-wage').nth(at).getByRole('checkbox').click()
    },
    send: async (page, tap) => {
      // The first button of that name is meant here, so the helper, which takes the last, does not
      // fit. Two people make one settlement, so the count grows by 1.
      await page.getByRole('button', { name: '结算', exact: true }).first().click()
      await tap(confirmDialog(page))
    },
    booked: count('/garment/wage/settle'),
    once: [1],
  },
  {
    name: 'what a leaver is due',
    route: '/pages/resign/salary-detail?id=35',
    path: '/garment/wage/info/settle',
    fill: (page) => page.getByText('余晓玲').waitFor(),
    send: (page, tap) => tap(button(page, '结算')),
    booked: count('/garment/wage/settle'),
    once: [1],
  },
  {
    name: 'an overtime wage',
    route: '/pages/attendance-worker/overtime-salary-create',
    path: '/garment/wage/group/create',
    fill: async (page) => {
      await page.getByRole('textbox', { name: '工种' }).fill('临时工')
      await page.getByRole('textbox', { name: '加班时薪' }).fill('20')
      // The employee is chosen in a sheet of its own, whose 确定 has to be tapped before the form
      // can be sent.
      await page.getByRole('button', { name: '选择员工' }).first().click()
      await page.getByText('郑海涛').click()
      await button(page, '确定').click()
    },
    send: (page, tap) => tap(button(page, '提交')),
    booked: count('/garment/wage/group'),
    once: [1],
  },
  {
    name: 'an overtime wage that is deleted',
    route: '/pages/attendance-worker/overtime-salary-page',
    path: '/garment/wage/group/delete',
    send: async (page, tap) => {
      await page.locator('.card').first().getByText('删除').click()
      await tap(confirmDialog(page))
    },
    booked: count('/garment/wage/group'),
    once: [-1],
  },
  {
    name: 'a payout of wages',
    route: '/pages/remuneration/list',
    path: '/garment/wage/info/issue',
    send: async (page, tap) => {
      await chooseWageAction(page, '发放工资')
      // Setting the tick instead of clicking it keeps it on when send runs a second time and the
      // box is still ticked from before.
      await page.getByRole('checkbox', { name: '包含底薪' }).setChecked(true)
      await tap(confirmDialog(page))
    },
    booked: count('/garment/wage/issue'),
    once: [1],
  },
  {
    name: 'a new staff member',
    route: '/pages/staff-management/index',
    path: `${STAFF}/enterNew`,
    send: async (page, tap) => {
      await button(page, '新增员工').click()
      for (const label of ['姓名', '账号', '密码']) await page.getByLabel(label).fill('new1')
      await tap(confirmDialog(page))
    },
    booked: count(STAFF),
    once: [1],
  },
  {
    name: 'a position for two',
    route: '/pages/staff-management/assign?ids=12,13',
    path: `${STAFF}/changeStatus`,
    // Both go out in one request. The count grows by two, so neither of them had this position
    // before.
    fill: (page) => page.getByText('跟单员').click(),
    send: (page, tap) => tap(button(page, '确认分配')),
    booked: staffWith({ pos_id: 3 }),
    once: [2],
  },
  {
    name: 'two who move to another department',
    route: '/pages/staff-management/employee-selection?type=frame&dep_id=2',
    path: `${STAFF}/changeStatus`,
    fill: async (page) => {
      for (const name of ['陈国强', '林玉琴']) await page.getByText(name).click()
    },
    send: (page, tap) => tap(button(page, '确定')),
    booked: staffWith({ dep_id: 2 }),
    once: [2],
  },
]

/** Whether to send again what may have arrived. */
const question = (page: Page) => page.locator('.van-dialog', { hasText: '再提交一次' })
const UNCLEAR = '没有收到回复，可能已经保存'
/**
 * The name comes first for the %s in the titles; the work follows as the second argument of each
 * test.
 */
const cases = works.map((work) => [work.name, work] as const)
const click = (button: Locator) => button.click()
/**
 * The second tap follows the first at once, before the page can have an answer.
 */
const doubleClick = (button: Locator) => button.dblclick()

/** Opens the page with all filled in. Gives it, and what has been booked since. */
async function start({ route, prepare, fill, booked }: Work) {
  // The first count comes after prepare, so what that books is not taken for the work’s own, and
  // before the page opens. Later counts are subtracted entry by entry: from [10, 2] to [9, 3] is
  // [-1, 1].
  await prepare?.()
  const before = await booked()
  const page = await open(route)
  await fill?.(page)
  return { page, change: async () => (await booked()).map((now, at) => now - before[at]!) }
}

it.each(cases)('books %s once when the answer gets lost', async (_, work) => {
  const { page, change } = await start(work)
  // Set up after start, since prepare may send to the same path, as it does for an order that is
  // deleted for good, and before the tap that it is meant for.
  await answerNext({ path: work.path, lost: true })
  await work.send(page, click)
  // Here the work is booked but the page cannot know it. Sending again must bring up the question,
  // and declining it must leave the single booking as it is. In the other cases the page finds out
  // by itself and reports success.
  if (work.isUnclear) {
    await page.getByText(UNCLEAR).waitFor()
    await work.send(page, click)
    await question(page).locator('.van-dialog__cancel').click()
  } else await page.getByText('成功').first().waitFor()
  expect(await change()).toEqual(work.once)
})

it.each(cases)('tells when %s got lost on the way, and then books it once, whatever the taps', async (_, work) => {
  const { page, change } = await start(work)
  await answerNext({ path: work.path, broken: true })
  await work.send(page, click)
  await page.getByText(work.isUnclear ? UNCLEAR : (work.lost ?? '没有发送成功')).waitFor()
  // The request never arrived, so each of the counts must be unchanged: [-1, 1] becomes [0, 0].
  expect(await change()).toEqual(work.once.map(() => 0))
  // Whatever the page has sent so far is left out of the later comparison, including attempts it
  // may have made by itself.
  const { length } = await asked(work.path)

  // The answer is held back so that the second tap falls into the time when the first request is
  // still on its way.
  await answerNext({ path: work.path, delay: 300 })
  await work.send(page, doubleClick)
  // The question has a button that sends, too, so it gets the same double tap.
  if (work.isUnclear) await question(page).locator('.van-dialog__confirm').dblclick()
  await expect.poll(change).toEqual(work.once)
  // Bookings alone would not show a second request that changes nothing, such as the same quantity
  // set twice, so the requests are counted as well: exactly one more than before.
  expect(await asked(work.path)).toHaveLength(length + 1)
})
