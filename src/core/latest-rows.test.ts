import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { useGrowingRows } from './latest-rows'

vi.mock('@/core/navigation', () => ({ toast: vi.fn() }))

it('grows by ten rows, keeps them when it fails, and drops late answers', async () => {
  const answers: { size: number; give(): void; fail(): void }[] = []
  const { list, isMore, reload, more } = useGrowingRows<number>(
    (size) =>
      new Promise((resolve, reject) => {
        const rows = Array.from({ length: Math.min(size, 25) }, (_, at) => at)
        answers.push({ size, give: () => resolve({ rows, total: 25 }), fail: reject })
      }),
  )
  const state = async () => (await flushPromises(), [list.rows.length, isMore(), list.loading, list.failed])

  void reload()
  answers[0]!.give()
  expect(await state()).toEqual([10, true, false, false])

  void more()
  answers[1]!.fail()
  expect(await state()).toEqual([10, true, false, true])

  void more()
  void more()
  answers[3]!.give()
  answers[2]!.give()
  expect(await state()).toEqual([25, false, false, false])
  expect(answers.map(({ size }) => size)).toEqual([10, 20, 20, 30])
})
