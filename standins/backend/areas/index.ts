/** Every area of the back end. A new file of endpoints is named here, and nowhere else. */
import type { Endpoints } from '../answers'
import { assistant } from './assistant/assistant'
import { attendanceApplications } from './attendance/applications'
import { attendanceDevices } from './attendance/devices'
import { attendanceGroups } from './attendance/groups'
import { attendanceRecords } from './attendance/records'
import { attendanceReports } from './attendance/reports'
import { shiftPlanning } from './attendance/shifts'
import { processBoard } from './dashboard/processes'
import { wageSettling } from './dashboard/settling'
import { cutting } from './orders/cutting'
import { dashboardExports } from './dashboard/exports'
import { dashboardStyles } from './dashboard/styles'
import { dictionaries } from './styles/dictionaries'
import { fixedProcesses } from './styles/fixed-processes'
import { general } from './general'
import { labelTemplates } from './printing/label-templates'
import { mealOrders } from './meals/orders'
import { meals } from './meals/meals'
import { notices } from './notices/notices'
import { operationLog } from './notices/operation-log'
import { orders } from './orders/orders'
import { staffAndGroups } from './people/people'
import { processes } from './styles/processes'
import { qualityReworks } from './quality/reworks'
import { referralProgramme } from './referral/referral'
import { samples } from './styles/samples'
import { shareLinks } from './orders/share-links'
import { ownAccount } from './account/account'
import { signIn } from './account/sign-in'
import { schedule } from './orders/schedule'
import { stock } from './orders/stock'
import { customerRecords } from './outsourcing/customers'
import { outgoingGoods } from './outsourcing/goods'
import { olderOutsourcing } from './outsourcing/older'
import { outgoingOrderLife } from './outsourcing/orders'
import { quantityChangeRequests } from './outsourcing/quantity-changes'
import { outgoingSettling } from './outsourcing/settling'
import { styles } from './styles/styles'
import { tickets } from './orders/tickets'
import { wageBoards } from './wages/boards'
import { wageSettings } from './wages/settings'
import { wageSettlements } from './wages/settlements'
import { wages } from './wages/wages'

/**
 * Merges the areas into one flat table whose keys are the method and the path, such as 'POST
 * /city/page', and that is how an endpoint is looked up, without any search by area. Addresses
 * must therefore be unique across all areas: if two of them define the same key, the one spread
 * later silently replaces the earlier. As long as no address repeats, the order of the lines makes
 * no difference. The handlers arrive already wrapped with the checks of their area, for example
 * asManager or upToDate, and nothing is added here.
 */
export const endpoints: Endpoints = {
  ...signIn,
  ...ownAccount,
  ...general,
  ...dictionaries,
  ...staffAndGroups,
  ...styles,
  ...processes,
  ...orders,
  ...tickets,
  ...cutting,
  ...samples,
  ...fixedProcesses,
  ...stock,
  ...shareLinks,
  ...labelTemplates,
  ...schedule,
  ...customerRecords,
  ...outgoingOrderLife,
  ...outgoingGoods,
  ...outgoingSettling,
  ...quantityChangeRequests,
  ...olderOutsourcing,
  ...wages,
  ...wageSettlements,
  ...wageSettings,
  ...wageBoards,
  ...shiftPlanning,
  ...attendanceGroups,
  ...attendanceRecords,
  ...attendanceApplications,
  ...attendanceReports,
  ...attendanceDevices,
  ...meals,
  ...mealOrders,
  ...qualityReworks,
  ...dashboardStyles,
  ...processBoard,
  ...wageSettling,
  ...referralProgramme,
  ...notices,
  ...operationLog,
  ...assistant,
  ...dashboardExports,
}
