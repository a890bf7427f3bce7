/*
 * Pins which permissions each group offers, the order in which they are stored, and what is read
 * out of stored codes.
 */
import { expect, it } from 'vitest'
import { PERMISSION_GROUPS, permissionName, PERMISSIONS, permissionsIn } from './permissions'

it('offers every permission once, in the order in which they are stored', () => {
  expect(PERMISSION_GROUPS.map(({ codes }) => codes.join())).toEqual([
    '2,3,4,5,27,11,33,13,32,19,1,6,9,30,10,16,21,22,31,37',
    '23,24',
    '7,8,17,18,25,26,28,36',
    '12,14,15,20',
  ])
  expect(PERMISSIONS.join()).toBe(
    '2,3,4,5,27,11,33,13,32,19,1,6,7,8,9,30,10,12,14,15,16,17,18,20,21,22,23,24,25,26,28,31,36,37',
  )
  expect(permissionName(10)).toBe('QC')
})

// The double 25 counts once, 29 and 99 are unknown, and '3' is a text, so 4 and 25 remain.
it.each([
  [
    [25, 4, 25, 29, '3', 99],
    [4, 25],
  ],
  [undefined, []],
])('finds the permissions in %j', (stored, held) => expect(permissionsIn(stored)).toEqual(held))
