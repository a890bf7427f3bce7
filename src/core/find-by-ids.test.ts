import { expect, it, vi } from 'vitest'
import { areGone, findByIds } from './find-by-ids'
import { ApiFailure, post } from './http'
import { listAt } from './paged-list'

vi.mock('./http', async (original) => ({ ...(await original<object>()), post: vi.fn() }))
const list = listAt<{ id: number }>('/list')

it.each([
  ['all, in another order', ['7', 5], [5, 7], [7, 5], false],
  ['one of them', [5, 7], [7], [7], false],
  ['none', [5], [], [], true],
  ['its first rows, since it does not know the filter', [5], [9], undefined, undefined],
  ['its first rows, one of them asked for', [5, 7], [9, 7], undefined, undefined],
  ['that it won’t', [5], undefined, undefined, undefined],
])('looks records up in a list that answers %s', async (_, asked, answered, found, isGone) => {
  if (answered) vi.mocked(post).mockResolvedValue({ data: { rows: answered.map((id) => ({ id })) } } as never)
  else vi.mocked(post).mockRejectedValue(new ApiFailure({ code: 500 }))
  expect((await findByIds(list, asked))?.map(({ id }) => id)).toEqual(found)
  expect(await areGone(list, asked)).toBe(isGone)
})
