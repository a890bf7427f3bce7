/*
 * Checks the rules of clocking in against a fixed moment: which ways a group offers, when its end
 * is announced, who may clock in, and what the next clock is called. Groups, shifts and clock
 * records are built by hand, so the outcomes don't depend on the day of the run. The later tables
 * pass the time of day as HH:mm text, and their `now` hides the shared one.
 */
import dayjs from 'dayjs'
import { expect, it } from 'vitest'
import { blockReason, clockCaption, clocksUntil, clockWaysOf, earlyClock, expiryWarning, mayClockIn } from './clock-in'
import type { ClockRecord } from './days'
import { CheckinWay, type AttendanceRule } from './groups'
import type { Shift } from './shifts'

/** A Wednesday. */
const now = dayjs('2026-06-10 07:55:00')

it.each([
  [
    [3, 9, '1'],
    [3, 1],
  ],
  ['2 | 1, x', [2, 1]],
  [null, []],
])('reads the ways %j as %j', (support_checking_way, ways) =>
  expect(clockWaysOf({ support_checking_way }).map(({ id }) => id)).toEqual(ways),
)

// Units are cut off, not rounded: 2 hours, 5 minutes and 59 seconds read as 2 hours 5 minutes. An
// end 31 days ahead gives no warning yet, one 29 days ahead does, and the very moment of the end
// already counts as expired.
it.each([
  ['2026-07-11 07:55:00', ''],
  ['2026-07-09 10:55:30', '将在 29 天 3 小时后到期'],
  ['2026-06-10 10:00:59', '将在 2 小时 5 分钟后到期'],
  ['2026-06-10 07:59:59', '将在 4 分钟后到期'],
  ['2026-06-10 07:55:00', '已过期'],
  ['soon', ''],
  [undefined, ''],
])('says of a group that ends at %s: %s', (expiry_time, warning) =>
  expect(expiryWarning({ expiry_time }, now)).toBe(warning),
)

const fixed = {
  id: 1,
  rule_name: '',
  rule_type: '固定时间上下班',
  support_checking_way: [1, 2, 3],
  time_range_vo: { week: [1, 2, 3] },
} satisfies AttendanceRule
/**
 * Weekdays run from 1 for Monday to 7 for Sunday, so Wednesday, 3, is a working day in `fixed` and
 * a rest day here.
 */
const weekend = { ...fixed, time_range_vo: { week: [6, 7] } }
const scheduled = { ...fixed, rule_type: '按排班上下班' }
const resting = { bh: 'X' } as Shift

// Permission and reason are separate results: on a rest day someone in the right place may clock
// in, yet the reason is still given. For a scheduled group the shift decides, not the weekdays.
it.each<[string, Parameters<typeof blockReason>[0], boolean, string]>([
  ['nobody has a group for him', { rule: null, isInPlace: true }, false, '没有考勤规则'],
  [
    'the group hasn’t begun',
    { rule: { ...fixed, effective_time: '2026-06-10 08:00:00' }, way: 1, isInPlace: true },
    false,
    '考勤规则还没有生效',
  ],
  [
    'the group has ended',
    { rule: { ...fixed, expiry_time: '2026-06-09 23:59:59' }, way: 1, isInPlace: true },
    false,
    '考勤规则已过期',
  ],
  ['it is a rest day, and he is there', { rule: weekend, way: 1, isInPlace: true }, true, '今天不是工作日'],
  [
    'it is a rest day in the schedule',
    { rule: scheduled, shift: resting, way: 1, isInPlace: false },
    false,
    '今天不是工作日',
  ],
  ['no shift is planned', { rule: scheduled, way: 1, isInPlace: false }, false, '现在不能打卡'],
  ['he has to use the machine', { rule: fixed, way: 3, isInPlace: true }, false, '请到考勤机打卡'],
  ['he is in another network', { rule: fixed, way: 2, isInPlace: false, wifiTip: 'Hall' }, false, 'Hall'],
  [
    'the group allows no way',
    { rule: { ...fixed, support_checking_way: '' }, isInPlace: true },
    false,
    '请选择打卡方式',
  ],
  [
    'the group no longer allows this way',
    { rule: { ...fixed, support_checking_way: [2] }, way: CheckinWay.Place, isInPlace: true },
    false,
    '现在不能打卡',
  ],
])('decides when %s', (_, check, isAllowed, reason) =>
  expect([mayClockIn({ ...check, now }), blockReason({ ...check, now })]).toEqual([isAllowed, reason]),
)

