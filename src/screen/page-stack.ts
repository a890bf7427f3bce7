/**
 * The open pages, on the browser's history: pages below the top one stay alive, and the history's own position
 * tells a step forward from a step back.
 */
import { markRaw, nextTick, shallowReactive, shallowRef } from 'vue'
import { createRouter, createWebHashHistory, type RouteLocationNormalized } from 'vue-router'
import { buildQuery, parseQuery, splitAddress, type Query } from './address'
import { globals } from './globals'
import { findRoute, type PageRoute } from './page-table'

export type PageEvent = 'show' | 'hide' | 'reachBottom' | 'pullDown' | 'scroll'

/** One open page. Where the same page stands twice on the stack, each has its own. */
export interface Page {
  key: number
  /** Its place in the browser's history. */
  position: number
  path: string
  query: Query
  /** Path and query, as the address shows them. */
  fullPath: string
  /** The row of the page table; none for an address that matches no row. */
  route?: PageRoute
  isApp: boolean
  scrollTop: number
  listeners: Record<PageEvent, Set<(value: any) => unknown>>
  /** What the opener wants to hear from this page. */
  channel: Record<string, (value: any) => void>
}

export interface OpenOptions {
  url: string
  events?: Page['channel']
}

export const pages = shallowReactive<Page[]>([])
export const topPage = shallowRef<Page>()

const loadSteps: ((page: Page) => void)[] = []
/** Runs a step for every page before the page's own code. */
export function onEveryPageLoad(step: (page: Page) => void) {
  loadSteps.push(step)
}

export const router = createRouter({
  history: createWebHashHistory(),
  // The page table does the matching, because a page's address decides letter by letter.
  routes: [{ path: '/:path(.*)*', component: {} }],
  parseQuery,
  stringifyQuery: (query) => buildQuery(query ?? {}),
})

/** The channel of the page that the next navigation opens. */
let nextChannel: Page['channel'] = {}
let nextKey = 0

router.afterEach((to, _from, failure) => {
  if (failure) return
  const position: number = history.state?.position ?? 0
  const before = topPage.value
  if (before) before.scrollTop = window.scrollY

  const isBack = !!before && position < before.position && pages.some((page) => page.position === position)
  while (pages.length && pages[pages.length - 1]!.position >= position + (isBack ? 1 : 0)) pages.pop()
  if (!isBack) pages.push(load(to, position))

  const page = pages[pages.length - 1]!
  topPage.value = page
  globals.isApp = page.isApp
  document.title = page.route?.barTitle || 'Velquor'
  if (before && pages.includes(before)) emit(before, 'hide')
  nextTick(() => {
    window.scrollTo(0, page.scrollTop)
    // A new page hears of its first show when it is ready.
    if (isBack) emit(page, 'show')
  })
})

function load(to: RouteLocationNormalized, position: number): Page {
  const page: Page = markRaw({
    key: nextKey++,
    position,
    path: to.path,
    query: to.query as Query,
    fullPath: to.fullPath,
    route: findRoute(to.path),
    isApp: false,
    scrollTop: 0,
    listeners: { show: new Set(), hide: new Set(), reachBottom: new Set(), pullDown: new Set(), scroll: new Set() },
    channel: nextChannel,
  })
  nextChannel = {}
  for (const step of loadSteps) step(page)
  return page
}

export function emit(page: Page | undefined, event: PageEvent, value?: unknown) {
  return page ? [...page.listeners[event]].map((listener) => listener(value)) : []
}

document.addEventListener('visibilitychange', () => {
  emit(topPage.value, document.visibilityState === 'visible' ? 'show' : 'hide')
})

/** Opens a page on top. */
export function openPage({ url, events = {} }: OpenOptions) {
  nextChannel = events
  return router.push({ ...splitAddress(url), force: true })
}

/** Opens a page in the place of the one on top. It stays a page of the phone app if that one was. */
export function redirectTo(url: string) {
  const { path, query } = splitAddress(url)
  const app = topPage.value?.query.app
  if (topPage.value?.isApp && app && !query.app) query.app = withoutLogin(app)
  return router.replace({ path, query, force: true })
}

/** Closes all pages and opens one. */
export async function relaunch(url: string) {
  const below = pages.length - 1
  if (below > 0) await stepBack(below)
  return redirectTo(url)
}

/** Whether there is a page to go back to: on the stack, or in the history from before the document was loaded anew. */
export function canGoBack() {
  return pages.length > 1 || (!!history.state?.back && !topPage.value?.route?.quitOnBack)
}

/** Closes pages and resolves when the one below them is on top. */
export function stepBack(delta = 1) {
  return new Promise<void>((done) => {
    const stop = router.afterEach(() => {
      stop()
      done()
    })
    router.go(-Math.min(Math.max(delta, 1), Math.max(pages.length - 1, 1)))
  })
}

/** The launch record without the login, which may have changed since and doesn't belong into further addresses. */
export function withoutLogin(app: string) {
  try {
    const { Token: _token, k: _key, ...rest } = JSON.parse(app)
    return JSON.stringify(rest)
  } catch {
    return app
  }
}
