/*
 * Checks which buttons a sender gets in each state of an order, and how a new price is laid over
 * its bundles.
 */
import { expect, it } from 'vitest'
import { outgoingActions, repriced } from './outgoing-actions'
import type { OutgoingOrder } from './outgoing-orders'

it.each([
  ['to be released', { outgoing_status: 0 }, 'release edit price cancel'],
  ['to be released, by process', { outgoing_status: 0, outgoing_type: 1 }, 'release price cancel'],
  ['waiting for the workshop', { outgoing_status: 1 }, 'edit price cancel'],
  ['accepted', { outgoing_status: 2 }, 'settle price take'],
  ['accepted and paid', { outgoing_status: 2, unsettle_amt: '0.00' }, 'price take'],
  [
    'to settle, with what is owed under its other name',
    { outgoing_status: 3, unsettle_amt: undefined },
    'settle price take',
  ],
  ['done', { outgoing_status: 4 }, 'price take'],
  ['cancelled', { outgoing_status: 5 }, 'take delete'],
])('an order that is %s offers what can be done', (_, order, actions) => {
  // The row is spread last, so an explicit undefined replaces the owed 5. It becomes NaN, which
  // isn't 0, and settling stays on offer; '0.00' becomes 0 and removes it.
  expect(outgoingActions({ outgoing_type: 0, unsettle_amt: 5, ...order }).join(' ')).toBe(actions)
})

it('leaves bundles their own prices as long as nobody types another one', () => {
  const order = { id: 1, hide: 0, price: 3, total_amt: 9, gongfeis: [{ price: 3 }, { price: 4 }] } as OutgoingOrder
  expect(repriced(order, { hide: true })).toEqual({ ...order, hide: 1 })
  // A price of 0 counts as typed, because only a missing one leaves the bundles at 3 and 4.
  expect(repriced(order, { price: 0, hide: false }).gongfeis).toEqual([{ price: 0 }, { price: 0 }])
})
