/** An attendance rule of the older pages while its page is open: a new one, a copy of another, or one to change. */
import { ref, watch } from 'vue'
import { act } from '@/core/action'
import { tellNews } from '@/core/hand-over'
import { useRecord } from '@/core/record'
import { usePage } from '@/screen'
import type { AttendanceRule } from '@/services/attendance/groups'
import { addingRule, getRule, savingRule, type RuleDraft } from '@/services/attendance/older-rules'

/** `begin` gives a new rule, which may be a copy. */
export function useRuleEditor(begin: (source?: AttendanceRule) => RuleDraft) {
  const { id, type } = usePage().query
  const isNew = !id || type === 'copy'
  const rule = ref<RuleDraft>()
  let saveChanges: ReturnType<typeof savingRule> | undefined

  const { record: source, end } = useRecord(async (): Promise<Partial<AttendanceRule>> => (id ? getRule(id) : {}))
  watch(source, fill, { flush: 'sync' })

  function fill(source?: Partial<AttendanceRule>) {
    const stored = id ? (source as AttendanceRule) : undefined
    rule.value = isNew ? begin(stored) : { ...stored }
    if (!isNew) saveChanges = savingRule(stored!)
  }

  const addition = addingRule(id)
  /** The page stays below the list. Who comes back to it would add the same rule once more. */
  const isAdded = ref(false)

  async function save(change: RuleDraft = {}) {
    const draft = { ...rule.value, ...change }
    const isSaved = await act(saveChanges ? () => saveChanges!(draft) : addition(draft))
    if (isSaved) tellNews('attendance_rule_saved', Date.now())
    isAdded.value = isSaved && isNew
    return isSaved
  }

  return { isNew, source, rule, end, save, isAdded }
}
