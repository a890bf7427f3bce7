/*
 * Checks how a choice of people passes between two pages through storage: how a wish is read, and
 * how a choice is left, taken once and forgotten. Navigation is replaced, so opening a picker does
 * no more than prepare the storage.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { getStored, setStored } from '@/screen'
import {
  choosePersonnel,
  leaveApprovers,
  leavePersonnel,
  namedIn,
  readItem,
  takeApprovers,
  takePersonnel,
} from './personnel'

const { navigateTo } = vi.hoisted(() => ({ navigateTo: vi.fn() }))
vi.mock('@/core/navigation', async (original) => ({ ...(await original<object>()), navigateTo }))
beforeEach(() => localStorage.clear())

const nobody = { dep_id: [], dep_names: [], staff_id: [], staff_names: [] }

// Plain reading comes first, so "%41" stays as it is and doesn't become "A". Only text that fails
// so is decoded and read again, and a lone "%" fails both ways.
it.each([
  ['plain', '{"type":2}', { type: 2 }],
  ['encoded once more', encodeURIComponent('{"staff_names":["100%"]}'), { staff_names: ['100%'] }],
  ['with a percent sign', '{"staff_names":["%41"]}', { staff_names: ['%41'] }],
  ['no record', 'null', undefined],
  ['unreadable', '{"type":%', undefined],
  ['missing', undefined, undefined],
])('reads an item that is %s', (_, text, item) => expect(readItem(text)).toEqual(item))

// A null staff_ids gives way to staff_id, but an empty one counts as an answer: nobody. dep_id
// goes before dep_ids.
it.each([
  [{ staff_id: [1], staff_ids: null, dep_ids: [7] }, [7], [1]],
  [{ staff_id: [1], staff_ids: [], dep_ids: [7], dep_id: [8, 9] }, [8, 9], []],
])('finds whom %j names', (item, positions, staff) => {
  const { depList, staffList } = namedIn({ ...item, dep_names: ['A'] })
  expect(depList).toEqual(positions.map((id, at) => ({ id, name: at ? '' : 'A' })))
  expect(staffList).toEqual(staff.map((id) => ({ id, realname: '' })))
})

it('hands a choice over once, and none that was made for another page', async () => {
  leavePersonnel({ ...nobody, type: 1, staff_id: [5], staff_names: ['E'] })
  expect(getStored('checkList')).toEqual({ type: 1, list: [5] })
  // Ids of somebody else's choice are no approvers.
  expect(takeApprovers()).toBeUndefined()
  // takeApprovers has forgotten all three results, though it refused the list.
  expect(takePersonnel()).toBeUndefined()

  leavePersonnel({ type: 2, dep_id: [3], dep_names: ['C'], staff_id: [5], staff_names: ['E'] })
  expect([getStored('checkList'), getStored('checkListName')]).toEqual([
    { type: 2, list: [3] },
    { type: 2, list: ['C'] },
  ])
  expect(takePersonnel()).toMatchObject({ type: 2, dep_id: [3], staff_id: [5] })
  expect(takePersonnel()).toBeUndefined()

  leaveApprovers([])
  // An empty list means that no approvers were chosen, which differs from undefined, no choice at
  // all.
  expect(takeApprovers()).toEqual([])
  // A choice that nobody took must not pass for the answer to the next question, so opening the
  // picker clears it.
  setStored('checkListFull', { ...nobody, type: 1 })
  await choosePersonnel({ type: 2 })
  expect(localStorage).toHaveLength(0)
})
