/*
 * Checks which fields a shipment takes from the chosen way, which pay type is preselected, and
 * that a payment without an answer isn't sent twice unasked. The last runs through `act` with
 * mocked requests and a dialog that answers no.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { act } from '@/core/action'
import { ApiFailure, get, post } from '@/core/http'
import { confirm } from '@/screen/dialogs'
import { olderPayment, usualPayType, wayOf, type OlderOrder } from './older-orders'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get: vi.fn(), post: vi.fn() }))
vi.mock('@/screen/dialogs', () => ({ confirm: vi.fn(async () => false) }))

const contact = { send_name: '董大勇', send_mobile: '139', send_address: '一号仓' }
const courier = { wuliu_company: 1, wuliu_sn: 'SF1' }

// `toEqual` ignores keys that are undefined, so the courier without a parcel matches although
// `wayOf` sets both parcel fields.
it.each<[string, Parameters<typeof wayOf>[0], ReturnType<typeof wayOf>]>([
  [
    'a pickup',
    { wuliu: 1, ...contact, door_time: '10:00', address: courier },
    { wuliu: 1, ...contact, door_time: '10:00' },
  ],
  ['a courier', { wuliu: 2, ...contact, door_time: '10:00', address: courier }, { wuliu: 2, ...contact, ...courier }],
  ['a courier without a parcel yet', { wuliu: 2, ...contact }, { wuliu: 2, ...contact }],
  ['a choice that says nothing', {}, undefined],
])('a shipment takes of %s what belongs to it', (_, choice, way) => {
  expect(wayOf(choice)).toEqual(way)
})

it.each([
  ['WeChat, in whatever language', ['现金', '微信'], 2],
  ['WeChat, in whatever language', ['Cash', 'WeChat'], 2],
  ['the first type where there is no WeChat', ['Cash', 'Transfer'], 1],
])('a payment begins with %s', (_, names, id) => {
  expect(usualPayType(names.map((name, at) => ({ id: at + 1, name })))).toEqual({ id, name: names[id - 1] })
})

// The order comes without update_time, so `arrived` gives undefined: neither paid nor unpaid. The
// first round ends without a question, the second asks once, and the refusal keeps `post` at one
// call. Both rounds share what is remembered of the payment, so they must run in this order.
it('asks after a lost answer before it pays once more, where no answer says when an order was settled', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  vi.mocked(get).mockResolvedValue({ msg: '', data: { id: 1 } })
  vi.mocked(post).mockRejectedValue(new ApiFailure())
  for (const times of [0, 1]) {
    // It is the same money, however it is paid.
    const isPaid = act(olderPayment({ id: 1 } as OlderOrder, { pay_type: times + 1 }))
    // Fake timers don't advance by themselves, so the clock moves before the result is awaited.
    await vi.advanceTimersByTimeAsync(3000)
    expect(await isPaid).toBe(false)
    expect(confirm).toHaveBeenCalledTimes(times)
  }
  expect(post).toHaveBeenCalledOnce()
})
