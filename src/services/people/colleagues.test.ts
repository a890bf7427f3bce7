/*
 * Runs the search against a mocked `post` that keeps five people and serves them in pages of two.
 */
import { expect, it, vi } from 'vitest'
import { findColleagues } from './colleagues'

const { post } = vi.hoisted(() => ({ post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post }))

it('finds people by name or number behind pages on which nobody is meant', async () => {
  const staff = ['Ann 1380', 'Ben 1381', 'Cat 1382', 'Dan 1390', 'Eve 1391'].map((text, id) => {
    const [realname, mobile] = text.split(' ')
    return { id, realname, mobile }
  })
  // Two at once, however many are asked for.
  post.mockImplementation(async (_address, { pageNo }) => ({
    data: { rows: staff.slice(pageNo * 2 - 2, pageNo * 2), total: staff.length },
  }))
  const find = (search: string) => findColleagues(search, { pageNo: 1, pageSize: 20 })
  // Page 1 is asked for, yet '139' matches the people with ids 3 and 4, who stand on the second
  // and third page. The total counts the matches, not the staff.
  expect(await find('139')).toEqual({ rows: staff.slice(3), total: 2 })
  expect(await find('eVE')).toEqual({ rows: staff.slice(4), total: 1 })
})
