/*
 * Checks the sums and percentages that progress views are built from, using small hand-made
 * tickets. Bundles are summed singly, by colour and by process, and a share is then turned into
 * text.
 */
import { expect, it } from 'vitest'
import { byBundle, byColour, percentText, processShares, processTotals } from './progress'
import type { Ticket } from './tickets'

const ticket = (color: string, num: number, finish_num: number, done: Record<string, number> = {}) =>
  ({
    color,
    num,
    finish_num,
    dimension: 'S',
    record: Object.entries(done).map(([name, finish_num], at) => ({ name, finish_num, no: 9 - at })),
  }) as unknown as Ticket

it('sums bundles up by colour, in the order in which the colours come', () => {
  const groups = byColour([ticket('red', 10, 4), ticket('blue', 8, 0), ticket('red', 12, 12)])
  expect(groups.map(({ color, rows, sum }) => [color, rows.length, sum.total, sum.done, sum.left])).toEqual([
    ['red', 2, 22, 16, 6],
    ['blue', 1, 8, 0, 8],
  ])
})

it.each([
  [3, 1, 33.33],
  [8, 1, 12.5],
  [2, 2, 100],
  [0, 0, 0],
])('of a bundle of %s, %s done are %s%%', (num, done, percent) => {
  expect(byBundle([ticket('red', num, done)]).rows[0]).toMatchObject({ percent, left: num - done })
})

it('counts all bundles for the share of a process, but only those that have it for its total', () => {
  const gongfeis = [ticket('red', 4, 0, { sew: 1, iron: 0 }), ticket('red', 4, 0, { sew: 0 })]
  const process = [{ name: 'sew' }, { name: 'iron' }, { name: 'pack' }] as any
  // For sew, 1 of 8 pieces is 12.5%, rounded to 13. The second ticket lacks iron, yet its 4 pieces
  // still count here, whereas processTotals leaves them out.
  expect(processShares({ process, gongfeis }).map(({ total, done, percent }) => [total, done, percent])).toEqual([
    [8, 1, 13],
    [8, 0, 0],
    [8, 0, 0],
  ])
  expect(processTotals(gongfeis)).toEqual([
    { name: 'iron', no: 8, total: 4, done: 0, left: 4 },
    { name: 'sew', no: 9, total: 8, done: 1, left: 7 },
  ])
  // Without tickets the total is 0, which must give 0 and not NaN.
  expect(processShares({ process, gongfeis: [] })[0]!.percent).toBe(0)
})

it.each([
  [37.25, '37.3%'],
  [50, '50%'],
  [0, '0%'],
  ['NaN', '100%'],
  [undefined, '100%'],
])('shows a progress of %s as %s', (step, text) => {
  expect(percentText(step)).toBe(text)
})
