/*
 * Lets the phone leave a first question unanswered and answer a second, and checks that what the
 * second finds counts for both.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { CheckinWay } from '@/services/attendance/groups'
import { useSurroundings } from './clock-surroundings'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const office = { ssid: 'Office', bssid: '' }

it('keeps the network of the latest answer when an earlier question stays without one', async () => {
  const { read, isInPlace } = useSurroundings(ref(CheckinWay.OfficeWifi), ref({ id: 1, rule_name: '', wifi: [office] }))
  const phone = vi.spyOn(globalThis, 'sendMessageToApp')
  phone.mockImplementationOnce(() => {})
  phone.mockImplementationOnce((_method, _params, tell) => tell!(office))
  void read()
  void read()
  // The code for networks is imported only when read needs it, and no faked timer brings it.
  await vi.dynamicImportSettled()
  await vi.runAllTimersAsync()
  expect(isInPlace.value).toBe(true)
})

it('clocks in at the place that a later question has found, when the one of the tap stays without an answer', async () => {
  const gate = { lng: 120.5, lat: 30.25 }
  const group = { id: 1, rule_name: '', address: { ...gate, radius: 100 } }
  const { read, findPlace } = useSurroundings(ref(CheckinWay.Place), ref(group))
  const phone = vi.spyOn(globalThis, 'sendMessageToApp')
  phone.mockImplementationOnce(() => {})
  phone.mockImplementationOnce((_method, _params, tell) => tell!({ errMsg: '', ...gate }))
  // findPlace asks first and hears nothing; the point that read gets fills the position, so it
  // goes on instead of giving up, and 0 m lies within the radius of 100.
  const place = findPlace()
  void read()
  await vi.runAllTimersAsync()
  expect(await place).toMatchObject({ lng: '120.5', lat: '30.25' })
})
