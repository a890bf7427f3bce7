/*
 * Checks how raw values become texts, mostly at the edges: empty or missing input, rounding, and
 * paths that lead nowhere.
 */
import { expect, it } from 'vitest'
import { formatDate, image, isOn, money, val, zero } from './values'

// 0.3 - 0.1 * 3 is about -5.6e-17, which `toFixed(8)` turns into "-0.00000000". The minus goes
// first, then the zeros, and "0" is left.
it.each([
  ['12.50', '12.5'],
  [3, '3'],
  [100, '100'],
  [1.123456789, '1.12345679'],
  [0.3 - 0.1 * 3, '0'],
  ['3.10 元', '3.1'],
  ['', 'NaN'],
])('zero(%j) shows %s', (value, text) => expect(zero(value)).toBe(text))

// `isShort` drops the decimals of whole amounts only: 1250 stays "1250", while 0.125 is rounded to
// "0.13".
it.each([
  [1234.5, {}, '1234.50'],
  ['', {}, '0.00'],
  [undefined, {}, '0.00'],
  ['abc', { isShort: true }, '0'],
  [1250, { isShort: true }, '1250'],
  [0.125, { isShort: true }, '0.13'],
  [0.3 - 0.1 * 3, {}, '0.00'],
  [4.5, { decimals: 6 }, '4.500000'],
  [4.5, { isHidden: true }, '--'],
])('money(%j, %j) shows %s', (value, options, text) => expect(money(value, options)).toBe(text))

it('takes a flag as on for true, 1 and "1" only', () => {
  expect([true, 1, '1', '0', 'true', 2, null].map(isOn)).toEqual([true, true, true, false, false, false, false])
})

const files = [{ url: 'a.png' }, { url: 'b.png' }]

it.each([
  [files, 'a.png'],
  [['a.png'], 'a.png'],
  [[], ''],
  ['http://a/b.png' as any, ''],
  [undefined, '/static/my/image/logo.png'],
  [null, '/static/my/image/logo.png'],
])('the first picture of %j is %j', (pictures, address) => expect(image(pictures)).toBe(address))

// An empty step ends the path, so "a..b" gives all of `a`. A null source gives the fallback before
// any part is read, hence no "件" after it.
it('reads values along a path', () => {
  const source = { a: { b: 5 }, name: '袖', files }
  expect(val(source, 'a.b')).toBe(5)
  expect(val(source, 'a.c.d', '--')).toBe('--')
  expect(val(source, 'a..b')).toEqual({ b: 5 })
  expect(val(null, ['name', { key: 'a.b', append: '件' }], '--')).toBe('--')
  expect(val(source, ['name', { key: 'a.b', append: '件' }], '', ' ')).toBe('袖 5件')
})

it('joins date parts', () => {
  expect(formatDate({ year: 2026, month: 12, day: 22, hour: 18, minute: 30 })).toBe('2026-12-22 18:30')
})
