import { expect, it } from 'vitest'
import { groupByProcess, hasArrived, piecesOf } from './reports'
import type { TicketProcess } from './tickets'

it('puts the reports of each process together, by its number', () => {
  const reports = ['10', 2, '1', '2', '10'].map((step_no, id) => ({ step_no: step_no as string, id }))
  expect(groupByProcess(reports).map((group) => group.map(({ id }) => id))).toEqual([[2], [1, 3], [0, 4]])
  expect(piecesOf([{ num: 2.9 }, { num: '' }, { num: 4 }])).toBe(6)
})

it.each<[string, Partial<TicketProcess> | undefined, boolean | undefined]>([
  ['the worker stands on it', { finish_num: 8, finish_remark: 'Li\n09:30' }, true],
  ['it stands as before', { finish_num: 3, finish_remark: 'Zhao\n08:00' }, false],
  ['a colleague has reported as much', { finish_num: 8, finish_remark: 'Zhao\n09:30' }, undefined],
  ['nobody is named', { finish_num: 8, finish_remark: null! }, undefined],
  ['the process is gone', undefined, false],
])('tells after a lost answer whether work has arrived, where %s', (_, now, arrived) => {
  const before = { no: 1, name: '1', finish_num: 3, finish_remark: 'Zhao\n08:00' }
  const record = now ? [{ ...before, ...now }] : []
  expect(hasArrived({ record: [before] }, { record }, [{ num: 5, index: '1' }], 'Li')).toBe(arrived)
})
