/*
 * Runs `select` over three small rows, one query per case, and compares the ids it returns. The
 * ids are compared in order, so the cases cover sorting and paging as well as filtering and
 * search. A last test covers an operator that doesn't exist.
 */
import { expect, it } from 'vitest'
import { select, type Query } from './query'

/**
 * Status 1 appears as number and as text, one style is null, and two times lie at the edges of a
 * day.
 */
const rows = [
  { id: 1, status: 1, day: '2024-05-01', made: '2024-05-01 08:00:00', style: { name: 'Linen shirt' }, members: [1, 2] },
  { id: 2, status: '1', day: '2024-05-02', made: '2024-05-02 23:59:30', style: { name: 'Jeans' }, members: [2] },
  { id: 3, status: 0, day: '2024-05-03', made: '2024-05-03 00:00:00', style: null, members: [] },
]

// In 'whole days', `2024-5-2` becomes `2024-05-02`, and row 2's time is cut to those ten
// characters, so 23:59:30 still counts. The second page starts at (2 - 1) * 2 = 2, which leaves
// row 3.
it.each<[string, Query, number[]]>([
  ['everything', {}, [1, 2, 3]],
  ['a code as number or text', { filter: { status: '1' } }, [1, 2]],
  ['the code 0', { filter: { status: 0 } }, [3]],
  ['no choice', { filter: { status: '', id: null }, op: { id: 'IN', made: 'DATE_RANGE' } }, [1, 2, 3]],
  ['a linked field', { filter: { style__name: 'shirt' }, op: { style__name: 'LIKE' } }, [1]],
  ['one of several', { filter: { id: ['3', 1] }, op: { id: 'IN' } }, [1, 3]],
  ['whole days', { filter: { made: ['2024-05-01', '2024-5-2'] }, op: { made: 'DATE_RANGE' } }, [1, 2]],
  [
    'days between two moments',
    { filter: { day: ['2024-05-02 00:00:00', '2024-05-03 23:59:59'] }, op: { day: 'DATE_RANGE' } },
    [2, 3],
  ],
  ['an id in a list', { filter: { members: 1 }, op: { members: 'JSON_NUM_EQ' } }, [1]],
  ['typed text', { search: ' JEANS ' }, [2]],
  ['both conditions', { search: 'e', filter: { id: 1 } }, [1]],
  ['sorted by two fields', { sort: 'style__name,id', order: 'asc,desc', filter: { status: 1 } }, [2, 1]],
  ['the second page', { pageNo: 2, pageSize: '2' }, [3]],
])('finds %s', (_what, query, ids) => {
  expect(select(rows, query, ['style__name']).rows.map(({ id }) => id)).toEqual(ids)
})

it('refuses an operator that it does not know', () => {
  // Operators are looked up while the conditions are built, before any row is compared, so this
  // throws even for an empty list.
  expect(() => select(rows, { filter: { id: 1 }, op: { id: 'LIKES' } })).toThrow('LIKES')
})
