import { beforeEach, describe, expect, it, vi } from 'vitest'
import { globals } from '@/screen/globals'
import { encode } from './encode'
import { ApiFailure, get, post } from './http'
import { keepKey, keepToken, storedToken } from './login'
import { findRows } from './paged-list'
import { server } from './server'
import { readEarly } from './wire'

const { toast, toLogin } = vi.hoisted(() => ({ toast: vi.fn(), toLogin: vi.fn() }))
vi.mock('./navigation', () => ({ toast, toLogin }))

const BUILT_IN = '-VLQR-'
const fetched = vi.fn()

function answer(body: unknown, status = 200) {
  const text = typeof body === 'string' ? body : JSON.stringify(body)
  fetched.mockResolvedValueOnce({ status, text: async () => text })
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetched.mockReset())
  vi.spyOn(console, 'log').mockImplementation(() => {})
  localStorage.clear()
  Object.assign(server, { address: 'https://factory.test/fast/com', isSecurity: false })
  Object.assign(globals, { hasPhone: false, isLogin: true })
  toast.mockReset()
  toLogin.mockReset()
  keepToken('mine')
})

describe('answers', () => {
  it('gives rows, total and sums of a list, and anything else as it came', async () => {
    answer({ code: 200, msg: 'ok', data: [1], totalCount: 0, extend: { sum: 3 } })
    expect(await post('/list')).toEqual({ msg: 'ok', data: { rows: [1], total: 0, sum: 3 } })
    answer({ code: 200, msg: 'ok', data: null, totalCount: 0 })
    expect(await post('/list')).toEqual({ msg: 'ok', data: { rows: [], total: 0 } })
    answer({ code: 200, msg: 'ok', data: 5 })
    expect(await post('/one')).toEqual({ code: 200, msg: 'ok', data: 5 })
    answer('', 204)
    expect(await post('/none')).toBe('')
  })

  it.each([
    [{ code: 500, msg: 'refused' }, 1],
    [{ code: 500, msg: '' }, 0],
    [{ code: 999, msg: 'the page says it' }, 0],
    [{ code: 4000, msg: 'really?' }, 0],
    ['<html>', 0],
    ['', 0],
    ['null', 0],
  ])('refuses %j and shows %i toasts', async (body, toasts) => {
    answer(body)
    const failure = await post('/x').catch((failure) => failure)
    expect(failure).toBeInstanceOf(ApiFailure)
    expect(failure).toMatchObject(typeof body === 'object' ? body : { msg: '' })
    answer(body)
    await post('/asked by the page itself', {}, true).catch(() => {})
    expect(toast).toHaveBeenCalledTimes(toasts)
  })

  it('drops a lost login, and lets nothing that belongs to an older one change anything', async () => {
    answer({ code: 401, msg: '' })
    const late = post('/x').catch(() => {})
    keepToken('newer')
    await late
    expect([storedToken(), globals.isLogin]).toEqual(['newer', true])

    for (let i = 0; i < 2; i++) answer({ code: 401, msg: '' })
    await Promise.allSettled([post('/x'), post('/y')])
    expect([storedToken(), globals.isLogin]).toEqual(['', false])
    vi.runAllTimers()
    expect(toLogin).toHaveBeenCalledExactlyOnceWith(true)
  })

  it('tells the phone app once that the login is lost, and leaves it no function that it never called', async () => {
    // The page may be one that the phone app has added by a command, which runs as in a browser.
    globals.hasPhone = true
    const messages: string[] = []
    const before = Object.keys(window).length
    vi.stubGlobal('android', {
      token: () => (messages.push('token'), '{"token":"of the phone"}'),
      login: () => messages.push('login'),
    })
    for (let i = 0; i < 2; i++) answer({ code: 401, msg: '' })
    await Promise.allSettled([post('/x'), post('/y')])
    vi.runAllTimers()
    expect(messages).toEqual(['token', 'token', 'login'])
    expect(toLogin).not.toHaveBeenCalled()
    expect(Object.keys(window).length).toBe(before + 1)
    vi.unstubAllGlobals()
  })

  it('opens one identity check for several refusals', async () => {
    for (let i = 0; i < 3; i++) answer({ code: 405, msg: 'who are you' })
    await Promise.allSettled([post('/a'), post('/b'), post('/c')])
    vi.advanceTimersByTime(1500)
    expect(toLogin).toHaveBeenCalledExactlyOnceWith(false, '/identity')
  })
})

