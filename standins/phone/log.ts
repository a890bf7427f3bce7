/** What went over the bridge, in both directions. */
import { element } from './element'

interface Message {
  /** The number of the web view. */
  view: number
  method: string
  params: unknown
}

export const log: Message[] = []
export const logList = element('ol', { id: 'log' })

const LONGEST_TEXT = 200
const MOST_LINES = 200

export function note(view: number, method: string, params?: unknown) {
  log.push({ view, method, params })
  // Every request asks for the token, which would soon hide everything else.
  if (method === 'token') return
  const text = (JSON.stringify(params) ?? '').slice(0, LONGEST_TEXT)
  logList.prepend(element('li', {}, `${view} `, element('b', {}, method), ` ${text}`))
  if (logList.childElementCount > MOST_LINES) logList.lastElementChild!.remove()
}
