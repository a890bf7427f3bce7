/** The people of a factory: their wages, positions, meals and days off. */
import type { Page } from 'playwright-core'
import { ask, button } from './browser'
import { confirmDialog, count, testLosses, ticket } from './lost-answers'
import { chooseAction } from './wage-pages'

const STAFF = '/company/staff'
const PAYOUTS = '/garment/wage/issue'
const MEALS = '/garment/meal/info'
const MEAL_ORDERS = '/garment/meal/staff'
const APPLICATIONS = '/garment/checking/apply'

/**
 * The id of the meal that is ordered, and by which it is found again in the list of today.
 */
const HALAL_LUNCH = 3
/**
 * Orders the meal directly from the server. Two of the pages below need such an order, one to
 * cancel it and one to confirm who eats.
 */
const orderToday = () => ask(`${MEAL_ORDERS}/create`, { meal_id: HALAL_LUNCH })

/**
 * Waits for the first row of wages, so that the action is not chosen while the list is still
 * empty.
 */
async function chooseWageAction(page: Page, name: string) {
  await page.locator('.wage-row').first().waitFor()
  await chooseAction(page, name)
}

testLosses([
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
    // One piece is reported for each of two people, so that both have wages to settle on the
    // dashboard. The requests go one after the other, and both use the id that belongs to the
    // ticket.
    prepare: async () => {
      const { id } = await ticket('GF47-2')
      for (const staff_id of [14, 15]) {
        await ask('/garment/product/gongfei/log/create', {
          gongfei_id: id,
          staff_id,
          processes: [{ index: 1, num: 1 }],
        })
      }
    },
    // The first two people are ticked. They are settled together, so the change is one settlement
    // and not two.
    fill: async (page) => {
      for (const at of [0, 1]) await page.locator('.employee-wage').nth(at).getByRole('checkbox').click()
    },
    send: async (page, tap) => {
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
    // The name appears with the person's figures; before that there would be nothing to settle.
    fill: (page) => page.getByText('余晓玲').waitFor(),
    send: (page, tap) => tap(button(page, '结算')),
    booked: count('/garment/wage/settle'),
    once: [1],
  },
  {
    name: 'a payout of wages',
    route: '/pages/remuneration/list',
    path: '/garment/wage/info/issue',
    send: async (page, tap) => {
      await chooseWageAction(page, '发放工资')
      // `setChecked` leaves a tick that is already there, where a click in a second attempt would
      // take it away.
      await page.getByRole('checkbox', { name: '包含底薪' }).setChecked(true)
      await tap(confirmDialog(page))
    },
    booked: count(PAYOUTS),
    once: [1],
  },
  {
    name: 'a commission',
    route: '/pages/remuneration/take-commission',
    path: '/garment/wage/commission/issue',
    // The fixed commission is chosen before its amount is entered, and the last button opens the
    // sheet that `send` confirms.
    fill: async (page) => {
      await page.getByRole('textbox', { name: '金额' }).fill('10')
      await page.getByText('固定提成').click()
      await page.getByRole('textbox', { name: '提成' }).fill('50')
      await button(page, '发放提成').click()
    },
    // Only the sheet that is open counts, as the page may hold others that are hidden.
    send: (page, tap) => tap(page.locator('.sheet-confirm:visible')),
    booked: count(PAYOUTS),
    once: [1],
    isHidden: true,
  },
  {
    name: 'a person’s new bonus',
    route: '/pages/remuneration/emolument-detail?id=11',
    path: '/garment/wage/settings/create',
    fill: (page) => page.getByRole('textbox', { name: '全勤奖' }).fill('250'),
    send: (page, tap) => tap(button(page, '保存')),
    // The bonus stood at 200, so entering 250 is a change of 50. A second identical request would
    // leave the same figure.
    booked: async () => [Number((await ask('/garment/wage/settings/get-by-staff?staffId=11')).data.atten_bonus)],
    once: [50],
  },
  {
    name: 'an overtime wage',
    route: '/pages/attendance-worker/overtime-salary-create',
    path: '/garment/wage/group/create',
    // The kind of work and the hourly wage come first, then one person is picked from the list,
    // and that choice has to be confirmed before the form can be submitted.
    fill: async (page) => {
      await page.getByRole('textbox', { name: '工种' }).fill('临时工')
      await page.getByRole('textbox', { name: '加班时薪' }).fill('20')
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
    // The dialog is opened in each attempt, and only its confirmation sends the request.
    send: async (page, tap) => {
      await page.locator('.card').first().getByText('删除').click()
      await tap(confirmDialog(page))
    },
    booked: count('/garment/wage/group'),
    once: [-1],
  },
  {
    name: 'a new staff member',
    route: '/pages/staff-management/index',
    path: `${STAFF}/enterNew`,
    // The form is filled in anew whenever this runs, with one value for all three fields. The
    // labels are matched exactly, so that longer ones with the same words are not filled.
    send: async (page, tap) => {
      await button(page, '新增员工').click()
      for (const label of ['姓名', '账号', '密码']) await page.getByLabel(label, { exact: true }).fill('new1')
      await tap(confirmDialog(page))
    },
    booked: count(STAFF),
    once: [1],
  },
  {
    name: 'a position for two',
    route: '/pages/staff-management/assign?ids=12,13',
    path: `${STAFF}/changeStatus`,
    // The position tapped is the one with id 3. Neither of the two people in the address may hold
    // it already, or fewer than two would be added.
    fill: (page) => page.getByText('跟单员').click(),
    send: (page, tap) => tap(button(page, '确认分配')),
    booked: count(STAFF, { pos_id: 3 }),
    once: [2],
  },
  {
    name: 'two who move to another department',
    route: '/pages/staff-management/employee-selection?type=frame&dep_id=2',
    path: `${STAFF}/changeStatus`,
    // The department in the address, 2, is the one counted below, so both people have to come from
    // another one.
    fill: async (page) => {
      for (const name of ['陈国强', '林玉琴']) await page.getByText(name).click()
    },
    send: (page, tap) => tap(button(page, '确定')),
    booked: count(STAFF, { dep_id: 2 }),
    once: [2],
  },
  {
    name: 'a meal for every day',
    route: '/pages/order-food/index',
    path: `${MEALS}/continuous`,
    // The tick itself sends the request, without a button or a dialog. It belongs to the first
    // step with this name.
    send: (page, tap) => tap(page.locator('.meal-steps li', { hasText: '晚餐' }).first().getByRole('checkbox')),
    booked: count(MEALS, { is_continuous: 1 }),
    once: [1],
  },
  {
    name: 'a meal that is cancelled for somebody',
    route: '/pages/order-food/order-record',
    path: `${MEAL_ORDERS}/cancel`,
    prepare: orderToday,
    // The search is limited to cells of the table, as the same word may stand on buttons
    // elsewhere.
    send: async (page, tap) => {
      await page.getByRole('cell').getByRole('button', { name: '取消' }).first().click()
      await tap(confirmDialog(page))
    },
    booked: count(MEAL_ORDERS, { status: 2 }),
    once: [1],
  },
  {
    name: 'who eats a meal today',
    route: '/pages/order-food/today',
    path: `${MEALS}/confirm`,
    prepare: orderToday,
    send: async (page, tap) => {
      // Several meals may be listed, and each has its own button. The caption picks the section of
      // the meal that was ordered in `prepare`.
      await page.locator('section', { hasText: '清真午餐（二楼窗口）订餐人员' }).getByText('确定').click()
      await tap(confirmDialog(page))
    },
    // The meal is found by its id and not by its place in the list. Its mark goes from 0 to 1 when
    // it is confirmed.
    booked: async () => {
      const { data } = await ask(`${MEALS}/today`, {})
      return [data.find(({ id }: any) => id === HALAL_LUNCH).is_confirm]
    },
    once: [1],
  },
  {
    name: 'a new meal',
    route: '/pages/order-food/setting',
    path: `${MEALS}/create`,
    // The meals that exist already have to be shown before a new one is added from the bar at the
    // top.
    fill: (page) => page.locator('article').first().waitFor(),
    send: async (page, tap) => {
      await page.locator('.nav-right').getByRole('button').click()
      await page.getByPlaceholder('请输入餐次名称').fill('下午茶')
      await tap(page.locator('.sheet-confirm:visible'))
    },
    booked: count(MEALS),
    once: [1],
  },
  {
    name: 'an application that is withdrawn',
    route: '/pages/attendance-worker/leaveDetails?id=11',
    path: `${APPLICATIONS}/cancel`,
    // The page opens application 11, so the one created here has to receive that id. It names one
    // approver, and nobody has answered it yet when it is withdrawn.
    prepare: () => ask(`${APPLICATIONS}/create`, { apply_type: 1, flows: [{ staff_id: 2, realname: '沈建华' }] }),
    send: async (page, tap) => {
      await button(page, '撤回申请').click()
      await tap(confirmDialog(page))
    },
    booked: count(APPLICATIONS, { status: 5 }),
    once: [1],
  },
  {
    name: 'an approver’s answer with a comment',
    route: '/pages/attendance-worker/leaveDetail?id=10',
    path: `${APPLICATIONS}/agree`,
    // The comment is typed before the answer is chosen, as the dialog that follows only confirms
    // it.
    fill: (page) => page.getByRole('textbox').fill('早点回来'),
    send: async (page, tap) => {
      await button(page, '同意').click()
      // It is another approver's turn.
      await tap(confirmDialog(page))
    },
    // The comments are counted, not the status: with another approver still to come, one answer
    // need not settle the application, but it does add one comment.
    booked: async () => [(await ask(`${APPLICATIONS}/get?id=10`)).data.memos.length],
    once: [1],
  },
])
