/** Which days a group rests when it doesn't simply follow the legal holidays. The back end applies these rules. */
import { t } from '@/core/translation'

/** Stands in a monthly rule for the last day of every month. */
export const MONTH_END_MARKER = 99

export enum RestKind {
  Weekdays = 1,
  MonthDays = 2,
  Dates = 3,
  /** Big and small weeks take turns. */
  Biweekly = 4,
}

/** A rest beside the rule, whatever its kind: from and to as YYYY-MM-DD HH:mm:ss. */
export interface SpecialRestDay {
  begin: string
  end: string
  all_day: 0 | 1
}

export interface RestDayRule {
  type: number
  /** 1 is Monday, 7 Sunday. */
  week: number[]
  month: number[]
  days: string[]
  special_day: SpecialRestDay[]
  biweekly_shift: {
    single_begin_date: string
    /** Rest days of the big week, which rests longer. */
    weekend: number[]
    single: number[]
  }
}

/** Older groups and drafts, whose rule may be missing, incomplete, or just a list of dates. */
type StoredRest = { day_off_rule?: unknown; day_off?: string[] | null }

export const getDefaultDayOffRule = (): RestDayRule => ({
  type: RestKind.Weekdays,
  week: [],
  month: [],
  days: [],
  special_day: [],
  biweekly_shift: { single_begin_date: '', weekend: [6, 7], single: [6] },
})

const isRecord = (value: unknown): value is Record<string, any> => typeof value === 'object' && !!value
const listOf = (value: unknown) => (Array.isArray(value) ? [...value] : [])

/** A complete rule from a rule, or from what holds one as its `day_off_rule`. */
export function normalizeDayOffRule(input: unknown): RestDayRule {
  const rule = isRecord(input) ? input.day_off_rule || input : undefined
  const standard = getDefaultDayOffRule()
  if (!isRecord(rule)) return standard
  const { single_begin_date, weekend, single } = isRecord(rule.biweekly_shift) ? rule.biweekly_shift : {}
  return {
    type: Number(rule.type) || RestKind.Weekdays,
    week: listOf(rule.week),
    month: listOf(rule.month),
    days: listOf(rule.days),
    special_day: listOf(rule.special_day)
      .filter(isRecord)
      .map(({ begin, end, all_day }) => ({
        begin: begin || '',
        end: end || '',
        all_day: all_day === 0 || all_day === '0' ? 0 : 1,
      })),
    biweekly_shift: {
      single_begin_date: single_begin_date || '',
      weekend: listOf(weekend).length ? listOf(weekend) : standard.biweekly_shift.weekend,
      single: listOf(single).length ? listOf(single) : standard.biweekly_shift.single,
    },
  }
}

/** The same, where an older group has only a list of dates. */
export function migrateLegacyRestSetting(input?: StoredRest | null): RestDayRule {
  if (input?.day_off_rule) return normalizeDayOffRule(input)
  const days = listOf(input?.day_off)
  return days.length ? { ...getDefaultDayOffRule(), type: RestKind.Dates, days } : getDefaultDayOffRule()
}

/** The same rule with its days in order, those of the kinds that it isn't as well. */
export function sortedRule(rule: RestDayRule): RestDayRule {
  const sorted = (days: number[]) => [...days].sort((one, other) => one - other)
  const { week, month, days, biweekly_shift } = rule
  return {
    ...rule,
    week: sorted(week),
    month: sorted(month),
    days: [...days].sort(),
    biweekly_shift: {
      ...biweekly_shift,
      weekend: sorted(biweekly_shift.weekend),
      single: sorted(biweekly_shift.single),
    },
  }
}

/** The rule as groups store it: only with what belongs to its kind. */
export function serializeDayOffRuleForApi(rule: unknown): Partial<RestDayRule> {
  const { type, special_day, week, month, days, biweekly_shift } = normalizeDayOffRule(rule)
  const own: Record<number, Partial<RestDayRule>> = {
    [RestKind.Weekdays]: { week },
    [RestKind.MonthDays]: { month },
    [RestKind.Dates]: { days },
    [RestKind.Biweekly]: { biweekly_shift },
  }
  return { type, special_day, ...own[type] }
}

interface SpecialDayChoice {
  beginDate: string
  endDate: string
  beginTime?: string
  endTime?: string
  allDay: 0 | 1
}

/** Nothing while a date is missing. */
export function buildSpecialDayItem(choice: SpecialDayChoice): SpecialRestDay | undefined {
  const [first, last] = [choice.beginDate, choice.endDate].map((date) => (date ?? '').trim().slice(0, 10))
  if (!first || !last) return undefined
  const [from, to] = choice.allDay ? [] : [choice.beginTime, choice.endTime]
  return {
    begin: `${first} ${from?.slice(0, 8) || '00:00:00'}`,
    end: `${last} ${to?.slice(0, 8) || '23:59:59'}`,
    all_day: choice.allDay ? 1 : 0,
  }
}

export function formatSpecialDayDisplay(period?: SpecialRestDay | null): string {
  if (!period) return ''
  const label = t(period.all_day === 1 ? 'attendance.full-day' : 'attendance.half-day')
  const [begin, end] = [period.begin.slice(0, 16), period.end.slice(0, 16)]
  const day = begin.slice(0, 10)
  return day === end.slice(0, 10) ? `${day} ${label}` : `${begin} ~ ${end} ${label}`
}

export const getRestDayTabs = () => [
  { value: RestKind.Weekdays, label: t('attendance.rest-by-week') },
  { value: RestKind.MonthDays, label: t('attendance.rest-by-month') },
  { value: RestKind.Dates, label: t('attendance.rest-by-date') },
  { value: RestKind.Biweekly, label: t('attendance.rest-biweekly') },
]
