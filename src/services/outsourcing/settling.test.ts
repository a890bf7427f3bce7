import { expect, it, vi } from 'vitest'
import { ApiFailure, get, post } from '@/core/http'
import { confirm } from '@/screen/dialogs'
import { topPage } from '@/screen/page-stack'
import { arePaid, readAmounts, settle, settleBundles } from './settling'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get: vi.fn(), post: vi.fn() }))
vi.mock('@/screen/dialogs', () => ({ confirm: vi.fn(async () => false) }))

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

it('asks before it pays once more, where the order was loaded anew since an answer got lost', async () => {
  topPage.value = {} as never
  const order = { settled_amt: 5 }
  let isOnline = true
  vi.mocked(get).mockImplementation(async () => {
    if (isOnline) return { msg: '', data: { ...order } }
    throw new ApiFailure()
  })
  vi.mocked(post).mockImplementation(async () => {
    order.settled_amt += 10
    isOnline = false
    throw new ApiFailure()
  })
  for (const times of [0, 1]) {
    expect(await settle([payment(order.settled_amt, 10)])).toBe(false)
    expect(confirm).toHaveBeenCalledTimes(times)
    isOnline = true
  }
  expect(order.settled_amt).toBe(15)
})

it('pays no bundle whose price has changed since the user saw it, but shows how it stands', async () => {
  const bundle = { id: 1, num: 10, price: 2 }
  const reload = vi.fn()
  vi.mocked(post)
    .mockReset()
    .mockResolvedValue({ msg: '', data: { rows: [{ ...bundle, price: 3 }], total: 1 } })
  expect(await settleBundles(5, [{ id: 1 }], [bundle], reload)).toBe(false)
  expect(post).toHaveBeenCalledOnce()
  expect(reload).toHaveBeenCalledOnce()
})

it('works out what an order comes to where it is read without that', async () => {
  const order = { settled_amt: 4, gongfeis: [{ price: 2, num: 5 }] }
  vi.mocked(get).mockReset().mockResolvedValue({ msg: '', data: order })
  expect(await readAmounts([{ order_id: 1 }])).toEqual([{ settled_amt: 4, total_amt: 10, unsettle_amt: 6 }])
})
