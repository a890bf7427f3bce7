/*
 * Checks a cutting order from the grid in which it is typed to the comparison with a stored one.
 * Grids are written and read as short texts, and the grid functions change them in place. cellsOf
 * turns a grid into numbers by colour and size, from which numberBundles makes a list with one
 * entry per bundle. The last table compares a filled form with an order by isCutAs.
 */
import { describe, expect, it } from 'vitest'
import {
  addRow,
  applyFactor,
  cellsOf,
  copyDown,
  copyRight,
  countOn,
  emptyGrid,
  fillFactors,
  filterBundles,
  findDuplicate,
  insertRow,
  isCutAs,
  numberBundles,
  stepColumn,
  toggleSize,
  totalsOf,
  type Amount,
  type Cell,
  type CuttingGrid,
  type NewOrder,
} from './cutting'
import type { FullOrder } from './orders'
import type { Ticket } from './tickets'

/** A grid from its texts: a line for each colour, and for each size "bundles×pieces". */
function gridOf(sizes: string, rows: Record<string, string>) {
  const grid = emptyGrid()
  // The sizes must be there before the rows are filled, because the values are stored under the
  // keys of the columns. Toggled in this order, S, M and L get col_1, col_2 and col_3, which the
  // cases below rely on.
  for (const name of sizes.split(' ')) toggleSize(grid, { name, select: false })
  for (const [name, values] of Object.entries(rows)) {
    addRow(grid, name)
    const row = grid.rows[grid.rows.length - 1]!
    values.split(' ').forEach((value, at) => {
      // "2×" leaves the pieces as an empty text and "×7" the bundles, so a case can tell an empty
      // field from 0.
      const { colKey } = grid.columns[at]!
      ;[row[`Bundle${colKey}`], row[colKey]] = value.split('×') as [string, string]
    })
  }
  fillFactors(grid)
  return grid
}

function textOf({ rows, columns }: CuttingGrid) {
  // Reads through the columns, so the text follows their present order, and values left under the
  // key of a removed column would not show.
  return rows.map((row) => columns.map(({ colKey }) => `${row[`Bundle${colKey}`]}×${row[colKey]}`).join(' '))
}

const key = ({ columns }: CuttingGrid, size: string) => columns.find(({ name }) => name === size)!.colKey

