/*
 * Checks how launch values are read from the address and cookies, and how messages reach the phone
 * app and its answers come back. The functions are called as globals, so the start-up script has
 * to run first. Address, cookies and window are shared by the tests, so they are reset between
 * cases.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'

const page = window as any
const app = (record: object) => encodeURIComponent(JSON.stringify(record))

function at(address: string, cookies: Record<string, string> = {}) {
  // Changes the address without loading a page. Cookies of the case before are then expired, or
  // they would answer for this one.
  history.replaceState(null, '', address)
  for (const pair of document.cookie.split('; ')) document.cookie = `${pair.split('=')[0]}=; expires=${new Date(0)}`
  for (const name in cookies) document.cookie = `${name}=${cookies[name]}`
}

describe('launch values', () => {
  it.each([
    ['the hash goes before the search part', `/?app=${app({ k: 'y' })}#/a?app=${app({ k: 'x' })}`, {}, 'x'],
    ['a hash without a query leaves it to the search part', `/?app=${app({ k: 'y' })}#/a`, {}, 'y'],
    ['letter case does not matter, other names do', `/#/a?myapp=1&APP=${app({ k: 'x' })}`, {}, 'x'],
    ['an app record silences the cookies', `/#/a?app=${app({ Token: 1 })}`, { k: 'c' }, ''],
    ['an empty one does not', '/#/a?app=', { k: 'c' }, 'c'],
    ['a broken one neither', '/#/a?app=%7Bbroken', { k: 'c' }, 'c'],
    ['only the whole name of a cookie counts', '/', { xk: '1', url: 'k=2' }, null],
    ['a cookie that was written as storage is read as its text', '/', { k: escape('"a+b"') }, 'a+b'],
    ['each escape is one character, and "+" stays', `/#/a?app=%7B%22k%22:%22%u4e2d+%E9%22%7D`, {}, '中+é'],
  ])('%s', (_, address, cookies, value) => {
    at(address, cookies)
    expect(getCookie('k')).toBe(value)
  })
})

describe('bridge', () => {
  beforeEach(() => {
    vi.useFakeTimers()
    vi.spyOn(console, 'log').mockImplementation(() => {})
    vi.spyOn(console, 'error').mockImplementation(() => {})
    return () => {
      vi.useRealTimers()
      vi.restoreAllMocks()
      // A host left on the window would take the next test's message, since the first one found
      // wins: webkit, then a window function, then android.
      for (const name of ['webkit', 'android', 'share']) delete page[name]
    }
  })

  it('reaches each kind of web view', () => {
    const postMessage = vi.fn()
    page.webkit = { messageHandlers: { share: { postMessage } } }
    sendMessageToApp('share', { title: 'a' })
    expect(postMessage).toHaveBeenCalledWith({ title: 'a' })

    delete page.webkit
    page.share = vi.fn()
    sendMessageToApp('share', 'text')
    expect(page.share).toHaveBeenCalledWith('text')

    delete page.share
    page.android = {
      kind: 'interface',
      share(this: { kind: string }, ...params: unknown[]) {
        expect([this.kind, ...params]).toEqual(['interface', '{"title":"a"}'])
      },
      pageOnLoad: vi.fn(),
    }
    sendMessageToApp('share', { title: 'a' })
    sendMessageToApp('pageOnLoad')
    // Without parameters the interface method gets no argument at all, not even undefined.
    expect(page.android.pageOnLoad).toHaveBeenCalledWith()
  })

  it('takes an answer at once or later, and forgets the callback when it says so', () => {
    const answers: unknown[] = []
    let sent: any
    page.android = { token: (text: string) => ((sent = JSON.parse(text)), { token: 'now' }) }
    // `push` gives the new length: 1 > 1 keeps the callback, 2 > 1 has its global function
    // removed.
    sendMessageToApp('token', {}, (answer) => answers.push(answer.token) > 1)
    expect(answers).toEqual(['now'])
    page[`QEXApp_${sent.method}`]({ token: 'later' })
    expect(answers).toEqual(['now', 'later'])
    expect(page).not.toHaveProperty(`QEXApp_${sent.method}`)
  })

  it('waits 300 ms for the phone app, and no longer', () => {
    // Tries run at 0, 100, 200 and 300 ms. A function that appears at 250 is met by the last one,
    // at 350 by none.
    sendMessageToApp('share', {})
    vi.advanceTimersByTime(250)
    page.share = vi.fn()
    vi.advanceTimersByTime(1000)
    expect(page.share).toHaveBeenCalledOnce()

    delete page.share
    sendMessageToApp('share', {})
    vi.advanceTimersByTime(350)
    page.share = vi.fn()
    vi.advanceTimersByTime(1000)
    expect(page.share).not.toHaveBeenCalled()
  })

  it('drops a message that wants an answer but has nothing to carry its name', () => {
    page.share = vi.fn()
    // Naming the answer throws before anything is delivered or a retry is set, so waiting changes
    // nothing.
    sendMessageToApp('share', undefined, () => {})
    vi.advanceTimersByTime(1000)
    expect(page.share).not.toHaveBeenCalled()
  })
})
