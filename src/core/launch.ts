/** What the opener of a page decides: the server, the login, scrambling, and whether the phone app is around it. */
import { splitAddress } from '@/screen/address'
import { globals } from '@/screen/globals'
import { showLoading } from '@/screen/loading'
import { onEveryPageLoad, topPage, type Page } from '@/screen/page-stack'
import { systemInfo } from '@/screen/system'
import { isOtherLogin, readOpener, storedToken, takeLogin } from './login'
import { server } from './server'

export function readLaunchValues() {
  readOpener()
  globals.isApp = globals.hasPhone = !!getCookie('App')
  globals.isLogin = !!storedToken()
  hideLogin()
  onEveryPageLoad(readPageValues)
}

/** Every page tells anew where it runs, by its own address. */
function readPageValues(page: Page) {
  const { ctb, scene } = page.query
  globals.fromOrigin = ctb || scene || globals.fromOrigin

  const app = parseRecord(page.query.app)
  page.isApp = !!app.App
  if (app.Token || app.k) {
    const isForThisServer = !app.url || app.url === server.address
    if (topPage.value && isForThisServer && !globals.hasPhone && !app.App && isOtherLogin(app.Token)) {
      // The pages below belong to the login before. A new document has none, and takes this one from the address.
      showLoading('', page)
      return location.reload()
    }
    if (isForThisServer) takeLogin(app)
    hideLogin()
    const fullPath = withoutLogin(page.fullPath)
    Object.assign(page, { fullPath, query: splitAddress(fullPath).query })
  }
  sendMessageToApp('pageOnLoad')
}

/** Takes the login out of the address: whoever gets a copy of it must not be signed in. */
function hideLogin() {
  const address = withoutLogin(location.href)
  if (address !== location.href) history.replaceState(history.state, '', address)
}

function withoutLogin(address: string) {
  return address.replace(/([?&]app=)([^&#]*)/gi, (whole, name, value) => {
    const { Token, k, ...rest } = parseRecord(splitAddress(`?app=${value}`).query.app)
    return Token || k ? name + encodeURIComponent(JSON.stringify(rest)) : whole
  })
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
