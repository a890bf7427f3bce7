/*
 * Checks the days that the picker gives, first in the functions that compute them and then by taps
 * on the mounted sheet. A result lies within one month, and a range has to run forwards before it
 * can be confirmed.
 */
import { mount } from '@vue/test-utils'
import { afterEach, expect, it, vi } from 'vitest'
import { buildDayRange, getDefaultDateFilter } from './record-dates'
import RecordDatePicker from './record-date-picker.vue'

vi.mock('@/core/translation', async (original) => ({
  ...(await original<object>()),
  // Gives the key and its values in place of the wording, so the tests hold in any language and a
  // number can be read off the end of a text.
  t: (key: string, values: object = {}) => [key, ...Object.values(values)].join(' '),
}))
afterEach(() => vi.useRealTimers())

// A first day that February lacks, or a range that runs backwards such as 10 to 5, becomes the
// whole month. A last day beyond the end is only cut: 3 to 30 gives 3 to 28 in February 2023.
it.each([
  [2024, 2, 31, 31, '2024-02-01', '2024-02-29'],
  [2024, 4, 10, 5, '2024-04-01', '2024-04-30'],
  [2023, 2, 3, 30, '2023-02-03', '2023-02-28'],
  [2024, 5, 7, 7, '2024-05-07', '2024-05-07'],
])('brings the days %i-%i, %i to %i into the month', (year, month, first, last, startDate, endDate) =>
  expect(buildDayRange(year, month, first, last)).toMatchObject({ year, month, startDate, endDate }),
)

it('begins with the whole current month', () => {
  vi.useFakeTimers({ now: new Date(2024, 4, 7) })
  const days = { year: 2024, month: 5, startDate: '2024-05-01', endDate: '2024-05-31' }
  expect(getDefaultDateFilter('month')).toEqual({ ...days, displayText: 'attendance.month-n 5' })
  expect(getDefaultDateFilter()).toEqual({ ...days, displayText: 'attendance.month-day-range 5 1 31' })
})

it('lets one end of the range push the other, and refuses a range that came in backwards', async () => {
  const picker = mount(RecordDatePicker)
  const tap = (selector: string, at = 0) => picker.findAll(selector)[at]!.trigger('click')
  const days = () => picker.findAll('.ends button').map((end) => Number(end.text().split(' ').pop()))

  // Only the day of the end is taken over, not its month, so the range stands at 20 to 10 and
  // confirming it gives nothing.
  picker.vm.open({ startDate: '2024-05-20', endDate: '2024-06-10' })
  await picker.vm.$nextTick()
  expect(days()).toEqual([20, 10])
  await tap('.sheet-confirm')
  expect(picker.emitted('change')).toBeUndefined()

  // The entry at 24 is day 25. As the first day it passes the 10 and pulls the last day along; day
  // 3 as the last day then pulls the first one back.
  await tap('.days li', 24)
  expect(days()).toEqual([25, 25])
  await tap('.ends button', 1)
  await tap('.days li', 2)
  expect(days()).toEqual([3, 3])
  await tap('.sheet-confirm')
  expect(picker.emitted('change')).toMatchObject([[{ startDate: '2024-05-03', endDate: '2024-05-03' }]])
})

it('takes a month for the whole of it, in its own mode and for the range', async () => {
  const picker = mount(RecordDatePicker)
  const month = { startDate: '2024-02-01', endDate: '2024-02-29' }

  picker.vm.open({ mode: 'month', startDate: '2024-02-15' })
  await picker.vm.$nextTick()
  await picker.find('.van-picker__confirm').trigger('click')
  expect(picker.emitted('change')).toMatchObject([[{ ...month, displayText: 'attendance.month-n 2' }]])

  picker.vm.open({ startDate: '2024-02-15' })
  await picker.vm.$nextTick()
  await picker.find('.month').trigger('click')
  await picker.find('.van-picker__confirm').trigger('click')
  // For a range, the month picker only fills in the days 1 to 29; the second `change` comes when
  // the sheet itself is confirmed.
  expect(picker.emitted('change')).toHaveLength(1)
  await picker.find('.sheet-confirm').trigger('click')
  expect(picker.emitted('change')![1]).toMatchObject([{ ...month, displayText: 'attendance.month-day-range 2 1 29' }])
})
