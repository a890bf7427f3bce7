/*
 * Checks that the mask stays while one of several works is still running.
 */
import { expect, it } from 'vitest'
import { hideLoading, withLoading } from './loading'

it('covers the page until all work has ended, whatever else has failed meanwhile', async () => {
  const isCovered = () => !!document.querySelector('.loading-mask')
  let end = () => {}
  const work = withLoading(new Promise<void>((done) => (end = done)))
  await expect(withLoading(Promise.reject(new Error()))).rejects.toThrow()
  // One work still runs, so this call leaves the mark as it is.
  hideLoading()
  expect(isCovered()).toBe(true)
  end()
  await work
  expect(isCovered()).toBe(false)
})
