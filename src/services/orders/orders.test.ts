/*
 * Checks what getOrder makes of incomplete, empty and unrequested answers, with `get` mocked.
 */
import { expect, it, vi } from 'vitest'
import { get } from '@/core/http'
import { getOrder } from './orders'

vi.mock('@/core/http', () => ({ get: vi.fn() }))

it('reads an order whose lists are missing, one that is gone, and asks for none without an id', async () => {
  vi.mocked(get).mockResolvedValueOnce({ data: { id: 4, colors: null, gongfeis: [{ id: 1 }] } } as never)
  // A null list and one left out both come back as empty arrays, while a filled one is kept.
  const lists = { colors: [], dimensions: [], process: [], gongfeis: [{ id: 1 }] }
  expect(await getOrder(4, { log: 1 })).toEqual({ id: 4, ...lists })
  expect(get).toHaveBeenCalledWith(expect.any(String), { id: 4, log: 1 })
  vi.mocked(get).mockResolvedValueOnce({ data: null } as never)
  expect(await getOrder(5)).toBeUndefined()
  expect(await getOrder('')).toBeUndefined()
  // The empty id returns before any request.
  expect(get).toHaveBeenCalledTimes(2)
})
