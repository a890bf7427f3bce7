/*
 * Checks which origins mark a style as another company's, and how categories are read from
 * differently shaped answers. `post` is replaced by a mock, so no request leaves the test.
 */
import { expect, it, vi } from 'vitest'
import { post } from '@/core/http'
import { findCategories, isExternal } from './styles'

vi.mock('@/core/http', () => ({ post: vi.fn() }))

it.each([
  [undefined, false],
  [null, false],
  ['', false],
  [' ', false],
  [0, false],
  [NaN, false],
  [12, true],
  ['A1', true],
])('takes a style with the origin %j for another company’s: %j', (origin_style_id, expected) => {
  expect(isExternal({ origin_style_id })).toBe(expected)
})

const rows = [{ id: 1 }, { id: 2 }]

// A total of 0 beside two rows gives way to the row count, while 30 stays, though only two rows
// came.
it.each([
  [rows, 2],
  [{ rows, total: 30 }, 30],
  [{ records: rows, total: 0 }, 2],
  [null, 0],
])('reads categories from %j', async (data, total) => {
  vi.mocked(post).mockResolvedValueOnce({ msg: '', data })
  expect(await findCategories(' ', {})).toEqual({ rows: total ? rows : [], total })
})
