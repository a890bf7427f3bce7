/*
 * Checks how the rows of a size chart are filled, reported, reordered and extended. The helpers
 * change rows in place, so most tests build a few rows, call one or two of them and compare the
 * same rows afterwards. The last test carries one row through several corrections, and each
 * expectation there rests on the step before.
 */
import { expect, it } from 'vitest'
import { blankPart, dropOtherSizes, fillIn, growOn, measuresOf, rowsFor, setMeasure, type PartRow } from './size-chart'

const row = (pos: string, cells: Record<string, string> = {}): PartRow => ({
  ...blankPart(pos),
  measures: new Map(Object.entries(cells)),
})
const SIZES = ['S', 'M', 'L', 'XL']

it('keeps rows, emptied cells and the user’s own parts when its report comes back', () => {
  const rows = [row('胸围', { S: '92', M: '' }), row('袖长')]
  const report = measuresOf(rows, SIZES)
  expect(report).toEqual([
    { pos: '胸围', size: 'S', dimension: '92' },
    { pos: '胸围', size: 'M', dimension: '' },
  ])
  // The report has no entry for 袖长, which has no cells, so that row survives only because `fillIn`
  // never removes rows.
  fillIn(rows, report, SIZES)
  expect(rows).toEqual([row('胸围', { S: '92', M: '' }), row('袖长')])
})

it('has measures for the style’s sizes only, whatever they are called', () => {
  const rows: PartRow[] = []
  fillIn(
    rows,
    [
      { pos: '衣长', size: 'constructor', dimension: '66' },
      { pos: '衣长', size: 'M', dimension: '68' },
      { pos: '肩宽', size: '均码', dimension: '40' },
    ],
    ['constructor', 'M'],
  )
  // 均码 is skipped before a row is looked up, so no empty 肩宽 row appears.
  expect(rows).toEqual([row('衣长', { constructor: '66', M: '68' })])
  expect([dropOtherSizes(rows, ['M']), dropOtherSizes(rows, ['M'])]).toEqual([true, false])
  expect(rows).toEqual([row('衣长', { M: '68' })])
})

it('lists the parts of another category without losing a measure', () => {
  const rows = [row('胸围', { S: '92' }), row('袖长', { S: '' }), row('肩宽'), row('衣长', { M: '68' })]
  // Listed parts come first, in the order asked for. 胸围 follows because it holds 92, while 袖长
  // goes: its only cell is empty.
  expect(rowsFor(['衣长', '腰围', '肩宽'], rows)).toEqual([rows[3], row('腰围'), rows[2], rows[0]])
})

// Each step repeats the last difference: 2 × 94.8 − 92.5 = 97.1, then 2 × 97.1 − 94.8 = 99.4.
// Words give NaN, which ends the filling.
it.each([
  ['in equal steps', { S: '92.5', M: '94.8' }, { S: '92.5', M: '94.8', L: '97.1', XL: '99.4' }],
  ['around what was typed', { S: '60', M: '62', XL: '70' }, { S: '60', M: '62', L: '64', XL: '70' }],
  ['not from one measure', { M: '62' }, { M: '62' }],
  ['not from words', { S: '小', M: '中' }, { S: '小', M: '中' }],
])('fills in larger sizes %s', (_, typed, filled) => {
  const typedRow = row('胸围', typed)
  growOn(typedRow, SIZES)
  expect(Object.fromEntries(typedRow.measures)).toEqual(filled)
})

it('fills in anew what followed from a mistyped measure, and leaves what was typed', () => {
  const chest = row('胸围', { S: '92', M: '69' })
  const correct = (size: string, measure: string) => {
    setMeasure(chest, size, measure)
    growOn(chest, [...SIZES, '2XL'])
    return [...chest.measures.values()].join()
  }
  expect(correct('M', '96')).toBe('92,96,100,104,108')
  // Values are joined in the order they entered the map. L is deleted and computed again, so its
  // 100 now stands behind the typed 105, and 2XL becomes 2 × 105 − 100 = 110.
  expect(correct('XL', '105')).toBe('92,96,105,100,110')
  expect(correct('M', '95')).toBe('92,95,105,98,112')
  // Without the size between them, nothing tells any more what followed from what.
  dropOtherSizes([chest], ['S', 'L', 'XL', '2XL'])
  // Dropping M also cleared the marks of filled cells, so 98 and 112 now count as typed.
  expect(correct('S', '90')).toBe('90,105,98,112')
})
