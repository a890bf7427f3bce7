/*
 * Mounts the table with different props and compares its text row by row, the cells of a row
 * joined by commas.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import ColourTable from './colour-table.vue'

/**
 * Red in M comes twice and adds up to 10 + 12 = 22. A number may come as text, and null counts as
 * 0.
 */
const pieces = [
  { color: 'red', dimension: 'M', num: 10 },
  { color: 'blue', dimension: 'S', num: '5' },
  { color: 'red', dimension: 'M', num: 12 },
  { color: 'red', dimension: 'XXL', num: null },
]
const titles = ['colour', 'all', 'sizes'] as [string, string, string]

// Given sizes decide the columns, so XXL has none in the first case. Without them, each size gets
// a column when it first comes up. An empty list still has a row under the heading, a missing one
// has not.
it.each([
  [
    'an order’s sizes, the last first',
    { pieces, sizes: ['S', 'M', 'L'], titles },
    ['colour,L,M,S,all', 'red,,22,,22', 'blue,,,5,5', 'sizes,,22,5,27'],
  ],
  [
    'the sizes as they come',
    { pieces, titles },
    ['colour,M,S,XXL,all', 'red,22,,0,22', 'blue,,5,,5', 'sizes,22,5,0,27'],
  ],
  ['nothing cut of an order', { pieces: [], sizes: ['S'], titles }, ['colour,S,all', ',,']],
  ['no pieces', { pieces: [], titles }, ['colour,all', 'sizes,0']],
  ['no answer yet', { titles }, ['colour,all']],
])('shows %s', (_, props, expected) => {
  const rows = mount(ColourTable, { props }).findAll('[role=row]')
  expect(
    rows.map((row) =>
      row
        .findAll('.cell')
        .map((cell) => cell.text())
        .join(),
    ),
  ).toEqual(expected)
})
