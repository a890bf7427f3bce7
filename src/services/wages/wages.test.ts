/*
 * Pins how wage rows add up to settled, open or unknown, and how a selection becomes one line of
 * text. Both functions get plain values, so nothing is requested here.
 */
import { expect, it } from 'vitest'
import { areSettled, selectionText, type Times } from './wages'

const wage = (id: number, amounts: object) => ({ id, realname: '', ...amounts }) as never

// Staff 14 is asked for as text but listed as a number, and still has to match. A missing row for
// 15 doesn't prevent true.
it.each([
  ['when only others have open work', [wage(14, { open_price: '0' }), wage(7, { open_price: 5 })], true],
  ['not while one of them has', [wage(14, { open_price: 0 }), wage(15, { open_price: '0.5' })], false],
  ['not while there is some whose rates are hidden', [wage(14, { open_price: 0, unopen_price: 2 })], false],
  ['nobody knows when without an amount', [wage(14, { settle_price: 5 })], undefined],
  ['nobody knows when they aren’t listed', [wage(7, { open_price: 0 })], undefined],
])('people are settled %s', (_, rows, isSettled) => expect(areSettled(rows, ['14', 15])).toBe(isSettled))

// Whole days keep 10 characters, and equal days merge into one; a start at 02:30 makes both ends
// keep 16.
it.each<[Times, string | undefined, string]>([
  [['2026-03-05 00:00:00', '2026-03-05 23:59:59'], undefined, '2026-03-05 · 2 人'],
  [['2026-03-01 00:00:00', '2026-03-31 23:59:59'], '合肩', '2026-03-01 ~ 2026-03-31 · 合肩 · 2 人'],
  [['2026-03-05 02:30:00', '2026-03-05 23:59:59'], undefined, '2026-03-05 02:30 ~ 2026-03-05 23:59 · 2 人'],
])('names what is settled: %j, %s', (create_time, gongxu, text) => {
  expect(selectionText({ staff_ids: [1, 2], create_time, gongxu })).toBe(text)
})
