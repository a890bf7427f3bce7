/*
 * Checks how pricesBySize turns processes into rows with a price per size.
 */
import { expect, it } from 'vitest'
import { pricesBySize } from './order-processes'

it('finds the price of each process for each size', () => {
  const size_price = [
    { price: 1.2, sizes: ['L', 'XL'] },
    { price: '0', sizes: ['M'] },
  ]
  // A size called "name" must not overwrite the process name, so sizes get prefixed keys.
  const processes = [
    { name: 'cut', price: 0, many: false, size_price: [{ price: 9, sizes: ['S'] }] },
    { name: 'sew', price: 1, many: true, size_price },
    { name: 'press', price: 2, many: true, size_price: [...size_price, { price: 3, sizes: ['name'] }] },
  ]
  // XL is missing because only an entry's first size counts.
  expect(pricesBySize(processes)).toEqual({
    sizes: ['L', 'M', 'name'],
    rows: [
      { name: 'cut', price: 0 },
      { name: 'sew', price: 1, 'size:L': 1.2, 'size:M': '' },
      { name: 'press', price: 2, 'size:L': 1.2, 'size:M': '', 'size:name': 3 },
    ],
  })
})
