/*
 * Checks how the movement of bundles is judged by comparing an earlier reading with a present one:
 * true for done, false for not done, undefined where the readings can't decide. Of the HTTP module
 * only get is mocked, so ApiFailure stays the real class. The last test follows a movement from
 * sending it to asking whether it arrived.
 */
import { expect, it, vi } from 'vitest'
import { ApiFailure, get } from '@/core/http'
import { t } from '@/core/translation'
import { Waiting } from './codes'
import { areDelivered, getWaitingBundles, haveLeft, leftToDeliver, movement } from './goods'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get: vi.fn() }))

type Bundle = Parameters<typeof areDelivered>[1][number]
/**
 * Some rows pass ids and quantities as texts, which must compare equal to the numbers.
 */
const bundle = (id: number | string, deliver_num: number | string, remaining_num = 0) =>
  ({ id, deliver_num, remaining_num }) as Bundle
const unknown = (id: number, num: number, deliver_num?: number) => ({ id, num, deliver_num }) as Bundle

// Each result is the smaller of remaining_num, where given, and num less receive_num: 31 against
// 35, then 35 against 25.
it.each([
  [{ num: 35, receive_num: 0, remaining_num: 31 }, 31],
  [{ num: 35, receive_num: 10, remaining_num: 35 }, 25],
  [{ num: 35, receive_num: 10 }, 25],
])('proposes to deliver of %j: %d', (bundle, left) => {
  expect(leftToDeliver(bundle)).toBe(left)
})

it.each([
  ['none with an empty list', { gongfeis: null }, []],
  ['a failure without a list', {}, undefined],
  ['a failure without an order', null, undefined],
])('what waits of an order is %s', async (_, data, waiting) => {
  vi.mocked(get).mockResolvedValue({ msg: '', data })
  // Turns a rejection into undefined, so that a failure can be told from an empty list.
  const order = await getWaitingBundles(5, Waiting.ToBeTaken).catch(() => undefined)
  expect(order?.gongfeis).toEqual(waiting)
})

it.each<[string, Bundle[], boolean | undefined]>([
  ['not when they wait as before', [bundle('1', '5'), bundle(2, 5), bundle(3, 1)], false],
  ['when none of them waits any more', [bundle(3, 1)], true],
  ['nobody knows when one does', [bundle(2, 5)], undefined],
  ['nobody knows when more was delivered meanwhile', [bundle(1, 9), bundle(2, 5)], undefined],
])('bundles were taken %s', (_, waiting, left) => {
  // Bundles 1 and 2 were taken with 5 pieces each; bundle 3 isn't among them and must not sway the
  // answer.
  expect(haveLeft([bundle(1, 5), bundle(2, 5)], waiting, ({ deliver_num }) => deliver_num)).toBe(left)
})

it.each<[string, Bundle[], boolean | undefined]>([
  ['not when as much remains as before', [bundle(1, 0, 20), bundle(2, 0, 9)], false],
  ['when each has as much less', [bundle(1, 10, 10), bundle(2, 9, 0)], true],
  ['nobody knows when only one has', [bundle(1, 10, 10), bundle(2, 0, 9)], undefined],
  ['nobody knows when one is gone', [bundle(1, 10, 10)], undefined],
  ['not when nothing says what remains, and nothing waits', [unknown(1, 20), unknown(2, 9)], false],
  [
    'not when nothing says what remains, and as much was taken before',
    [{ ...unknown(1, 30, 10), receive_num: 10, deliver_status: 2 }, unknown(2, 9)],
    false,
  ],
  ['when as much waits, though what remains falls only later', [bundle(1, 10, 20), bundle(2, 9, 9)], true],
  ['when nothing says what remains, but as much waits', [unknown(1, 20, 10), unknown(2, 9, 9)], true],
])('bundles were delivered %s', (_, now, delivered) => {
  const deliver = [
    { outgoing_gongfei_id: 1, quantity: '10', remark: '' },
    { outgoing_gongfei_id: 2, quantity: 9, remark: '' },
  ]
  // 20 and 9 remained before. Sending 10 and 9 shows either as 10 and 0 remaining or as 10 and 9
  // waiting.
  expect(areDelivered(deliver, [bundle(1, 0, 20), bundle(2, 0, 9)], now)).toBe(delivered)
})

it('doesn’t take an earlier delivery, which was taken since, for the one that got lost', () => {
  const deliver = [{ outgoing_gongfei_id: 1, quantity: 10, remark: '' }]
  // 10 pieces waited already and have since been received, so the fall from 20 to 10 doesn't prove
  // the new delivery.
  expect(areDelivered(deliver, [bundle(1, 10, 20)], [{ ...bundle(1, 0, 10), receive_num: 10 }])).toBeUndefined()
})

it('takes only what was sent, and as the user still wants it, for done', async () => {
  let isLost = true
  let haveMoved = false
  const reload = vi.fn()
  // Builds a new object on each call, so what was sent must be remembered outside of it.
  const moved = (wish: number) =>
    movement({
      order: 5,
      works: ['take 7'],
      wish,
      async send() {
        haveMoved = true
        return { code: 200, msg: '', data: undefined }
      },
      haveMoved: async () => {
        if (isLost) throw new ApiFailure()
        return haveMoved
      },
      reload,
    })
  await expect(moved(1).send(false)).rejects.toThrow()
  isLost = false
  // The goods have moved, but the only send so far was rejected, so this doesn't count as its
  // success.
  haveMoved = true
  expect(await moved(1).arrived!()).toBe(false)

  haveMoved = false
  await moved(1).send(false)
  expect(await moved(1).arrived!()).toBe(true)
  expect(reload).not.toHaveBeenCalled()
  // Wish 1 was sent, so asking with wish 2 gives a message instead of true and reloads once.
  expect(await moved(2).arrived!()).toBe(t('salary.earlier-arrived'))
  expect(reload).toHaveBeenCalledOnce()
})
