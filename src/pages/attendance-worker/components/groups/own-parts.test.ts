/*
 * Lets an editor, a page that it opened and the editor of another group take turns at one storage,
 * by changes and show events.
 */
import { expect, it } from 'vitest'
import type { Page } from '@/screen/page-stack'
import { storedParts } from '@/services/attendance/group-parts'
import { onPage } from '../../../../../tests/page'
import { useOwnParts } from './own-parts'

const machine = { checkinMachineSetting: { enableMachine: true as const } }
const wifi = (...names: string[]) => ({
  checkinWifiSetting: {
    enableWifi: true,
    enablePc: false,
    wifiList: names.map((ssid) => ({ ssid, bssid: '', strict_mode: 0 as const })),
  },
})

it('finds the parts of its own group, whatever other tabs have edited meanwhile', () => {
  const tab = (editor?: string) => onPage(() => ({ change: useOwnParts(editor) }))
  const show = ({ page }: { page: Page }) => page.listeners.show.forEach((listener) => listener(undefined))

  const office = tab('office')
  office.result.change({ ...wifi('Office'), ...machine })
  const networks = tab()
  const sewing = tab('sewing')
  // Sewing starts from a copy of what office laid, so the machine has to be overwritten with
  // undefined.
  sewing.result.change({ ...wifi('Sewing'), checkinMachineSetting: undefined })

  // Sewing's name lies in storage now, so networks builds on the copy it took from office, machine
  // included.
  networks.result.change(wifi('Office', 'Hall'))
  expect(storedParts()).toMatchObject({ ...wifi('Office', 'Hall'), ...machine })
  // An answer comes to the page below.
  office.result.change(machine)
  // Office finds its name in storage and reads Hall back before it merges.
  expect(storedParts()).toMatchObject({ ...wifi('Office', 'Hall'), ...machine })
  show(sewing)
  expect(storedParts()).toMatchObject({ ...wifi('Sewing'), checkinMachineSetting: undefined })
  show(networks)
  show(office)
  expect(storedParts()).toMatchObject({ ...wifi('Office', 'Hall'), ...machine })
})
