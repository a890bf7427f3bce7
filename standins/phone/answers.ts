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
  token: () => ({ token: session.token }),
  language: () => settings.lang,
  companyId: noAnswer,
  companySN: noAnswer,
  login: signInAgain,

  navigateTo: ({ url }) => void openView(url),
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
  location: () =>
    measured(settings.position, { latitude: +settings.latitude, longitude: +settings.longitude, errMsg: '' }),
  wifiinfo: () => measured(settings.wifi, { ssid: settings.ssid, bssid: settings.bssid }),
  H5GetAppWiFi: () => measured(settings.wifi, { data: { ssid: settings.ssid, bssid: settings.bssid } }),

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
    return msg && JSON.parse(msg)
  } catch {
    return msg
  }
}

function measured(outcome: Sensor, value: object) {
  if (outcome === 'silent') return
  return outcome === 'found' ? value : { errMsg: 'permission denied' }
}

function beep() {
  const audio = new AudioContext()
  const tone = audio.createOscillator()
  tone.connect(audio.destination)
  tone.start()
  tone.stop(audio.currentTime + 0.15)
}
