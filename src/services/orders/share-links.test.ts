/*
 * Checks the expiry rule against the running clock, with dates built relative to today.
 */
import { expect, it } from 'vitest'
import { isShareStillValid } from './share-links'

/**
 * The Swedish locale writes a date as YYYY-MM-DD, in local time.
 */
const day = (offset: number) => new Date(Date.now() + offset * 86_400_000).toLocaleDateString('sv')

it.each([
  [`${day(0)} 23:59:59`, true],
  [`${day(-1)} 23:59:59`, false],
  [day(1), true],
  ['', false],
  ['never', false],
  [undefined, false],
])('knows whether a link until %j still opens: %s', (expire_time, isValid) => {
  expect(isShareStillValid({ expire_time })).toBe(isValid)
})
