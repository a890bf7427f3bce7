/*
 * Taps the tabs under a clock that the test sets, and checks which days they give: at once for a
 * named period, after the picker for own days, and again when the page shows on a later day.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import { Period, type Days } from '@/core/dates'
import { emit } from '@/screen/page-stack'
import { onPage } from '../../../tests/page'
import PeriodTabs from './period-tabs.vue'
import TimeSheet from './time-sheet.vue'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 4, 7) }))
afterEach(() => void vi.useRealTimers())

function openTabs(props: { days?: Days } = {}) {
  const { wrapper, page } = onPage(() => () => h(PeriodTabs, props))
  const tabs = wrapper.findComponent(PeriodTabs)
  return {
    tabs,
    page,
    tap: (at: number) => tabs.findAll('[role=tab]')[at]!.trigger('click'),
    // Undefined until the first `change`, since nothing is recorded for an event that never came.
    given: () => tabs.emitted('change')?.map(([days]) => days),
  }
}

it('gives the days of a period at once, and own days when they are picked, without the clock', async () => {
  const { tabs, tap, given } = openTabs()
  await tap(3)
  await tap(4)
  // Nothing has changed until days are picked, and nothing does when the picker is left.
  expect(given()).toEqual([['2024-04-01', '2024-04-30']])
  expect(tabs.find('[aria-selected=true]').text()).toBe('上月')
  const picked = [{ date: '2024-03-10 09:30:00' }, { date: '2024-03-12 18:00:00' }]
  // The event is sent in place of turning the wheels. Its times carry hours, which must be gone
  // from the days that are given.
  tabs.findComponent(TimeSheet).vm.$emit('change', { times: picked as never })
  const days = ['2024-03-10', '2024-03-12']
  expect(given()![1]).toEqual(days)
  expect(tabs.emitted('update:modelValue')).toEqual([[Period.LastMonth], [Period.Custom]])
  await nextTick()
  expect(tabs.text()).toContain(days.join(' — '))
  expect(tabs.findComponent(TimeSheet).vm.$attrs).toMatchObject({ 'model-value': days })
})

it('gives a period’s new days when its page shows again after midnight, but leaves days that were chosen by hand', async () => {
  const shown = reactive({ days: undefined as Days | undefined })
  const { page, tap, given } = openTabs(shown)
  await tap(1)
  // Still the same day, so this show gives nothing. After midnight yesterday is 7 May instead of 6
  // May, which is given once, though the page shows twice.
  emit(page, 'show')
  vi.setSystemTime(new Date(2024, 4, 8))
  emit(page, 'show')
  emit(page, 'show')
  expect(given()).toEqual([
    ['2024-05-06', '2024-05-06'],
    ['2024-05-07', '2024-05-07'],
  ])

  // These aren't the days of yesterday, so they count as chosen by hand and stay when the clock
  // moves on.
  shown.days = ['2024-05-01', '2024-05-07']
  await nextTick()
  vi.setSystemTime(new Date(2024, 4, 9))
  emit(page, 'show')
  expect(given()).toHaveLength(2)
})
