/** Which reports were settled and paid out together. The reports name the records, not the other way round. */
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { FACTORY, isOf, staff, type Owned } from '../people/people'
import { PAID, reports, SETTLED, UNSETTLED, type Report } from '../orders/reports'

export interface StoredSettlement extends Owned {
  id: number
  start_time: string
  end_time: string
  create_time: string
}

export interface PaidPerson {
  staff_id: number
  piecework_num: number
  piecework_wage: number
  custom: { name: string; wage: string | number }[]
}

export interface StoredPayout extends StoredSettlement {
  /** Who has paid. */
  staff_id: number
  records: PaidPerson[]
  /** The calendar month whose fixed items were paid with it. */
  basis_month?: string
  /** The calendar month whose commission this is. */
  commission_month?: string
}

/** Every two weeks the office settles what is older than that, and pays it another two weeks later. */
const PERIODS = [
  [60, 29],
  [28, 15],
]

export const settlements = new Table<StoredSettlement>(() =>
  PERIODS.map(([from, to]) => {
    const period = {
      start_time: `${daysAgo(from!).slice(0, 10)} 00:00:00`,
      end_time: `${daysAgo(to!).slice(0, 10)} 23:59:59`,
    }
    return { ...period, create_time: daysAgo(to! - 1), company_id: FACTORY.id }
  }),
)

export const payouts = new Table<StoredPayout>(() => {
  const isMember = (id: number) => isOf(staff.find(id)!, FACTORY.id)
  for (const { id, start_time, end_time } of settlements.rows) {
    for (const report of reports.rows) {
      const isDue = report.settle_status === UNSETTLED && isMember(report.staff_id)
      if (isDue && report.create_time >= start_time && report.create_time <= end_time) {
        Object.assign(report, { settle_status: SETTLED, settlement_id: id })
      }
    }
  }
  const [{ id, start_time, end_time }] = settlements.rows as [StoredSettlement]
  const paid = reports.rows.filter(({ settlement_id }) => settlement_id === id)
  for (const report of paid) Object.assign(report, { settle_status: PAID, payout_id: 1 })
  const accountant = staff.rows.find(({ realname }) => realname === '林玉琴')!
  const payout: NewRow<StoredPayout> = {
    ...{ start_time, end_time, create_time: daysAgo(14), company_id: FACTORY.id },
    staff_id: accountant.id,
    records: sumUp(paid),
  }
  return [payout]
})

/** What reports come to for each person. */
export function sumUp(reports: Report[]): PaidPerson[] {
  const people = new Map<number, PaidPerson>()
  for (const { staff_id, num, total } of reports) {
    const person = people.get(staff_id) ?? { staff_id, piecework_num: 0, piecework_wage: 0, custom: [] }
    person.piecework_num += num
    person.piecework_wage = rounded(person.piecework_wage + total)
    people.set(staff_id, person)
  }
  return [...people.values()]
}

/** Piece rates have up to four decimals. */
export const rounded = (amount: number) => Number(amount.toFixed(4))

export const sumOf = <Row>(rows: Row[], count: (row: Row) => number) =>
  rounded(rows.reduce((sum, row) => sum + count(row), 0))
