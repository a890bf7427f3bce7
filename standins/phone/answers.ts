/** What the phone app does with each message of a page, and what it answers. */
import { session } from './back-end'
import { toast } from './dialogs'
import { pickAndUpload, save } from './files'
import { scan } from './scan'
import { settings, type Sensor } from './settings'
import { show, showPrint } from './show'
import { signInAgain } from './sign-in'
import { arrange, closeViews, openView, type WebView } from './web-views'

const noAnswer = () => undefined

export const answers: Record<string, (params: any, view: WebView) => unknown> = {
  pageOnLoad: noAnswer,
  // The token is read at each message, so a page gets the new one after another sign-in.
  token: () => ({ token: session.token }),
  language: () => settings.lang,
  companyId: noAnswer,
  companySN: noAnswer,
  login: signInAgain,

  // `void` drops what `openView` returns, so the page gets no answer.
  navigateTo: ({ url }) => void openView(url),
  // Without a `delta`, or with 0, one view is closed.
  quit: (options, view) => closeViews(view, options?.delta || 1, readResult(options?.msg)),

  setNavbar({ title }, view) {
    view.title = title
    arrange()
  },
  appLandscape(_params, view) {
    view.isLandscape = true
    arrange()
  },
  showToast: toast,
  play: beep,

  openScanQR: scan,
  openScanQC: scan,
  // The settings hold texts, and the plus signs make numbers of them.
  location: () =>
    measured(settings.position, { latitude: +settings.latitude, longitude: +settings.longitude, errMsg: '' }),
  wifiinfo: () => measured(settings.wifi, networks()),
  H5GetAppWiFi: () => measured(settings.wifi, { data: networks() }),

  uploadFile: pickAndUpload,
  appDownload: save,

  submitPrint: ({ formData }) => showPrint(formData),
  employeePrint: (params) => show('Print staff cards', params),
  share: (params) => show('Share', params),
  shareMiniProgram: (params) => show('Share a card', params),
  staffDetail: (params) => show('Staff member', params),
  employeeSelection: (params) => show('Chosen staff member', params),
}

/** A page's result travels as JSON; some pages send a plain text. */
function readResult(msg?: string) {
  try {
    // '{"id":3}' becomes an object, while "saved" can't be parsed and comes back as it is. An
    // empty or missing message isn't parsed at all.
    return msg && JSON.parse(msg)
  } catch {
    return msg
  }
}

const SLOW = 5000

function measured(outcome: Sensor, value: object) {
  switch (outcome) {
    case 'found':
      return value
    case 'slow':
      // The promise makes even the Android interface answer later, through the page's function
      // instead of the return value.
      return new Promise((answer) => setTimeout(answer, SLOW, value))
    case 'off':
      return { errMsg: 'location services required' }
    case 'refused':
      return { errMsg: 'permission denied' }
  }
}

/** One network as a record, several as a list. */
function networks() {
  const list = settings.networks.split(',').map((network) => {
    // The address is optional and needs at least 12 hex digits, colons or hyphens after a space.
    // "Hall 2 a0:b1:c2:d3:e4:f5" gives the name "Hall 2", while plain "Hall 2" is all name and
    // leaves `bssid` undefined.
    const [, ssid, bssid] = /^(.*?)(?: ([\da-f:-]{12,}))?$/i.exec(network.trim())!
    return { ssid, bssid }
  })
  // An empty setting still splits into one text, so it gives a single record with an empty name.
  return list.length === 1 ? list[0]! : { wifi: list }
}

function beep() {
  const audio = new AudioContext()
  const tone = audio.createOscillator()
  tone.connect(audio.destination)
  tone.start()
  tone.stop(audio.currentTime + 0.15)
}
