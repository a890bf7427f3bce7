/*
 * Checks the piece sums for both fields.
 */
import { expect, it } from 'vitest'
import { countPieces } from './stock'

it('counts what was cut and what is finished of a style', () => {
  const ticket = (num: number, finish_num?: number) => ({ color: 'red', dimension: 'M', num, finish_num })
  const tickets = [ticket(10, 5), ticket(20), ticket(0, 5)]
  expect(countPieces(tickets, 'num').total).toBe(30)
  const { pieces, total } = countPieces(tickets, 'finish_num')
  // The second ticket has no finish_num and counts as 0, so 5 + 0 + 5 gives 10.
  expect([total, pieces.map(({ num }) => num)]).toEqual([10, [5, 0, 5]])
})
