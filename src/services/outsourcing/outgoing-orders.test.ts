/*
 * Checks which processes of an order count as sent out, and how their numbers are listed.
 */
import { expect, it } from 'vitest'
import { listProcessesOut, processNumbers, type OutgoingOrder } from './outgoing-orders'

it('lists each process that is sent out once, those of the order before those of its bundles', () => {
  const order = {
    process: [
      { no: 10, name: 'pack', price: 1, outgoing: true },
      { no: 4, name: 'iron', outgoing: false },
    ],
    gongfeis: [
      {
        record: [
          { no: 2, name: 'sew', outgoing: true },
          { no: '10', name: 'packing', outgoing: true },
        ],
      },
      {
        record: [
          { no: 2, name: 'sewing', outgoing: true },
          { no: 5, outgoing: 'true' },
          { no: '', outgoing: true },
        ],
      },
      { record: null },
    ],
  } as unknown as OutgoingOrder
  // 5 drops out because its flag is a string, and '' because it is no number. 'pack' wins over
  // 'packing' since the order's rows come first.
  expect(listProcessesOut(order).map(({ no, name }) => [no, name])).toEqual([
    [2, 'sew'],
    [10, 'pack'],
  ])
  // The `Set` keeps 10 and '10' apart, so 10 shows twice here.
  expect(processNumbers(order)).toBe('2、10、10')
})
