/*
 * Checks the set-up of a received order: whether its price is hidden, which processes the workshop
 * may price, what they add up to, whether that is more than the sender pays, and how the result is
 * merged with a colleague's changes. Only the loading reads through the mocked `get`; the other
 * tests work on small tables from the helpers.
 */
import { expect, it, vi } from 'vitest'
import { get } from '@/core/http'
import { editableRows, findFault, sizeTotals, stepPrices, tableToSave, totalPrice } from '@/services/styles/processes'
import type { ProcessRow, Style } from '@/services/styles/styles'
import { costsMore, loadSetUp, sourceOf, withOthers, type SetUp } from './received-work'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get: vi.fn() }))

const sized = (name: string, price: number | undefined, size: string) =>
  ({ no: 1, name, price, size_price: [{ price: 2, sizes: [size] }] }) as ProcessRow

const bundle = (price: unknown, ...sent: string[]) =>
  ({ price, record: [...sent, '合肩'].map((name) => ({ name, outgoing: sent.includes(name) })) }) as never

/**
 * The order and the style disagree on the name and on `many`: the name must come from the order,
 * the settings from the style.
 */
const setUp = (process: ProcessRow[]): SetUp => ({
  order: { id: 3, process, style: { name: '订单款名', many: true } },
  style: {
    id: 7,
    name: '款名',
    dimensions: ['M', 'L'],
    processs: { process: [], type: '1', many: false },
  } as unknown as Style,
  bundles: [bundle(5, '上领'), bundle(4, '上领', '上袖')],
  isPriceHidden: false,
})

it('lets the workshop price what came with the order, and touch nothing else', () => {
  // The blank after 上领 keeps it from matching the name that was sent out, so only 上袖 can be
  // priced.
  const source = sourceOf(setUp([sized('合肩', 1, 'L'), sized('上袖', 1, 'M'), sized('上领 ', 1, 'M')]))
  expect(source).toMatchObject({ name: '订单款名', styleId: 7, sizes: ['M', 'L'], table: { type: '1', many: false } })
  const rows = editableRows(source)
  expect(rows.map(({ kind }) => kind)).toEqual(['locked', 'received', 'locked'])

  // The columns are the sizes of what can be priced.
  stepPrices(rows, { ...rows[1]!.size_price[0]!, unitPirce: '0.5' }, 1)
  expect(rows.map(({ size_price }) => size_price[0]!.price)).toEqual([2, '2.5', 2])
  // With the locked row for M, which costs 2, it would be 4.5.
  expect(sizeTotals(rows)).toEqual([2.5])
  rows[0]!.size_price[0]!.sizes = []
  expect(findFault(rows)).toBeUndefined()
  const saved = tableToSave('', rows, { showValue: false, showPart: false, sizePrice: false, many: true })
  expect(saved.process[0]).not.toHaveProperty('kind')
})

// A `hide` of 0 is an answer, so the order's 1 must not replace it.
it.each([
  ['the work itself', { hide: 0 }, false],
  ['the order, where the work leaves it out', {}, true],
])('hides the price if the sender does, by %s', async (_, outgoing_order, isHidden) => {
  vi.mocked(get).mockImplementation(async (path) => ({
    msg: '',
    data: path.includes('by-outgoing') ? { outgoing_order } : { hide: 1 },
  }))
  expect(await loadSetUp(5, '')).toMatchObject({ isPriceHidden: isHidden })
})

it('has no total until every process has a price', () => {
  const totalOf = (price?: number) =>
    totalPrice(editableRows(sourceOf(setUp([sized('合肩', 1, 'L'), sized('上领', price, 'L')]))))
  // 1 + 2 is 3, but a missing price gives 0 and not the 1 of the other process.
  expect([totalOf(2), totalOf()]).toEqual([3, 0])
})

// Null and an empty price count as 0, so that 0.01 is already more. Undefined and `--` are left
// out, and without a usable price there is nothing to exceed.
it.each([
  [0.1 + 0.2, [0.3, 2], false],
  [0.31, ['0.3', 2], true],
  [0.01, [3, null], true],
  [0.01, [3, ''], true],
  [9, [undefined, '--'], false],
  [9, [], false],
])('warns when %d a piece is more than the sender pays: %j', (total, prices, isMore) => {
  expect(costsMore(total, { bundles: prices.map((price) => bundle(price)) })).toBe(isMore)
})

it('keeps what a colleague has added to the style meanwhile, and nothing else that the set-up lacks', () => {
  const table = (...rows: [no: number, name: string][]) => ({
    process: rows.map(([no, name]) => ({ no, name, price: 1 }) as ProcessRow),
  })
  const before = table([1, '合肩'], [2, '上领'])
  const after = table([2, '上领'], [5, '装箱'])
  // The set-up has dropped 合肩, which must stay out although the style still has it. 锁眼 is in
  // neither `before` nor `after`, so it counts as a colleague's.
  const now = table([1, '合肩'], [2, '上领'], [3, '锁眼'])
  const merged = withOthers(before, after, now)
  expect(merged.process.map(({ no, name }) => `${no} ${name}`)).toEqual([
    '2 上领',
    '5 装箱',
    expect.stringMatching('锁眼'),
  ])
  // Saving it again changes nothing.
  expect(withOthers(after, after, merged)).toEqual(merged)
})
