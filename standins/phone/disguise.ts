/** Makes a frame of a desktop browser pass for a phone's web view. */
import { touchWithMouse } from './finger'
import type { Settings } from './settings'
import type { PageWindow, WebView } from './web-views'

const ANDROID = 'Mozilla/5.0 (Linux; Android 10; wv) AppleWebKit/537.36 Chrome/80.0 Mobile Safari/537.36'
const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 13_0 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148'

export function disguise(page: PageWindow, view: WebView, kind: Settings['kind']) {
  define(page.navigator, { userAgent: () => (kind === 'ios' ? IPHONE : ANDROID) })

  // Only the view on top is visible, and that only while the phone itself is. A page that is loaded anew leaves it.
  let isLeft = false
  page.addEventListener('pagehide', () => (isLeft = true), true)
  const visibility = () => (view.isVisible && !isLeft ? document.visibilityState : 'hidden')
  define(page.document, { visibilityState: visibility, hidden: () => visibility() === 'hidden' })

  // The phone app closes a web view without a word to its page.
  for (const farewell of ['pagehide', 'visibilitychange', 'unload']) {
    page.addEventListener(farewell, (event) => view.isClosed && event.stopImmediatePropagation(), true)
  }

  const style = page.document.createElement('style')
  style.textContent = '::-webkit-scrollbar { display: none }'
  page.document.head.append(style)

  touchWithMouse(page)
}

function define(target: object, getters: Record<string, () => unknown>) {
  for (const [name, get] of Object.entries(getters)) Object.defineProperty(target, name, { get, configurable: true })
}
