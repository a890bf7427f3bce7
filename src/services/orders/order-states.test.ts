import { expect, it, vi } from 'vitest'
import { post } from '@/core/http'
import { orderBinning, orderRemoval } from './order-states'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post: vi.fn() }))

/** The answers to come, each a list of these orders. */
function listed(...answers: number[][]) {
  vi.mocked(post).mockReset()
  for (const ids of answers) {
    const rows = ids.map((id) => ({ id }))
    vi.mocked(post).mockResolvedValueOnce({ data: { rows, total: rows.length } } as never)
  }
}
const asked = () => vi.mocked(post).mock.calls.map(([, body]) => body)

it.each([
  [orderBinning, undefined, '7,5', [4, 6]],
  [orderRemoval, true, [7, 5], [5, 7, 9]],
])('%o leaves alone what somebody has deleted or restored meanwhile', async (removal, deleted, ids, bin) => {
  listed([5, 7])
  await removal([6, 7, 5]).send(false)
  expect(asked()).toEqual([{ pageNo: 1, pageSize: 3, filter: { id: [6, 7, 5] }, op: { id: 'IN' }, deleted }, { ids }])

  listed([])
  await removal([6]).send(false)
  expect(asked()).toHaveLength(1)

  // The list doesn't know the filter: the whole bin tells.
  listed([8, 9, 3], bin)
  await removal([6, 7, 5]).send(false)
  expect(asked().slice(1)).toEqual([expect.objectContaining({ filter: {}, deleted: true }), { ids }])
  listed([8], bin, [8], bin)
  expect([await removal([6]).arrived!(), await removal([7]).arrived!()]).toEqual([true, false])
})

it('doesn’t destroy what is on its way to the bin when one more is ticked', () => {
  // So the second tap waits until it is plain what has become of the first.
  expect(orderBinning([6, 7]).about).toBe(orderBinning([6]).about)
})
