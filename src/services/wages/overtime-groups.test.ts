import { expect, it, vi } from 'vitest'
import { draftOf, overtimeGroupAddition } from './overtime-groups'

const { post, put } = vi.hoisted(() => ({ post: vi.fn(), put: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post, ApiClient: { put } }))

const group = { group_name: '平车工', overtime_hourly: 0, staff_ids: [7, 8] }

it.each([
  [
    'staff records',
    { company_staffs: [{ id: '8', realname: '', name: 'Bob' }], staffs: [{ id: 7, name: 'No' }] },
    ['', 'Bob'],
  ],
  [
    'other staff records',
    { company_staffs: [], staffs: [{ id: 7, realname: 'Ann' }], staff_names: ['No'] },
    ['Ann', ''],
  ],
  ['names alone', { staff_names: ['Ann'] }, ['Ann', '']],
  ['no names', {}, ['', '']],
])('reads the people of a group from %s', (_form, names, expected) => {
  const { hourly, staff } = draftOf({ ...group, ...names })
  expect([hourly, staff.map(({ realname }) => realname)]).toEqual(['0', expected])
})

it('saves what was changed after a new group was sent with the group that has arrived', async () => {
  const sent = draftOf(group)
  const changed = { ...sent, hourly: '25' }
  const hasArrived = (draft: typeof sent) => overtimeGroupAddition(draft).arrived!()
  post.mockResolvedValue({ data: { rows: [{ ...group, id: 3 }] } })
  await overtimeGroupAddition(sent).send(false)
  expect(await hasArrived(sent)).toBe(true)
  expect(put).not.toHaveBeenCalled()
  expect(await hasArrived(changed)).toBe(true)
  expect(put.mock.calls).toEqual([[expect.any(String), { ...group, id: 3, overtime_hourly: 25 }]])
  await overtimeGroupAddition(changed).send(false)
  expect(await hasArrived(changed)).toBe(false)
})
