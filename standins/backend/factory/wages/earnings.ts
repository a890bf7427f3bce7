/** What people earn: counted from their reports and from what is set for them. */
import { sameId } from '../../../../src/core/ids'
import { totalWage, WageStatus, type WageInfo } from '../../../../src/services/wages/earnings'
import { Power } from '../../../../src/store/permissions'
import { isOf, mayDo, showStaff, staff, type Person } from '../people/people'
import { CANCELLED, reports, UNSETTLED, type Report } from '../orders/reports'
import { orders, tickets } from '../orders/orders'
import { styles } from '../styles/styles'
import { groupBy } from '../../query'
import { rounded, sumOf } from './settlements'
import { settingOf } from './settings'

/** What narrows piece work, beside the people. Empty values don't. */
export interface Narrowing {
  create_time?: (string | null)[]
  start_time?: string
  end_time?: string
  /** A process's name. */
  gongxu?: string | null
  style_id?: number | string
  settle_status?: WageStatus | string
}

/** The people of a company whose wages somebody may see, by their ids and by department where these are given. */
export function visibleStaff(user: Person, { ids, dep_id }: { ids?: unknown; dep_id?: unknown } = {}) {
  const wanted = [ids ?? []].flat().filter((id) => id !== '' && id !== null) as number[]
  return staff.rows.filter(
    (person) =>
      isOf(person, user.company_id) &&
      (person.id === user.id || mayDo(user, Power.ManageWages)) &&
      (!wanted.length || wanted.some((id) => sameId(id, person.id))) &&
      (!dep_id || sameId(dep_id as number, person.dep_id)),
  )
}

/** A report with the records that it belongs to, as far as they still exist. */
export function linksOf(report: Report) {
  const ticket = tickets.find(report.gongfei_id)
  const order = orders.find(ticket?.orders_id)
  return { ticket, order, style: styles.find(order?.style_id), person: staff.find(report.staff_id) }
}

/** The reports of these people in a period, without cancelled ones. */
export function pieceWork(people: { id: number }[], narrowing: Narrowing): Report[] {
  const { create_time = [], gongxu, style_id, settle_status } = narrowing
  const [from, to] = [create_time[0] ?? narrowing.start_time, create_time[1] ?? narrowing.end_time]
  const ids = new Set(people.map(({ id }) => id))
  return reports.rows.filter(
    (report) =>
      report.settle_status !== CANCELLED &&
      ids.has(report.staff_id) &&
      (!from || report.create_time >= from) &&
      // A bare date stands for its whole day.
      (!to || report.create_time.slice(0, to.length) <= to) &&
      (!gongxu || report.step_name === gongxu) &&
      (!settle_status ||
        (report.settle_status === UNSETTLED) === (Number(settle_status) === Number(WageStatus.Unsettled))) &&
      (!style_id || sameId(linksOf(report).order?.style_id, style_id)),
  )
}

/** What each of these people earns. Whoever has left is listed as long as there is piece work of his. */
export function wagesOf(people: Person[], narrowing: Narrowing): WageInfo[] {
  const work = groupBy(pieceWork(people, narrowing), ({ staff_id }) => staff_id)
  const isNarrowed = !!(narrowing.gongxu || narrowing.style_id || narrowing.settle_status)
  return people
    .filter(({ id, login_status }) => work.has(id) || (login_status === 1 && !isNarrowed))
    .map((person) => {
      const reports = work.get(person.id) ?? []
      const sum = (isMeant: (report: Report) => boolean) => sumOf(reports.filter(isMeant), ({ total }) => total)
      const setting = settingOf(person.id) ?? null
      const { id, realname, mobile, avatar, sex } = showStaff(person)
      return {
        ...{ id, realname, mobile, avatar, sex, setting },
        five_fund: setting?.five_fund ?? 0,
        open_price: sum(({ settle_status, open_status }) => settle_status === UNSETTLED && open_status === 1),
        unopen_price: sum(({ settle_status, open_status }) => settle_status === UNSETTLED && open_status !== 1),
        settle_price: sum(({ settle_status }) => settle_status !== UNSETTLED),
      }
    })
}

/** Everything that is set for a person, as it is paid out. */
export function fixedItems(staff_id: number) {
  const setting = settingOf(staff_id)
  if (!setting) return []
  const { basic_pay, five_fund, overtime_pay, atten_bonus, custom } = setting
  const items = [
    { name: '底薪', wage: basic_pay },
    { name: '五险一金', wage: five_fund },
    { name: '加班费', wage: overtime_pay },
    { name: '全勤奖', wage: atten_bonus },
    ...(custom ?? []),
  ]
  return items.flatMap(({ name, wage }) => (Number(wage) ? [{ name, wage: Number(wage) }] : []))
}

/** Piece work in all states, and all that is set. */
export function totalsOf(rows: WageInfo[]) {
  const pieces = rows.reduce(
    (sum, { open_price, unopen_price, settle_price }) =>
      sum + Number(open_price) + Number(unopen_price) + Number(settle_price),
    0,
  )
  const all = rows.reduce((sum, row) => sum + totalWage(row) + Number(row.settle_price), 0)
  return { employees_total: rows.length, wages_total: rounded(all), piece_rate_wage: rounded(pieces) }
}
