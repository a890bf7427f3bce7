/*
 * Checks how ids or wheel positions are turned into a path through the tree of places, and what
 * each wheel then offers. Both ways go down level by level and fall back to the first place where
 * nothing matches, so a path always runs to the end of its branch.
 */
import { expect, it } from 'vitest'
import { choices, findPlaces, placesAt, type Place } from './cities'

/**
 * Branches end in three ways, with children missing, null or empty, and at different depths.
 */
const tree: Place[] = [
  { value: 1, label: 'North', children: [{ value: 11, label: 'Port', children: [{ value: 111, label: 'Quay' }] }] },
  {
    value: 2,
    label: 'South',
    children: [
      { value: 21, label: 'Hill', children: [{ value: 211, label: 'Foot' }] },
      {
        value: 22,
        label: 'Lake',
        children: [
          { value: 221, label: 'Shore', children: null },
          { value: 222, label: 'Isle' },
        ],
      },
    ],
  },
  { value: 3, label: 'Island', children: [] },
]

// After the unknown 99 the first city, Hill, stands in. 222 isn't one of its areas, so Foot
// follows.
it.each([
  [[2, 22, 222], 'South/Lake/Isle'],
  [['2', '22', '222'], 'South/Lake/Isle'],
  [[2, 99, 222], 'South/Hill/Foot'],
  [[2], 'South/Hill/Foot'],
  [[3, 22, 222], 'Island'],
  [[], 'North/Port/Quay'],
])('reads the ids %j as %s', (ids, names) => {
  const places = findPlaces(tree, ids)
  expect(places.map(({ label }) => label).join('/')).toBe(names)
})

it('keeps a wheel for each level, and empties those below the end of a branch', () => {
  const offered = (positions: number[]) =>
    choices(tree, placesAt(tree, positions)).map((level) => level.map(({ value }) => value))
  expect(offered([1, 1, 0])).toEqual([
    [1, 2, 3],
    [21, 22],
    [221, 222],
  ])
  // Island has nothing below it, yet three lists remain, because their number comes from the
  // deepest branch of the whole tree.
  expect(offered([2, 1, 0])).toEqual([[1, 2, 3], [], []])
  // The second city's position is past the end of the other province.
  expect(offered([0, 1, 0])).toEqual([[1, 2, 3], [11], [111]])
  expect(choices([], [])).toEqual([])
})
