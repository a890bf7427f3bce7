/*
 * Checks where `findPosition` takes a position from: the phone app first, then the map, then the
 * browser. Each source is faked with coordinates of its own, so the result shows which one was
 * used. Time is faked as well, which lets a late answer be tried without waiting.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { findPosition, type LoadedMap } from './locate'

const PHONE = { lng: 120.1, lat: 30.1 }
const MAP = { lng: 120.2, lat: 30.2 }

/** The phone app answers so many milliseconds after the question. */
function answering(answer: unknown, after: number) {
  // The answer comes through a faked timer, so nothing arrives until the test runs the timers.
  vi.spyOn(globalThis, 'sendMessageToApp').mockImplementation((_method, _params, tell) => {
    setTimeout(() => tell!(answer), after)
  })
}

/** A map that finds a position, or doesn't. */
function mapAt(position?: object) {
  class Geolocation {
    getCurrentPosition = (tell: (status: string, found?: object) => void) =>
      tell(position ? 'complete' : 'error', { position })
  }
  // Gives the same point whatever it is handed, so 120.4 in a result shows that the browser's
  // position was converted.
  const convertFrom = (_point: unknown, _from: unknown, tell: (status: string, found: object) => void) =>
    tell('complete', { info: 'ok', locations: [{ lng: 120.4, lat: 30.4 }] })
  const plugin = (_names: unknown, ready: () => void) => ready()
  return { script: { Geolocation, convertFrom }, map: { plugin } } as unknown as LoadedMap
}

/** The browser measures a position, or refuses to. */
function measuring(coords?: object) {
  const getCurrentPosition = (found: (position: object) => void, fail: () => void) =>
    coords ? found({ coords }) : fail()
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } })
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/**
 * The phone app gives its coordinates as text, while the result has to hold numbers.
 */
const found = { latitude: '30.1', longitude: '120.1', errMsg: '' }
const measured = { longitude: 120.3, latitude: 30.3 }

// The answers at 2999 and 3001 milliseconds stand on either side of the time that the phone app is
// given. A refusal after 9000 comes too late to change the position, but its reason is still
// reported.
it.each([
  ['the phone app', found, 2999, mapAt(MAP), PHONE, []],
  ['the phone app, by other names', '{"lat":30.1,"lng":120.1}', 0, mapAt(MAP), PHONE, []],
  ['the map, when the phone app is late', found, 3001, mapAt(MAP), MAP, []],
  ['the map, when the phone app refuses', { ...found, errMsg: 'Off' }, 0, mapAt(MAP), MAP, ['Off']],
  ['the map, when the phone app refuses late', { errMsg: 'permission denied' }, 9000, mapAt(MAP), MAP, ['请允许']],
  ['the browser, put on the map’s grid', 'no JSON', 0, mapAt(), { lng: 120.4, lat: 30.4 }, []],
  ['the browser, without a map', 'no JSON', 0, undefined, { lng: 120.3, lat: 30.3 }, []],
])('takes the position of %s', async (_, answer, after, web, position, reasons) => {
  answering(answer, after)
  measuring(measured)
  const refused = vi.fn()
  // Not awaited yet: the promise can't settle before the timers have run.
  const asked = findPosition(web, refused)
  await vi.runAllTimersAsync()
  expect(await asked).toEqual(position)
  expect(refused.mock.calls.flat()).toEqual(reasons.map((reason) => expect.stringContaining(reason)))
})

// All three sources fail here: the app answers without coordinates, the map reports an error and
// the browser refuses.
it('gives nothing when nobody knows', async () => {
  answering({ errMsg: '' }, 0)
  measuring()
  const asked = findPosition(mapAt())
  await vi.runAllTimersAsync()
  expect(await asked).toBeUndefined()
})
