/** The phone app as a page finds it. There are three kinds of web views, and each has its own form of it. */
import type { Settings } from './settings'
import { copyInto, type PageWindow } from './web-views'

/** Takes a message and gives its answer; `undefined` leaves the page without one. */
export type Receive = (method: string, params: any) => unknown

/** An Android interface answers these by its return value, since they need nobody to do anything. */
const ANSWERED_AT_ONCE = ['token', 'companyId', 'companySN', 'language', 'location', 'H5GetAppWiFi', 'wifiinfo']

/** Puts the phone app's interface into a page. */
export function install(kind: Settings['kind'], page: PageWindow, methods: string[], receive: Receive) {
  for (const method of methods) INTERFACES[kind](page, method, receive)
}

const INTERFACES = {
  ios(page: PageWindow, method: string, receive: Receive) {
    page.webkit ??= { messageHandlers: {} }
    page.webkit.messageHandlers[method] = {
      // Like the real one, this throws for what can't leave the page.
      postMessage: (params: unknown) => answerLater(page, receive, method, structuredClone(params)),
    }
  },

  functions(page: PageWindow, method: string, receive: Receive) {
    // A window's own `location` can't be replaced: pages in such a web view get no position.
    if (method !== 'location') page[method] = (params: unknown) => answerLater(page, receive, method, params)
  },

  android(page: PageWindow, method: string, receive: Receive) {
    const android = (page.android ??= {})
    android[method] = function (text?: string) {
      if (this !== android) throw new Error("A method of the phone app can't be called on anything else")
      if (text !== undefined && typeof text !== 'string') throw new Error('The phone app only takes texts')
      const params = readJson(text)
      if (!ANSWERED_AT_ONCE.includes(method)) return answerLater(page, receive, method, params)
      const answer = receive(method, params) ?? ''
      if (answer instanceof Promise) return answerLater(page, () => answer, method, params)
      return typeof answer === 'object' ? JSON.stringify(answer) : answer
    }
  },
}

/** Deals with a message after the page's own script, and calls the function that the page has made for the answer. */
function answerLater(page: PageWindow, receive: Receive, method: string, params: any) {
  setTimeout(async () => {
    const answer = await receive(method, params)
    const id = typeof params === 'object' ? params?.method : params
    if (answer !== undefined && id !== undefined && !page.closed) page[`QEXApp_${id}`]?.(copyInto(page, answer))
  })
}

function readJson(text?: string) {
  try {
    return JSON.parse(text!)
  } catch {
    return text
  }
}
