/*
 * Drives the user store with a mocked `post`, so that each test decides what the back end answers
 * and when. The store is made once and shared by all tests here, which is why its token and rights
 * are put back through its own setters before each one. Much of this is about timing: answers that
 * come late, get lost or belong to a former login.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import { storedToken } from '@/core/login'
import { server } from '@/core/server'
import { globals } from '@/screen/globals'
import { onPage } from '../../tests/page'
import { Power } from './permissions'
import { useUser, useUserStore } from './user'

/**
 * Mock factories are lifted above the imports, so what they use has to be made there too.
 */
const { post, leaveForConsent } = vi.hoisted(() => ({ post: vi.fn(), leaveForConsent: vi.fn() }))
// Only `post` is replaced: the store and these tests need the real `ApiFailure`.
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post }))
vi.mock('@/core/wechat', () => ({ leaveForConsent }))
vi.mock('@/core/config', async (original) => ({
  ...(await original<object>()),
  WECHAT_AUTHORIZE_URL: 'https://consent.test/',
}))

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  server.address = '/fast/com'
  globals.isLogin = false
  post.mockReset()
  useUserStore().setToken('')
  useUserStore().setUser({ power: '' })
})

// The store puts commas around the list: "3,11" becomes ",3,11," and splits into entries of which
// one is exactly 11. "111,1" contains the digits but no such entry.
it.each([
  ['*', true],
  ['3,11', true],
  ['111,1', false],
  ['', false],
])('the rights %j hold number 11: %s', (power, holds) => {
  const store = useUserStore()
  store.setUser({ power })
  expect(store.hasPower(Power.ManageOutsourcing)).toBe(holds)
})

it('signs in, and takes no record of a user whose login was lost meanwhile', async () => {
  const store = useUserStore()
  post
    .mockResolvedValueOnce({ data: { token: 'mine', key: 'k1', user: { power: '1' } } })
    .mockResolvedValueOnce({ data: { power: '*' } })
  expect(await store.login({})).toBe(true)
  expect([storedToken(), globals.isLogin]).toEqual(['mine', true])
  // The token stays "mine", so it is this flag alone that makes the store drop the second answer.
  globals.isLogin = false
  expect(await store.getUserInfo()).toBeNull()
  expect(store.hasPower(Power.ManageOutsourcing)).toBe(false)
})

it('asks anew for a new user, and hears nothing more of the one before', async () => {
  const store = useUserStore()
  const answers: ((answer: object) => void)[] = []
  // Each request stays open until the test answers it, in the order it likes.
  post.mockImplementation(() => new Promise((answer) => answers.push(answer)))
  store.setToken('old')
  const before = store.getUserInfo()
  void store.logout()
  store.setToken('new')
  const now = store.getUserInfo()
  // Logging out sends its request at once, so it lies between the two questions for the record.
  const [oldRecord, goodbye, newRecord] = answers
  newRecord!({ data: { power: '*' } })
  // By now the token is "new", so the late goodbye must not clear it.
  goodbye!({})
  oldRecord!({ data: { power: '1' } })
  expect([await before, await now]).toEqual([null, { power: '*' }])
  expect([storedToken(), store.user.power]).toEqual(['new', '*'])
})

it('gives a page its rights, too, when the first answer got lost', async () => {
  vi.useFakeTimers()
  useUserStore().setToken('mine')
  // The record needs its `user`: without one the store would still count it as unknown.
  post.mockRejectedValueOnce(new ApiFailure()).mockResolvedValue({ data: { power: '11', user: { id: 1 } } })
  const { hasPower } = onPage(useUser).result
  await vi.runAllTimersAsync()
  expect([hasPower(Power.ManageOutsourcing), post.mock.calls.length]).toEqual([true, 2])
  vi.useRealTimers()
})

it('stops asking WeChat for a new code after the third failure of any kind', async () => {
  const store = useUserStore()
  const request = { code: 'old', name: 'qr', key: 'qr:code', appId: 'wx1', surl: 'https://a.test/' }
  // The 500 counts as the first failure, so only the next two 404s lead to the consent page, and
  // the last one doesn't.
  for (const code of [500, 404, 404, 404]) {
    post.mockRejectedValueOnce(new ApiFailure({ data: { code } }))
    expect(await store.thirdLogin(request)).toBe(code)
  }
  expect(leaveForConsent.mock.calls).toEqual([
    ['wx1', 'https://a.test/'],
    ['wx1', 'https://a.test/'],
  ])
  expect(store.thirdInfo).toEqual({ isLogin: true })
})
