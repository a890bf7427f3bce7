/** Lets tests decide how the back end answers next, and read what it was asked. */
import type { IncomingHttpHeaders } from 'node:http'
import { judgement } from './answers'

/**
 * The next answers of a path. With members of an answer, a status or a body, that is the answer, and nothing is done;
 * without them the real one comes, late or under the other key if that is asked for.
 */
export interface Play {
  path: string
  /** How many answers, 1 if not given. */
  times?: number
  /** Only requests with this login, so that tests can share the back end. */
  token?: string
  /** Only requests whose body has these members. */
  where?: Record<string, unknown>
  /** In milliseconds. */
  delay?: number
  /** The request is lost on its way: nothing is done. */
  broken?: boolean
  /** The work is done, but the answer is lost. */
  lost?: boolean
  /** HTTP status. With 204 the answer is empty. */
  status?: number
  /** The answer's whole text, such as the page of a gateway. */
  body?: string
  /** Scrambles with the built-in key, whatever the session's is. */
  builtInKey?: boolean
  code?: number
  msg?: string
  data?: unknown
  totalCount?: unknown
  extend?: object
  key?: string
}

export interface LoggedRequest {
  method: string
  path: string
  headers: IncomingHttpHeaders
  body: unknown
}

const LOG_LENGTH = 1000

/** The front end writes its paths in both ways. */
const withSlash = (path: string) => path.replace(/^\/?/, '/')

export function createTestHandle() {
  let plays: Play[] = []
  let log: LoggedRequest[] = []
  /** What the answers of a path lack. */
  const missing = new Map<string, string[]>()

  return {
    next(play: Play) {
      plays.push({ times: 1, ...play, path: withSlash(play.path) })
    },

    /** What was planned for this request. */
    take({ path, headers, body }: LoggedRequest) {
      const play = plays.find(
        (play) =>
          play.path === path &&
          (!play.token || play.token === headers.token) &&
          Object.entries(play.where ?? {}).every(([name, value]) => String(Object(body)[name]) === String(value)),
      )
      if (play && !--play.times!) plays = plays.filter((other) => other !== play)
      return play
    },

    record(request: LoggedRequest) {
      log = [...log.slice(1 - LOG_LENGTH), request]
    },

    log: () => log,

    leaveOut({ path, members }: { path: string; members: string[] }) {
      missing.set(withSlash(path), members)
    },

    /** An answer of a path as the real back end may give it: without all that was left out, wherever it stands. */
    abridge<Content extends object>(path: string, content: Content): Content {
      const members = missing.get(path)
      const isKept = (name: string, value: unknown) => (members!.includes(name) ? undefined : value)
      return members ? JSON.parse(JSON.stringify(content, isKept)) : content
    },

    reset() {
      plays = []
      log = []
      missing.clear()
      judgement.takesEverything = false
    },
  }
}

const MEMBERS = ['code', 'msg', 'data', 'totalCount', 'extend', 'key']

/** The answer that was planned, if one was. */
export function plannedAnswer(play: Play) {
  const { status, body } = play
  const members = Object.entries(play).filter(([name]) => MEMBERS.includes(name))
  return status || body !== undefined || members.length
    ? { status, body, members: Object.fromEntries(members) }
    : undefined
}
