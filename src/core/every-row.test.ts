import { expect, it, vi } from 'vitest'
import { everyRow } from './every-row'
import { listAt } from './paged-list'

const { post } = vi.hoisted(() => ({ post: vi.fn() }))
vi.mock('./http', async (original) => ({ ...(await original<object>()), post }))

const LIST = Array.from({ length: 25 }, (_, at) => ({ id: at + 1 }))

it.each([
  { what: 'gives ten at once', most: 10, total: 25, requests: 3 },
  { what: 'names no total', most: 10, total: undefined, requests: 4 },
  { what: 'always gives all', most: Infinity, total: undefined, requests: 2 },
])('reads a whole list from a back end that $what', async ({ most, total, requests }) => {
  post.mockReset().mockImplementation(async (_address, { pageNo }) => {
    const start = most === Infinity ? 0 : (pageNo - 1) * most
    return { data: { rows: LIST.slice(start, start + most), total } }
  })
  expect(await everyRow(listAt<{ id: number }>('/a'))).toEqual(LIST)
  expect(post).toHaveBeenCalledTimes(requests)
})
