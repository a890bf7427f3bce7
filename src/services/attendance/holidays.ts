/** The legal holidays of a year, and the days that are worked in exchange for them. */
import dayjs from 'dayjs'
import { post } from '@/core/http'

/** One holiday as the back end keeps it, or only its date. Older rows have other names for the same. */
export type LegalHolidayRow =
  | string
  | {
      id?: number
      holiday?: string
      holiday_name?: string
      name?: string
      begin_time?: string
      beginTime?: string
      end_time?: string
      endTime?: string
      holiday_remark?: string
      /** Of a row without a first and a last day. */
      holiday_date?: string
      date?: string
      day_off?: string
      holidayDate?: string
      /** The days that are worked for this holiday. */
      inverse_days?: string[] | null
    }

interface NamedDate {
  date: string
  name: string
}

export interface HolidayPeriod {
  id?: number
  name: string
  begin: string
  end: string
  remark: string
}

export interface LegalHolidays {
  dates: NamedDate[]
  /** Newest first. */
  periods: HolidayPeriod[]
  inverseDays: NamedDate[]
}

export async function getLegalHolidays(year: number, isQuiet?: boolean): Promise<LegalHolidays> {
  type Answer = { rows?: LegalHolidayRow[]; list?: LegalHolidayRow[] } | null
  const { data } = await post<Answer>('/garment/checking/legalHolidays/page', { year: String(year) }, isQuiet)
  return parseLegalHolidayRows(data?.rows ?? data?.list)
}

/** The dates around today that are free by law. Applications can do without: nobody is told of a refusal. */
export async function getHolidaysAround(): Promise<string[]> {
  const years = new Set([-1, 1].map((ahead) => dayjs().add(ahead, 'month').year()))
  const found = [...years].map(async (year) => {
    const { dates, inverseDays } = await getLegalHolidays(year, true)
    return dates.map(({ date }) => date).filter((date) => !inverseDays.some((worked) => worked.date === date))
  })
  return (await Promise.all(found.map((dates) => dates.catch(() => [])))).flat()
}

/** All days of a period, both ends included. */
export function expandDateRange(begin?: string, end?: string): string[] {
  if (!begin || !end) return []
  const last = dayjs(end.slice(0, 10))
  const days: string[] = []
  for (let day = dayjs(begin.slice(0, 10)); day <= last; day = day.add(1, 'day')) days.push(day.format('YYYY-MM-DD'))
  return days
}

/** Only the dates, without their names. */
export const parseLegalHolidayDates = (rows?: LegalHolidayRow[] | null) =>
  parseLegalHolidayRows(rows).dates.map(({ date }) => date)

export function parseLegalHolidayRows(rows?: LegalHolidayRow[] | null): LegalHolidays {
  const names = new Map<string, string>()
  const periods: HolidayPeriod[] = []
  const worked = new Set<string>()
  for (const given of rows ?? []) {
    const row = typeof given === 'string' ? { date: given } : (given ?? {})
    const name = row.holiday || row.holiday_name || row.name || '休'
    const [begin, end] = [row.begin_time || row.beginTime, row.end_time || row.endTime]
    const isPeriod = begin && end
    if (isPeriod) {
      const remark = row.holiday_remark || ''
      periods.push({ id: row.id, name, begin: begin.slice(0, 10), end: end.slice(0, 10), remark })
    }
    const single = row.holiday_date || row.date || row.day_off || row.holidayDate
    for (const date of isPeriod ? expandDateRange(begin, end) : single ? [single] : []) {
      if (!names.has(date)) names.set(date, name)
    }
    row.inverse_days?.forEach((date) => worked.add(date))
  }
  return {
    dates: [...names]
      .filter(([date]) => !worked.has(date))
      .sort()
      .map(([date, name]) => ({ date, name })),
    periods: periods.sort((one, other) => (one.begin < other.begin ? 1 : one.begin > other.begin ? -1 : 0)),
    inverseDays: [...worked].sort().map((date) => ({ date, name: '班' })),
  }
}
