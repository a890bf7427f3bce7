/** The board on which wages are settled person by person. */
import { sameId } from '../../../../src/core/ids'
import type { EmployeeWage } from '../../../../src/services/dashboard/settling'
import { totalWage, type WageInfo } from '../../../../src/services/wages/earnings'
import { done, insist, type Endpoint, type Endpoints } from '../../answers'
import { now } from '../../factory/dates'
import { SETTLED, UNSETTLED, type Report } from '../../factory/orders/reports'
import { departments, staff } from '../../factory/people/people'
import { pieceWork, visibleStaff, wagesOf } from '../../factory/wages/earnings'
import { rounded, settlements } from '../../factory/wages/settlements'
import { groupBy, pageOf } from '../../query'
import { idsOf } from '../../table'
import { asManager } from '../wages/wages'

/** Whoever has work to settle comes first, and whoever has none at all last. */
const ORDER = [1, 2, -1]

const page: Endpoint = ({ body, user }) => {
  const { pageNo, pageSize, search_name, start_time, end_time } = body
  const people = visibleStaff(user)
  // The reports are grouped once for everybody. People without work in the period aren't in the
  // map and get an empty list below, so they still have a row.
  const work = groupBy(pieceWork(people, { start_time, end_time }), ({ staff_id }) => staff_id)
  // Sorting comes before paging, so those with open work are on the first pages of the whole list.
  // People of equal status keep the order in which wagesOf gave them.
  const rows = wagesOf(people, { start_time, end_time })
    .map((wage) => show(wage, work.get(wage.id) ?? []))
    .sort((one, other) => ORDER.indexOf(one.settle_status) - ORDER.indexOf(other.settle_status))
  return pageOf(rows, { pageNo, pageSize, search: search_name }, ['employ_name'])
}

/**
 * Three reports of which two are unsettled give status 1 and two ids to send back for settling;
 * three settled ones give status 2 and no ids; no reports give -1. The wages already settled are
 * added to totalWage, so settling doesn't lower the total shown.
 */
function show(wage: WageInfo, work: Report[]): EmployeeWage {
  const open = work.filter(({ settle_status }) => settle_status === UNSETTLED)
  return {
    ...{ employ_id: wage.id, employ_name: wage.realname, employ_phone: wage.mobile },
    dept_name: departments.find(staff.find(wage.id)?.dep_id)?.name,
    employ_piece_rate_wages: rounded(Number(wage.open_price) + Number(wage.unopen_price)),
    employ_settle_wages: wage.settle_price,
    basic_pay: Number(wage.setting?.basic_pay ?? 0),
    employ_wages_total: rounded(totalWage(wage) + Number(wage.settle_price)),
    settle_status: open.length ? 1 : work.length ? 2 : -1,
    wait_settle_ids: open.map(({ id }) => id),
  }
}

/** A settlement covers the days whose work is in it. */
const settle: Endpoint = ({ body, user }) => {
  // Settles the chosen reports of one or more people under a single new settlement.
  const waiting: { employ_id: number; settle_ids?: number[] }[] = body.wait_settles ?? []
  const people = visibleStaff(user)
  // A report counts only if its person is visible to the user, it belongs to the person it is
  // listed under, and it is still unsettled. Other ids drop out silently. No period is given, so
  // the ids alone decide, whatever days the board showed.
  const due = waiting.flatMap(({ employ_id, settle_ids }) => {
    const ids = new Set(idsOf(settle_ids))
    return pieceWork(
      people.filter(({ id }) => sameId(id, employ_id)),
      {},
    ).filter(({ id, settle_status }) => ids.has(id) && settle_status === UNSETTLED)
  })
  // This comes before the settlement is added, so a request with nothing left to settle leaves no
  // empty settlement behind.
  insist(due.length, ['没有可结算的计件', 'There is no piece work to settle'])
  // The first ten characters are the day, written year first, so sorting as text is sorting by
  // time. Work from the 3rd, the 9th and the 5th gives a settlement from the start of the 3rd to
  // the end of the 9th.
  const days = due.map(({ create_time }) => create_time.slice(0, 10)).sort()
  const { id } = settlements.add({
    start_time: `${days[0] ?? now().slice(0, 10)} 00:00:00`,
    end_time: `${days.at(-1) ?? now().slice(0, 10)} 23:59:59`,
    ...{ create_time: now(), company_id: user.company_id },
  })
  // The reports are changed in place and point to their settlement. The new status is what keeps
  // them out of the next one.
  for (const report of due) Object.assign(report, { settle_status: SETTLED, settlement_id: id })
  return done(['结算成功', 'Settled'])
}

export const wageSettling: Endpoints = {
  'POST /employees/panel/settlePage': page,
  'POST /employees/panel/settle': asManager(settle),
}
