/*
 * Holds each save of the style back until the test lets it go, to show that a second save builds
 * on the first instead of overwriting it.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { onPage } from '../../../../tests/page'
import { useStyleTags } from './style-tags'

const { get, post } = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get, post }))

it('keeps both of two colours that are added while the first is still being saved, and none twice', async () => {
  let saved = { id: 7, colors: ['red'] }
  get.mockImplementation(async () => ({ data: saved }))
  // Each entry answers one save, and only then does `saved` change, which the next `get` returns.
  const saves: (() => void)[] = []
  post.mockImplementation((path: string, body) => {
    const answer = { msg: '', data: { rows: [], total: 0 } }
    if (!path.endsWith('/info/edit')) return Promise.resolve(answer)
    return new Promise((resolve) => saves.push(() => resolve(((saved = body), answer))))
  })
  const { result: tags } = onPage(useStyleTags)
  await tags.loadStyle(7)

  expect(await tags.addColor('red')).toBe(false)
  await tags.addColor('blue')
  await tags.addColor('green')
  for (let at = 0; at < 2; at++) {
    // The second save is sent only after the first is answered, so `saves[1]` doesn't exist before
    // this wait.
    await flushPromises()
    saves[at]!()
  }
  await flushPromises()
  expect(saved.colors).toEqual(['red', 'blue', 'green'])
})
