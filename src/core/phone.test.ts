/*
 * Stubs the global through which the phone app is asked and runs on fake time, to check that
 * `askPhone` takes answers before its default 8000 ms run out and hands later ones to `late`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { askPhone } from './phone'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** The phone app answers so many milliseconds after the question; with none, within the call. */
function answering(answer: unknown, after?: number) {
  vi.spyOn(globalThis, 'sendMessageToApp').mockImplementation((_method, _params, tell) => {
    if (after === undefined) tell!(answer)
    else setTimeout(() => tell!(answer), after)
  })
}

it.each([
  ['within the call', '{"ssid":"Office"}', undefined, { answer: { ssid: 'Office' } }],
  ['in time', 'Office', 7999, { answer: 'Office' }],
  ['too late', 'Office', 8001, { isSilent: true }],
])('takes an answer that comes %s', async (_, answer, after, heard) => {
  answering(answer, after)
  const late = vi.fn()
  const asked = askPhone('wifiinfo', { late })
  // Runs both the app's timer and the patience timer: 7999 comes before the silence, 8001 after
  // it.
  await vi.runAllTimersAsync()
  expect(await asked).toEqual(heard)
  expect(late.mock.calls).toEqual('isSilent' in heard ? [['Office']] : [])
})
