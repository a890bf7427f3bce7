/*
 * Tables of typed texts and what the two parsers make of them; `undefined` stands for a refused
 * text.
 */
import { expect, it } from 'vitest'
import { decimalNumber, wholeNumber } from './numbers'

it.each([
  [' 12.5 ', 12.5],
  ['.5', 0.5],
  ['-3', -3],
  ['1e2', 100],
  ['', undefined],
  ['12元', undefined],
  ['0x10', undefined],
  ['1e999', undefined],
])('%j typed as a number is %s', (text, number) => expect(decimalNumber(text)).toBe(number))

// Other characters are dropped, so `-3` gives 3, but a decimal mark refuses the text: without it,
// 12.5 would turn into 125.
it.each([
  ['1 2', 12],
  [' 007件', 7],
  ['-3', 3],
  ['abc', ''],
  ['12.5', undefined],
  ['12,5', undefined],
])('%j typed as a whole number is %j', (text, number) => expect(wholeNumber(text)).toBe(number))
