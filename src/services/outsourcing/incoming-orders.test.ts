/*
 * Checks what a workshop may do with an order, that giving back stops once goods have moved, and
 * how an order read again merges into its row. Partial orders go straight into the pure functions,
 * while giving back runs through `act` on mocked requests.
 */
import { expect, it, vi } from 'vitest'
import { act } from '@/core/action'
import { get, post } from '@/core/http'
import { givingBack, incomingActions, refreshed } from './incoming-orders'
import type { IncomingOrder } from './outgoing-orders'

// The rest of the module stays real, since the action throws what `refused` makes.
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get: vi.fn(), post: vi.fn() }))

// A null step becomes 0 and allows giving back; a missing one becomes NaN, which fails `<= 0`.
it.each([
  ['waiting', { outgoing_status: 1 }, 'accept'],
  ['accepted', { outgoing_status: 2, step: 0 }, 'giveBack deliver'],
  ['accepted, with a share that is null', { outgoing_status: 2, step: null }, 'giveBack deliver'],
  ['accepted, without a share', { outgoing_status: 2 }, 'deliver'],
  ['accepted, and delivered in part', { outgoing_status: 2, step: 0, gongfeis: [{}, { deliver_num: 4 }] }, 'deliver'],
  ['accepted, and taken back in part', { outgoing_status: 2, step: 0, gongfeis: [{ receive_num: '4' }] }, 'deliver'],
  ['accepted, and paid in part', { outgoing_status: 2, step: 0, settled_amt: '0.50' }, 'deliver'],
  ['in work', { outgoing_status: 2, step: 12.5 }, 'deliver'],
  ['cancelled', { outgoing_status: 5, step: 0 }, 'deliver'],
])('an order that is %s offers its workshop what can be done', (_, order, actions) => {
  expect(incomingActions(order as IncomingOrder).join(' ')).toBe(actions)
})

it('gives no order back of which a part was delivered meanwhile', async () => {
  const order = { outgoing_status: 2, gongfeis: [{ deliver_num: 4 }] }
  // Status 2 counts as accepted, then the 4 delivered pieces make `send` throw before it posts.
  vi.mocked(get).mockResolvedValue({ msg: '', data: order })
  expect(await act(givingBack(1))).toBe(false)
  expect(post).not.toHaveBeenCalled()
})

it('an order that was read again keeps what the answer leaves out', () => {
  const row = { id: 1, company: { id: 3 }, colors: ['红'], desk_no: '5', order_no: 'A' } as unknown as IncomingOrder
  // The empty desk_no yields to the product order's '7', which goes before the row's '5'.
  const answer = { id: 1, outgoing_status: 1, company: null, colors: [], desk_no: '', product_order: { desk_no: '7' } }
  expect(refreshed(row, answer as unknown as IncomingOrder)).toMatchObject({
    outgoing_status: 1,
    company: { id: 3 },
    colors: ['红'],
    desk_no: '7',
    order_no: 'A',
  })
})
