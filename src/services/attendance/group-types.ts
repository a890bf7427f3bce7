/** The types of attendance groups: what their working time goes by. */
import { t, type PlainKey } from '@/core/translation'

export type GroupType = 'fixed' | 'shift' | 'flex' | 'regular'

/** What a record says. */
export const RULE_TYPES = {
  fixed: '固定时间上下班',
  shift: '按排班上下班',
  flex: '自由上下班',
  regular: '固定时长上下班',
} as const

interface GroupTypeOption {
  type: GroupType
  rule_type: string
  label: PlainKey
}

export const typeOptionDefs: GroupTypeOption[] = [
  { type: 'fixed', rule_type: RULE_TYPES.fixed, label: 'attendance.type-fixed-time' },
  { type: 'shift', rule_type: RULE_TYPES.shift, label: 'attendance.type-scheduled' },
  { type: 'flex', rule_type: RULE_TYPES.flex, label: 'attendance.type-free' },
  { type: 'regular', rule_type: RULE_TYPES.regular, label: 'attendance.type-fixed-duration' },
]

/** The type that a record names, among other words too. Nothing for a holiday rule. */
export function typeOptionOf(ruleType: unknown): GroupTypeOption | undefined {
  return typeOptionDefs.find(({ rule_type }) => typeof ruleType === 'string' && ruleType.includes(rule_type))
}

/** The type in words. What is none of them stays as the record says it. */
export function typeLabel({ rule_type }: { rule_type?: string }) {
  const option = typeOptionOf(rule_type)
  return option ? t(option.label) : rule_type
}

export const parseRuleType = (ruleType: unknown): GroupType => typeOptionOf(ruleType)?.type ?? 'fixed'