describe('the grid', () => {
  const factors = (grid: CuttingGrid, values: Record<string, Amount>) => {
    for (const [size, value] of Object.entries(values)) grid.factors[key(grid, size)] = value
  }

  // Each case starts from the same three rows, Red, Blue and Black, and lists the whole grid
  // afterwards, so a change to a wrong cell shows as well. A key with "Bundle" in front means the
  // bundle counts of a size, one without it the pieces.
  it.each<[string, (grid: CuttingGrid) => void, string[]]>([
    ['copies bundles down', (grid) => copyDown(grid, 1, 'Bundlecol_1'), ['3×10 1×5 2×', '7×0 1× 4×8', '7× 1× 1×']],
    [
      'copies pieces right, times the factors',
      (grid) => {
        // With a factor of 2 for M, the 10 pieces of S become 20 there, while L takes 10 as its
        // factor is still 1.
        factors(grid, { M: '2' })
        copyRight(grid, 0, 'col_1', true)
      },
      ['3×10 1×20 2×10', '7×0 1× 4×8', '1× 1× 1×'],
    ],
    [
      'copies pieces right without the factors while these are hidden',
      (grid) => {
        factors(grid, { M: '2' })
        copyRight(grid, 0, 'col_1', false)
      },
      ['3×10 1×10 2×10', '7×0 1× 4×8', '1× 1× 1×'],
    ],
    [
      'leaves what stands left of the copied pieces',
      (grid) => copyRight(grid, 0, 'col_2', true),
      ['3×10 1×5 2×5', '7×0 1× 4×8', '1× 1× 1×'],
    ],
    [
      'copies an emptied field as empty',
      (grid) => copyRight(grid, 2, 'col_1', true),
      ['3×10 1×5 2×', '7×0 1× 4×8', '1× 1× 1×'],
    ],
    [
      'steps pieces down to 0 at most',
      (grid) => stepColumn(grid, 'col_1', -1, false),
      ['3×9 1×5 2×', '7×0 1× 4×8', '1×0 1× 1×'],
    ],
    [
      'takes the rows along with the common bundle count',
      (grid) => stepColumn(grid, 'Bundlecol_1', 1, true),
      ['4×10 1×5 2×', '8×0 1× 4×8', '2× 1× 1×'],
    ],
    [
      'doesn’t step a factor below 1',
      (grid) => stepColumn(grid, 'Bundlecol_1', -1, true),
      ['3×10 1×5 2×', '7×0 1× 4×8', '1× 1× 1×'],
    ],
    [
      'multiplies by a stepped factor when it is applied, and by the next one again',
      (grid) => {
        // Factors build on what stands in the cell: the 8 pieces of L become 16 with the stepped
        // factor 2, then 48 with 3. Empty pieces turn into 0.
        stepColumn(grid, 'col_3', 1, true)
        applyFactor(grid, 'col_3')
        factors(grid, { L: '3' })
        applyFactor(grid, 'col_3')
      },
      ['3×10 1×5 2×0', '7×0 1× 4×48', '1× 1× 1×0'],
    ],
    [
      'sets all rows to the common bundle count, 1 when it was emptied',
      (grid) => {
        // A bundle count is set and not multiplied, so the 3, 7 and 1 of the rows all become 1.
        grid.factors.Bundlecol_1 = ''
        applyFactor(grid, 'Bundlecol_1')
      },
      ['1×10 1×5 2×', '1×0 1× 4×8', '1× 1× 1×'],
    ],
    [
      'inserts a row with the bundles of the one that it pushes down',
      (grid) => insertRow(grid, 1, 'Green'),
      ['3×10 1×5 2×', '7× 1× 4×', '7×0 1× 4×8', '1× 1× 1×'],
    ],
  ])('%s', (_, change, expected) => {
    // A new grid for every case, since `change` alters the one it gets.
    const grid = gridOf('S M L', { Red: '3×10 1×5 2×', Blue: '7×0 1× 4×8', Black: '1× 1× 1×' })
    change(grid)
    expect(textOf(grid)).toEqual(expected)
  })

  it('keeps values with their size through a reorder, a removal and a size that comes back', () => {
    const grid = gridOf('S M L', { Red: '1×10 2×20 3×30' })
    // Values hang on the key of a column and not on its place, so turning the columns round must
    // move each value with its size.
    grid.columns.reverse()
    const { tag } = grid.columns[1]!
    toggleSize(grid, tag)
    expect(textOf(grid)).toEqual(['3×30 1×10'])
    // M comes back as the last column with one bundle and no pieces: its former 20 is gone.
    toggleSize(grid, tag)
    expect(textOf(grid)).toEqual(['3×30 1×10 1×'])
    // Three sizes with two fields each make six, and one more belongs to the row itself. A higher
    // number would mean that the removed size had left fields behind.
    expect(Object.keys(grid.rows[0]!)).toHaveLength(7)
  })

  it('sends every cell as numbers, and counts bundles that hold something', () => {
    // Empty fields are sent as 0, both for bundles and for pieces.
    const cells = cellsOf(gridOf('S M', { Red: '3×10 2×', Blue: '0×5 ×7' }), true)
    expect(cells).toEqual([
      { bundle_num: 3, color: 'Red', num: 10, dimension: 'S', no: null },
      { bundle_num: 2, color: 'Red', num: 0, dimension: 'M' },
      { bundle_num: 0, color: 'Blue', num: 5, dimension: 'S', no: null },
      { bundle_num: 0, color: 'Blue', num: 7, dimension: 'M' },
    ])
    // The 2 bundles of Red M hold 0 pieces and don't count, which leaves 3 bundles with 3 × 10 =
    // 30 pieces.
    expect(totalsOf(cells)).toEqual({ bundles: 3, pieces: 30 })
  })
})

