/*
 * Checks how a list row takes in its order after that was read again. Every case pairs what the
 * answer says with the fields that the merged row must then show; fields that a case doesn't name
 * go unchecked, because `toMatchObject` ignores them.
 */
import { expect, it } from 'vitest'
import { refreshed } from './outgoing-list'
import type { OutgoingOrder } from './outgoing-orders'

const row = {
  id: 1,
  outgoing_status: 0,
  price: 9,
  settled_amt: 0.7,
  style: { id: 2 },
  outgoing_company: { id: 3, name: '顺达' },
} as OutgoingOrder

// In the first case 0.1 × 3 + 0.2 × 2 comes to 0.7000000000000001, so only rounding makes 0.7 −
// 0.7 exactly 0.
it.each<[string, object, object]>([
  [
    'its amounts come from its bundles, to the cent',
    {
      outgoing_status: 1,
      style: null,
      gongfeis: [
        { price: 0.1, num: 3 },
        { price: 0.2, num: 2, selected: '1' },
      ],
    },
    { outgoing_status: 1, style: { id: 2 }, price: 0.2, total_amt: 0.7, unsettle_amt: 0 },
  ],
  [
    'what is settled stays where it isn’t said',
    { settled_amt: null, gongfeis: [{ price: 0.5, num: 2 }] },
    { settled_amt: 0.7, total_amt: 1, unsettle_amt: 0.3 },
  ],
  ['its workshop may be another one', { outgoing_company_id: 4 }, { outgoing_company: undefined }],
  ['where its bundles lack their prices it keeps them', { gongfeis: [{ num: 3 }], total_amt: 5 }, { total_amt: 5 }],
  ['without bundles it keeps them', { gongfeis: [], total_amt: 5 }, { price: 9, total_amt: 5 }],
])('an order that was read again: %s', (_, order, shown) => {
  expect(refreshed(row, order as OutgoingOrder)).toMatchObject(shown)
})
