/*
 * Checks how `findProcessReports` words the settled state, with a faked `post` answering.
 */
import { expect, it, vi } from 'vitest'
import { findProcessReports } from './processes'

/**
 * `vi.mock` runs before the imports, so the fake it uses has to be hoisted too.
 */
const { post } = vi.hoisted(() => ({ post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post }))

it('calls a report settled by the text "1" alone: as a number, 1 means open', async () => {
  post.mockResolvedValueOnce({ data: ['1', '0', 1, 2, undefined].map((settle_status) => ({ settle_status })) })
  const reports = await findProcessReports({} as never, { id: 1, step_no: 1, style_id: 1 })
  expect(reports.map(({ settled }) => settled)).toEqual(['已结算', '未结算', '未结算', '未结算', '未结算'])
})
