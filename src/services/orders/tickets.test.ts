/*
 * Checks what of a bundle can still be reported, on tickets of 10 pieces each. A process is given
 * by its number, the pieces reported and an optional mark that keeps it listed.
 */
import { expect, it } from 'vitest'
import {
  bundlesToReport,
  isFinished,
  listedProcesses,
  whyNothingLeft,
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
  // Process 1 has nothing left and drops out; 2 is at -2 and 4 at 7, so both stay. Process 3 stays
  // by its mark, while a mark of 0 doesn't keep 5.
  const record = [process(1, 10), process(2, 12), process(3, 10, 1), process(4, 3), process(5, 10, 0)]
  expect(listedProcesses(bundle(1, record)).map(({ no }) => no)).toEqual([2, 3, 4])
  expect(listedProcesses(bundle(1))).toEqual([])
})

it.each([
  ['no ticket', null, 'changenum.not-find'],
  ['no processes yet', bundle(1, []), 'scan.no-processes-yet'],
  ['no processes, and a mark that it is done', { ...bundle(1), finished: 1 }, 'scan.gongfei-finished-warning'],
  ['all processes done', bundle(1, [process(1, 10)]), 'scan.gongfei-finished-warning'],
  ['something to do', bundle(1, [process(1, 9)]), undefined],
])('says why there is nothing to report: %s', (_, ticket, reason) => {
  expect(whyNothingLeft(ticket)).toBe(reason)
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
  // 10 - 4 leaves 6; the other two tickets have no process 12, so all 10 remain.
  expect(bundlesToReport(tickets, '12').map(({ num }) => num)).toEqual([6, 10, 10])
})
