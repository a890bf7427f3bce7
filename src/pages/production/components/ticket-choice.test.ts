/*
 * Runs `useTicketChoice` inside a mounted page and reads the ids it lists and ticks. Each visit is
 * a new page, so only what is stored links one to the next.
 */
import { beforeEach, expect, it } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import type { PrintableOrder } from '@/services/printing/ticket-print'
import { onPage } from '../../../../tests/page'
import { useTicketChoice } from './ticket-choice'

const gongfeis = [
  { id: 1, color: 'red', dimension: 'M' },
  { id: 2, color: 'blue', dimension: 'M' },
  { id: 3, color: 'red', dimension: 'L' },
]

async function visit(id = 7) {
  // The order arrives after the mount, because the watcher that fills the filter runs only on a
  // change.
  const order = shallowRef<PrintableOrder>()
  const { result } = onPage(() => useTicketChoice(id, order))
  order.value = { colors: ['blue', 'red'], dimensions: ['M', 'L'], gongfeis } as unknown as PrintableOrder
  await nextTick()
  return { ...result, idsOf: (list: 'listed' | 'ticked') => result[list].value.map((ticket) => ticket.id) }
}
// The stored filter would otherwise carry over into the next test.
beforeEach(() => localStorage.clear())

it('lists the tickets of the chosen colours, also on the next visit for the same order', async () => {
  const first = await visit()
  expect([first.idsOf('listed'), first.idsOf('ticked')]).toEqual([
    [1, 2, 3],
    [1, 2, 3],
  ])
  first.changeFilter({ color: ['red'] })
  expect([first.idsOf('listed'), first.idsOf('ticked')]).toEqual([[1, 3], []])

  expect((await visit()).idsOf('ticked')).toEqual([1, 3])
  // Order 8 isn't the one the filter was stored for, so it starts with all colours and sizes.
  expect((await visit(8)).idsOf('ticked')).toEqual([1, 2, 3])
})

it('puts the ticked tickets into the order of the colours, and back', async () => {
  const { isByColor, ticked, idsOf } = await visit()
  // Ticked as 3, 2; blue comes before red in `colors`, so sorting gives 2, 3. Switching back
  // filters the order's own list, which also gives 2, 3.
  ticked.value = [gongfeis[2], gongfeis[1]] as typeof ticked.value
  isByColor.value = true
  await nextTick()
  expect([idsOf('listed'), idsOf('ticked')]).toEqual([
    [2, 3],
    [2, 3],
  ])
  isByColor.value = false
  await nextTick()
  expect([idsOf('listed'), idsOf('ticked')]).toEqual([
    [1, 2, 3],
    [2, 3],
  ])
})
