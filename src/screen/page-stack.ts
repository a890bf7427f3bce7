/**
 * The open pages. Those below the top one stay alive, each with its own state, and show again as they were left.
 */
import { markRaw, nextTick, shallowReactive, shallowRef } from 'vue'
import { encodedOnce, splitAddress, withQuery, type Query } from './address'
import { globals } from './globals'
import { goBack, pagesBefore, pushAddress, replaceAddress, startHistory } from './history'
import { findRoute, type PageRoute } from './page-table'

export type PageEvent = 'show' | 'hide' | 'unload' | 'reachBottom' | 'pullDown' | 'scroll' | 'recovery'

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
  isClosed: boolean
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

/** The channel of the page that the next step opens. */
let nextChannel: Page['channel'] = {}
let nextKey = 0

/** Opens the page that the address names, and from then on follows every step of the browser. */
export function startPages() {
  startHistory(arrive)
}

function arrive(address: string, position: number) {
  const before = topPage.value
  if (before) before.scrollTop = window.scrollY

  const isBack = !!before && position < before.position && pages.some((page) => page.position === position)
  while (pages.length && pages[pages.length - 1]!.position >= position + (isBack ? 1 : 0)) closed(pages.pop()!)
  if (!isBack) pages.push(load(address, position))

  const page = pages[pages.length - 1]!
  topPage.value = page
  globals.isApp = page.isApp
  document.title = page.route?.barTitle || 'Velquor'
  if (before && pages.includes(before)) emit(before, 'hide')
  void nextTick(() => {
    window.scrollTo(0, page.scrollTop)
    // A new page hears of its first show when it is ready.
    if (isBack) emit(page, 'show')
  })
}

function load(fullPath: string, position: number): Page {
  const { path, query } = splitAddress(fullPath)
  const page: Page = markRaw({
    key: nextKey++,
    position,
    path,
    query,
    fullPath,
    route: findRoute(path),
    isApp: false,
    scrollTop: 0,
    isClosed: false,
    listeners: {
      show: new Set(),
      hide: new Set(),
      unload: new Set(),
      reachBottom: new Set(),
      pullDown: new Set(),
      scroll: new Set(),
      recovery: new Set(),
    },
    channel: nextChannel,
  })
  nextChannel = {}
  for (const step of loadSteps) step(page)
  return page
}

export function emit(page: Page | undefined, event: PageEvent, value?: unknown) {
  return page ? [...page.listeners[event]].map((listener) => listener(value)) : []
}

/** Tells a page that it is closed, once. */
export function closed(page?: Page) {
  if (!page || page.isClosed) return
  page.isClosed = true
  emit(page, 'unload')
}

/** A page that was told so, but is still there, begins anew. */
export function reopened(page?: Page) {
  if (!page?.isClosed || !pages.includes(page)) return
  page.isClosed = false
  if (isBeforeEyes(page)) emit(page, 'show')
}

/** Inside the phone app, other pages lie in other web views: there only the document tells that one covers this. */
export function isBeforeEyes(page: Page) {
  return page === topPage.value && (!page.isApp || document.visibilityState === 'visible')
}

document.addEventListener('visibilitychange', () => {
  emit(topPage.value, document.visibilityState === 'visible' ? 'show' : 'hide')
})

/** Opens a page on top. */
export function openPage({ url, events = {} }: OpenOptions) {
  nextChannel = events
  pushAddress(encodedOnce(url))
}

/** Opens a page in the place of the one on top. It stays a page of the phone app if that one was. */
export function redirectTo(url: string) {
  const { path, query } = splitAddress(url)
  const app = topPage.value?.query.app
  if (topPage.value?.isApp && app && !query.app) query.app = app
  replaceAddress(withQuery(path, query))
}

/** Closes all pages and opens one. */
export async function relaunch(url: string) {
  if (pages.length > 1) await stepBack(pages.length - 1)
  redirectTo(url)
}

export function canGoBack() {
  return pagesBefore() > 0
}

/** Closes pages and resolves when the one below them is on top. */
export function stepBack(delta = 1) {
  return goBack(Math.max(Math.min(delta, pagesBefore()), 1))
}
