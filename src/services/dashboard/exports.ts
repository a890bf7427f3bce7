/** The sheets that a board of the dashboard offers, and what the back end selects their rows by. */
import { Period, wholeDays, type Days } from '@/core/dates'
import { t } from '@/core/translation'
import type { BoardSelection } from './boards'

/**
 * Adding a board here needs a case in `sheetsOf`, whose switch has no default.
 */
export type BoardType = 'style' | 'process' | 'employee' | 'salary'

/**
 * `sheetBody` turns a sheet and the selection into what is sent. `path` is kept apart from that
 * body.
 */
export interface Sheet {
  id: string
  name: string
  /** What the back end prepares it under. */
  path: string
  /**
   * Called only when the body is built, with a selection that may lack any part, so each function
   * supplies its own fallbacks. It may be asynchronous because some sheets first have to read
   * their rows.
   */
  fields: (selection: Partial<BoardSelection>) => object | Promise<object>
}

const ofAll = ({ type = Period.Today, companyId }: Partial<BoardSelection>) => ({ type, company_id: companyId })
/**
 * The ids are the keys of the map that `allRows` gives: rows under 3 and 12 become `[3, 12]`.
 * Without `allRows`, or without a result, the list is empty, while a failed read is passed on.
 */
const idsOf = async ({ allRows }: Partial<BoardSelection>) => [...((await allRows?.())?.keys() ?? [])]

/** In the order in which they are offered. */
export function sheetsOf(board: BoardType): Sheet[] {
  switch (board) {
    case 'style':
      return [
        {
          id: 'style_summary',
          name: t('dashboard.Style-Summary'),
          path: '/data/panel/exportStyle',
          fields: async (selection) => ({ ...ofAll(selection), style_ids: await idsOf(selection) }),
        },
        {
          id: 'style_detail',
          name: t('dashboard.Style-Details'),
          path: '/data/panel/exportStyleDetail',
          fields: (selection) => ({ ...ofAll(selection), orders_ids: selection.ordersIds ?? [] }),
        },
        {
          id: 'style_salary_detail',
          name: t('dashboard.Style-Salary-Details'),
          path: '/data/panel/exportStaffStyleDetail',
          // One order here, a list of them in the sheet above. `||` also turns an id of 0 into the
          // empty text.
          fields: (selection) => ({ ...ofAll(selection), orders_id: selection.ordersId || '' }),
        },
      ]
    case 'process':
      return [
        {
          id: 'process_summary',
          name: t('dashboard.Process-Summary'),
          path: '/data/panel/exportStep',
          fields: async (selection) => ({ ...ofAll(selection), step_ids: await idsOf(selection) }),
        },
        {
          id: 'process_detail',
          name: t('dashboard.Process-Details'),
          path: '/data/panel/exportStepDetail',
          fields: (selection) => ({
            ...ofAll(selection),
            style_id: selection.styleId || '',
            step_no: selection.stepNo || '',
          }),
        },
      ]
    case 'employee':
      return [
        {
          id: 'salary_slip',
          name: t('dashboard.payslip'),
          path: '/employees/panel/exportPayslip',
          fields: ofAll,
        },
        {
          id: 'salary_detail',
          name: t('dashboard.payroll-details'),
          path: '/employees/panel/exportSpecification',
          fields: ofAll,
        },
      ]
    case 'salary':
      return [
        {
          id: 'salary_summary',
          name: t('dashboard.Salary-Summary'),
          path: '/employees/panel/exportEmployWageData',
          // Doesn't use `ofAll`, because this body carries no `company_id`: the people are named
          // by their ids alone.
          fields: async (selection) => ({ employ_ids: await idsOf(selection), type: selection.type ?? Period.Today }),
        },
      ]
  }
}

/** Fails when the rows that the sheet names can't be read. */
export async function sheetBody({ fields }: Sheet, days: Days, selection: Partial<BoardSelection>) {
  // The days 2026-03-01 and 2026-03-05 become 2026-03-01 00:00:00 and 2026-03-05 23:59:59, so the
  // last day counts in full.
  const [start_time, end_time] = wholeDays(...days)
  // The sheet's fields are spread last, so one named like a time would replace it.
  return { start_time, end_time, ...(await fields(selection)) }
}
