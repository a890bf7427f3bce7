/** What the opener of a page decides: the server, the login, scrambling, and whether the phone app is around it. */
import { globals } from '@/screen/globals'
import { onEveryPageLoad, type Page } from '@/screen/page-stack'
import { systemInfo } from '@/screen/system'
import { AppConfig } from './config'
import { keepKey, keepToken, storedToken } from './login'
import { server } from './server'

export function readLaunchValues() {
  server.address = getCookie('url') || AppConfig.URL + AppConfig.PORT
  const token = getCookie('Token')
  const key = getCookie('k')
  if (token) keepToken(token)
  if (key) keepKey(key)
  server.isSecurity = !!getCookie('isSecurity')
  globals.isApp = !!getCookie('App')
  globals.isLogin = !!storedToken()
  onEveryPageLoad(readPageValues)
}

/** Every page tells anew where it runs, by its own address. */
function readPageValues(page: Page) {
  const { ctb, scene } = page.query
  globals.fromOrigin = ctb || scene || globals.fromOrigin

  const app = parseRecord(page.query.app)
  page.isApp = !!app.App
  // A login for another server is none for this one.
  if (app.Token && (!app.url || app.url === server.address)) keepToken(app.Token)
  sendMessageToApp('pageOnLoad')
}

function parseRecord(text = ''): Record<string, any> {
  try {
    return Object(JSON.parse(text))
  } catch {
    return {}
  }
}

/** On iOS, scanning needs the address with which the document was opened. Kept as plain text for the phone app. */
export function keepScanAddress() {
  if (systemInfo().platform !== 'ios') return
  try {
    localStorage.setItem('scanCodeUrl', location.href)
  } catch {
    // Refused; nothing in the front end needs it.
  }
}
