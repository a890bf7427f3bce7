/** A small back end in memory, with a demo factory in it. Its endpoints stand in `areas/`, their records in `factory/`. */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import { gzipSync } from 'node:zlib'
import { encode } from '../../src/core/encode'
import { answerPreflight } from '../cors'
import { Answer, judgement, Refusal, type Call, type Text } from './answers'
import { endpoints } from './areas'
import { withoutLogin } from './areas/account/sign-in'
import { readBody, readValues } from './bodies'
import { setClock } from './factory/dates'
import { keyOf, userOf } from './sessions'
import { resetTables } from './table'
import { createTestHandle, plannedAnswer } from './test-handle'

const HEADERS = 'Content-Type, Accept, Accept-Language, AcceptLanguage, Appverion, Port, Token'
/** The server in the address of a stored file: pages send it back as they know it, as on a phone in the local network. */
const SERVER = /https?:\/\/[^/"]+(?=\/storage\b)/g
const DONE: Text = ['操作成功', 'Done']

export interface BackendOptions {
  /** Scrambles bodies before a login has brought a key of its own. */
  builtInKey: string
}

/**
 * Each back end has a test handle and lastKeys of its own, but the tables are one list for the
 * whole module: a second back end would share its records, and a reset of either makes them anew
 * for both.
 */
export function createBackend({ builtInKey }: BackendOptions) {
  const test = createTestHandle()
  /** How each login's last body was scrambled, for the answers to requests that have none. */
  const lastKeys = new Map<string, string | undefined>()

  function reset() {
    test.reset()
    setClock()
    resetTables()
  }
  // Makes all records before the first request. lastKeys outlives later resets, so a login keeps
  // the way its answers are scrambled.
  reset()

  async function answer(request: IncomingMessage, response: ServerResponse) {
    // Comes before the body is read and the request is logged, so that a preflight neither shows
    // up in the log nor uses up a planned answer.
    if (answerPreflight(request, response, HEADERS)) return
    const { headers, method = 'GET' } = request
    const { pathname: path, searchParams } = new URL(request.url!, 'http://localhost')
    const token = String(headers.token ?? '')
    const isSecure = 'encrypted' in request.socket

    // The session's key comes from the end of its token: `staff-7-1a2b3c4d` gives `-3c4d-`. The
    // built-in key is offered as well, for bodies sent before a login.
    const sent = await readBody(request, [keyOf(token), builtInKey])
    // A bare list of ids stays one.
    const body = Array.isArray(sent.record)
      ? sent.record
      : sent.record && { ...readValues(searchParams), ...sent.record }
    // Test calls leave before `record` and `take`, so they stay out of the log and don't count
    // against `times`. Their answers go out without a key, as plain JSON.
    if (path.startsWith('/_test/')) return send(testAnswer(path, body))

    // A GET doesn't touch the entry and is answered under the key of the login's last other
    // request. If that came unscrambled, or there was none yet, the key is undefined and the
    // answer is plain.
    if (method !== 'GET') lastKeys.set(token, sent.key)
    const key = lastKeys.get(token)
    const logged = { method, path, headers, body }
    test.record(logged)
    const play = test.take(logged)
    // The delay comes before every other effect, so a broken, lost or planned answer can be late
    // too.
    if (play?.delay) await wait(play.delay)
    if (play?.broken) return breakOff(response)

    // Undefined when the play only delays, loses or changes the key: then the real endpoint still
    // runs below.
    const planned = play && plannedAnswer(play)
    response.statusCode = planned?.status ?? 200
    // A planned body goes out as it stands, neither zipped nor scrambled. The check is against
    // undefined, so an empty text counts as a body too.
    if (planned?.body !== undefined || planned?.status === 204) return response.end(planned.body)

    const address = `${method} ${path}`
    // Endpoints that work without a login answer under the built-in key, but only if there is a
    // key at all: a plain request gets a plain answer.
    const isUnderBuiltIn = address in withoutLogin || play?.builtInKey
    // Only the start of the header counts: `en-US,zh` gives English, while `zh-CN,en` or no header
    // gives Chinese.
    const translate = ([chinese, english]: Text) => (/^en/i.test(headers['accept-language'] ?? '') ? english : chinese)
    const content = planned
      ? { code: response.statusCode, msg: '', data: null, ...planned.members }
      : test.abridge(path, envelope(address, { body, token, translate }))
    // Stands after the endpoint has run, so its changes stay although the page never hears of
    // them. `broken` leaves before that.
    if (play?.lost) return breakOff(response)
    await send(content, key && isUnderBuiltIn ? builtInKey : key)

    async function send(content: object, key?: string) {
      const host = headers.host ?? headers[':authority']
      // Addresses are replaced in the finished text, which reaches them at any depth, and before
      // scrambling, after which the pattern would find none. `replaceAll` throws if the pattern
      // lacks its `g` flag. HTTP/2 requests may carry `:authority` in place of `host`.
      const text = JSON.stringify(content).replaceAll(SERVER, `${isSecure ? 'https' : 'http'}://${host}`)
      response.setHeader('Content-Type', key ? 'text/plain' : 'application/json')
      response.setHeader('Content-Encoding', 'gzip')
      response.end(gzipSync(key ? await encode(text, key) : text))
    }
  }

  function testAnswer(path: string, body: any) {
    if (path === '/_test/log') return test.log()
    if (path === '/_test/next') test.next(body)
    else if (path === '/_test/take-everything') judgement.takesEverything = body?.off === undefined
    else if (path === '/_test/leave-out') test.leaveOut(body)
    else if (path === '/_test/clock') setClock(body?.time)
    else if (path === '/_test/reset') reset()
    else return { code: 404, msg: `There is no ${path}` }
    return { code: 200 }
  }

  return {
    handle(request: IncomingMessage, response: ServerResponse) {
      // Failures of an endpoint become code 500 inside `envelope`, with HTTP status 200. What
      // arrives here failed around it, and would otherwise be an unhandled rejection, which by
      // default ends the Node process.
      answer(request, response).catch((error) => {
        console.error(error)
        response.writeHead(500).end()
      })
    },
    reset,
  }
}

/** Browsers send a request again by themselves when its connection breaks before any answer: so this one begins. */
function breakOff(response: ServerResponse) {
  // Promises one byte that never comes, so the browser sees a failed transfer and not an empty
  // answer. Without the flush, Node would hold the headers back until a body is written.
  response.writeHead(200, { 'Content-Length': 1 }).flushHeaders()
  response.socket?.end()
}

/**
 * A plain result becomes `data`; the parts of an `Answer` stand beside it, so a page of a list
 * gives `data` and `totalCount` next to `code` and `msg`. Refusals keep their own code and text.
 */
function envelope(address: string, call: Omit<Call, 'user'>) {
  const { translate } = call
  try {
    const result = run(address, call)
    const { msg = DONE, ...parts } = result instanceof Answer ? result.parts : { data: result }
    return { code: 200, msg: translate(msg), data: null, ...parts }
  } catch (error) {
    if (error instanceof Refusal) return { code: error.code, msg: translate(error.text), data: error.data }
    console.error(error)
    return { code: 500, msg: `${address}: ${error}`, data: null }
  }
}

function run(address: string, call: Omit<Call, 'user'>) {
  const user = userOf(call.token)
  const open = withoutLogin[address]
  // A call without a body is refused even where no login is needed. The login is checked before
  // the address, so a stranger asking for an unknown address gets 401, not 404.
  if (!call.body || !(open || user)) throw new Refusal(['登录已失效，请重新登录', 'Please sign in again'], 401)
  const endpoint = open ?? endpoints[address]
  if (!endpoint) throw new Refusal([`没有这个接口：${address}`, `The back end has no ${address}`], 404)
  // At an endpoint that needs no login, `user` may be undefined in spite of its type.
  return endpoint({ ...call, user: user! })
}
