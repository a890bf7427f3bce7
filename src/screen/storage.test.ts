/*
 * Checks that values come back as they were stored, wherever they lie. The storage module settles
 * on local storage or cookies while it loads, so a test prepares the browser first and then
 * imports a fresh copy, which resetting the modules makes possible.
 */
import { beforeEach, expect, it, vi } from 'vitest'

type Storage = typeof import('./storage')

beforeEach(() => {
  vi.resetModules()
  vi.unstubAllGlobals()
  localStorage.clear()
})

const kinds: [string, () => void][] = [
  ['local storage', () => {}],
  ['cookies, where local storage is refused', () => vi.stubGlobal('localStorage', undefined)],
]

it.each(kinds)('keeps values in %s', async (_, prepare) => {
  prepare()
  const { getStored, removeStored, setStored }: Storage = await import('./storage')
  setStored('k', { name: '裁床; a=b+c' })
  // This key ends in `k` too, so reading the removed `k` must not find its value.
  setStored('xk', 1)
  expect(getStored('k')).toEqual({ name: '裁床; a=b+c' })
  removeStored('k')
  removeStored('k')
  expect([getStored('k'), getStored('xk')]).toEqual([undefined, 1])
})

it('keeps in memory what the browser has no room for, and never gives an older value', async () => {
  const items = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => items.get(key) ?? null,
    removeItem: (key: string) => items.delete(key),
    setItem(key: string, text: string) {
      // As JSON with its quotes, `old` has 5 characters and fits, while `newer than old` has 16
      // and is refused.
      if (text.length > 10) throw new Error('full')
      items.set(key, text)
    },
  })
  const { getStored, setStored }: Storage = await import('./storage')
  setStored('record', 'old')
  setStored('record', 'newer than old')
  expect(getStored('record')).toBe('newer than old')
  // The old text must be gone, or a later document would read it.
  expect(items.size).toBe(0)
})

it('reads a text that is no JSON as it stands', async () => {
  localStorage.setItem('scanCodeUrl', 'http://a/#/b')
  const { getStored }: Storage = await import('./storage')
  expect(getStored('scanCodeUrl')).toBe('http://a/#/b')
})
