/*
 * Checks what can be told from a rule alone, such as its validity, members and whether it may be
 * copied, and then how a newly sent rule is found again among the stored ones. The helpers build
 * rules from just the parts that a case is about. Requests are faked for the last test, which
 * sends a rule and then asks whether it has arrived.
 */
import { expect, it, vi } from 'vitest'
import { post } from '@/core/http'
import type { AttendanceRule } from './groups'
import {
  addingRule,
  canBeCopied,
  countMembers,
  holidayRuleName,
  isRuleActive,
  memberCount,
  newHolidayRule,
  newRule,
  ruleValidity,
  type RuleDraft,
} from './older-rules'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post: vi.fn() }))

const ruleWith = (parts: Partial<AttendanceRule>): AttendanceRule => ({ id: 1, rule_name: 'Gate', ...parts })
const people = (...ids: number[]) => ids.map((id) => ({ id }))

// A missing begin reads as 不限, and with neither date the rule holds for good. The rule of 2999 is
// active although it has not begun, as nothing but the expiry is compared with now.
it.each([
  [{}, '长期有效', true],
  [{ expiry_time: '2020-12-31 23:59:59' }, '不限 ~ 2020-12-31', false],
  [{ effective_time: '2999-01-01 00:00:00', expiry_time: '2999-12-31 23:59:59' }, '2999-01-01 ~ 2999-12-31', true],
])('tells from when to when a rule holds: %o', (parts, text, isActive) => {
  expect([ruleValidity(ruleWith(parts)), isRuleActive(ruleWith(parts))]).toEqual([text, isActive])
})

it('counts everybody once, and takes a named nobody for nobody', () => {
  const rules = [{ staffs: people(1, 2) }, { staff_ids: ['2', 3] }, { staffs: [], staff_ids: [7, 8, 9] }, {}].map(
    ruleWith,
  )
  // An empty `staffs` falls through to `staff_ids` here, so the third rule counts 3.
  expect(rules.map(memberCount)).toEqual([2, 2, 3, 0])
  // Here an empty `staffs` does mean nobody, so 7, 8 and 9 are left out. The ids 1, 2, '2' and 3
  // are compared as texts, which leaves three people.
  expect(countMembers(rules)).toBe(3)
})

it.each([
  [{ rule_type: '固定时间上下班', flows: { week: [1] } }, true],
  [{ rule_type: '节假日' }, true],
  [{ rule_type: '固定时间上下班', time_range: { week: [1] } }, false],
  [{ rule_type: '固定时间上下班', time_range_vo: { time_range: [{ type: 2 }] } }, false],
  [{ rule_type: '按排班上下班' }, false],
  [{ rule_type: '自由上下班' }, false],
  [{ rule_type: '固定时长上下班' }, false],
])('copies only what the older editor can hold: %o', (parts, isOffered) =>
  expect(canBeCopied(ruleWith(parts))).toBe(isOffered),
)

it('begins a copy without what is only for its source', () => {
  const kept = { staff_ids: [5], day_off: ['2026-05-01'], yanhou_minute: 20, sync_holiday: 1 }
  const source = ruleWith({
    rule_type: '按排班上下班',
    effective_time: '2026-01-01 00:00:00',
    expiry_time: '2026-12-31 23:59:59',
    staffs: people(5),
    ...kept,
  })
  // Parts that the source lacks, such as `flows`, are undefined in the copy, and JSON drops them.
  expect(JSON.parse(JSON.stringify(newRule(source)))).toEqual({
    rule_name: '',
    rule_type: '固定时间上下班',
    effective_time: '',
    expiry_time: '',
    ...kept,
  })
})

it('shows the name that a holiday rule was given', () => {
  expect(holidayRuleName('2025年节假日设置')).toBe('2025年节假日设置')
  expect(holidayRuleName('春节放假')).toBe('春节放假')
})

it('knows a new rule among others of the same name', async () => {
  const stored = { ...newHolidayRule(2026), id: 4, reporting_ids: ['1'], holidays: ['2026-10-02', '2026-10-01'] }
  // Both rows share name, type and year, so the people and holidays must tell them apart. Row 4
  // has '1' for 1 and its dates in another order, and still matches, because the marks are sorted
  // texts.
  vi.mocked(post).mockResolvedValue({ msg: '', data: { rows: [{ ...newHolidayRule(2026), id: 3 }, stored], total: 2 } })
  const sent = { ...newHolidayRule(2026), reporting_ids: [1], holidays: ['2026-10-01', '2026-10-02'] }
  async function hasArrived(rule: RuleDraft, source?: number) {
    const work = addingRule(source)(rule)
    await work.send(false)
    return work.arrived!()
  }
  expect(await hasArrived(sent)).toBe(true)
  // With 4 as the source of the copy, its row is passed over, and row 3 has other holidays.
  expect(await hasArrived(sent, 4)).toBe(false)
  expect(await hasArrived({ ...sent, holidays: ['2026-05-04'] })).toBe(false)
})
