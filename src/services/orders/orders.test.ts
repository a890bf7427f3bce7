import { expect, it, vi } from 'vitest'
import { get, post } from '@/core/http'
import { deleteForGood, deleteOrders, getOrder } from './orders'

vi.mock('@/core/http', () => ({ get: vi.fn(), post: vi.fn() }))

it('reads an order whose lists are missing, one that is gone, and asks for none without an id', async () => {
  vi.mocked(get).mockResolvedValueOnce({ data: { id: 4, colors: null, gongfeis: [{ id: 1 }] } } as never)
  const lists = { colors: [], dimensions: [], process: [], gongfeis: [{ id: 1 }] }
  expect(await getOrder(4, { log: 1 })).toEqual({ id: 4, ...lists })
  expect(get).toHaveBeenCalledWith(expect.any(String), { id: 4, log: 1 })
  vi.mocked(get).mockResolvedValueOnce({ data: null } as never)
  expect(await getOrder(5)).toBeUndefined()
  expect(await getOrder('')).toBeUndefined()
  expect(get).toHaveBeenCalledTimes(2)
})

it.each([
  [deleteOrders, undefined, '7,5'],
  [deleteForGood, true, [7, 5]],
])('%o leaves alone what somebody has deleted or restored meanwhile', async (remove, deleted, ids) => {
  vi.mocked(post)
    .mockReset()
    .mockResolvedValueOnce({ data: { rows: [{ id: 5 }, { id: 7 }] } } as never)
  await remove([6, 7, 5])
  expect(vi.mocked(post).mock.calls).toMatchObject([
    [expect.any(String), { deleted }],
    [expect.any(String), { ids }],
  ])

  vi.mocked(post)
    .mockReset()
    .mockResolvedValueOnce({ data: { rows: [] } } as never)
  await remove([6])
  expect(post).toHaveBeenCalledTimes(1)
})
