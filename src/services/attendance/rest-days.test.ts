/*
 * Checks how incomplete or odd rest rules become complete, how they are cut down again for
 * storing, and how a special rest is built and shown. The cases go from input to output without a
 * back end. `standard` fills in what an input leaves out.
 */
import { expect, it } from 'vitest'
import {
  buildSpecialDayItem,
  formatSpecialDayDisplay,
  getDefaultDayOffRule,
  migrateLegacyRestSetting,
  normalizeDayOffRule,
  serializeDayOffRuleForApi,
} from './rest-days'

const standard = getDefaultDayOffRule()

it.each([
  ['nothing', undefined, standard],
  ['a text', 'x', standard],
  ['a number in the place of a rule', { day_off_rule: 5 }, standard],
  ['a rule of texts', { type: '2', month: [5, 99], week: 1 }, { ...standard, type: 2, month: [5, 99] }],
  ['a draft', { syncHoliday: 0, day_off_rule: { type: 1, week: [7] } }, { ...standard, week: [7] }],
])('completes %s', (_, input, rule) => expect(normalizeDayOffRule(input)).toEqual(rule))

// Type 2 drops `week`; an empty `weekend` falls back to [6, 7] while the given `single` stays;
// type 9 is no known kind, so only `type` and `special_day` are left.
it.each([
  [
    { type: 2, week: [1], month: [5, 99] },
    { type: 2, special_day: [], month: [5, 99] },
  ],
  [
    { type: 4, biweekly_shift: { weekend: [], single: [7] } },
    { type: 4, special_day: [], biweekly_shift: { single_begin_date: '', weekend: [6, 7], single: [7] } },
  ],
  [
    { type: 9, special_day: [{ begin: 'a', all_day: '0' }] },
    { type: 9, special_day: [{ begin: 'a', end: '', all_day: 0 }] },
  ],
])('stores of %j only what belongs to its kind', (rule, stored) => {
  expect(serializeDayOffRuleForApi(rule)).toEqual(stored)
})

it('takes over the dates of an older group, unless it has a rule', () => {
  const day_off = ['2026-05-02']
  expect(migrateLegacyRestSetting({ day_off_rule: null, day_off })).toEqual({ ...standard, type: 3, days: day_off })
  expect(migrateLegacyRestSetting({ day_off_rule: { type: 1 }, day_off })).toEqual(standard)
})

// A blank date counts as missing, so nothing is built and '' is shown. On a single day the time
// 13:30 isn't shown, though the item holds it.
it.each([
  ['2026-05-01', '2026-05-03', 1, '', '2026-05-01 00:00 ~ 2026-05-03 23:59 全天'],
  ['2026-05-01', '2026-05-01', 0, '13:30:00', '2026-05-01 非全天'],
  ['2026-05-01', '2026-05-02', 0, '13:30:00', '2026-05-01 13:30 ~ 2026-05-02 23:59 非全天'],
  ['2026-05-01', ' ', 1, '', ''],
] as const)('shows a special rest from %s to %s', (beginDate, endDate, allDay, beginTime, text) => {
  expect(formatSpecialDayDisplay(buildSpecialDayItem({ beginDate, endDate, allDay, beginTime }))).toBe(text)
})