describe('requests', () => {
  it('joins addresses and marks the time of a question', async () => {
    vi.setSystemTime(7)
    for (const path of ['/a?id=1', 'a']) {
      answer({ code: 200 })
      await get(path, { q: 'x+y' })
    }
    expect(fetched.mock.calls.map(([address]) => address)).toEqual([
      'https://factory.test/fast/com/a?id=1&q=x%2By&_t=7',
      'https://factory.test/fast/com/a?q=x%2By&_t=7',
    ])
  })

  it('knows what a slow server may do all the same: what was sent there, and not what was only read', async () => {
    fetched.mockImplementation(
      () => new Promise((resolve) => setTimeout(resolve, 30_000, { status: 504, text: async () => '' })),
    )
    const isSlow = [post('/x'), get('/x'), findRows('/list', {})].map((answer) =>
      answer.catch((failure) => failure.isSlow),
    )
    await vi.advanceTimersByTimeAsync(30_000)
    expect(await Promise.all(isSlow)).toEqual([true, false, false])
  })

  it.each(['https://stranger.test/', 'https://'])('gives the login to no other server such as %s', async (address) => {
    server.address = address
    answer({ code: 200 })
    await post('/x')
    expect(fetched.mock.calls[0]![1].headers.Token).toBe('')
  })
})

describe('a question that left before the page was there', () => {
  const SECOND = 1000
  it.each([
    ['still on its way after a long time', { answered: 15, asked: 12 }, 1],
    ['answered just now, after a long time', { answered: 12, asked: 13 }, 1],
    ['answered long ago', { answered: 1, asked: 12 }, 2],
    ['answered for somebody else', { answered: 1, asked: 2, login: 'newer' }, 2],
    ['lost by then', { lost: 1, asked: 2 }, 2],
  ])('%s', async (_, { answered, lost, asked, login }: Record<string, any>, questions) => {
    const reply = { status: 200, text: async () => '{"code":200}' }
    fetched.mockImplementationOnce(
      () =>
        new Promise((resolve, reject) => {
          if (lost) setTimeout(reject, lost * SECOND)
          else setTimeout(resolve, answered * SECOND, reply)
        }),
    )
    fetched.mockResolvedValueOnce(reply)
    readEarly('POST', '/x')
    await vi.advanceTimersByTimeAsync(asked * SECOND)
    if (login) keepToken(login)
    const answer = post('/x')
    await vi.advanceTimersByTimeAsync(5 * SECOND)
    expect(await answer).toEqual({ code: 200 })
    expect(fetched).toHaveBeenCalledTimes(questions)
  })
})

describe('scrambled', async () => {
  beforeEach(() => {
    server.isSecurity = true
    keepKey('session')
  })

  it.each([
    ['the session key', await encode('{"code":200}', 'session')],
    ['the built-in key', await encode('{"code":200}', BUILT_IN)],
    ['a JSON text around it', JSON.stringify(await encode('{"code":200}', 'session'))],
    ['no key at all', '{"code":200}'],
  ])('reads an answer under %s', async (_, text) => {
    answer(text)
    expect(await post('/x')).toEqual({ code: 200 })
  })

  it('takes an unreadable answer for a lost login, unless it is an error page on the way', async () => {
    answer('<html>', 502)
    await expect(post('/x')).rejects.toEqual(new ApiFailure())
    expect(storedToken()).toBe('mine')
    answer(await encode('{"code":200}', 'another'))
    await expect(post('/x')).rejects.toMatchObject({ code: 401 })
    expect(storedToken()).toBe('')
  })
})
