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

const LONGEST = 200
const MOST = 200

export function note(view: number, method: string, params?: unknown) {
  log.push({ view, method, params })
  // Every request asks for the token, which would soon hide everything else.
  if (method === 'token') return
  const text = (JSON.stringify(params) ?? '').slice(0, LONGEST)
  logList.prepend(element('li', {}, `${view} `, element('b', {}, method), ` ${text}`))
  if (logList.childElementCount > MOST) logList.lastElementChild!.remove()
}
