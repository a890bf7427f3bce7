import { computed, watch } from 'vue'
import { monthAround, type Days } from '@/core/dates'
import { useRecord } from '@/core/record'

/** What a page shows of the month in view (YYYY-MM). Nothing of another month shows while it loads, or when it fails. */
export function useMonthRecord<T>(month: () => string, ask: (days: Days) => Promise<T>) {
  const { record, load, end } = useRecord(async () => {
    const asked = month()
    return { month: asked, content: await ask(monthAround(`${asked}-01`)) }
  })
  watch(month, load)
  return { record: computed(() => (record.value?.month === month() ? record.value.content : undefined)), end }
}
