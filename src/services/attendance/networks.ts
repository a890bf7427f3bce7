/** Wi-Fi networks as phones name them. Each phone app does it in its own way. */
import { parseJson } from '@/core/json'
import { askPhone, phoneReason } from '@/core/phone'
import { t } from '@/core/translation'
import type { AttendanceRule } from './groups'

/** A network's name, and the address of the access point. One of them may be empty. */
export interface Network {
  ssid: string
  bssid: string
}

export interface FoundNetworks {
  networks: Network[]
  /** Why there are none, if the phone couldn't tell. */
  error: string
}

/** The networks that the phone is connected to. `late` gets what it says after the time for an answer. */
export async function findNetworks(late?: (found: FoundNetworks) => unknown): Promise<FoundNetworks> {
  const { answer, isSilent } = await askPhone('wifiinfo', { late: (answer) => late?.(networksIn(answer)) })
  return isSilent ? { networks: [], error: t('attendance.wifi-timeout') } : networksIn(answer)
}

function networksIn(answer: unknown): FoundNetworks {
  const errMsg = (answer as { errMsg?: unknown } | undefined)?.errMsg
  if (!answer || errMsg) return { networks: [], error: phoneReason(String(errMsg || ''), t('attendance.wifi-fail')) }
  return { networks: normalizeWifiList(answer), error: '' }
}

/** Those with a name, which people can choose from. */
export async function askForNetworks(): Promise<FoundNetworks> {
  const { networks, error } = await findNetworks()
  return { networks: networks.filter(({ ssid }) => ssid), error }
}

/** The networks in an answer: one, a list, or a list as its `wifi`. */
export function normalizeWifiList(answer: unknown): Network[] {
  if (!answer || typeof answer !== 'object') return []
  const list = Array.isArray(answer) ? answer : (answer as { wifi?: unknown }).wifi
  return (Array.isArray(list) ? list : [answer]).map(networkOf).filter(({ ssid, bssid }) => ssid || bssid)
}

function networkOf(entry: unknown): Network {
  const found: any = (typeof entry === 'string' ? recordIn(entry) : entry) ?? {}
  return {
    ssid: String(found.ssid || found.SSID || found.wifi_name || found.ossid || '').trim(),
    bssid: formatBssid(found.bssid || found.BSSID || found.wifi_mac || found.mac),
  }
}

/** A text is a record's JSON, or only a name, which may be a number. */
function recordIn(text: string): object {
  const value: unknown = parseJson(text)
  return typeof value === 'object' && value ? value : { ssid: text }
}

/** The address as six pairs with colons between, if it can be read as such. */
export function formatBssid(value: unknown): string {
  const text = String(value ?? '')
    .trim()
    .replace(/-/g, ':')
    .toUpperCase()
  return /^[0-9A-F]{12}$/.test(text) ? text.match(/../g)!.join(':') : text
}

/** Whether a list has this network, or another access point of the same name. */
export const isWifiDuplicate = (list: Network[], { ssid, bssid }: Network) =>
  list.some((known) => (bssid && known.bssid === bssid) || (ssid && known.ssid === ssid))

/** Whether a group's networks include this one, by its access point or its name. */
export function isOfficeNetwork({ wifi }: Partial<AttendanceRule>, { ssid, bssid }: Network) {
  return normalizeWifiList(wifi).some((office) => (ssid && office.ssid === ssid) || (bssid && office.bssid === bssid))
}
