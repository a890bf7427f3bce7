/** How this phone behaves. Everything can be given in the page's address, and every change is written back there. */

const DEFAULTS = {
  /** The page that opens first. */
  route: '/pages/production/list',
  /** The mobile number of the person who is signed in; empty for the factory's owner. */
  who: '',
  lang: '' as '' | 'zh' | 'en',
  /** The form in which pages find the phone app. */
  kind: 'android' as 'android' | 'ios' | 'functions',
  inject: 'early' as 'early' | 'late' | 'never',
  /** Not empty: bodies travel scrambled. */
  secure: '',
  server: `${location.origin}/fast/com`,
  position: 'found' as Sensor,
  latitude: '30.187200',
  longitude: '120.284900',
  wifi: 'found' as Sensor,
  /** The networks that it names, each with its access point behind it; a comma stands between two. */
  networks: 'HeYi-Office 3c:46:d8:0a:51:7e',
}

/** What a page gets that asks for something measured. */
export type Sensor = 'found' | 'slow' | 'off' | 'refused' | 'silent'

export type Settings = typeof DEFAULTS

export const settings: Settings = { ...DEFAULTS, ...Object.fromEntries(new URLSearchParams(location.search)) }

export function change(name: keyof Settings, value: string) {
  Object.assign(settings, { [name]: value })
  const changed = Object.entries(settings).filter(([name, value]) => value !== DEFAULTS[name as keyof Settings])
  history.replaceState(null, '', `?${new URLSearchParams(changed)}`)
}
