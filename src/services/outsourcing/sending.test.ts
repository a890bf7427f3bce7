import { expect, it, vi } from 'vitest'
import { amountOf, applyPrice, canGoOut, dropTaken, formOf, isPriceMissing, layForm, newForm } from './outgoing-form'
import type { OutgoingOrder } from './outgoing-orders'
import { changedOrder, newOrder, sendOut } from './sending'

vi.mock('@/core/navigation', () => ({ toast: vi.fn() }))

const out = (no: number, outgoing?: boolean) => ({ no, name: `P${no}`, outgoing })
const bundle = (ticket: number, change = {}): any => ({
  ...{ origin_gongfei_id: ticket, bundle_num: ticket, color: 'red', dimension: 'M', price: 2 },
  ...{ num: 10, remaining_outgoing_num: 4, record: [out(1, true), out(2, false), out(3, false)], ...change },
})

it.each([
  ['whole', 4, [false, false], [true, true, true]],
  ['with one process out', 4, [true, false], [true, false, true]],
  ['with all processes out', 4, [true, true], [true, false, false]],
  ['without a word on its processes', 4, [undefined], [true, true, false]],
  ['without processes', 4, [], [true, true, false]],
  ['with no pieces left', 0, [false], [false, false, false]],
  ['whose pieces nobody knows', '', [false], [false, false, false]],
])('a bundle %s can go out: before a choice, by piece, by process', (_, remaining_outgoing_num, flags, expected) => {
  const row = bundle(1, { remaining_outgoing_num, record: flags.map((flag, no) => out(no, flag)) })
  expect([undefined, 0, 1].map((type) => canGoOut(row, type))).toEqual(expected)
})

it('gives every bundle the typed price, and asks before work is sent out for nothing', () => {
  const offer: any = { gongfeis: [bundle(1, { price: '1.005' }), bundle(2, { price: 0 })] }
  const form = { ...newForm(), tickets: [1] }
  const missing = (price: string, change = {}) => {
    Object.assign(form, { price, ...change })
    applyPrice(form)
    return isPriceMissing(offer, form)
  }
  expect(amountOf(offer.gongfeis[0], form)).toBe(10.05)
  expect(missing('')).toBe(true)
  expect(missing('-3')).toBe(false)
  expect(missing('-3', { tickets: [2] })).toBe(true)
  expect(missing('1.2')).toBe(false)
  expect(missing('')).toBe(true)
  expect(amountOf(offer.gongfeis[1], form)).toBe(12)
  expect(missing('0')).toBe(true)
  expect(missing('0', { hide: true })).toBe(false)
})

it('sends the pieces that are left, and marks the processes that go out now', () => {
  const process: any = [out(1, true), out(2), out(3)]
  const offer: any = { id: 5, process, gongfeis: [bundle(1), bundle(2)] }
  const form = { ...newForm(), tickets: [2], outgoing_type: 1, processes: ['2'], pickup_time: 'noon' }
  const order = newOrder(offer, form)
  expect(order).toMatchObject({ order_id: 5, outgoing_no: '', pickup_time: 'noon', logistics: [], hide: 0 })
  expect(order.process.map(({ outgoing }) => outgoing)).toEqual([true, true, undefined])
  expect(order.gongfeis).toMatchObject([{ origin_gongfei_id: 2, num: 4 }])
  expect(order.gongfeis[0]!.record.map(({ outgoing }) => outgoing)).toEqual([true, true, false])
  expect(newOrder(offer, { ...form, outgoing_type: 0 }).gongfeis[0]!.record).toEqual([])
})

it('pays nobody for processes that another order has already taken', async () => {
  const offer: any = { id: 5, process: [out(1), out(2)], gongfeis: [bundle(1), bundle(2, { record: [out(1, false)] })] }
  const form = { ...newForm(), tickets: [1, 2], outgoing_type: 1, processes: [1] }
  expect(await sendOut(offer, form, () => dropTaken(offer, form))).toBe(false)
  expect(form.tickets).toEqual([2])
})

const order = (change = {}): OutgoingOrder & { process: any } =>
  ({
    ...{ id: 9, outgoing_type: 1, outgoing_company_id: 2, delivery_time: '2026-03-05', logistics_type: 2, hide: 0 },
    logistics: [{ id: 7, outgoing_order_id: 9, sender_name: 'Ann' }],
    process: [out(1), out(2, true)],
    gongfeis: [bundle(1, { id: 31, selected: 1, price: 3 }), bundle(2, { id: 2, selected: 0 })],
    ...change,
  }) as any

it('changes an order: its own bundles and its address keep their ids, new ones have none', () => {
  const form = formOf(order())
  expect(form).toMatchObject({ tickets: [1], processes: [2], price: '3' })
  const sent = changedOrder(order(), { ...form, tickets: [1, 2], processes: [1], pickup_time: 'noon' })
  expect(sent).toMatchObject({ pickup_time: '', logistics: [{ id: 7, outgoing_order_id: 9 }] })
  expect(sent.process).toEqual([{ ...out(1), checked: true }])
  expect(sent.gongfeis.map(({ id }) => id)).toEqual([31, undefined])
  expect(sent.gongfeis[0]!.record.map(({ no, outgoing }) => [no, outgoing])).toEqual([
    [1, true],
    [2, false],
  ])
})

it('keeps what others have changed since the form was loaded', () => {
  const before = formOf(order())
  const after = { ...before, tickets: [2], delivery_time: '2026-04-01', applied: 3 }
  const now = formOf(
    order({ gongfeis: [1, 2, 3].map((ticket) => bundle(ticket, { selected: ticket === 2 ? 0 : 1, price: 8 })) }),
  )
  const laid = layForm(before, after, now)
  expect(laid).toMatchObject({ price: '8', delivery_time: '2026-04-01', tickets: [3, 2] })
  expect(JSON.stringify(layForm(before, after, laid))).toBe(JSON.stringify(laid))
})
