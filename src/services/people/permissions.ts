/** What a position or a department can allow: every permission with its name, as they are offered and stored. */
import { t, type PlainKey } from '@/core/translation'
import { Power } from '@/store/permissions'

/** In the order in which permissions are offered and stored. */
const NAMES: [Power, PlainKey | undefined][] = [
  [Power.ManageStyles, 'staff.stylemanagement'],
  [Power.ManageProduction, 'staff.productionmanagement'],
  [Power.ManageWages, 'staff.salaryManagement'],
  [Power.SeeSchedule, 'staff.productionschedule'],
  [Power.SeeDashboard, 'staff.databoard'],
  [Power.ManageOutsourcing, 'staff.outsourcingmanagement'],
  [Power.ManageOutgoingOrders, 'outgoing.Order-management'],
  [Power.FixProcesses, 'staff.fixedprocess'],
  [Power.ChangeProcesses, 'model.Modify-the-process-menu'],
  [Power.ChangeQuantities, 'staff.modifyquantity'],
  [Power.ManageStaff, 'staff.staffmanagement'],
  [Power.CancelReports, 'staff.cancelaccounting'],
  [Power.ReviewApplicants, 'staff.onboardingreview'],
  [Power.SendNotices, 'staff.systemnotification'],
  [Power.ScanForOthers, 'staff.assistinsweeping'],
  [Power.EnterTicketNumbers, 'staff.scanentrygongfeino'],
  // "QC" in every language.
  [Power.QualityControl, undefined],
  [Power.OrderMeals, 'staff.orderfood'],
  [Power.ClockIn, 'staff.checkonwork'],
  [Power.SeeTutorials, 'staff.college'],
  [Power.TestQuality, 'staff.qualitytesting'],
  [Power.ManageCustomers, 'staff.customermanagement'],
  [Power.ShowCompanyCode, 'staff.companyQRcode'],
  [Power.SeeStyles, 'staff.stylemanage'],
  [Power.SeeTicketDetails, 'staff.gongfeiNumberDetails'],
  [Power.CancelReportsInBatches, 'staff.batchcancellation'],
  [Power.SeePricesWhenScanning, 'staff.scananddisplayunitprice'],
  [Power.SeePricesOfReports, 'staff.accountingInformationUnitprice'],
  [Power.ManageAttendance, 'staff.attendanceadministrator'],
  [Power.ManageMeals, 'staff.orderingadministrator'],
  [Power.SeeOperationLog, 'staff.operationlog'],
  [Power.ReportWholeBundles, 'scan.bar-rightText'],
  [Power.AskAssistant, 'aichat.ai_assistant_menu'],
  [Power.ChangeProcessPrices, 'staff.modify-style-process-price'],
]

export const PERMISSIONS = NAMES.map(([code]) => code)
const keys = new Map(NAMES)

export function permissionName(code: Power): string {
  const key = keys.get(code)
  return key ? t(key) : 'QC'
}

const PRICES = [Power.SeePricesWhenScanning, Power.SeePricesOfReports]
const OFFICE = [
  Power.ReviewApplicants,
  Power.SendNotices,
  Power.ManageCustomers,
  Power.ShowCompanyCode,
  Power.ManageAttendance,
  Power.ManageMeals,
  Power.SeeOperationLog,
  Power.AskAssistant,
]
const OTHERS = [Power.OrderMeals, Power.ClockIn, Power.SeeTutorials, Power.SeeStyles]

/** Permissions as they are offered together. Whatever has no group of its own is everyday work. */
export const PERMISSION_GROUPS = [
  {
    title: 'staff.auth-group-common',
    codes: PERMISSIONS.filter((code) => ![...PRICES, ...OFFICE, ...OTHERS].includes(code)),
  },
  { title: 'staff.auth-group-price', codes: PRICES },
  { title: 'staff.auth-group-normal', codes: OFFICE },
  { title: 'staff.auth-group-others', codes: OTHERS },
] as const satisfies { title: PlainKey; codes: Power[] }[]

/** Those of these codes that mean something, in their order and each once. Codes written as texts mean nothing. */
export function permissionsIn(codes: Iterable<unknown> | null | undefined): Power[] {
  const held = new Set(codes)
  return PERMISSIONS.filter((code) => held.has(code))
}
