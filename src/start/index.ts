/**
 * The start-up script. It stands in the head of the document, before everything else, so that the phone app and
 * every line of the front end find these globals.
 */
import { addCallback, sendMessageToApp, wifiPushed } from './bridge'
import { getCookie, getQueryVariable } from './launch'
import { watchApplication } from './offer-reload'
import { fetchAhead, fetchOpenedPage, fetchPageFiles } from './page-files'

const WIDEST = 540

const root = document.documentElement
if (window.innerWidth > WIDEST) root.classList.add('wide')
Object.assign(window, { innerWidth: Math.min(window.innerWidth, WIDEST) })
root.style.fontSize = `${window.innerWidth / 20}px`

const PHONES = /ipad|iphone|midp|rv:1\.2\.3\.4|ucweb|android|windows ce|windows mobile/i
if (!PHONES.test(navigator.userAgent)) {
  const style = document.createElement('style')
  style.textContent = '::-webkit-scrollbar{-webkit-appearance:none;width:4px;height:4px;background:transparent}'
  document.head.append(style)
}

window.waitingAppMessages = []
Object.assign(window, {
  getQueryVariable,
  getCookie,
  sendMessageToApp,
  addCallback,
  fetchAhead,
  fetchOpenedPage,
  fetchPageFiles,
  earlyReads: {},
  __QEXAppCallbacks__: window.__QEXAppCallbacks__ || {},
  QEXApp_wifi: wifiPushed,
  receiveAppMessages: (...message: [string, unknown?]) => window.waitingAppMessages.push(message),
})

watchApplication()
