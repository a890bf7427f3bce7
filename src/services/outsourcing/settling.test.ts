import { expect, it } from 'vitest'
import { arePaid } from './settling'

const payment = (settled_amt: unknown, amt: number) => ({ order_id: 1, remarks: '', settled_amt, amt })

it.each<[string, ReturnType<typeof payment>[], unknown[], boolean | undefined]>([
  ['not when nothing has changed', [payment(10, 5), payment(undefined, 5)], ['10', 0], false],
  ['when all have risen by it, however sums of cents are written', [payment(0.1, 0.2)], [0.30000000000000004], true],
  ['nobody knows when only one has', [payment(10, 5), payment(0, 5)], [15, 0], undefined],
  ['nobody knows when it is another amount', [payment(10, 5)], [12], undefined],
  ['never for nothing: that is sent', [payment(10, 0)], [10], false],
])('payments have arrived %s', (_, payments, settledNow, arrived) => {
  expect(arePaid(payments, settledNow)).toBe(arrived)
})
