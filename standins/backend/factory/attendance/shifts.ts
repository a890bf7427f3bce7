/** The factory's shifts. */
import type { Shift } from '../../../../src/services/attendance/shifts'
import type { TimeRange } from '../../../../src/services/attendance/shift-times'
import { Table, type NewRow } from '../../table'
import { FACTORY, type Owned } from '../people/people'

export interface StoredShift extends Owned {
  id: number
  bh: string
  name: string
  enable: number
  enable_edit: number
  /** Who has added it, and manages it. */
  staff_id: number
  time_range: TimeRange[]
}

const KINDS: Record<string, number> = { 早: 1, 班: 2, 晚: 4 }

/** Periods such as "班 08:00-12:00"; 早 is overtime before work, 晚 after it. */
const SHIFTS = `
  早班 | 班 08:00-12:00 班 13:00-17:30
  早班（旺季，含晚间加班） | 班 08:00-12:00 班 13:00-17:30 晚 18:30-20:30
  中班 | 班 14:00-18:00 班 18:30-22:30
  夜班 | 班 22:00-30:00
  行政班 | 班 08:30-12:00 班 13:00-17:30
  上午半天班 | 班 08:00-12:00
  下午半天班 | 班 13:00-17:30
  食堂早班 | 早 05:00-05:30 班 05:30-10:00 班 10:30-13:30
  食堂晚班 | 班 10:00-13:30 班 15:30-19:00
  后整车间赶货长白班（含早晚加班，需组长提前一天通知） | 早 06:30-07:30 班 07:30-12:00 班 13:00-18:00 晚 18:30-21:00
  大夜班 | 班 20:00-24:00 班 24:30-32:00
  保安值班 | 班 08:00-32:00
  周末值班 | 班 09:00-16:00`

export const shifts = new Table<StoredShift>(() =>
  SHIFTS.trim()
    .split('\n')
    .map((line, at): NewRow<StoredShift> => {
      const [name, periods] = line.trim().split(' | ') as [string, string]
      return {
        company_id: FACTORY.id,
        bh: codeOf(at + 1),
        name,
        enable: 1,
        // Some are the same in every company, and nobody changes them.
        enable_edit: name === '保安值班' || name === '行政班' ? 0 : 1,
        staff_id: at % 3 ? 1 : 2,
        time_range: [...periods.matchAll(/(\S) (\S+)-(\S+)/g)].map(([, kind, begin, end]) => ({
          type: KINDS[kind!]!,
          begin: begin!,
          end: end!,
        })),
      }
    }),
)

/** Begins with a letter, so that it is never taken for an id; "X" is a rest day's. */
export const codeOf = (id: number) => `B${id}`

export function showShift({ time_range, staff_id, ...shift }: StoredShift, user: { id: number }): Shift {
  return { ...shift, is_manage: staff_id === user.id ? 1 : 0, time_range_vo_list: time_range }
}
