/*
 * Runs the composables of the wage boards on a test page, with questions whose answers the tests
 * control. For the totals each promise is kept open, so that answers can come late or in the wrong
 * order. For the rows, page events trigger the repeat.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import { toast } from '@/core/navigation'
import { emit } from '@/screen/page-stack'
import { onPage } from '../../../tests/page'
import { useBoard, useTotals } from './board'

vi.mock('@/core/navigation', () => ({ toast: vi.fn() }))

it('shows the figures of the latest question alone, and none of a period whose figures fail to come', async () => {
  const answers: { give(pieces: number): void; fail(): void }[] = []
  const ask = () =>
    new Promise<{ pieces: number }>((resolve, reject) =>
      answers.push({ give: (pieces) => resolve({ pieces }), fail: () => reject(new ApiFailure()) }),
    )
  const { result } = onPage(() => useTotals(ask, () => '失败'))
  const load = (pageNo: number) => void result.loadTotals({ pageNo } as never)
  const shown = async () => (await flushPromises(), [result.totals.value?.pieces, vi.mocked(toast).mock.calls.length])

  // Both ask for page 1. The second is answered first, and the late failure of the first changes
  // nothing and shows no toast.
  load(1)
  load(1)
  answers[1]!.give(20)
  answers[0]!.fail()
  expect(await shown()).toEqual([20, 0])

  // Further pages belong to the same period, so the figures stay, though the failure is told.
  load(2)
  answers[2]!.fail()
  expect(await shown()).toEqual([20, 1])

  // Page 1 begins a period, so its failure clears the 20.
  load(1)
  answers[3]!.fail()
  expect(await shown()).toEqual([undefined, 2])
})

it.each(['show', 'recovery'] as const)('asks again for what has failed at its page’s "%s"', async (event) => {
  const ask = vi
    .fn()
    .mockRejectedValueOnce(new ApiFailure({ code: 401 }))
    .mockResolvedValue(['work'])
  const { result, page } = onPage(() => useBoard({ startDate: '2026-12-01', endDate: '2026-12-24', companyId: 1 }, ask))
  await flushPromises()
  expect(result.end.value.failed).toBe(true)
  emit(page, event)
  await flushPromises()
  // Nothing is marked as failed any more, so this event asks nothing and the count stays at 2.
  emit(page, event)
  expect([result.rows.value, ask.mock.calls.length]).toEqual([['work'], 2])
})