const DAY = ['08:00', '12:00', '13:00', '17:30']
/**
 * Hours after midnight come in two notations: 02:00 starts again from zero, while 30:00 counts on
 * and means 06:00 of the next day.
 */
const NIGHT = ['22:00', '02:00', '03:00', '30:00']

/** Clocks in pairs: + in time, ! late or early, - not yet. */
const clocksOf = (outcomes: string, times = DAY): ClockRecord[] =>
  [...outcomes].map((outcome, at) => ({
    type: at % 2 ? '2' : 1,
    time: times[at]!,
    clock_time: '',
    status: { '+': 1, '!': '3' }[outcome] ?? 2,
  }))

// An open clock gives way once the time of the following one is reached: after a single clock,
// 12:59 still names the end of the first shift, 13:00 the start of the second. With none left
// open, the last one is reported as done.
it.each([
  ['', '08:00', '上班打卡'],
  ['--', '08:10', '上班打卡'],
  ['!-', '09:00', '下班打卡'],
  ['-+', '12:10', '上班打卡'],
  ['++--', '17:29', '上班打卡'],
  ['++--', '17:30', '下班打卡'],
  ['+---', '12:59', '下班打卡'],
  ['+---', '13:00', '上班打卡'],
  ['++!-', '17:30', '下班打卡'],
  ['+!', '17:30', '下班已打卡'],
  ['+', '17:30', '上班已打卡'],
  ['----', '21:50', '上班打卡', NIGHT],
  ['+---', '01:50', '下班打卡', NIGHT],
  ['+---', '03:00', '上班打卡', NIGHT],
  ['++--', '06:05', '下班打卡', NIGHT],
  ['++--', '08:05', '下班打卡', ['20:00', '24:00', '24:30', '32:00']],
  ['++--', '12:10', '上班打卡', ['08:00', '12:00', '12:00', '17:30']],
  ['++--', '17:40', '下班打卡', ['08:00', '12:00', '12:00', '17:30']],
])('names the clock after %s at %s: %s', (outcomes, now, caption, times = DAY) =>
  expect(clockCaption(clocksOf(outcomes, times), now)).toBe(caption),
)

// Clocking out is questioned before the shift's own start: at 07:53 for 08:00, but no longer at
// 08:00 itself.
it.each([
  ['--', '06:05', true],
  ['--', '21:30', false],
  ['+-', '06:05', false],
  ['--', '06:05', false, DAY],
  ['--', '06:05', false, ['', '']],
  ['', '06:05', false],
  ['+-', '21:53', true],
  ['+-', '07:53', true, DAY],
  ['+-', '08:00', false, DAY],
  ['+---', '12:10', false, DAY],
  ['+++-', '12:55', true, DAY],
])('asks before a clock that may not be meant: after %s at %s %j', (outcomes, now, isAsked, times = NIGHT) =>
  expect(!!earlyClock(clocksOf(outcomes, times), now)).toBe(isAsked),
)

it('shows the clocks whose time has come, those without any, and those that were made before it', () => {
  const clocks = clocksOf('----')
  clocks[3]!.clock_time = '11:00'
  // Neither '0' nor null is a time to wait for, so such clocks are shown at once.
  const open = ['0', null].map((time) => ({ ...clocks[0]!, time }))
  const shown = clocksUntil([...clocks, ...open], '12:00').map(({ time }) => time)
  expect(shown).toEqual(['08:00', '12:00', '17:30', '0', null])
  const shownOf = (outcomes: string, now: string) => clocksUntil(clocksOf(outcomes, NIGHT), now).map(({ time }) => time)
  // At 22:00 the clock for 02:00 still lies ahead, though its text is the smaller one.
  expect(shownOf('----', '22:00')).toEqual(['22:00'])
  expect(shownOf('++--', '04:00')).toEqual(['22:00', '02:00', '03:00'])
})
