/** What the phone app does with each message of a page, and what it answers. */
import { download, session, tickets, upload } from './back-end'
import { ask, toast } from './dialogs'
import { element } from './element'
import { drawLabel } from './label'
import { samplePicture } from './sample-picture'
import { settings } from './settings'
import { signInAgain } from './sign-in'
import { arrange, closeViews, openView, type WebView } from './web-views'

type Answer = (params: any, view: WebView) => unknown

const noAnswer = () => undefined

export const answers: Record<string, Answer> = {
  pageOnLoad: noAnswer,
  token: () => ({ token: session.token }),
  language: () => settings.lang,
  companyId: noAnswer,
  companySN: noAnswer,
  login: signInAgain,

  navigateTo: ({ url }) => void openView(url),
  quit: (options, view) => closeViews(view, options?.delta, readResult(options?.msg)),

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

  share: (params) => show('Share', params),
  shareMiniProgram: (params) => show('Share a card', params),
  submitPrint: ({ formData }) => show('Print', formData, formData.tspl?.map(drawLabel)),
  employeePrint: (params) => show('Print staff cards', params),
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

function measured(outcome: 'found' | 'refused' | 'silent', value: object) {
  if (outcome === 'silent') return
  return outcome === 'found' ? value : { errMsg: 'permission denied' }
}

function scan() {
  const code = element('input', { ariaLabel: 'Code', placeholder: 'Type a code, or pick a ticket' })
  const list = element('div', { className: 'codes' })
  const pick = (text: string) => () => (code.value = text)
  tickets().then(
    (rows) =>
      list.append(
        ...rows.map(({ gongfei_no, bundle_num, color, dimension, num }) =>
          element(
            'button',
            { type: 'button', onclick: pick(gongfei_no) },
            element('b', {}, gongfei_no),
            ` ${bundle_num} · ${color} ${dimension} · ${num}`,
          ),
        ),
      ),
    (error) => list.append(error.message),
  )
  return ask('Scan a code', [code, list], {
    Scan: () => ({ data: code.value }),
    Refuse: () => ({ data: '' }),
    'No answer': noAnswer,
  })
}

function pickAndUpload({ accept = 'image', count = 1 }) {
  const picker = element('input', {
    type: 'file',
    ariaLabel: 'Files',
    accept: accept === 'image' ? 'image/*' : '',
    multiple: count > 1,
  })
  const send = async (files: File[]) => {
    if (!files.length) throw new Error('Pick a file first')
    return { code: 200, msg: '', data: await Promise.all(files.slice(0, count).map(upload)) }
  }
  return ask<object | undefined>(`Upload, ${count} at most`, [picker], {
    Upload: () => send([...picker.files!]),
    'Sample picture': async () => send([await samplePicture()]),
    Refuse: () => ({ code: 500, msg: 'The phone app may not read pictures' }),
    'No answer': noAnswer,
  })
}

function save({ url, data }: { url: string; data: object }) {
  return ask('Download', [element('p', {}, url), asText(data)], {
    Download: async () => {
      const file = URL.createObjectURL(await download(url, data))
      element('a', { href: file, download: `${url.split('/').pop()}.xlsx` }).click()
      return { type: 0 }
    },
    Refuse: () => ({ type: 1 }),
    'No answer': noAnswer,
  })
}

/** Shows what the real phone app would hand to a printer, to a messenger or to a screen of its own. */
function show(title: string, params: object, drawings: Node[] = []) {
  const pictures = JSON.stringify(params).match(/data:image\/[^"]+/g) ?? []
  return ask(title, [...drawings, ...pictures.map((src) => element('img', { src })), asText(params)], {
    Done: () => ({ data: true }),
    'No answer': noAnswer,
  })
}

function asText(params: object) {
  const text = JSON.stringify(params, (_name, value) => (/^data:/.test(value) ? 'data:…' : value), 2)
  return element('pre', {}, text)
}

function beep() {
  const audio = new AudioContext()
  const tone = audio.createOscillator()
  tone.connect(audio.destination)
  tone.start()
  tone.stop(audio.currentTime + 0.15)
}
