/** Every address that can be opened. A page's file in `src/pages` has the name of its route. */
export interface PageRoute {
  routePath: string
  aliasPath?: string
  pageName: string
  barTitle: string
  /** The page draws its own title bar from the very top of the window. */
  ownBar: boolean
  pullDownRefresh: boolean
  barTextStyle: string
  barBackground: string
  /** The row that answers an address without a page. */
  entryPage?: boolean
  /** Nothing lies below this page. */
  quitOnBack?: boolean
}

const GLOBAL_STYLE = {
  barTitle: '',
  ownBar: true,
  pullDownRefresh: false,
  barTextStyle: 'black',
  barBackground: '#FFFFFF',
}

/** The pages by their folder in `src/pages`. A new one is a word more here. */
const FOLDERS = {
  production: `
    label-print-demo print-template-list print-template-edit print-template-print recyclebin batch collect
    schedule viewprogress worklist workdetail tally workdetailTwo styleSelection selectLabel out/index
    viewProcess out/stream out/out-work claimInquiry print worknumber`,
  'share-page': 'share-page',
  model: `
    list recyclebin viewstyle sample process compare-differences add model-nickname model-size model-part
    model-color style-category work newWork history newhistory sample/add sample/manage sample/info sample/print
    fei/index fei/dept edit-fei/index edit-fei/edit-order edit-fei/history`,
  'staff-management': `
    index info assign authority frame frame-detail role role-detail staff-depart employee-selection print-qrcode`,
  my: `
    vipCenter/ai-use-recode retrievePassword/retrievePassword companyInfo/companyInfo feedback/feedback
    phoneScanning/phoneScanning bedScanning/bedScanning selectPrick/selectPrick aboutUs/aboutUs
    cooperation/cooperation invite/invite infromManage/infromManage infromManage/canWatch/canWatch
    infromManage/issueInfo/issueInfo infromManage/selector/selector
    infromManage/SelectDepartment/SelectDepartment infromManage/revocationInfo/revocationInfo logout privacy`,
  'cancel-accounting': 'index all',
  'message-user': 'index message-detail',
  'onboarding-review': 'index',
  remuneration: `
    list selectemployees salarysetting salary-detail emolument-detail payment-history settlement-record
    settle-record-detail by-staff-style-record by-style-record-detail take-commission`,
  'production-schedule': `
    index allstyle-summary detail progressDetails/progressDetails
    productionScheduleDetail/productionScheduleDetail processProgress/processProgress`,
  custom: 'form customManage customDetail',
  'quality-control': 'qcAdministration qcQuality print repairDetail testingDetails',
  'attendance-worker': `
    applicationRecord attendance-rules/rule attendance-rules/index attendance-rules/addGroup
    attendance-rules/attendanceTime attendance-rules/editWorkTime attendance-rules/legalHolidayCalendar
    attendance-rules/restday_type attendance-rules/clockinWay attendance-rules/checkinMethod
    attendance-rules/wifiCheckin attendance-rules/addOfficeWifi ShiftManagement/index
    ShiftManagement/scheduleindex ShiftManagement/scheduleCalendar ShiftManagement/personal-shift-plan-view
    ShiftManagement/shift-plan ShiftManagement/batch-scheduling ShiftManagement/scheduleSetting
    ShiftManagement/shiftRotation ShiftManagement/selectShift ShiftManagement/addShift ShiftManagement/viewShift
    leaveDetails leaveDetail attendanceWorker attendanceRecord attendanceStats leave selectStaff addWifi
    addClockingTime selectPersonnel overtimeLeave hourlyWages overtime-salary-page overtime-salary-create
    approve workerSetting deviceManage deviceList workerRecord addRule positioning holiSettingList
    holidaySetting ruleDetail`,
  stock: 'index info record',
  'order-food': 'index my-order today order-record count reserve-food setting createMeal-by-manager',
  'steady-work': 'add index edit',
  out: `
    logistics index receive-page scan-recrive scan-receive-list scan-outgoing editOutgoing confirmReceipt
    historyTakeDelivery inspection historyInspection outgoingDetail view-outgoing-process outgoingProduct
    delivery historyDelivery history-outgoing-log receivingDetail change-num change-num-records change-num-audit
    view-received-process newWork receivingProduct goToSettle new-goto-settle bath-settle-select-page
    bath-settle-page new-settle-detail all-settle-detail new-receive-settle-summary new-receive-settle-list
    receivingorders-settle-detail settleDetail checkNum flowDetail closeAccount productReturn`,
  school: 'school video',
  dashboard: 'index demo salaryDetail styleDetail',
  'change-number': 'index workchangenum',
  'update-process': 'index',
  'operation-log': 'index',
  distribution: 'index historyRecode withdraw promotion detail',
  resign: 'salary-detail',
  aichat: 'aichat ai-history-dialogue-List ai-history-dialogue-detail',
} as const

