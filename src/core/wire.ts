/** How requests travel to the back end: with which headers, scrambled or not, and no longer than a minute. */
import { withQuery } from '@/screen/address'
import { getStored, setStored } from '@/screen/storage'
import { AppConfig } from './config'
import { parseJson } from './json'
import { scrambleKey, storedToken } from './login'
import { server } from './server'

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'
export type Headers = Record<string, string> & { Token: string }

export interface Request {
  address: string
  init: { method: Method; headers: Headers; body?: string }
}

interface Reply {
  status: number
  text: string
}

const TIME_OUT = 60_000
/** Older answers may no longer be true. */
const EARLY_FOR = 10_000

export function commonHeaders(): Headers {
  return {
    Token: storedToken(),
    Accept: 'application/json',
    Appverion: AppConfig.APP_VERSION,
    Port: AppConfig.PORT,
  }
}

/** The back end answers in the language that the screen speaks. */
export function keepLanguage(isEnglish: boolean) {
  setStored('CURRENT_LANG', isEnglish ? 'en-US' : 'zh-CN')
}

export function newHeaders(): Headers {
  const language = getStored<string>('CURRENT_LANG') || 'zh-CN'
  return {
    ...commonHeaders(),
    AcceptLanguage: language,
    'Accept-Language': language,
    'Content-Type': 'application/json',
  }
}

/** What the opener of the page has chosen. Without the phone app it holds as long as the tab is open, also after a reload. */
export function openerLanguage() {
  const language = getCookie('lang')
  if (getCookie('App')) return language
  try {
    if (language) sessionStorage.setItem('lang', language)
    return language || sessionStorage.getItem('lang')
  } catch {
    return language
  }
}

/** A phone app that answers within the call knows the latest token. Gives what ends the waiting for an answer. */
export function askAppForToken(headers: Headers) {
  const question: { method?: string } = {}
  sendMessageToApp('token', question, (answer) => {
    const token = (typeof answer === 'string' ? parseJson(answer) : answer)?.token
    if (token) headers.Token = token
    return 'once'
  })
  return () => {
    const name = `QEXApp_${question.method}`
    const functions = window as any
    if (!functions[name]) return
    // The phone app may still call it.
    functions[name] = () => {}
    setTimeout(() => delete functions[name], TIME_OUT)
  }
}

export function requestFor(method: Method, path: string, body: object, headers: Headers): Request {
  const address = `${server.address.replace(/\/$/, '')}/${path.replace(/^\//, '')}`
  return method === 'GET'
    ? { address: withQuery(address, { _t: Date.now() }), init: { method, headers } }
    : { address, init: { method, headers, body: JSON.stringify(body) } }
}

function isScrambled({ address, init }: Request) {
  return server.isSecurity && !!init.body && !(AppConfig.HM_URL && address.includes(AppConfig.HM_URL))
}

/** Sends one request and waits for its whole answer, but not for ever. Gives nothing where none came. */
export async function exchange(address: string, init: RequestInit): Promise<Reply | undefined> {
  const abort = new AbortController()
  const timer = setTimeout(() => abort.abort(), TIME_OUT)
  try {
    const answer = await fetch(address, { ...init, signal: abort.signal })
    return { status: answer.status, text: await answer.text() }
  } catch {
    return undefined
  } finally {
    clearTimeout(timer)
  }
}

/** Asks for what the page will ask for first, before its code is there. Only for what changes nothing. */
export function readEarly(method: 'GET' | 'POST', path: string, body: object = {}) {
  const headers = newHeaders()
  askAppForToken(headers)()
  const request = requestFor(method, path, body, headers)
  const early = { until: Infinity, reply: send(request) }
  window.earlyReads[nameOf(request)] = early
  // What got lost while the phone was waking up comes when the page asks anew.
  void early.reply.then((reply) => (early.until = reply ? Date.now() + EARLY_FOR : 0))
}

/** The answer to a request. One that was sent early serves the very same request only, login and language included. */
export function answerTo(request: Request): Promise<Reply | undefined> {
  const name = nameOf(request)
  const early = window.earlyReads[name]
  delete window.earlyReads[name]
  return early && Date.now() < early.until ? early.reply : send(request)
}

/** By its plain text: the same body isn't scrambled alike everywhere. */
function nameOf({ address, init }: Request) {
  return JSON.stringify([address.replace(/[?&]_t=\d+/, ''), init, scrambleKey()])
}

async function send(request: Request) {
  const { address, init } = request
  if (!isScrambled(request)) return exchange(address, init)
  // By its whole name: the start-up script puts `encode` alone in its place.
  const { encode } = await import('@/core/scrambler')
  return exchange(address, { ...init, body: await encode(init.body!, scrambleKey()) })
}
