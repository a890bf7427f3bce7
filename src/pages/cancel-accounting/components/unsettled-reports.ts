import { ref, watch } from 'vue'
import { act } from '@/core/action'
import { daysOf, Period, type Days } from '@/core/dates'
import { usePagedList } from '@/core/paged-list'
import { t } from '@/core/translation'
import { reportCancellation, reportsPage } from '@/services/orders/reports'

/**
 * The piece work of a period that isn't settled yet, and taking some of it back. `onNewRows` is called when reports may
 * have left the list.
 */
export function useUnsettledReports(filter: Record<string, unknown>, onNewRows?: () => void) {
  const list = usePagedList(reportsPage, { page: { cancel: 1 }, filter, pageCall: onNewRows })
  const { rows, page, getList, filterByDays } = list
  // A search that fails takes all off the screen, also what was ticked while it was under way.
  watch(rows, ({ length }) => length || onNewRows?.())
  const period = ref(Period.Today)
  /** What stands in the search field. It counts from the next start of the list. */
  const text = ref('')

  /** Starts anew with these days, or with those of the current period, which move on at midnight. */
  function load(days?: Days) {
    onNewRows?.()
    page.search = text.value || undefined
    if (!days && period.value === Period.Custom) return void getList(1)
    filterByDays(days ?? daysOf(period.value as Exclude<Period, Period.Custom>))
  }

  /** Asks, takes one report back or several, and shows what is left. */
  async function takeBack(id: number | number[], question: { title: string; ask: string }) {
    const ids = [id].flat()
    const isDone = await act(reportCancellation(id), {
      ...question,
      success: t('accounting.operation-success'),
      notice: t('accounting.prompt'),
    })
    if (!isDone) return
    rows.value = rows.value.filter((report) => !ids.includes(report.id))
    load()
  }

  return { ...list, period, text, load, takeBack }
}
