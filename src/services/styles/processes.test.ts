/*
 * Checks the functions behind the process table editor, from prices per size to the table that is
 * saved. Rows are built by `editableRow`, as in the editor, and are then changed in place, so the
 * tests look at the same objects afterwards. The last tests merge three states of one table: as
 * loaded, as edited here, and as it stands by now.
 */
import { expect, it } from 'vitest'
import {
  completeSizes,
  editableRow,
  findFault,
  fitColumns,
  layTable,
  permissionsOf,
  setPrice,
  sizeTotals,
  stepPrices,
  switchesOf,
  tableToSave,
  totalPrice,
  typedPrice,
} from './processes'
import type { ProcessRow } from './styles'

/**
 * Each size becomes an entry of its own, in the order given, so a test can also set where a size
 * stands in its row.
 */
const row = (price?: ProcessRow['price'], sizes: Record<string, string | null> = {}, name = '上领') =>
  editableRow({
    no: 1,
    name,
    price,
    size_price: Object.entries(sizes).map(([size, price]) => ({ price, sizes: [size] })),
  })
const pricesOf = ({ size_price }: ReturnType<typeof row>) =>
  Object.fromEntries(size_price.map(({ sizes, price }) => [sizes.join(), price]))

it('gives each size the unit price when sizes get prices, and when the unit price changes', () => {
  const priced = row('5', { M: '6', XL: '7', L: '' })
  completeSizes([priced], ['S', 'M', 'L'])
  // The empty L counts as missing and takes the unit price 5, S is added at the end, and XL stays
  // although it isn't among the sizes asked for.
  expect(pricesOf(priced)).toEqual({ M: '6', XL: '7', L: '5', S: '5' })
  setPrice(priced, '2.')
  expect(pricesOf(priced)).toEqual({ M: '2.', XL: '2.', L: '2.', S: '2.' })

  const blank = row()
  completeSizes([blank], ['S'])
  // Without a unit price the new size gets null, not undefined.
  expect(pricesOf(blank)).toEqual({ S: null })
})

// An empty step counts as 0 and still rewrites 2.50 as 2.5, while a lone point is no number and
// leaves the price untouched. Going below zero stops at 0. Adding 0.2 and 0.1 directly would give
// 0.30000000000000004.
it.each([
  ['1.2', '0.15', 1, '1.35'],
  ['0.1', '0.3', -1, '0'],
  ['0.2', '0.1', 1, '0.3'],
  [null, '3', 1, '3'],
  ['2.50', '', 1, '2.5'],
  ['2.50', '.', 1, '2.50'],
] as const)('steps a size price of %s by %s, %i times, to %s', (price, unitPirce, direction, expected) => {
  const first = row('1', { S: price, M: '9' })
  // S stands second here, so its price changes only if entries are found by size and not by place.
  // The step itself is set on the first row alone.
  const other = row('1', { M: '9', S: price })
  first.size_price[0]!.unitPirce = unitPirce
  stepPrices([first, other], first.size_price[0]!, direction)
  expect([first, other].map(pricesOf)).toEqual([
    { S: expected, M: '9' },
    { S: expected, M: '9' },
  ])
})

it('sums prices size by size, whatever is missing or stands elsewhere', () => {
  const rows = [row('0.1', { S: '1', M: '2' }), row(0.2, { M: '5', S: '1' }), row('0', { M: '4' }), row()]
  expect(totalPrice(rows)).toBeCloseTo(0.3)
  // The first row sets the columns S and M. S is 1 + 1, and M is 2 + 5 + 4, though M comes first
  // in the second row and the last row has no sizes.
  expect(sizeTotals(rows)).toEqual([2, 11])
})

it('gives a row from elsewhere a price for each column, and its own sizes last', () => {
  const imported = row('3', { XL: '9', L: '7', '2XL': '8' })
  fitColumns(imported, ['S', 'M', 'L'])
  // XL and 2XL share the place after the last column, and the stable sort keeps them in their own
  // order.
  expect(imported.size_price.map(({ sizes, price }) => `${sizes}:${price}`)).toEqual([
    ...['S:3', 'M:3', 'L:7'],
    ...['XL:9', '2XL:8'],
  ])
})

// The text "0" is a price that was typed, so it passes, while the number 0 counts as none. The
// first row is valid throughout, which puts each fault at index 1.
it.each([
  [row('0'), undefined],
  [row('1', {}, ''), 'model.fill-process-name'],
  [row(0, {}, 'b'), 'model.fill-price'],
  [row('.', {}, 'b'), 'model.fill-price'],
  [row('1', {}, 'a'), 'model.Duplicate-process-name'],
  [{ ...row('1', {}, 'b'), size_price: [{ price: '1', sizes: [] }] }, 'model.fill-size-by-size'],
])('finds what keeps a table from being saved: %#', (second, message) => {
  expect(findFault([row('1', {}, 'a'), second])).toEqual(message && { at: 1, message })
})

