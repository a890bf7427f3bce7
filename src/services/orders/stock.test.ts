import { expect, it } from 'vitest'
import { countPieces } from './stock'

it('counts what was cut and what is finished of a style', () => {
  const ticket = (color: string, dimension: string, num: number, finish_num: number) => ({
    ...{ color, dimension, num, finish_num },
  })
  const tickets = [ticket('red', 'S', 10, 5), ticket('red', 'M', 20, 0), ticket('blue', 'S', 0, 5)]
  expect(countPieces(tickets, 'num')).toEqual({
    total: 30,
    rows: [
      { color: 'red', 'size:S': 10, 'size:M': 20, totalNum: 30 },
      { color: 'blue', 'size:S': 0, totalNum: 0 },
      { color: '尺码总数', 'size:S': 10, 'size:M': 20, totalNum: 30 },
    ],
  })
  expect(countPieces(tickets, 'finish_num').total).toBe(10)
  expect(countPieces([], 'num')).toEqual({ total: 0, rows: [{ color: '尺码总数', totalNum: 0 }] })
})
