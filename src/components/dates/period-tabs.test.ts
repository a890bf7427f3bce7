import { mount } from '@vue/test-utils'
import { nextTick } from 'vue'
import { expect, it, vi } from 'vitest'
import { Period } from '@/core/dates'
import PeriodTabs from './period-tabs.vue'
import TimeSheet from './time-sheet.vue'

it('gives the days of a period at once, and own days when they are picked, without the clock', async () => {
  vi.useFakeTimers({ now: new Date(2024, 4, 7) })
  const tabs = mount(PeriodTabs)
  const tap = (at: number) => tabs.findAll('[role=tab]')[at]!.trigger('click')
  await tap(3)
  await tap(4)
  // Nothing has changed until days are picked, and nothing does when the picker is left.
  expect(tabs.emitted('change')).toEqual([[['2024-04-01', '2024-04-30']]])
  expect(tabs.find('[aria-selected=true]').text()).toBe('上月')
  const picked = [{ date: '2024-03-10 09:30:00' }, { date: '2024-03-12 18:00:00' }]
  tabs.findComponent(TimeSheet).vm.$emit('change', { times: picked as never })
  const days = ['2024-03-10', '2024-03-12']
  expect(tabs.emitted('change')![1]).toEqual([days])
  expect(tabs.emitted('update:modelValue')).toEqual([[Period.LastMonth], [Period.Custom]])
  await nextTick()
  expect(tabs.text()).toContain(days.join(' — '))
  expect(tabs.findComponent(TimeSheet).vm.$attrs).toMatchObject({ 'model-value': days })
  vi.useRealTimers()
})
