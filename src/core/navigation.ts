/**
 * Opening pages, going back, and toasts, the same for a page in a browser, where one document carries the whole
 * stack, and inside the phone app, where every page has a web view of its own.
 */
import { encodedOnce, withQuery } from '@/screen/address'
import { confirm } from '@/screen/dialogs'
import { globals } from '@/screen/globals'
import {
  canGoBack,
  closed,
  openPage,
  pages,
  redirectTo,
  relaunch,
  reopened,
  stepBack,
  topPage,
  type OpenOptions,
  type Page,
} from '@/screen/page-stack'
import { findRoute, isPage, type PageAddress } from '@/screen/page-table'
import { justSaid, showToast } from '@/screen/toast'
import { HOME_ROUTE, LOGIN_ROUTE } from './config'

interface Animation {
  /** How the phone app brings the page in, and in how many milliseconds. */
  animationType?: string
  animationDuration?: number
}

export interface NavigateOptions extends OpenOptions, Animation {
  /** Keeps the step inside this document, whatever its value. */
  appRoute?: boolean
}

export interface BackOptions {
  delta?: number
  /** A page's result as JSON text, for the page below. */
  msg?: string
  appRoute?: boolean
}

/** Whoever is on a page for so long after leaving it has stayed there. */
const STILL_HERE_AFTER = 1000

/** What the phone app is just opening. Until it covers this page, a second tap would open the same once more. */
let isOpening = ''

/** Whether the user has opened another page since he last came to this one. Inside the phone app that covers it. */
let hasOpened = false

document.addEventListener('visibilitychange', () => {
  isOpening = ''
  if (document.visibilityState === 'visible') hasOpened = false
})

/** Opens a page on top of this one. */
export function navigateTo(options: NavigateOptions) {
  if (!globals.isApp || 'appRoute' in options) return openPage(options)
  const [path] = options.url.split('?') as [string]
  if (path === isOpening) return
  isOpening = path
  hasOpened = true
  cancelTimedBacks()
  setTimeout(() => (isOpening = ''), STILL_HERE_AFTER)
  sendMessageToApp('navigateTo', { ...options, url: encodedOnce(options.url) })
}

/** From a step back until the page is left: a second tap must not close the page below as well. */
let isLeaving = false

/** Closes this page, or several. */
export function navigateBack(options?: BackOptions) {
  if (isLeaving) return
  cancelTimedBacks()
  goBack(options)
}

function goBack(options?: BackOptions, isTimed = false) {
  const page = topPage.value
  isLeaving = true
  setTimeout(() => {
    isLeaving = false
    reopened(page)
  }, STILL_HERE_AFTER)
  if (globals.isApp && !(options && 'appRoute' in options)) {
    // The phone app closes the web view without a word to the page.
    closed(page)
    return sendMessageToApp('quit', options)
  }
  // The phone app closes its web view itself: another page in the place of this one would only lose what is typed here.
  if (!canGoBack()) return void (!globals.hasPhone && hasWayBack() && relaunch(HOME_ROUTE))
  isTimedStep = isTimed
  void stepBack(options?.delta)
}

/** Whether going back leads anywhere: not from the first page of a browser. */
export function hasWayBack() {
  return globals.isApp || canGoBack() || findRoute(HOME_ROUTE) !== topPage.value?.route
}

export function toast(msg: string, duration?: number) {
  showToast({ title: msg, icon: 'none', duration })
}

/** For what is still being built. */
export function friendlyToast() {
  toast('正在开发，敬请期待~')
}

/** Steps that pages wait for, by their timers. */
const timedBacks = new Map<number, Page>()

/** Shows a message and goes back after a moment. */
export function backToast(msg: string, delay?: number, delta?: number, page = topPage.value) {
  toast(msg)
  backLater(delay, delta, page)
}

/**
 * Goes back after a moment, unless the user has gone back or opened another page by then. After work that took time,
 * `page` is the one that it began on: the user may have left it long ago.
 */
export function backLater(delay = 1500, delta = 1, page = topPage.value) {
  leaveLater(delay, page, () => goBack({ delta }, true))
}

/** The same, but another page takes the place of this one. */
export function redirectLater(url: PageAddress, delay: number, page = topPage.value) {
  leaveLater(delay, page, () => page === topPage.value && redirectTo(url))
}

/** The same, but another page opens above this one. */
export function openLater(url: PageAddress, delay: number, page = topPage.value) {
  leaveLater(delay, page, () => page === topPage.value && navigateTo({ url }))
}

/** In ms: later it is no news any more. */
const STILL_NEWS = 3_600_000

/**
 * Whoever has locked his phone meanwhile hears again what was said just now. A `doubt` that he has to look into takes the
 * place of that, and never gets old.
 */
export function sayAgain(doubt?: string) {
  if (document.visibilityState === 'visible' || hasOpened || isMovingOn()) return
  const [words, saidAt] = [justSaid(), Date.now()]
  const speak = () => {
    if (doubt) toast(doubt)
    else if (Date.now() - saidAt < STILL_NEWS) words.forEach(showToast)
  }
  document.addEventListener('visibilitychange', speak, { once: true })
}