describe('bundle numbers', () => {
  // Black has bundles but no pieces, so it gets no numbers in the tests below.
  const cells: Cell[] = cellsOf(gridOf('S M', { Red: '2×10 1×10', Blue: '1×10 2×10', Black: '5× 1×' }))
  const textOf = (list = numberBundles(cells)) =>
    list.map(({ color, dimension, bundle_num }) => `${color} ${dimension} ${bundle_num}`)

  it('run size by size, with the colours in turn', () => {
    // Red has two bundles in S and Blue one: the colours alternate until Blue runs out, and Red
    // takes 3. The count goes on into M and doesn't start anew.
    expect(textOf()).toEqual(['Red S 1', 'Blue S 2', 'Red S 3', 'Red M 4', 'Blue M 5', 'Blue M 6'])
    // Red has no pieces in S, so Blue takes number 1 there.
    const onlyM = cellsOf(gridOf('S M', { Red: '1× 1×10', Blue: '1×10 1×10' }))
    expect(textOf(numberBundles(onlyM))).toEqual(['Blue S 1', 'Red M 2', 'Blue M 3'])
  })

  it.each([
    [undefined, '1 08 9 10 11 12'],
    ['color' as const, '1 08 3 4 9 10'],
    ['dimension' as const, '1 08 9 4 5 6'],
  ])('count on from one through those of the same %s', (kind, expected) => {
    // The list is made anew because countOn writes into it.
    const list = numberBundles(cells)
    // Second in the list is Blue S. Its typed "08" stays as it is and counts as 8, so the next one
    // is 9. By colour that is Blue M, by size the second Red S; bundles before it or of another
    // kind keep their numbers.
    list[1]!.bundle_num = '08'
    countOn(list, list[1]!, kind)
    expect(list.map(({ bundle_num }) => bundle_num).join(' ')).toBe(expected)
  })

  it('show all where the filters leave none', () => {
    const list = numberBundles(cells)
    expect(textOf(filterBundles(list, ['Blue'], ['M']))).toEqual(['Blue M 5', 'Blue M 6'])
    // No bundle is black, so all six are shown instead of an empty list.
    expect(filterBundles(list, ['Black'], [])).toHaveLength(6)
  })

  // Numbers are compared as texts: 5 and "5" are the same, "05" and 5 are not. In the first list 5
  // is repeated sooner, yet 1 is told.
  it.each([
    [[1, 5, '5', 1], '1'],
    [[3, 5, '5'], '5'],
    [['05', 5], undefined],
  ])('%j repeat %s', (numbers, expected) => {
    const list = numbers.map((bundle_num, pk) => ({ pk, color: '', dimension: '', bundle_num }))
    expect(findDuplicate(list)).toBe(expected)
  })
})

const ticket = (dimension: string, bundle_num: number | string) =>
  ({ color: 'Red', dimension, num: 10, bundle_num }) as Ticket

it.each<[string, Partial<FullOrder>, boolean]>([
  ['with its bundles in another order', {}, true],
  ['with another cutting number', { order_no: 'C-2' }, false],
  ['of another style', { style_id: 2 }, false],
  ['for other departments', { dep_ids: '5' }, false],
  ['with other bundle numbers', { gongfeis: [ticket('S', 8), ticket('M', 9)] }, false],
  ['with a bundle more', { gongfeis: [ticket('M', 8), ticket('S', 9), ticket('S', 9)] }, false],
])('knows an order %s from the form: %s', (_, change, expected) => {
  // `change` comes last and replaces single fields of an order that otherwise matches the form.
  const order = { style_id: 1, order_no: 'C-1', dep_ids: '5,3', gongfeis: [ticket('M', 8), ticket('S', 9)], ...change }
  // The form differs from the order in ways that must not matter: a space before the cutting
  // number, departments and bundles in another order, "8" as text, and a size L without pieces.
  const form = {
    style_id: 1,
    order_no: ' C-1',
    dep_ids: '3,5',
    gongfeis: cellsOf(gridOf('S M L', { Red: '1×10 1×10 1×' })),
    customize_data: [ticket('S', 9), ticket('M', '8')],
  }
  expect(isCutAs(form as unknown as NewOrder, order as FullOrder)).toBe(expected)
})
