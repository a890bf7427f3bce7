import { watch, type Ref } from 'vue'
import { daysOf, Period, type Days } from '@/core/dates'
import { onPageShow } from '@/screen'

/**
 * After midnight, today is another day: where a period has other days by now, it is chosen anew when the page shows
 * again. Days that were chosen by hand stay: then the page shows others than the period's.
 */
export function useNewDays<Named extends Period>(
  period: Readonly<Ref<Named>>,
  choose: (period: Named) => unknown,
  shown: () => Days | undefined,
  options?: { wholeMonth?: boolean },
) {
  function namedDays() {
    const named: Period = period.value
    return named === Period.Custom ? '' : daysOf(named, options).join()
  }
  let latest = namedDays()
  watch(period, () => (latest = namedDays()))

  onPageShow(() => {
    const before = latest
    latest = namedDays()
    const isByHand = (shown()?.join() ?? before) !== before
    if (!isByHand && latest !== before) choose(period.value)
  })
}
