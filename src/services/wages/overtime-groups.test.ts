import { expect, it } from 'vitest'
import { draftOf } from './overtime-groups'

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
