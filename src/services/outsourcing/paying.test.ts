/*
 * Checks that payments aren't made twice and that amounts are pieced together from what the
 * answers give. `get` and `post` are replaced for the whole file, so each test that sends anything
 * sets both to its own answers first. The tests go from comparing settled amounts, through a
 * payment whose answer is lost, to reading amounts from single orders and from a workshop's list.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { act } from '@/core/action'
import { ApiFailure, get, post } from '@/core/http'
import { confirm } from '@/screen/dialogs'
import { topPage } from '@/screen/page-stack'
import { arePaid, readAmounts, settlement } from './paying'

// The rest of the module stays real, so the tests throw the same `ApiFailure` class that the code
// gets.
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get: vi.fn(), post: vi.fn() }))
// The user declines by default, so a try that has to ask ends without paying.
vi.mock('@/screen/dialogs', () => ({ confirm: vi.fn(async () => false) }))

const payment = (settled_amt: unknown, amt: number) => ({ order_id: 1, remarks: '', settled_amt, amt })

// True means arrived, false not arrived, undefined unknown. With 10 settled and 5 paid, 15 now
// means arrived and 10 means not; 12 fits neither. Paying 0 leaves 10 at 10, which must not pass
// for a payment that arrived.
it.each<[string, ReturnType<typeof payment>[], unknown[], boolean | undefined]>([
  ['not when nothing has changed', [payment(10, 5), payment(0, 5)], ['10', 0], false],
  ['nobody knows when an answer leaves out what is settled', [payment(10, 5)], [undefined], undefined],
  ['nobody knows when a card has left it out', [payment(null, 5)], [5], undefined],
  ['when all have risen by it, however sums of cents are written', [payment(0.1, 0.2)], [0.30000000000000004], true],
  ['nobody knows when only one has', [payment(10, 5), payment(0, 5)], [15, 0], undefined],
  ['nobody knows when it is another amount', [payment(10, 5)], [12], undefined],
  ['never for nothing: that is sent', [payment(10, 0)], [10], false],
])('payments have arrived %s', (_, payments, settledNow, arrived) => {
  expect(arePaid(payments, settledNow)).toBe(arrived)
})

it.each([
  ['the order was loaded anew since', true],
  ['no answer says what is settled', false],
  ['the next page shows what has arrived', true, true],
])('asks after a lost answer before it pays once more, where %s', async (_, isKnown, isNextPage = false) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  topPage.value = {} as never
  vi.mocked(confirm).mockClear()
  let settled_amt = 5
  let isOnline = true
  const reload = vi.fn()
  const answered = () => (isKnown ? settled_amt : undefined)
  vi.mocked(get).mockImplementation(async () => {
    if (isOnline) return { msg: '', data: { settled_amt: answered() } }
    throw new ApiFailure()
  })
  // The payment is booked, 5 + 10 = 15, but its answer is lost, and reading fails as well until
  // the connection is back.
  vi.mocked(post).mockImplementation(async () => {
    settled_amt += 10
    isOnline = false
    throw new ApiFailure()
  })
  // One of the orders is left out of the second try.
  for (const [times, orders] of [[1, 2], [1]].entries()) {
    if (isNextPage) topPage.value = {} as never
    // `times` is the round's index: the first try must neither ask nor reload, the second must do
    // each once. Where amounts are known, the second try starts from 15.
    const payments = orders.map((order_id) => ({ ...payment(answered(), 10), order_id }))
    const isPaid = act({ ...settlement(payments, reload), about: 'batch' })
    // Fake timers don't fire by themselves, so time has to be moved on before the result is
    // awaited.
    await vi.advanceTimersByTimeAsync(3000)
    expect(await isPaid).toBe(false)
    expect(confirm).toHaveBeenCalledTimes(times)
    expect(reload).toHaveBeenCalledTimes(times)
    isOnline = true
  }
  // A second payment would have made it 25.
  expect(settled_amt).toBe(15)
})

it.each([
  [
    'its bundles say what it comes to',
    { settled_amt: 4, gongfeis: [{ price: 2, num: 5 }] },
    { settled_amt: 4, total_amt: 10, unsettle_amt: 6 },
  ],
  [
    'its workshop’s list says what is settled',
    { total_amt: 10, outgoing_company_id: 2 },
    { settled_amt: 7, total_amt: 10, unsettle_amt: 3 },
  ],
  ['all else is unknown', { settled_amt: null, gongfeis: [{ price: 2, num: 5 }] }, { total_amt: 10 }],
])('where an order that is read by itself leaves out amounts, %s', async (_, order, amounts) => {
  const records = [{ order_id: 1, settled_amt: 7, unsettle_amt: 3 }]
  vi.mocked(get).mockReset().mockResolvedValue({ msg: '', data: order })
  vi.mocked(post).mockReset().mockResolvedValue({ msg: '', data: { records } })
  // Strict equality also rejects keys that are there but undefined, so an unknown amount has to be
  // left out altogether.
  expect(await readAmounts([{ order_id: 1 }])).toStrictEqual([amounts])
})

it('reads an order by itself where its workshop’s list has only shares of it', async () => {
  // Order 1 has two rows, 4 and 0, and neither is its whole amount, so the 5 of its own record
  // counts. Order 2 has one row, whose 7 is used.
  const records = [4, 0].map((settled_amt) => ({ order_id: 1, settled_amt })).concat({ order_id: 2, settled_amt: 7 })
  vi.mocked(get)
    .mockReset()
    .mockResolvedValue({ msg: '', data: { settled_amt: 5 } })
  vi.mocked(post).mockReset().mockResolvedValue({ msg: '', data: { records } })
  const orders = [1, 2].map((order_id) => ({ order_id, outgoing_company_id: 2 }))
  expect(await readAmounts(orders)).toEqual([{ settled_amt: 5 }, { settled_amt: 7 }])
})

it('reads several orders one by one for whoever may not see the list of their workshop, and none where he may not', async () => {
  vi.mocked(get)
    .mockReset()
    .mockResolvedValue({ msg: '', data: { settled_amt: 4 } })
  vi.mocked(post)
    .mockReset()
    .mockRejectedValue(new ApiFailure({ code: 403 }))
  const orders = [1, 2].map((order_id) => ({ order_id, outgoing_company_id: 2 }))
  expect(await readAmounts(orders)).toEqual([{ settled_amt: 4 }, { settled_amt: 4 }])
  // Now both ways are refused, and each order gives undefined instead of the whole call failing.
  vi.mocked(get).mockRejectedValue(new ApiFailure({ code: 403 }))
  expect(await readAmounts(orders)).toEqual([undefined, undefined])
})
