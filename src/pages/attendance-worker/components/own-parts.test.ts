/*
 * Sends show and hide events to two editors and a page of the first one, which take turns at one
 * storage.
 */
import { expect, it } from 'vitest'
import { handOver, readHandOver } from '@/core/hand-over'
import type { Page } from '@/screen/page-stack'
import { storedParts } from '@/services/attendance/group-parts'
import { onPage } from '../../../../tests/page'
import { useOwnParts } from './own-parts'

const wifi = (...names: string[]) => ({
  checkinWifiSetting: {
    enableWifi: true,
    enablePc: false,
    wifiList: names.map((ssid) => ({ ssid, bssid: '', strict_mode: 0 as const })),
  },
})

it('finds the parts of its own group, whatever other tabs have edited meanwhile', () => {
  const tell = ({ page }: { page: Page }, event: 'show' | 'hide') =>
    page.listeners[event].forEach((listener) => listener(undefined))

  const office = onPage(() => ({ lay: useOwnParts('office') }))
  office.result.lay({ ...wifi('Office'), checkinMachineSetting: { enableMachine: true } })
  tell(office, 'hide')
  const networks = onPage(() => ({ lay: useOwnParts() }))
  // This goes past `lay`, straight into storage; the hide event after it brings Hall into the
  // page's own copy.
  handOver('checkinWifiSetting', wifi('Office', 'Hall').checkinWifiSetting)
  tell(networks, 'hide')

  const sewing = onPage(() => ({ lay: useOwnParts('sewing') }))
  sewing.result.lay(wifi('Sewing'))
  tell(sewing, 'hide')
  tell(networks, 'show')
  expect(storedParts()).toMatchObject({ ...wifi('Office', 'Hall'), checkinMachineSetting: { enableMachine: true } })
  // Networks has put office's name back, so office lays nothing. Its own copy, read when it was
  // hidden, has no Hall and would undo the change.
  tell(office, 'show')
  expect(storedParts()).toMatchObject(wifi('Office', 'Hall'))
  tell(sewing, 'show')
  expect(storedParts()).toMatchObject(wifi('Sewing'))
  // Sewing laid no machine, and office's must not linger.
  expect(readHandOver('checkinMachineSetting')).toBeUndefined()
})