it('saves all that it has loaded, with the switches on every row', () => {
  const stored = { no: 1, name: '上领', price: 1.5, part: '领子,前片', ic: 7 } as ProcessRow
  const edited = editableRow(stored)
  completeSizes([edited], ['S'])
  edited.size_price[0]!.unitPirce = '0.1'
  const switches = { ...switchesOf({ process: [], type: 1, mobile_price: true }), showPart: true }
  const own = { ...stored, partList: ['领子', '前片'], open: true, multiple: false }

  // `ic` comes through untouched, whereas `unitPirce` is dropped. `type` is loaded as the number 1
  // and saved as the text "1".
  expect(tableToSave('衬衫', [edited], switches)).toEqual({
    name: '衬衫',
    type: '1',
    mobile_price: true,
    many: false,
    multiple: false,
    open_part: true,
    process: [{ ...own, type: '1', size_price: [{ price: 1.5, sizes: ['S'] }] }],
  })
  expect(tableToSave('衬衫', [edited], { ...switches, sizePrice: false }).process).toEqual([
    { ...own, type: '0', size_price: [] },
  ])
  // Saving without size prices sends an empty list but leaves the row's own entries, so they are
  // still there for another try.
  expect(edited.size_price).toHaveLength(1)
})

it('saves no size without a price that can be paid', () => {
  const sizes = { S: '', M: '.', L: null, XL: '0', XXL: '3' }
  const { process } = tableToSave('衬衫', [row('2', sizes)], { ...switchesOf(), sizePrice: true })
  // Empty, lone point and null fall back to the unit price 2. A typed 0 stays 0.
  expect(process[0]!.size_price!.map(({ price }) => price)).toEqual(['2', '2', '2', '0', '3'])
})

it('forbids on false alone, and restricts deleting on true alone', () => {
  // 0 and null are falsy but not `false`, so they forbid nothing. Likewise 1 is not `true` and
  // restricts nothing.
  const flags = { can_edit_process_price: 0, can_add_process: null, can_delete_process: false } as object
  expect(permissionsOf({ ...flags, only_delete_last_process: 1 } as object)).toMatchObject({
    editPrice: true,
    add: true,
    delete: false,
    deleteOnlyLast: false,
  })
})

// The first point separates and later ones are dropped, with their digits kept. The minus sign
// goes too, so no price turns negative.
it.each([
  ['1。5', '1.5'],
  ['1,25', '1.25'],
  ['1.2.5', '1.25'],
  ['-3元', '3'],
])('keeps of the typed %s the price %s', (text, price) => {
  expect(typedPrice(text)).toBe(price)
})

const tableRows = (text: string) =>
  text.split(' ').map((row, at) => ({ no: at + 1, name: row.split(':')[0]!, price: row.split(':')[1]! }))

// In the first case press stands where iron was, so it takes iron's raised price 8, while pack
// keeps the 4 typed here. The untouched tag goes because it is gone from the present table, and
// check is added at the end. In the last case both iron and pack are missing between sew and tag;
// the equal price 3 tells that wrap was pack.
it.each([
  ['a process was renamed', 'sew:1 press:2 pack:4 tag:4 sort:5', 'sew:9 press:8 pack:4 sort:5 check:6'],
  ['others were deleted as well', 'iron:2 wrap:3 tag:4', 'iron:8 wrap:7 check:6'],
  ['its neighbour was deleted', 'sew:1 wrap:3 tag:4', 'sew:9 wrap:7 check:6'],
])('keeps prices that were raised meanwhile, also where %s', (_, edited, saved) => {
  const before = { process: tableRows('sew:1 iron:2 pack:3 tag:4') }
  const now = { process: tableRows('sew:9 iron:8 pack:7 check:6') }
  expect(layTable(before, { process: tableRows(edited) }, now).process).toEqual(tableRows(saved))
})

// Place and price both match the deleted row, so only the absent `ic` shows that sort is new.
// Taken for a renamed tag, it would get the raised price 9.
it('gives a new process nothing of the one that was deleted before it', () => {
  const tag = { no: 1, name: 'tag', price: '4', ic: 7 }
  const sort = { no: 1, name: 'sort', price: '4' }
  const merged = layTable({ process: [tag] }, { process: [sort] }, { process: [{ ...tag, price: '9' }] })
  expect(merged.process).toEqual([sort])
})
