/** The message bridge to the phone app, whose web views come in three kinds. */

type Params = Record<string, unknown> | string | undefined

/** An Android interface answers these by its return value, before the call is over. */
const ANSWERED_AT_ONCE = ['token', 'companyId', 'companySN', 'language', 'location', 'H5GetAppWiFi', 'wifiinfo']

/** The functions on the window through which the phone app answers. */
const answers = window as unknown as Record<string, HostAnswer>

const RETRY_AFTER = 100
const LAST_ATTEMPT = 2

/** `attempt` counts the function's own retries, from 0. Callers leave it out. */
export function sendMessageToApp(method: string, params?: Params, callback?: HostAnswer, attempt = -1): void {
  const isFirst = attempt < 0
  if (isFirst) console.log('app ←', method, params)
  try {
    if (isFirst && callback) expectAnswer(params, callback)
    if (deliver(method, params, callback)) return
    // The phone app may put its interface into the page a moment after the page has started.
    if (attempt < LAST_ATTEMPT) setTimeout(() => sendMessageToApp(method, params, callback, attempt + 1), RETRY_AFTER)
    else if (callback) delete answers[answerName(params)]
  } catch (error) {
    console.error('app ←', method, error)
  }
}

const answerName = (params: Params) => `QEXApp_${typeof params === 'object' ? params.method : params}`

/** Makes the global function through which the phone app answers, and names it in the parameters. */
function expectAnswer(params: Params, callback: HostAnswer) {
  if (params === undefined || params === null) throw new Error('a message that wants an answer needs parameters')
  if (typeof params === 'object') params.method = `tt${Math.floor(Date.now() * Math.random())}`
  const name = answerName(params)
  answers[name] = (answer) => {
    if (callback(answer)) delete answers[name]
  }
}

function deliver(method: string, params: Params, callback?: HostAnswer): boolean {
  const page = window as any
  // A copy, because a reactive record can't leave the page.
  const copy = params === undefined ? undefined : JSON.parse(JSON.stringify(params))

  const handler = page.webkit?.messageHandlers?.[method]
  if (handler) {
    handler.postMessage(copy)
    return true
  }
  if (typeof page[method] === 'function') {
    page[method](copy)
    return true
  }
  if (page.android?.[method]) {
    // The interface object only takes calls on itself, and only texts.
    const answer =
      params === undefined
        ? page.android[method]()
        : page.android[method](typeof params === 'string' ? params : JSON.stringify(params))
    if (callback && answer && ANSWERED_AT_ONCE.includes(method)) callback(answer)
    return true
  }
  return false
}

export function addCallback(method: string, _params: unknown, callback: (data: unknown) => void) {
  window.__QEXAppCallbacks__[method] = callback
}

export function wifiPushed(data: unknown) {
  console.log('app → wifi', data)
  window.__QEXAppCallbacks__.wifi?.(data)
}
