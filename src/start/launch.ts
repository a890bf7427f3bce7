/** The launch values: who opened this page, for whom, in which language. */

export function getQueryVariable(name: string): string | null {
  const { hash, search } = location
  const query = hash.includes('?') ? hash.slice(hash.indexOf('?') + 1) : search.slice(1)
  for (const pair of query.split('&')) {
    const [key, value] = splitAtFirst(pair, '=')
    if (value !== undefined && key.toLowerCase() === name.toLowerCase()) return unescapeText(value)
  }
  return null
}

export function getCookie(name: string): unknown {
  const app = launchRecord()
  if (app) return app[name] || ''
  for (const pair of document.cookie.split('; ')) {
    const [key, value] = splitAtFirst(pair, '=')
    if (key === name && value !== undefined) return unquote(unescapeText(value))
  }
  return null
}

function launchRecord(): Record<string, unknown> | undefined {
  const text = getQueryVariable('app')
  if (!text) return
  try {
    const app = JSON.parse(text)
    return typeof app === 'object' && app ? app : undefined
  } catch {
    // A broken launch parameter must not keep the page from starting.
  }
}

/** Where the browser refuses its local storage, stored values are cookies too, written as JSON. */
function unquote(value: string) {
  try {
    const text = JSON.parse(value)
    if (typeof text === 'string') return text
  } catch {
    // A plain value.
  }
  return value
}

/** One character for each escape, as the phone app and older pages write them; "+" stays. */
function unescapeText(text: string) {
  return text.replace(/%u([\da-f]{4})|%([\da-f]{2})/gi, (_, unit, code) =>
    String.fromCharCode(parseInt(unit || code, 16)),
  )
}

function splitAtFirst(text: string, mark: string): [string, string?] {
  const at = text.indexOf(mark)
  return at < 0 ? [text] : [text.slice(0, at), text.slice(at + 1)]
}
