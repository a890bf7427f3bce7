/** When the signed-in user works, by his schedule: for applications, which may be about any day around today. */
import dayjs from 'dayjs'
import { formatDateYMD } from '@/core/dates'
import { isOn } from '@/core/values'
import { signedInStaff } from '@/store/user'
import { REST } from './codes'
import { daysOf, getStaffMonth } from './schedules'
import { endsNextDay, formatTimeForApi, type TimeRange } from './shift-times'
import { listShifts, shiftOf } from './shifts'
import { TimeKind } from './times'

/** By date, from when to when work is due. A free day has no periods; one that isn't planned is missing. */
export type OwnPlan = Record<string, [begin: string, end: string][]>

const workIn = (ranges: TimeRange[]) =>
  ranges
    .filter(({ type }) => Number(type) === TimeKind.Work)
    .map((range): OwnPlan[string][number] => [
      formatTimeForApi(range.begin, isOn(range.start_is_next_day)),
      formatTimeForApi(range.end, endsNextDay(range)),
    ])

/** Last month, this one and the next. Applications can do without: nobody is told of a refusal. */
export async function getOwnPlan(): Promise<OwnPlan> {
  const { id } = await signedInStaff()
  const shifts = listShifts(true)
  const months = [-1, 0, 1].map(async (ahead) => {
    const date = dayjs().add(ahead, 'month')
    const [year, month] = [date.year(), date.month() + 1]
    const [schedule, known] = await Promise.all([getStaffMonth(id, { year, month }, true), shifts])
    return daysOf(schedule).flatMap(({ dd, bcbh }) => {
      const ranges = bcbh === REST ? [] : shiftOf(known, bcbh)?.time_range_vo_list
      return ranges ? [[formatDateYMD(year, month, Number(dd)), workIn(ranges)] as const] : []
    })
  })
  return Object.fromEntries((await Promise.all(months)).flat())
}
