/**
 * The stored login: its token and its session key. A link may name any server, so the login is kept with the
 * server that gave it, and no other server ever gets it.
 */
import { getStored, removeStored, setStored } from '@/screen/storage'
import { AppConfig } from './config'
import { parseJson } from './json'
import { absolute, chooseServer, server } from './server'

const SERVER_KEY = 'TokenServer'
/** Which login of a cookie was taken last. */
const TAKEN_KEY = 'TokenTaken'
/** Logins that have ended, the latest last. Links still bring them. */
const ENDED_KEY = 'TokensEnded'
const ENDED_KEPT = 20
/** The dashboard leaves there whose figures the wage list asks for. */
const COMPANY_KEY = 'companyId'

export function storedToken(): string {
  return (isForThisServer() && getStored(AppConfig.TOKEN_KEY)) || ''
}

export function storedKey(): string {
  return (isForThisServer() && getStored(AppConfig.KEY)) || ''
}

/** The key for bodies: the session's own, or the built-in one. */
export function scrambleKey(): string {
  return storedKey() || AppConfig.SECRUIT_KEY
}

/** Server, login and scrambling, as the opener of the document decides them. */
export function readOpener() {
  const named = getCookie('url')
  // A login for a server that isn't used is none for the one that is.
  if (chooseServer(named) || !named) {
    const Token = getCookie('Token')
    const isCookie = parseJson(getQueryVariable('app') ?? '')?.Token !== Token
    takeLogin({ Token, k: getCookie('k'), App: getCookie('App') }, isCookie)
  }
  server.isSecurity = !!getCookie('isSecurity')
}

interface LaunchLogin {
  Token?: string
  k?: string
  /** The phone app gives it, which signs its user in by itself and knows the latest. */
  App?: unknown
}

/**
 * Takes the login that a page is opened with. In a browser a cookie's only once: it comes again with each reload, which
 * must not undo a later sign-in. An address loses it at once, so that whoever opens his link again means it.
 */
export function takeLogin({ Token, k, App }: LaunchLogin, isCookie = false) {
  if (Token) {
    if (!App && (isCookie ? wasTaken(Token) : hasEnded(Token))) return
    if (isCookie) setStored(TAKEN_KEY, traceOf(Token))
    keepToken(Token)
  }
  if (k) keepKey(k)
}

const wasTaken = (token: string) => isForThisServer() && getStored(TAKEN_KEY) === traceOf(token)

const endedLogins = () => getStored<number[]>(ENDED_KEY) ?? []
const keepEnded = (traces: number[]) => setStored(ENDED_KEY, traces.slice(-ENDED_KEPT))
const hasEnded = (token: string) => endedLogins().includes(traceOf(token))

/** Whether taking it from an address would change the login. */
export const isOtherLogin = (token = '') => !!token && token !== storedToken() && !hasEnded(token)

/** Names whoever is signed in for work that everybody does for himself: colleagues may share a phone. */
export const ownMark = () => traceOf(storedToken())

/** Enough to know a token again, too little to use it. */
function traceOf(token: string) {
  return [...String(token)].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 1e14, 0)
}

export function keepToken(token: string) {
  if (!isForThisServer()) removeStored(AppConfig.KEY)
  // Whoever signs in now may work for another company.
  if (getStored(AppConfig.TOKEN_KEY) !== token) removeStored(COMPANY_KEY)
  // Some back ends give a user the same one again.
  keepEnded(endedLogins().filter((ended) => ended !== traceOf(token)))
  setStored(AppConfig.TOKEN_KEY, token)
  setStored(SERVER_KEY, absolute(server.address))
}

export function keepKey(key: string) {
  if (isForThisServer()) setStored(AppConfig.KEY, key)
}

export function dropLogin() {
  // Whoever opens a link to another server stays signed in to his own.
  if (!isForThisServer()) return
  const token = storedToken()
  if (token) keepEnded([...endedLogins(), traceOf(token)])
  removeStored(AppConfig.TOKEN_KEY)
  removeStored(AppConfig.KEY)
}

function isForThisServer() {
  const owner = getStored(SERVER_KEY) || absolute(AppConfig.URL + AppConfig.PORT)
  return owner === absolute(server.address)
}
