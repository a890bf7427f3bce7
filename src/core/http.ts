/**
 * The one way to the back end: adds the headers, scrambles, sends, unscrambles, and deals with the answer codes
 * that concern everybody. What comes back is the answer, or a failure of which `tellFailure` says what the user hasn't
 * been told yet.
 */
import { globals } from '@/screen/globals'
import { withQuery } from '@/screen/address'
import { hideLoading } from '@/screen/loading'
import { topPage } from '@/screen/page-stack'
import { setStored } from '@/screen/storage'
import { AppConfig, IDENTITY_ROUTE, STATIC_HOST } from './config'
import { parseJson } from './json'
import { dropLogin, scrambleKey, storedToken } from './login'
import { toast, toLogin } from './navigation'
import { server } from './server'
import {
  answerTo,
  askAppForToken,
  commonHeaders,
  exchange,
  newHeaders,
  requestFor,
  type Method,
  type Request,
} from './wire'

export interface ApiResponse<T = unknown> {
  code: number
  msg: string
  data: T
  /** On lists: the number of rows in all pages. */
  totalCount?: number
  /** On lists: sums and counts to show beside the rows. */
  extend?: Record<string, unknown>
  key?: string
}

/** The data of a list answer: its rows, their number in all pages, and the sums that came with them. */
export type Rows<T, Sums = unknown> = { rows: T[]; total: number } & Sums

/** What a successful request gives. Lists come without `code`. */
export interface Answer<T> {
  code?: number
  msg: string
  data: T
}

/** Any answer but a success. Without a `code` nothing, or nothing readable, came back. */
export class ApiFailure {
  code?: number
  msg = ''
  data?: any
  /** No answer came for so long that what was sent may well have been done, whatever a look finds right afterwards. */
  isSlow = false

  constructor(envelope: Partial<ApiResponse> = {}) {
    Object.assign(this, envelope)
  }
}

/** The back end wants to be asked again by someone who has read its question. */
export const IN_DOUBT = 4000

/** What a service throws where it sees by itself that something can't be done. Without a reason, the page finds words. */
export const refused = (reason = '') => new ApiFailure({ code: 1000, msg: reason })
/** What it throws where only the user can decide: he is asked, and the work sent again with his yes. */
export const inDoubt = (question: string) => new ApiFailure({ code: IN_DOUBT, msg: question })

/** No answer came back, so that the work may have been done all the same. */
export const isUnanswered = (failure: unknown) => failure instanceof ApiFailure && !failure.code
/** The back end has answered that it won't. */
export const isRefusal = (failure: unknown) => failure instanceof ApiFailure && !!failure.code
/** For what one can do without: `.catch(nothingIfRefused)`. A lost answer stays a failure. */
export function nothingIfRefused(failure: unknown): undefined {
  if (!isRefusal(failure)) throw failure
}
/** For what is read before something is sent: `.catch(nothingSent)`. However slow it was, nothing can have been done. */
export function nothingSent(failure: unknown): never {
  if (failure instanceof ApiFailure) failure.isSlow = false
  throw failure
}
/** In the back end's words, where it has any. */
export const reasonOf = (failure: unknown) => (failure instanceof ApiFailure && failure.code && failure.msg) || ''

/** In ms. Gateways give up after half a minute, while the back end goes on. */
const SLOW = 20_000

const BEFORE_LOGIN = 1500
const UNREADABLE = { code: 401, msg: '登录信息失效，请重新进入小程序' }

export const ApiClient = {
  /** `isQuiet` keeps a refusal from the user: for what a page asks by itself and can do without. */
  get: <T = unknown>(path: string, params: object = {}, isQuiet?: boolean) =>
    request<T>('GET', withQuery(path, params as Record<string, unknown>), undefined, isQuiet),
  post: <T = unknown>(path: string, body?: object, isQuiet?: boolean) => request<T>('POST', path, body, isQuiet),
  put: <T = unknown>(path: string, body?: object) => request<T>('PUT', path, body),
  delete: <T = unknown>(path: string, body?: object) => request<T>('DELETE', path, body),
}

export const { get, post } = ApiClient

