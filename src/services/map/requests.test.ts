/*
 * Lets amapWebRequest end in each of its three ways, by hand and without a network, and checks
 * that its callback is gone from window afterwards.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { amapWebRequest } from './requests'

let script: HTMLScriptElement
const callbacks = window as unknown as Record<string, (answer: unknown) => void>

beforeEach(() => {
  vi.useFakeTimers()
  // The script is caught instead of added, so nothing is loaded and the test can read its address
  // and fire its events.
  vi.spyOn(document.body, 'append').mockImplementation((added) => void (script = added as HTMLScriptElement))
})
afterEach(() => void vi.useRealTimers())

it.each([
  ['an answer', (name: string) => callbacks[name]!({ status: '1' }), { status: '1' }],
  ['a script that can’t be loaded', () => script.dispatchEvent(new Event('error')), undefined],
  ['ten seconds without either', () => vi.advanceTimersByTime(10_000), undefined],
])('ends with %s, and leaves nothing in the page', async (_, happen, answer) => {
  const asked = amapWebRequest('/v3/place/text?keywords=a')
  // The callback's name is made anew for each request, so it has to be read from the address.
  const [, name = ''] = /&callback=(amap_cb_\d+_\d+)$/.exec(script.src)!
  expect(script.src).toContain('/v3/place/text?keywords=a&key=&output=JSON')
  happen(name)
  expect(await asked).toEqual(answer)
  expect(name in window).toBe(false)
})