/** Whoever has locked his phone meanwhile hears the message again, and sees the page leave. */
function leaveLater(delay: number, page: Page | undefined, leave: () => unknown) {
  if (!page || page !== topPage.value) return
  const words = justSaid()
  function take() {
    // Another timed step may have closed the page already. Then an older one is on top, never a newer one.
    if (timedBacks.delete(timer) && topPage.value!.key <= page!.key) leave()
  }
  const timer = window.setTimeout(() => {
    if (document.visibilityState === 'visible') return take()
    if (hasOpened) return timedBacks.delete(timer)
    const showAgain = () => {
      if (timedBacks.has(timer)) words.forEach(showToast)
      take()
    }
    document.addEventListener('visibilitychange', showAgain, { once: true })
  }, delay)
  timedBacks.set(timer, page)
}

/** Whether the page on top is about to be left or covered. The steps of those below it are nothing to it. */
export const isMovingOn = () => isLeaving || !!isOpening || [...timedBacks.values()].includes(topPage.value!)

function cancelTimedBacks() {
  timedBacks.forEach((_page, timer) => clearTimeout(timer))
  timedBacks.clear()
}

/** Tells a step of `backLater` from the browser's own back button. */
let isTimedStep = false
addEventListener('popstate', () => {
  if (!isTimedStep) cancelTimedBacks()
  isTimedStep = false
  isLeaving = false
})

/** Opens the login, or another page of that kind; if wanted, on top of this page, which it leads back to. */
export function toLogin(redirectBack: boolean, target: string = LOGIN_ROUTE) {
  const page = topPage.value
  if (!page || page.path === target || page.fullPath.includes(LOGIN_ROUTE)) return
  if (redirectBack) openPage({ url: withQuery(target, { p: addressOf(page) }) })
  else navigateTo({ url: target })
}

const addressOf = ({ path, query }: Page) => withQuery(path, query)

/**
 * Goes on after a login. The page that needed it lies below, with all that was typed there, and is for the same
 * person only: for anybody else, all pages begin anew.
 */
export function leaveLogin(address = '', isSamePerson = false) {
  const below = pages[pages.length - 2]
  if (isSamePerson && below && addressOf(below) === address) return void stepBack()
  void relaunch(isPage(address) ? address : HOME_ROUTE)
}

export interface RouteTarget extends Animation {
  url?: PageAddress
  params?: object
  type?:
    | 'navigateTo'
    | 'to'
    | 'redirectTo'
    | 'redirect'
    | 'switchTab'
    | 'tab'
    | 'reLaunch'
    | 'launch'
    | 'navigateBack'
    | 'back'
  delta?: number
}

type OpenedRoute = RouteTarget & { url: string; intercept?: unknown }

/** Where other code may join in when pages open. */
export const routeHooks: {
  /** Answers whether the page may open. It gets `intercept` as the latest call said that gave it in its parameters. */
  routeIntercept?: (target: OpenedRoute, answer: (mayOpen: boolean) => void) => void
  /** What the user wanted to open when the login was asked for. */
  interceptRoute?: PageAddress | RouteTarget
} = {}
let intercept: unknown

/** Opens a page with parameters, after a login where that is required. */
export async function route(target: PageAddress | RouteTarget, params: object = {}, needsLogin = false) {
  const options: RouteTarget = typeof target === 'string' ? { url: target, params } : { params, ...target }
  const { type = 'navigateTo', animationType, animationDuration } = options
  const url = withQuery((options.url ?? '').replace(/^\/?/, '/'), { ...options.params })

  if (needsLogin && !globals.isLogin && !url.startsWith(LOGIN_ROUTE)) {
    const wants = await confirm('更多内容需要登录/注册访问！', { title: '提醒', confirmText: '去登录' })
    if (!wants) return
    routeHooks.interceptRoute = target
    return navigateTo({ url: withQuery(LOGIN_ROUTE, { p: url }) })
  }

  if (type === 'navigateBack' || type === 'back') return navigateBack({ delta: options.delta ?? 1 })
  const isLaunch = ['switchTab', 'tab', 'reLaunch', 'launch'].includes(type)
  // A second tap on a link to the page already shown.
  if (!isLaunch && (url === topPage.value?.path || url === topPage.value?.fullPath)) return

  if ('intercept' in params) intercept = params.intercept
  const { routeIntercept } = routeHooks
  const opened = { ...options, url, intercept } as OpenedRoute
  if (routeIntercept && !(await new Promise<boolean>((answer) => routeIntercept(opened, answer)))) return

  if (isLaunch) return relaunch(url)
  if (type.startsWith('redirect')) return redirectTo(url)
  navigateTo({ url, animationType, animationDuration })
}

/** The commands that the phone app pushes into the page. They stay inside this document. */
export function receiveAppMessages(method: string, argument?: any) {
  if (method === 'route') {
    const { url, params } = argument
    // The page reads the record as JSON text; only what would end or change it in an address is escaped.
    const data = params && JSON.stringify(params).replace(/[%&#+]/g, encodeURIComponent)
    navigateTo({ url: data ? `${url}?data=${data}` : url, appRoute: true })
  }
  if (method === 'back') {
    const isRecord = typeof argument === 'object' && argument
    navigateBack({ ...(isRecord ? argument : { delta: 1 }), appRoute: true })
  }
}

/** From now on the phone app's commands come here, the ones that it sent before included. */
export function listenToApp() {
  window.receiveAppMessages = receiveAppMessages
  for (const message of window.waitingAppMessages.splice(0)) receiveAppMessages(...message)
}
