/*
 * Plays a user's picks against `chooseFiles` with a faked clock and hand-sent events. The stubbed
 * `click` only catches the hidden input, on which `give` and the cancelling events then act.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { chooseFiles } from './pictures'

let input: HTMLInputElement

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(() => {
    input = document.querySelector('input')!
  })
  return () => {
    vi.useRealTimers()
    vi.restoreAllMocks()
  }
})

function give(...names: string[]) {
  Object.defineProperty(input, 'files', { value: names.map((name) => new File([], name)) })
  input.dispatchEvent(new Event('change'))
}

it('waits for files that arrive after the window has its focus back', async () => {
  const files = chooseFiles({ count: 2 })
  dispatchEvent(new Event('focus'))
  // 2000 ms after the focus are less than the 3000 that late files are given, so the pick is still
  // open.
  vi.advanceTimersByTime(2000)
  give('a', 'b', 'c')
  expect((await files).map(({ name }) => name)).toEqual(['a', 'b'])
})

it.each<[string, () => void]>([
  ['says so', () => input.dispatchEvent(new Event('cancel'))],
  ['only gives the focus back', () => dispatchEvent(new Event('focus'))],
  ['says nothing, until the next touch', () => dispatchEvent(new Event('pointerdown'))],
])('ends a cancelled pick in a browser that %s', async (_, act) => {
  const files = chooseFiles()
  // The second half of a double tap means nothing.
  dispatchEvent(new Event('pointerdown'))
  expect(input.isConnected).toBe(true)
  // Touches are heeded from 1000 ms on, so the one above came too early to end the pick.
  vi.advanceTimersByTime(1000)
  act()
  vi.advanceTimersByTime(3000)
  expect(await files).toEqual([])
  expect(input.isConnected).toBe(false)
})
