import { expect, it } from 'vitest'
import { layTable } from './processes'
import { layChanges, layList } from '@/core/changes'

it('lays only what the user has changed over a record as it stands now', () => {
  const before = { name: 'a', price: 1, colours: ['red', 'blue'] }
  const after = { name: 'b', price: 1, colours: ['red', 'green'] }
  const now = { name: 'a', price: 2, colours: ['red', 'blue', 'white'] }
  expect(layChanges(before, after, now, { colours: (...lists) => layList(...lists) })).toEqual({
    name: 'b',
    price: 2,
    colours: ['red', 'white', 'green'],
  })
})

it('keeps prices that were raised meanwhile, also of a process that was renamed', () => {
  const rows = (text: string) =>
    text.split(' ').map((row, at) => ({ no: at + 1, name: row.split(':')[0]!, price: row.split(':')[1]! }))
  const merged = layTable(
    { process: rows('sew:1 iron:2 pack:3 tag:4') },
    { process: rows('sew:1 press:2 pack:4 tag:4 sort:5') },
    { process: rows('sew:9 iron:8 pack:7 check:6') },
  )
  expect(merged.process.map(({ no, name, price }) => `${no} ${name}:${price}`)).toEqual([
    '1 sew:9',
    '2 press:8',
    '3 pack:4',
    '4 sort:5',
    '5 check:6',
  ])
})
