/** Orders, their bundles, the work that is reported on them, and the faults that inspectors find. */
import type { Page } from 'playwright-core'
import { ask, button } from './browser'
import { confirmDialog, count, countOf, testLosses, ticket } from './lost-answers'

const ORDERS = '/garment/product/orders'
const TICKETS = '/garment/product/gongfei'
const REPORT = `${TICKETS}/log/create`
const REWORKS = '/garment/qc/rework'

const cards = (page: Page) => page.locator('.list-card').getByRole('checkbox')
/**
 * Reads the first process of the bundle only, so a report on another one would not show.
 */
const reportedOn = async (id: string) => (await ticket(id)).record[0].finish_num
/**
 * The figure is put in a list because `booked` and `once` are compared as lists.
 */
const quantityOf = async (id: string) => [(await ticket(id)).num]
/**
 * Counts the orders outside the bin and those in it. Deleting moves one across, [-1, 1], and
 * deleting for good touches the bin alone, [0, -1].
 */
const inListAndBin = async () => [await countOf(ORDERS), await countOf(ORDERS, { deleted: true })]

// In each entry `fill` brings the page to the point of sending, and `send` hands `tap` the one
// control that sends the request to `path`. `booked` reads figures from the server, and `once` is
// how far they move when the request counts a single time. They are differences, not totals, hence
// the negative ones.
testLosses([
  {
    name: 'a report on a scanned ticket',
    route: '/pages/my/phoneScanning/phoneScanning?no=GF47-1&staff_id=0',
    path: REPORT,
    fill: async (page) => {
      await page.getByText('合肩').click()
      await page.getByLabel('数量').fill('5')
    },
    send: (page, tap) => tap(button(page, '确认上报')),
    booked: async () => [await reportedOn('GF47-1')],
    once: [5],
  },
  {
    name: 'a report on a whole bundle',
    route: '/pages/my/bedScanning/bedScanning?no=GF47-1&staff_id=0',
    path: REPORT,
    // The tap brings up a list of bundles, and going back closes it with none chosen. Going back
    // before the list is there could leave the page instead, and the second wait keeps the next
    // tap from meeting a list that is still closing.
    fill: async (page) => {
      await page.getByText('合肩').click()
      const others = page.locator('.bundle').first()
      await others.waitFor()
      await page.goBack()
      await others.waitFor({ state: 'detached' })
    },
    send: (page, tap) => tap(button(page, '确认上报')),
    // No number is typed, so the whole bundle of 35 is reported.
    booked: async () => [await reportedOn('GF47-1')],
    once: [35],
  },
  {
    name: 'a report on a chosen bundle',
    route: '/pages/my/selectPrick/selectPrick?id=47&no=1&staff_id=0',
    path: REPORT,
    looksFirst: true,
    fill: (page) => page.locator('.bundle').first().click(),
    send: (page, tap) => tap(button(page, '确认上报')),
    booked: async () => [await reportedOn('GF47-1')],
    once: [35],
  },
  {
    name: 'a corrected report',
    route: '/pages/production/worknumber?id=906',
    path: `${TICKETS}/log/manualAdjustment`,
    // The change of -10 means that 25 pieces were reported before they are corrected to 15.
    fill: (page) => page.getByLabel('绗线 胡金凤').fill('15'),
    // The main button only opens the dialog; the request leaves with its confirmation, so that is
    // what `tap` gets.
    send: async (page, tap) => {
      await page.locator('.main-button').click()
      await tap(confirmDialog(page))
    },
    booked: async () => [await reportedOn('GF45-1')],
    once: [-10],
  },
  {
    name: 'a report taken back',
    route: '/pages/cancel-accounting/index',
    path: `${TICKETS}/log/cancel`,
    // The expected change is +1: taking a report back adds an entry to the unsettled log and
    // removes none.
    send: async (page, tap) => {
      await page.locator('article').first().getByText('删除').click()
      await tap(confirmDialog(page))
    },
    booked: count(`${TICKETS}/log`, { settle_status: 0 }),
    once: [1],
  },
  {
    name: 'piece work taken back',
    route: '/pages/cancel-accounting/all?id=22',
    path: `${TICKETS}/log/cancel`,
    fill: async (page) => {
      // The first and the third entry are ticked, so two neighbours are not needed and two entries
      // are booked.
      for (const at of [0, 2]) await page.locator('article').nth(at).click()
    },
    send: async (page, tap) => {
      await button(page, '提交').click()
      await tap(confirmDialog(page))
    },
    booked: count(`${TICKETS}/log`, { staff_id: 22, settle_status: 0 }),
    once: [2],
  },
  {
    name: 'a bundle that is complete',
    route: '/pages/production/claimInquiry',
    path: `${TICKETS}/finish`,
    // The bundle gets a report of one piece before it is completed. The request wants the bundle's
    // id, not the number on its ticket, so the ticket is looked up first.
    prepare: async () => {
      const { id } = await ticket('GF47-2')
      await ask(REPORT, { gongfei_id: id, staff_id: 14, processes: [{ index: 1, num: 1 }] })
    },
    fill: (page) => page.getByRole('option').first().click(),
    send: (page, tap) => tap(button(page, '批量完成')),
    // As a number, the mark goes from 0 to 1 and can be compared like a count.
    booked: async () => [Number((await ticket('GF47-2')).finished)],
    once: [1],
  },
  {
    name: 'a bundle’s new quantity',
    route: '/pages/production/workdetail?id=GF47-1',
    path: `${TICKETS}/changeNum`,
    fill: (page) => page.locator('.quantity input').fill('36'),
    send: (page, tap) => tap(button(page, '提交')),
    // The bundle holds 35 pieces, so a new quantity of 36 is a change of 1.
    booked: () => quantityOf('GF47-1'),
    once: [1],
  },
  {
    name: 'a new quantity in the list of bundles',
    route: '/pages/production/worklist?id=47',
    path: `${TICKETS}/changeNum`,
    // The first quantity in the list opens the dialog, so that row has to be GF47-1, whose
    // quantity is read afterwards.
    fill: async (page) => {
      await page.locator('.num').first().click()
      await page.getByPlaceholder('修改后的数量').fill('36')
    },
    send: (page, tap) => tap(confirmDialog(page)),
    booked: () => quantityOf('GF47-1'),
    once: [1],
  },
  {
    name: 'a new quantity that an inspector has counted',
    route: '/pages/quality-control/qcAdministration',
    path: `${TICKETS}/changeNum`,
    fill: async (page) => {
      await page.getByPlaceholder('输入工菲号搜索').fill('GF47-1')
      await button(page, '查找').click()
      await button(page, '修改数量').click()
      await page.getByPlaceholder('修改后的数量').fill('36')
    },
    send: (page, tap) => tap(confirmDialog(page)),
    booked: () => quantityOf('GF47-1'),
    once: [1],
  },
  {
    name: 'an order deleted from its menu',
    route: '/',
    path: `${ORDERS}/del`,
    // Menu and dialog are both opened here, as the request is not sent before the last tap.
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
    fill: async (page) => {
      for (const at of [0, 1]) await cards(page).nth(at).click()
    },
    send: async (page, tap) => {
      await page.locator('.van-button--primary', { hasText: '确定' }).click()
      // The dialog has to speak of two orders before it is confirmed, which shows that both ticks
      // were taken over.
      await page.getByText('这 2 张裁床单').waitFor()
      await tap(confirmDialog(page))
    },
    booked: inListAndBin,
    once: [-2, 2],
  },
  {
    name: 'ticked orders that are complete',
    route: '/pages/production/batch?title=批量完成',
    path: `${ORDERS}/changeStatus`,
    fill: async (page) => {
      for (const at of [0, 1]) await cards(page).nth(at).click()
    },
    // There is no dialog here; the button sends at once.
    send: (page, tap) => tap(button(page, '确定')),
    booked: count(ORDERS, { orders_status: 4 }),
    once: [2],
  },
  {
    name: 'an order taken back out of the bin',
    route: '/pages/production/recyclebin',
    path: `${ORDERS}/recover`,
    // The figures are taken after this step: two orders are in the bin by then, and taking one out
    // gives [1, -1]. Counted from before it, the change would be [-1, 1].
    prepare: () => ask(`${ORDERS}/del`, { ids: '47,46' }),
    fill: (page) => cards(page).first().click(),
    send: (page, tap) => tap(button(page, '恢复')),
    booked: inListAndBin,
    once: [1, -1],
  },
  {
    name: 'an order deleted for good',
    route: '/pages/production/recyclebin',
    path: `${ORDERS}/del`,
    prepare: () => ask(`${ORDERS}/del`, { ids: '47,46' }),
    // One of the two is ticked, and the other stays in the bin.
    fill: (page) => cards(page).first().click(),
    send: async (page, tap) => {
      await button(page, '删除').click()
      await tap(confirmDialog(page))
    },
    booked: inListAndBin,
    once: [0, -1],
  },
  {
    name: 'a cutting order',
    route: '/pages/model/fei/index?id=1',
    path: `${ORDERS}/create`,
    fill: async (page) => {
      // Without `exact`, "S" would also match longer sizes that contain it, such as "XS".
      for (const name of ['白色', 'S']) await page.locator('.choice-chip').getByText(name, { exact: true }).click()
      for (const at of [0, 1]) await page.locator('tbody input').nth(at).fill('10')
    },
    send: (page, tap) => tap(button(page, '提交')),
    booked: count(ORDERS),
    once: [1],
    lost: '还不知道是否成功',
  },
  {
    name: 'a scrapped piece',
    route:
      '/pages/quality-control/qcQuality?data={"no":1,"name":"绗线","maxNum":50,"gongfei_id":906,"logs":[{"staff_id":22}]}',
    path: `${REWORKS}/create`,
    fill: (page) => button(page, '报废').click(),
    send: (page, tap) => tap(confirmDialog(page)),
    booked: count(REWORKS),
    once: [1],
  },
  {
    name: 'the approval of mended pieces',
    route: '/pages/quality-control/repairDetail',
    path: `${REWORKS}/finish`,
    send: (page, tap) => tap(page.getByRole('button', { name: '确认合格' }).first()),
    booked: count(REWORKS, { status: '3' }),
    once: [1],
  },
  {
    name: 'a fault that was none',
    route: '/pages/quality-control/testingDetails',
    path: `${REWORKS}/cancel`,
    send: async (page, tap) => {
      // The dialog may still be open when this runs again, and then the tap that opens it is left
      // out.
      if (!(await confirmDialog(page).isVisible())) await page.getByText('取消质检').first().click()
      await tap(confirmDialog(page))
    },
    booked: count(REWORKS, { status: '5' }),
    once: [1],
  },
])
