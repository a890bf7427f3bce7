/** Days as people read their own: which clocks they made or missed, and what the machines took. */
import dayjs from 'dayjs'
import { post } from '@/core/http'
import { rowsIn, type Listed } from '@/core/rows-in'
import { ClockKind, ClockStatus } from './codes'
import { dateOf, dueMinutes, findDays, getCompanyClock, type AttendanceDay, type ClockRecord } from './days'

/** Somebody's days, without the clocks whose time is still to come by the company's clock: nobody has missed them yet. */
export async function findDaysSoFar(...query: Parameters<typeof findDays>): Promise<AttendanceDay[]> {
  const [days, clock] = await Promise.all([findDays(...query), getCompanyClock().catch(() => undefined)])
  const now = dayjs().add(clock?.ahead ?? 0, 'ms')
  return days.map((day) => {
    const due = dueMinutes(day.records ?? [])
    const passed = now.diff(dateOf(day), 'minute')
    // Who comes and goes as he likes has the whole day.
    const records = day.records?.filter(
      ({ status }, at) => Number(status) !== ClockStatus.Missing || passed >= (due[at] || 24 * 60),
    )
    return { ...day, records }
  })
}

/** A punch as a machine took it. */
export interface RawPunch {
  id: number
  clockin_time: string
  sn?: string
}

/** What the machines have taken of the signed-in user on a day. */
export async function findPunches(date: string): Promise<RawPunch[]> {
  return rowsIn((await post<Listed<RawPunch>>('/garment/checking/record/clockin-list', { date })).data)
}

interface ClockPair {
  start?: ClockRecord
  end?: ClockRecord
}

/** Clock-ins with their clock-outs, in the order of the day. Where one is missing, the other stands alone. */
export function pairClocks(records: ClockRecord[]): ClockPair[] {
  const pairs: ClockPair[] = []
  let open: ClockPair = {}
  for (const record of records) {
    const place = ({ [ClockKind.In]: 'start', [ClockKind.Out]: 'end' } as const)[Number(record.type) as ClockKind]
    if (!place) continue
    if (open[place]) {
      pairs.push(open)
      open = {}
    }
    open[place] = record
  }
  return open.start || open.end ? [...pairs, open] : pairs
}
