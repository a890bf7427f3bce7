/*
 * Mounts the account of one order for either side and picks the amounts out of its text by their
 * two decimals. The counts 2 and 80 have none, so they never match.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import type { Side } from '@/services/outsourcing/outgoing-orders'
import OrderAccount from './order-account.vue'

/** The order has no other figures with decimals than its amounts. */
const amounts = (side: Side, hide?: '0' | '1') => {
  const counts = { bundle_count: 2, total_pcs: 80 }
  const row = { order_id: 5, hide, price: 1.5, ...counts, total_amt: 120, settled_amt: 20, unsettle_amt: 100 }
  return mount(OrderAccount, { props: { row, side } })
    .text()
    .match(/\d+\.\d\d/g)
}

it('hides what an order comes to from its workshop where the sender hides prices, and never from the sender', () => {
  // `match` gives null, not an empty list, when no amount is shown.
  expect(amounts('receiver', '1')).toBeNull()
  expect(amounts('outgoing', '1')).toEqual(['20.00', '100.00'])
  expect(amounts('receiver', '0')).toEqual(['1.50', '120.00', '20.00', '100.00'])
})
