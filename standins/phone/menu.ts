/**
 * The phone app's own screen below all pages. From here it opens whatever no page of ours leads to, each with a record of
 * the demo factory where it needs one.
 */
import { orderToInspect, session } from './back-end'
import { element, find } from './element'
import { openView } from './web-views'

/** By area: what stands on the entry, and the page behind it. */
export const MENU: Record<string, Record<string, string>> = {
  Production: {
    'Cutting orders': 'production/list',
    'Report a bundle': 'my/phoneScanning/phoneScanning',
    'Search reports': 'production/claimInquiry',
    'Take reports back': 'cancel-accounting/index',
    'Where production stands': 'production-schedule/index',
    'Change a quantity': 'change-number/index',
    'Edit processes': 'update-process/index',
    'What was cut': 'production/collect?id=40',
  },
  Styles: {
    Styles: 'model/list',
    'Fixed processes': 'steady-work/index',
    'Bind processes': 'steady-work/add',
    'Garment parts': 'model/model-part',
    Samples: 'model/sample/manage',
    Stock: 'stock/index',
  },
  Workshops: {
    Customers: 'custom/customManage',
    'Sent out': 'out/index',
    Received: 'out/receive-page',
    'Inspect what came back': 'out/inspection',
    'Settle bundles': 'out/goToSettle?id=5',
    'What was settled': 'out/settleDetail?id=1',
  },
  People: {
    Staff: 'staff-management/index',
    'One person': 'staff-management/info?id=12',
    'Choose a colleague': 'staff-management/employee-selection?scanning=1',
    'One position for several': 'staff-management/employee-selection?type=bulkAssignment',
    'Permissions of several': 'staff-management/employee-selection?type=batchSetPermissions',
    Newcomers: 'onboarding-review/index',
    Wages: 'remuneration/list',
    'My wages': 'remuneration/salary-detail',
    'Wage items of a person': 'remuneration/emolument-detail?id=11',
    'Pay somebody who leaves': 'resign/salary-detail?id=35',
  },
  Attendance: {
    'Clock in': 'attendance-worker/attendanceWorker',
    'Decide on applications': 'attendance-worker/approve',
    Limits: 'attendance-worker/attendance-rules/rule',
    'Legal holidays': 'attendance-worker/attendance-rules/legalHolidayCalendar',
    'Rest days': 'attendance-worker/attendance-rules/restday_type',
    'Hours of a group': 'attendance-worker/attendance-rules/editWorkTime',
    'Office network': 'attendance-worker/attendance-rules/addOfficeWifi',
    'Face machines': 'attendance-worker/deviceList',
  },
  'Quality and canteen': {
    Inspection: 'quality-control/qcAdministration',
    'Quality report': 'quality-control/testingDetails',
    Canteen: 'order-food/index',
    'Eat today': 'order-food/reserve-food',
  },
  Office: {
    Dashboard: 'dashboard/index',
    'Demo dashboard': 'dashboard/demo',
    'Wages of a person': 'dashboard/salaryDetail?id=22&type=2',
    Assistant: 'aichat/aichat',
    'Cost of the assistant': 'my/vipCenter/ai-use-recode',
    Messages: 'message-user/index',
    Notices: 'my/infromManage/infromManage',
    'Who changed what': 'operation-log/index',
    Referral: 'distribution/index',
    Tutorials: 'school/school',
  },
  Account: {
    Company: 'my/companyInfo/companyInfo',
    Invite: 'my/invite/invite',
    Cooperation: 'my/cooperation/cooperation',
    Feedback: 'my/feedback/feedback',
    About: 'my/aboutUs/aboutUs',
    Privacy: 'my/privacy',
    'Forgotten password': 'my/retrievePassword/retrievePassword',
    'Close the account': 'my/logout',
  },
  'Older pages and drafts': {
    'Check quantities': 'out/checkNum?id=2',
    Shipments: 'out/flowDetail?item={"id":1,"desk_no":"3"}',
    'Pay an order': 'out/closeAccount?id=2',
    'Ship bundles': 'out/productReturn?item={"id":1,"title":"成品回货"}',
    'Processes of an order': 'production/out/out-work?id=47',
    'Another ticket': 'production/workdetailTwo',
    'Another quantity': 'change-number/workchangenum',
    'Compare processes': 'model/compare-differences',
    'Process versions': 'model/newhistory',
    'Cutting details': 'model/edit-fei/index',
    'Ordered quantities': 'model/edit-fei/edit-order',
    'Cutting history': 'model/edit-fei/history',
    'Label templates': 'production/label-print-demo',
    'Plan a week': 'attendance-worker/ShiftManagement/scheduleCalendar',
    'Shifts of a schedule': 'attendance-worker/ShiftManagement/scheduleSetting',
    'Attendance rules': 'attendance-worker/workerSetting',
    Holidays: 'attendance-worker/holiSettingList',
    'Add a network': 'attendance-worker/addWifi',
    'Wages by the hour': 'attendance-worker/hourlyWages',
  },
}

/** What pages are to know that isn't the same for everybody, or at any time. */
const QUERIES: Record<string, () => string | Promise<string>> = {
  'my/phoneScanning/phoneScanning': () => `?no=GF47-1&staff_id=${session.staffId}`,
  'out/inspection': orderToInspect,
}

/**
 * Builds the buttons once from `MENU` and asks nobody for anything yet: queries are made only when
 * an entry is pressed. Needs `#home` in the page, and a second call would add all the sections
 * again.
 */
export function drawMenu() {
  // The query is worked out at the press, because the person signed in and the newest orders may
  // have changed since the menu was drawn. With a `staffId` of 12, the entry for reporting a
  // bundle opens "/pages/my/phoneScanning/phoneScanning?no=GF47-1&staff_id=12". A page is looked
  // up by its whole text in `MENU`, so one with a fixed query, such as "production/collect?id=40",
  // isn't found under its bare path and keeps just what it has. If the request for an order fails,
  // no view is opened.
  const open = async (page: string) => openView(`/pages/${page}${(await QUERIES[page]?.()) ?? ''}`)
  // Takes one pair as `Object.entries` gives it, the label first and the page second. Swapping
  // label and page in `MENU` would still compile, as both are texts. `map` also passes an index
  // and the list, which are ignored here. `open` isn't waited for, so a page that needs a request
  // appears a moment after the press.
  const entry = ([textContent, page]: [string, string]) => element('button', { textContent, onclick: () => open(page) })
  // Areas and entries appear in the order in which `MENU` lists them, so moving a line there moves
  // its button. That holds for names that aren't whole numbers: JavaScript would put a label such
  // as "12" before all others. Labels have to differ within an area, since they are the keys of
  // one object.
  const sections = Object.entries(MENU).map(([area, pages]) =>
    element('section', {}, element('h2', {}, area), ...Object.entries(pages).map(entry)),
  )
  // Until here the sections belong to no page. They go in together, after whatever `#home` already
  // contains.
  find('#home').append(...sections)
}
