import { expect, it, vi } from 'vitest'
import { post } from '@/core/http'
import { deleteForGood, deleteOrders } from './order-states'

vi.mock('@/core/http', () => ({ post: vi.fn() }))

it.each([
  [deleteOrders, undefined, '7,5'],
  [deleteForGood, true, [7, 5]],
])('%o leaves alone what somebody has deleted or restored meanwhile', async (remove, deleted, ids) => {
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

  // The list doesn't know the filter, so it can't hold the deletion back.
  listed(8, 9)
  await remove([7, 5])
  expect(post).toHaveBeenLastCalledWith(expect.any(String), { ids })
})
