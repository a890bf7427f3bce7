import { expect, it, vi } from 'vitest'
import { post } from '@/core/http'
import { deleteForGood, deleteOrders } from './order-states'

vi.mock('@/core/http', () => ({ post: vi.fn() }))

it.each([
  [deleteOrders, undefined, '7,5', [4, 6]],
  [deleteForGood, true, [7, 5], [5, 7, 9]],
])('%o leaves alone what somebody has deleted or restored meanwhile', async (remove, deleted, ids, bin) => {
  const listed = (...found: number[]) =>
    vi
      .mocked(post)
      .mockReset()
      .mockResolvedValueOnce({ data: { rows: found.map((id) => ({ id })) } } as never)
  listed(5, 7)
  await remove([6, 7, 5])
  const question = { pageNo: 1, pageSize: 3, filter: { id: [6, 7, 5] }, op: { id: 'IN' }, deleted }
  expect(post).toHaveBeenNthCalledWith(1, expect.any(String), question)
  expect(post).toHaveBeenLastCalledWith(expect.any(String), { ids })

  listed()
  await remove([6])
  expect(post).toHaveBeenCalledTimes(1)

  // The list doesn't know the filter: the whole bin tells.
  listed(8, 9)
  vi.mocked(post).mockResolvedValueOnce({ data: { rows: bin.map((id) => ({ id })), total: bin.length } } as never)
  await remove([6, 7, 5])
  expect(post).toHaveBeenNthCalledWith(2, expect.any(String), expect.objectContaining({ filter: {}, deleted: true }))
  expect(post).toHaveBeenLastCalledWith(expect.any(String), { ids })
})
