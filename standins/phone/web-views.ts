/** The web views of the phone app, one for each open page, the last one on top. */
import { session } from './back-end'
import { element, find } from './element'
import { settings } from './settings'

/** A page's window, with the functions on it that the phone calls. */
export type PageWindow = Window & typeof globalThis & Record<string, any>

export const views: WebView[] = []

export class WebView {
  static count = 0
  readonly id = ++WebView.count
  frame!: HTMLIFrameElement
  /** The phone's own title bar stands above the page while it has a text. */
  title = ''
  isLandscape = false
  isVisible = true
  isClosed = false

  constructor(readonly address: string) {}

  get page() {
    return this.frame.contentWindow as PageWindow
  }

  /** Starts the page, or starts it anew. A new frame each time, because a changed hash alone loads nothing. */
  load() {
    const before = this.frame
    this.frame = element('iframe', {
      src: `/?phone=${this.id}#${withLaunchValues(this.address)}`,
      title: this.address,
      testId: `view-${this.id}`,
    })
    this.frame.classList.toggle('below', !this.isVisible)
    before?.remove()
    find('#screen').append(this.frame)
  }

  show(isVisible: boolean) {
    if (isVisible === this.isVisible) return
    this.isVisible = isVisible
    this.frame.classList.toggle('below', !isVisible)
    this.page.document.dispatchEvent(new Event('visibilitychange'))
  }

  /** What the page has opened inside itself stays in the tab's history, and costs a later "back" one more step. */
  close() {
    this.isClosed = true
    this.frame.remove()
  }
}

/** The phone tells every page where it runs and for whom. */
function withLaunchValues(address: string) {
  const app = {
    App: true,
    Token: session.token,
    k: session.key,
    url: settings.server,
    isSecurity: !!settings.secure,
    lang: settings.lang,
  }
  const [path, query = ''] = address.replace(/^\/?/, '/').split(/\?(.*)/s)
  const values = query.split('&').filter((pair) => pair && !pair.startsWith('app='))
  return `${path}?${[...values, `app=${encodeURIComponent(JSON.stringify(app))}`].join('&')}`
}

export function openView(address: string) {
  const view = new WebView(address)
  views.push(view)
  view.load()
  arrange()
  return view
}

/** Closes a view and those right below it, `count` in all, and hands a result to the page that then follows. */
export function closeViews(view?: WebView, count = 1, result?: unknown) {
  const at = views.indexOf(view!)
  if (at < 0) return
  const first = Math.max(0, at + 1 - count)
  views.splice(first, at + 1 - first).forEach((closed) => closed.close())
  const opener = views[first - 1]
  try {
    if (opener && result !== undefined) opener.page.QEXApp_callback?.(copyInto(opener.page, result))
  } finally {
    arrange()
  }
}

/** Pages get values of their own, as if these had come from outside of the browser. */
export function copyInto(page: PageWindow, value: unknown) {
  return value === undefined ? undefined : page.JSON.parse(JSON.stringify(value))
}

/** Draws the phone as the view on top wants it. */
export function arrange() {
  const top = views.at(-1)
  for (const view of views) view.show(view === top)
  find('#phone').classList.toggle('landscape', !!top?.isLandscape)
  find('#title-bar').hidden = !top?.title
  find('#title-bar strong').textContent = top?.title ?? ''
}
