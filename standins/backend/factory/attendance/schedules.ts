/** Who works which shift on which day: last month and this one, and the first days of the next. */
import dayjs from 'dayjs'
import { REST } from '../../../../src/services/attendance/codes'
import { Table } from '../../table'
import type { Owned } from '../people/people'
import { groups } from './groups'
import { shifts } from './shifts'

/**
 * `dd` is the day of the month from 1, `bcbh` the `bh` of a shift or the code for rest.
 */
export interface DayOfSchedule {
  dd: number
  bcbh: string
}

/**
 * One row for each rule, person and month; `month` counts from 1.
 */
export interface StoredSchedule extends Owned {
  id: number
  rule_id: number
  staff_id: number
  year: number
  month: number
  daily_pai_ban: DayOfSchedule[]
}

/** A week's shifts, for one person after the other. */
const TURNS = [
  ['早班', '早班', '早班', '早班', '早班', '早班', ''],
  ['中班', '中班', '中班', '中班', '中班', '', ''],
  ['夜班', '夜班', '夜班', '夜班', '', '', '中班'],
]
/**
 * Monday comes first here as in `TURNS`, and '' is a day of rest.
 */
const ON_DUTY = ['行政班', '行政班', '行政班', '行政班', '行政班', '', '']
/** So many days of next month are planned already. */
const AHEAD = 4

export const schedules = new Table<StoredSchedule>(() => {
  const today = dayjs()
  const codes = new Map(shifts.rows.map(({ name, bh }) => [name, bh]))
  // '' is no shift's name and so becomes rest, but so does a name that is misspelt or renamed in
  // the shifts.
  const codeNamed = (name: string) => codes.get(name) ?? REST

  return groups.rows
    .filter(({ rule_type }) => rule_type === '按排班上下班')
    .flatMap(({ id: rule_id, company_id, staff_ids, rule_name }) =>
      (staff_ids ?? []).flatMap((staff_id, at) =>
        [-1, 0, 1].flatMap((ago) => {
          // The newest ones aren't planned beyond this month.
          if (ago === 1 && at % 4 === 3) return []
          // Going to the first of the month after adding is safe on long months: 31 March less a
          // month is cut to the end of February, then becomes 1 February.
          const first = today.add(ago, 'month').startOf('month')
          const days = ago === 1 ? AHEAD : first.daysInMonth()
          return {
            ...{ rule_id, company_id, staff_id: Number(staff_id) },
            ...{ year: first.year(), month: first.month() + 1 },
            daily_pai_ban: Array.from({ length: days }, (_, day) => {
              const date = first.add(day, 'day')
              // dayjs starts with Sunday as 0; this makes Monday 0 and Sunday 6, to index the week
              // lists.
              const weekday = (date.day() + 6) % 7
              // The first person has the weekend days dated 6, 12, 18, 24 or 30, the second those
              // dated 5, 11, 17, 23 or 29, so neighbours in the list take turns.
              const isOnWeekendDuty = weekday > 4 && (date.date() + at) % 6 === 0
              // Everybody moves on one turn a month: the first person has the night week in March
              // (2 % 3 = 2) and the early one in April (3 % 3 = 0).
              const turn = rule_name === '厂部值班' ? ON_DUTY : TURNS[(at + first.month()) % TURNS.length]!
              const name = rule_name === '厂部值班' && isOnWeekendDuty ? '周末值班' : turn[weekday]!
              return { dd: day + 1, bcbh: codeNamed(name) }
            }),
          }
        }),
      ),
    )
})

/**
 * Takes numbers or numeric text. Undefined if nothing is planned for that month, as for every
 * fourth person next month.
 */
export function monthOf(staff_id: unknown, year: unknown, month: unknown) {
  return schedules.rows.find(
    (one) => one.staff_id === Number(staff_id) && one.year === Number(year) && one.month === Number(month),
  )
}
