/*
 * Checks the sums of a person's wages and the test for periods shorter than a month. Amounts come
 * as numbers, texts, empty or null, and must add up as numbers.
 */
import { expect, it } from 'vitest'
import { isUnderMonth, pieceWage, totalWage, type WageInfo } from './earnings'

const person = { id: 1, realname: '', mobile: '', avatar: null }
const setting = { staff_id: 1, basic_pay: 3000, five_fund: '200' }

// `due` counts open and unopen pieces plus the setting: 12 + 10 + 3000 + 200 = 3222. Settled
// pieces count in `pieces` alone.
it.each<[string, Partial<WageInfo>, due: number, pieces: number]>([
  ['unsettled work and what is set', { open_price: '12', unopen_price: 10, setting }, 3222, 22],
  ['settled work, which is due no more', { settle_price: 22, setting }, 3200, 22],
  ['nothing set, and amounts missing', { open_price: null, unopen_price: '', setting: null }, 0, 0],
  [
    'items of the factory’s own, one of them empty',
    {
      setting: {
        staff_id: 1,
        overtime_pay: 1,
        atten_bonus: '2',
        custom: ['', '0.5', 3].map((wage) => ({ name: '', wage })),
      },
    },
    6.5,
    0,
  ],
])('adds up %s', (_what, row, due, pieces) => {
  expect([totalWage({ ...person, ...row }), pieceWage({ ...person, ...row })]).toEqual([due, pieces])
})

// December has 31 days, so the 1st to the 30th falls short by one. The 15th to the 14th is a whole
// month.
it.each([
  ['2026-12-24', '2026-12-24', true],
  ['2026-12-01', '2026-12-30', true],
  ['2026-11-01 00:00:00', '2026-11-30 23:59:59', false],
  ['2026-01-15', '2026-02-14', false],
])('%s to %s is less than a month: %s', (first, last, expected) => expect(isUnderMonth(first, last)).toBe(expected))
