import { expect, it } from 'vitest'
import { payoutSums, type PayoutRecord } from './payouts'

const wages = (...wages: (string | number | null)[]) => wages.map((wage) => ({ wage }))

it.each<[string, Partial<PayoutRecord>[] | null, sums: [other: string, total: string][], total: string]>([
  ['texts as numbers', [{ piecework_wage: 20, custom: wages('10', '7') }], [['17', '37']], '37'],
  ['nothing beside piece work', [{ piecework_wage: '12.50', custom: null }], [['0', '12.5']], '12.5'],
  ['one amount that is no number', [{ piecework_wage: 5, custom: wages(10, '10元') }], [['0', '5']], '5'],
  ['only fixed items, one of them empty', [{ custom: wages(100, '', null) }], [['100', '100']], '100'],
  [
    'several people without crumbs',
    [{ piecework_wage: 0.1 }, { piecework_wage: 0.2 }],
    [
      ['0', '0.1'],
      ['0', '0.2'],
    ],
    '0.3',
  ],
  ['nobody', null, [], '0'],
])('adds up a payout: %s', (_what, records, sums, total) => {
  const paid = payoutSums({ records: records?.map((record) => ({ staff: null, ...record })) })
  expect(paid.rows.map(({ elsePrice, totalPrice }) => [elsePrice, totalPrice])).toEqual(sums)
  expect(paid.total).toBe(total)
})
