/*
 * Checks the words for a group's hours and workdays against literal Chinese texts, so the cases
 * hold only while t answers in Chinese.
 */
import { expect, it } from 'vitest'
import { groupLines, workTimeLabel } from './group-texts'

/**
 * The week is out of order and 9 is no weekday, yet the text must run from Monday and leave 9 out.
 */
const fixed = (...times: [string, string][]) => ({
  rule_type: '固定时间上下班',
  time_range_vo: { week: [7, 1, 3, 9], time_range: times.map(([begin, end]) => ({ type: 2, begin, end })) },
})
const scheduled = { rule_type: '按排班上下班' }
/**
 * Hours count on past midnight: 30:00 is 06:00 on the next day.
 */
const shift = (bh: string, begin = '22:00', end = '30:00') => ({
  id: 1,
  name: '',
  bh,
  time_range_vo_list: [{ type: 2, begin, end }],
})

// A period from 00:00 to 00:00 names no time and means the whole day; without a period the text is
// empty.
it.each([
  ['two periods', fixed(['08:00', '12:00'], ['13:00', '17:30']), '08:00-12:00、13:00-17:30'],
  ['a night', fixed(['22:00', '30:00']), '22:00-次日 06:00'],
  ['the whole day', fixed(['00:00', '00:00']), '全天可打卡'],
  ['no period', fixed(), ''],
  ['a shift', scheduled, 'B4(22:00-次日 06:00)', shift('B4')],
  ['a rest day', scheduled, '休息', shift('X')],
  ['no shift yet', scheduled, '未排班'],
  ['free hours', { rule_type: '自由上下班', free_summary_daily_min_clockin_times: 0 }, '全天可打卡'],
  ['8 hours', { rule_type: '固定时长上下班', fixed_duration_minute: 480 }, '全天可打卡,每天工作8小时'],
  ['45 minutes', { rule_type: '固定时长上下班', fixed_duration_minute: 45 }, '全天可打卡,每天工作45分钟'],
])('words the hours of a group: %s', (_what, group, text, shift = undefined) => {
  expect(workTimeLabel(group, shift)).toBe(text)
})

it.each([
  ['fixed hours, in their order', {}, false, '周一、周三、周日'],
  ['free hours', { rule_type: '自由上下班' }, false, undefined],
  ['free hours, among old records', { rule_type: '自由上下班' }, true, '周一、周三、周日'],
])('names the workdays of a group with %s', (_what, group, anyWeekdays, text) => {
  // The fields of the case come last, so free hours replace the fixed type while the week stays.
  const lines = groupLines({ id: 1, rule_name: '食堂', ...fixed(), ...group }, null, { anyWeekdays })
  expect(lines.find(({ name }) => name === '工作日')?.value).toBe(text)
})
