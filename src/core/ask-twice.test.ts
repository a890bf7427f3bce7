/*
 * Checks with a mock and fake timers that a lost answer leads to a second call, while a refusal
 * goes straight through.
 */
import { expect, it, vi } from 'vitest'
import { askTwice } from './ask-twice'
import { ApiFailure } from './http'

it.each([
  ['once more after a lost answer', new ApiFailure(), 2, 7],
  ['no more after a refusal', new ApiFailure({ code: 500 }), 1, undefined],
])('asks %s', async (_what, failure, times, expected) => {
  vi.useFakeTimers()
  const ask = vi.fn().mockRejectedValueOnce(failure).mockResolvedValue(7)
  // Caught at once, or a refusal would go unhandled while the timers run.
  const answer = askTwice(ask).catch(() => undefined)
  await vi.runAllTimersAsync()
  vi.useRealTimers()
  expect([await answer, ask.mock.calls.length]).toEqual([expected, times])
})
