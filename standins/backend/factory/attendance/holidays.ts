/** The legal holidays of each year, with the days that are worked for them. */
import dayjs from 'dayjs'
import { Table, type NewRow } from '../../table'

interface LegalHoliday {
  id: number
  year: string
  holiday_name: string
  begin_time: string
  end_time: string
  holiday_remark: string
  inverse_days: string[]
}

/** Name, first and last day, and the days that are worked instead. */
const KNOWN: Record<string, string> = {
  2025: `
    元旦 01-01 01-01
    春节 01-28 02-04 01-26 02-08
    清明节 04-04 04-06
    劳动节 05-01 05-05 04-27
    端午节 05-31 06-02
    国庆节、中秋节 10-01 10-08 09-28 10-11`,
  2026: `
    元旦 01-01 01-03 01-04
    春节 02-15 02-23 02-14 02-28
    清明节 04-04 04-06
    劳动节 05-01 05-05 05-09
    端午节 06-19 06-21
    中秋节 09-25 09-27
    国庆节 10-01 10-07 09-20 10-10`,
}

/** Of other years, only the holidays that never move. */
const FIXED = `
    元旦 01-01 01-01
    劳动节 05-01 05-03
    国庆节 10-01 10-07`

export const legalHolidays = new Table<LegalHoliday>(() => {
  const thisYear = dayjs().year()
  const years = new Set([2025, 2026, thisYear - 1, thisYear, thisYear + 1])
  return [...years].sort().flatMap((year) =>
    (KNOWN[year] ?? FIXED)
      .trim()
      .split('\n')
      .map((line): NewRow<LegalHoliday> => {
        const [holiday_name, ...days] = line.trim().split(' ')
        const [begin, end, ...worked] = days.map((day) => `${year}-${day}`)
        return {
          year: String(year),
          holiday_name: holiday_name!,
          begin_time: `${begin} 00:00:00`,
          end_time: `${end} 23:59:59`,
          holiday_remark: worked.length ? `${worked.map((day) => day.slice(5)).join('、')} 上班` : '',
          inverse_days: worked,
        }
      }),
  )
})
