/**
 * The few values that outlive a page, as JSON under their key. They lie in the browser's local storage; where the
 * browser refuses it, in a session cookie each; and what neither takes stays in memory as long as the document.
 */
interface Keeper {
  read(key: string): string | null
  write(key: string, text: string): void
  remove(key: string): void
}

const cookies: Keeper = {
  read(key) {
    const pair = document.cookie.split('; ').find((pair) => pair.startsWith(`${key}=`))
    return pair ? unescape(pair.slice(key.length + 1)) : null
  },
  write(key, text) {
    document.cookie = `${key}=${escape(text)}`
  },
  remove(key) {
    if (this.read(key) !== null) document.cookie = `${key}=; expires=Thu, 01 Jan 1970 00:00:00 GMT`
  },
}

const keeper = localStorageWorks()
  ? {
      read: (key: string) => localStorage.getItem(key),
      write: (key: string, text: string) => localStorage.setItem(key, text),
      remove: (key: string) => localStorage.removeItem(key),
    }
  : cookies

const refused = new Map<string, string>()

function localStorageWorks() {
  const probe = 'localStorage'
  try {
    localStorage.setItem(probe, '1')
    if (localStorage.getItem(probe) !== '1') return false
    localStorage.removeItem(probe)
    return true
  } catch {
    return false
  }
}

/** The stored value, or undefined. A text that is no JSON was written by someone else and is given as it is. */
export function getStored<T = any>(key: string): T | undefined {
  const text = refused.get(key) ?? keeper.read(key)
  if (text === null) return undefined
  try {
    return JSON.parse(text)
  } catch {
    return text as T
  }
}

export function setStored(key: string, value: unknown) {
  const text = JSON.stringify(value)
  if (text === undefined) return removeStored(key)
  refused.delete(key)
  try {
    keeper.write(key, text)
    if (keeper.read(key) === text) return
  } catch {
    // Full, or forbidden since the start.
  }
  keeper.remove(key)
  refused.set(key, text)
}

export function removeStored(key: string) {
  refused.delete(key)
  keeper.remove(key)
}