async function request<T>(method: Method, path: string, body: object = {}, isQuiet = false): Promise<Answer<T>> {
  const headers = newHeaders()
  const forgetAnswer = askAppForToken(headers)
  const since = Date.now()
  try {
    return await receive<T>(requestFor(method, path, body, headers), isQuiet)
  } catch (failure) {
    // The phone's clock may have been put back.
    if (isUnanswered(failure)) (failure as ApiFailure).isSlow = method !== 'GET' && Math.abs(Date.now() - since) >= SLOW
    throw failure
  } finally {
    forgetAnswer()
  }
}

async function receive<T>(request: Request, isQuiet: boolean): Promise<Answer<T>> {
  const page = topPage.value
  // An answer of the phone app that comes later changes nothing.
  const { Token } = request.init.headers
  appToken = Token === storedToken() ? '' : Token
  const { status, text } = (await answerTo(request)) ?? noAnswer()
  if (status === 204) return '' as never

  const envelope = await readBody(text, status)
  if (envelope.code === 200) {
    if (envelope.key) setStored(AppConfig.SESSION_KEY, envelope.key)
    if (!('totalCount' in envelope)) return envelope as Answer<T>
    const rows = { rows: envelope.data ?? [], total: envelope.totalCount, ...envelope.extend }
    return { data: rows as T, msg: envelope.msg }
  }

  if (envelope.code === 401) loginLost(Token)
  else if (envelope.code === 405) checkIdentity(envelope.msg)
  else if (!isQuiet) {
    hideLoading(page)
    if (envelope.msg && envelope.code < 1000 && envelope.code !== 999) toast(envelope.msg)
  }
  throw new ApiFailure(envelope)
}

function noAnswer(): never {
  throw new ApiFailure()
}

async function readBody(text: string, status: number): Promise<ApiResponse> {
  if (!text) throw new ApiFailure()
  let body = parseJson(text) ?? text
  if (typeof body === 'string' && server.isSecurity) {
    const plain = await unscramble(body)
    // An error page of something between us and the back end says nothing about the login.
    if (plain === false && (status < 200 || status > 299)) throw new ApiFailure()
    body = plain === false ? UNREADABLE : parseJson(plain)
  }
  if (typeof body !== 'object' || !body) throw new ApiFailure()
  return body
}

/** Answers to a login that has just changed may still come under the built-in key. */
async function unscramble(text: string) {
  const { decode } = await import('./scrambler')
  const plain = decode(text, scrambleKey())
  return plain === false ? decode(text, AppConfig.SECRUIT_KEY) : plain
}

/** The token that the latest request got from the phone app, where it isn't the stored one. */
let appToken = ''
let loginTimer = 0

function loginLost(token: string) {
  // Whoever has signed in since this request left stays signed in.
  if (token !== (appToken || storedToken())) return
  globals.isLogin = false
  if (token === storedToken()) dropLogin()
  // Several requests may fail together.
  if (loginTimer) return
  if (globals.hasPhone) sendMessageToApp('login')
  loginTimer = window.setTimeout(() => {
    loginTimer = 0
    if (!globals.hasPhone && !globals.isLogin) toLogin(true)
  }, BEFORE_LOGIN)
}

let identityTimer = 0

function checkIdentity(msg: string) {
  if (msg) toast(msg)
  clearTimeout(identityTimer)
  identityTimer = window.setTimeout(() => toLogin(false, IDENTITY_ROUTE), BEFORE_LOGIN)
}

export interface Upload {
  url: string
  file: Blob
  /** The form field that carries the file. */
  name: string
  /** Further form fields. They stand before the file. */
  formData?: Record<string, string>
  header?: Record<string, string>
}

/** Uploads one file as a form. The caller reads the answer's code itself. */
export async function uploadFile({ url, file, name, formData = {}, header = {} }: Upload) {
  const isWhole = url.includes(STATIC_HOST) || /^\w+:/.test(url)
  const address = isWhole ? url : server.address + url
  const form = new FormData()
  for (const field of Object.keys(formData)) form.append(field, formData[field]!)
  form.append(name, file)

  const headers: Record<string, string> = { ...header, ...commonHeaders() }
  // The login is nobody else's.
  if (!address.startsWith(server.address)) delete headers.Token
  const { status, text } = (await exchange(address, { method: 'POST', headers, body: form })) ?? noAnswer()
  return { status, data: text && (await readUploadAnswer(text)) }
}

async function readUploadAnswer(text: string) {
  const body = parseJson(text) ?? text
  if (typeof body !== 'string' || !server.isSecurity) return body
  const plain = await unscramble(body)
  return plain === false ? UNREADABLE : parseJson(plain)
}