/** The words of a text, whatever blanks and lines lie between them. */
type Words<Text extends string, Found = never> = Text extends `${infer Word} ${infer Rest}`
  ? Words<Rest, Found | Trimmed<Word>>
  : Found | Trimmed<Text>
type Trimmed<Word extends string> = Word extends `${infer Bare}\n` ? Bare : Word extends '' | '\n' ? never : Word

type PagePath =
  | '/'
  | '/pages/production/list'
  | '/pages/avatar/crop'
  | '/choose-location'
  | '/open-location'
  | { [Area in keyof typeof FOLDERS]: `/pages/${Area}/${Words<(typeof FOLDERS)[Area]>}` }[keyof typeof FOLDERS]

/** What opens a page of the table, with or without a query. */
export type PageAddress = PagePath | `${PagePath}?${string}`

const LABEL_TEMPLATES = { barTitle: '标签模板' }
const PULL_DOWN = { pullDownRefresh: true }

/** What single pages have otherwise than the others. */
const OWN_SETTINGS: Record<string, Partial<PageRoute>> = {
  '/pages/production/label-print-demo': LABEL_TEMPLATES,
  '/pages/production/print-template-list': LABEL_TEMPLATES,
  '/pages/production/print-template-edit': LABEL_TEMPLATES,
  '/pages/production/print-template-print': { barTitle: '标签打印' },
  '/pages/production/out/index': PULL_DOWN,
  '/pages/out/change-num-records': PULL_DOWN,
  '/pages/out/change-num-audit': PULL_DOWN,
  '/pages/out/bath-settle-select-page': PULL_DOWN,
  '/pages/out/new-receive-settle-summary': PULL_DOWN,
  '/pages/operation-log/index': PULL_DOWN,
  '/pages/distribution/index': PULL_DOWN,
}

/** Pages whose rows are written out. */
const OWN_ROWS = ['production/list', 'avatar/crop']

export const pageTable: PageRoute[] = [
  row('/pages/production/list', {
    routePath: '/',
    aliasPath: '/pages/production/list',
    entryPage: true,
    quitOnBack: true,
  }),
  ...namesOfPages().map((name) => row(`/pages/${name}`)),
  row('/pages/avatar/crop', { ownBar: false, barTitle: '头像裁剪', barBackground: '#000000' }),
  row('/choose-location'),
  row('/open-location'),
]

const byPath = new Map<string, PageRoute>()
for (const route of pageTable) {
  byPath.set(route.routePath, route)
  if (route.aliasPath) byPath.set(route.aliasPath, route)
}

/** The row of a path, letter case included. */
export function findRoute(path: string) {
  return byPath.get(path)
}

/** Whether an address leads to a page of the table. */
export function isPage(address: string): address is PageAddress {
  return byPath.has(address.split('?')[0]!)
}

/** A build knows its pages by their files, and carries no second list of them. */
function namesOfPages() {
  if (import.meta.env?.PROD) return Object.keys(window.built!.pages).filter((name) => !OWN_ROWS.includes(name))
  return Object.entries(FOLDERS).flatMap(([folder, names]) =>
    names
      .trim()
      .split(/\s+/)
      .map((name) => `${folder}/${name}`),
  )
}

/** The path under which a page's file lies below `src`, also for the page that answers "/". */
export function pagePath(route: PageRoute) {
  return route.aliasPath || route.routePath
}

function row(path: string, settings = OWN_SETTINGS[path]): PageRoute {
  return { ...GLOBAL_STYLE, routePath: path, pageName: path.slice(1).replace(/\//g, '-'), ...settings }
}
