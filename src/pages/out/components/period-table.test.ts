/*
 * Mounts the table with a faked `find`, turns to page 3, switches to two other periods and
 * compares the requests in order. The date is fixed, since the first days of the periods are
 * worked out from it.
 */
import { flushPromises } from '@vue/test-utils'
import { h, type Component } from 'vue'
import { expect, it, vi } from 'vitest'
import ListPager from '@/components/lists/list-pager.vue'
import { onPage } from '../../../../tests/page'
import PeriodTable from './period-table.vue'

it('keeps its page for another period, or shows the last one that there is', async () => {
  // Month 0 is January. Only `Date` is faked, so the timers that `flushPromises` may need keep
  // running.
  vi.useFakeTimers({ now: new Date(2025, 0, 15), toFake: ['Date'] })
  /** How many records each period has, by its first day. */
  const totals: Record<string, number> = { '2025-01-15': 28, '2025-01-14': 25, '2024-12-01': 11 }
  const find = vi.fn(async ({ pageNo, start_time }: { pageNo: number; start_time: string }) => {
    const total = totals[start_time.slice(0, 10)]!
    // Page 3 of 25 records holds 25 - 20 = 5 rows; of 11 it would be -9, which becomes 0.
    return { total, rows: Array.from({ length: Math.max(0, Math.min(10, total - 10 * (pageNo - 1))) }, () => ({})) }
  })
  const { wrapper: table } = onPage(() => () => h(PeriodTable as Component, { columns: [], filter: '', find }))
  const show = async (tab: number) => {
    await table.findAll('[role=tab]')[tab]!.trigger('click')
    await flushPromises()
  }
  await flushPromises()
  table.findComponent(ListPager).vm.$emit('turn', 3)
  await show(1)
  await show(3)
  // Eleven records fill two pages, so page 3 comes back empty and page 2 is asked for.
  expect(find.mock.calls.map(([{ pageNo, start_time }]) => [start_time, pageNo])).toEqual([
    ['2025-01-15 00:00:00', 1],
    ['2025-01-15 00:00:00', 3],
    ['2025-01-14 00:00:00', 3],
    ['2024-12-01 00:00:00', 3],
    ['2024-12-01 00:00:00', 2],
  ])
  expect(find).toHaveBeenLastCalledWith(expect.objectContaining({ end_time: '2024-12-31 23:59:59', type: 3 }))
  vi.useRealTimers()
})
