import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import { toast } from '@/core/navigation'
import { onPage } from '../../../tests/page'
import { useTotals } from './board'

vi.mock('@/core/navigation', () => ({ toast: vi.fn() }))

it('shows the figures of the latest question alone, and none of a period whose figures fail to come', async () => {
  const answers: { give(pieces: number): void; fail(): void }[] = []
  const ask = () =>
    new Promise<{ pieces: number }>((resolve, reject) =>
      answers.push({ give: (pieces) => resolve({ pieces }), fail: () => reject(new ApiFailure()) }),
    )
  const { result } = onPage(() => useTotals(ask, '失败'))
  const load = (pageNo: number) => void result.loadTotals({ pageNo } as never)
  const shown = async () => (await flushPromises(), [result.totals.value?.pieces, vi.mocked(toast).mock.calls.length])

  load(1)
  load(1)
  answers[1]!.give(20)
  answers[0]!.fail()
  expect(await shown()).toEqual([20, 0])

  load(2)
  answers[2]!.fail()
  expect(await shown()).toEqual([20, 1])

  load(1)
  answers[3]!.fail()
  expect(await shown()).toEqual([undefined, 2])
})
