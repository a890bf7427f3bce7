/*
 * Checks how the differing answers of phones become networks in one shape, and how networks are
 * then compared by name or access point. Raw values go straight into the functions; where the
 * phone itself is asked, a fake stands in for the message to the app.
 */
import { expect, it, vi } from 'vitest'
import { askForNetworks, formatBssid, isOfficeNetwork, isWifiDuplicate, normalizeWifiList } from './networks'

// Dashes become colons before the test for twelve hex digits. So '001a2b3c4d5e' is cut into pairs,
// while eleven digits or dotted groups are only trimmed and put in upper case.
it.each([
  [' 00-1a-2b-3c-4d-5e ', '00:1A:2B:3C:4D:5E'],
  ['001a2b3c4d5e', '00:1A:2B:3C:4D:5E'],
  ['001a2b3c4d5', '001A2B3C4D5'],
  ['001a.2b3c.4d5e', '001A.2B3C.4D5E'],
  [undefined, ''],
])('writes the access point %j as %j', (value, bssid) => expect(formatBssid(value)).toBe(bssid))

const office = { ssid: 'Office', bssid: 'AA:BB' }

it.each([
  ['one network', { SSID: ' Office ', mac: 'aa-bb' }, [office]],
  ['a list', [{ ossid: 'Office', BSSID: 'aa:bb' }, null, {}], [office]],
  [
    'a list of texts',
    { wifi: ['{"ssid":"Office","wifi_mac":"AA:BB"}', 'Hall', '2024'] },
    [office, { ssid: 'Hall', bssid: '' }, { ssid: '2024', bssid: '' }],
  ],
  ['a text that is no record', 'Office', []],
])('finds the networks in %s', (_, answer, networks) => expect(normalizeWifiList(answer)).toEqual(networks))

it.each([
  ['location services required', '请打开手机的定位服务'],
  ['permission denied', '请允许应用使用定位'],
  ['radio is off', 'radio is off'],
])('tells why there is no network: %s', async (errMsg, error) => {
  // Answers at once with nothing but a reason, which is enough to end in an error and an empty
  // list.
  vi.spyOn(globalThis, 'sendMessageToApp').mockImplementation((_, __, tell) => void tell!({ errMsg }))
  expect(await askForNetworks()).toEqual({ networks: [], error })
})

it('knows a network by its access point or by its name, and never by what is missing', () => {
  const list = [office, { ssid: '', bssid: 'CC:DD' }, { ssid: 'Hall', bssid: '' }]
  const isKnown = (ssid: string, bssid: string) => isWifiDuplicate(list, { ssid, bssid })
  expect([isKnown('Office', 'EE:FF'), isKnown('Shop', 'CC:DD')]).toEqual([true, true])
  // The list has an empty name and an empty address, which must not match an empty question. Names
  // are compared with their case.
  expect([isKnown('Shop', ''), isKnown('', 'EE:FF'), isKnown('office', '')]).toEqual([false, false, false])
})

it('knows the company’s networks by name or access point', () => {
  const group = { wifi: [{ ssid: 'Office', bssid: 'aa-bb-cc-dd-ee-ff' }, { wifi_name: 'Hall' }] }
  const isOffice = (ssid: string, bssid: string) => isOfficeNetwork(group, { ssid, bssid })
  // The group's 'aa-bb-cc-dd-ee-ff' is rewritten before it is compared, so the address asked about
  // must already be in upper case with colons.
  expect([isOffice('Office', '11:22'), isOffice('Other', 'AA:BB:CC:DD:EE:FF'), isOffice('Hall', '')]).not.toContain(
    false,
  )
  expect([
    isOffice('office', ''),
    isOffice('', '11:22'),
    isOfficeNetwork({}, { ssid: 'Office', bssid: '' }),
  ]).not.toContain(true)
})
