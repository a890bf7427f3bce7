import { expect, it } from 'vitest'
import {
  bundlesToReport,
  groupByProcess,
  hasArrived,
  isFinished,
  listedProcesses,
  piecesOf,
  readWholeNumber,
  type Ticket,
  type TicketProcess,
} from './tickets'

const process = (no: number, finish_num: number, finishd?: TicketProcess['finishd']) => ({
  no,
  name: `${no}`,
  finish_num,
  finishd,
})
const bundle = (id: number, record?: TicketProcess[]) => ({ id, num: 10, record }) as Ticket

it('lists what is open, what was reported too often, and what must stay', () => {
  const record = [process(1, 10), process(2, 12), process(3, 10, 1), process(4, 3), process(5, 10, 0)]
  expect(listedProcesses(bundle(1, record)).map(({ no }) => no)).toEqual([2, 3, 4])
  expect(listedProcesses(bundle(1))).toEqual([])
})

it.each([
  [true, true],
  [1, true],
  ['1', true],
  ['0', false],
  [0, false],
  [undefined, false],
])('takes a ticket marked %j as finished: %j', (finished, expected) => {
  expect(isFinished({ finished })).toBe(expected)
})

it('counts what remains of one process, and all pieces where nothing is known of it', () => {
  const tickets = [bundle(1, [process(1, 9), process(12, 4)]), bundle(2, [process(1, 9)]), bundle(3)]
  expect(bundlesToReport(tickets, '12').map(({ num }) => num)).toEqual([6, 10, 10])
})

it('puts the reports of each process together, by its number', () => {
  const reports = ['10', 2, '1', '2', '10'].map((step_no, id) => ({ step_no: step_no as string, id }))
  expect(groupByProcess(reports).map((group) => group.map(({ id }) => id))).toEqual([[2], [1, 3], [0, 4]])
  expect(piecesOf([{ num: 2.9 }, { num: '' }, { num: 4 }])).toBe(6)
})

it.each([
  ['1 2', 12],
  [' 007件', 7],
  ['-3', 3],
  ['abc', ''],
  ['12.5', undefined],
])('reads %j as %j', (text, number) => {
  expect(readWholeNumber(text)).toBe(number)
})

it.each<[string, Partial<TicketProcess> | undefined, boolean | undefined]>([
  ['the worker stands on it', { finish_num: 8, finish_remark: 'Li\n09:30' }, true],
  ['it stands as before', { finish_num: 3, finish_remark: 'Zhao\n08:00' }, false],
  ['a colleague has reported as much', { finish_num: 8, finish_remark: 'Zhao\n09:30' }, undefined],
  ['nobody is named', { finish_num: 8, finish_remark: null! }, undefined],
  ['the process is gone', undefined, false],
])('tells after a lost answer whether work has arrived, where %s', (_, now, arrived) => {
  const before = { ...process(1, 3), finish_remark: 'Zhao\n08:00' }
  const record = now ? [{ ...before, ...now }] : []
  expect(hasArrived({ record: [before] }, { record }, [{ num: 5, index: '1' }], 'Li')).toBe(arrived)
})
