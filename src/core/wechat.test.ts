/*
 * Checks the WeChat login code and payment against a faked browser, address and bridge. For the
 * code, the surroundings come first, then the kept code, then the one in the query, and last the
 * trip to the consent page. Payment waits for the bridge if it isn't there yet.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { globals } from '@/screen/globals'
import { setStored } from '@/screen/storage'

/**
 * Vitest moves `vi.mock` above the imports, so what its factories use has to be hoisted too. The
 * tests change `appId` in this same object, which `loginCode` reads at each call.
 */
const { toast, config } = vi.hoisted(() => ({
  toast: vi.fn(),
  config: { AppConfig: { appId: 'wx1' }, WECHAT_AUTHORIZE_URL: 'https://consent.test/' },
}))
vi.mock('./navigation', () => ({ toast }))
vi.mock('./config', () => config)
const { loginCode, pay } = await import('./wechat')

beforeEach(() => {
  localStorage.clear()
  config.AppConfig.appId = 'wx1'
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('MicroMessenger/8')
  return () => {
    globals.isApp = false
    vi.unstubAllGlobals()
    vi.restoreAllMocks()
  }
})

it.each<[string, () => unknown]>([
  ['within the phone app', () => (globals.isApp = true)],
  ['in another browser', () => vi.restoreAllMocks()],
  ['without an account of ours', () => (config.AppConfig.appId = '')],
])('needs no code %s', async (_, change) => {
  // Even a kept code isn't given out here: the surroundings are checked before the store.
  setStored('wechat:code', 'kept')
  change()
  await expect(loginCode()).rejects.toThrow('无需获取')
})

it('takes the kept code, then the one that WeChat came back with, and fetches one else', async () => {
  // A plain object in place of `location` records the new `href` without leaving the page.
  const place = { href: 'https://a.test/?x=1#/pages/a' }
  vi.stubGlobal('location', place)
  vi.stubGlobal('getQueryVariable', () => 'new')
  expect(await loginCode('qr')).toEqual({ code: 'new', key: 'qr:code', name: 'qr' })
  setStored('qr:code', 'kept')
  expect(await loginCode('qr')).toMatchObject({ code: 'kept' })

  vi.stubGlobal('getQueryVariable', () => null)
  // Not awaited, because this promise never settles. The part after "#" is cut from the return
  // address.
  void loginCode()
  expect(place.href).toBe(
    'https://consent.test/?appid=wx1&redirect_uri=https%3A%2F%2Fa.test%2F%3Fx%3D1' +
      '&response_type=code&scope=snsapi_userinfo&state=STATE#wechat_redirect',
  )
})

it('pays as soon as WeChat is ready, and once', () => {
  const [ok, fail] = [vi.fn(), vi.fn()]
  const results = [{ err_msg: 'get_brand_wcpay_request:ok' }, { err_msg: 'other', errMsg: 'refused' }]
  const invoke = vi.fn((_name, _params, done) => done(results.shift()))
  // There is no bridge yet, so this only adds a listener. The second event finds it gone;
  // otherwise it would use up the "refused" result.
  pay({ id: 1 }, ok, fail)
  vi.stubGlobal('WeixinJSBridge', { invoke })
  for (let i = 0; i < 2; i++) document.dispatchEvent(new Event('WeixinJSBridgeReady'))
  expect(invoke).toHaveBeenCalledExactlyOnceWith('getBrandWCPayRequest', { id: 1 }, expect.anything())
  expect([ok, fail].map((call) => call.mock.calls.length)).toEqual([1, 0])

  // Now the bridge is there and is asked at once. Any `err_msg` but the ok one calls `fail` and
  // shows `errMsg`.
  pay({ id: 2 }, ok, fail)
  expect([ok, fail].map((call) => call.mock.calls.length)).toEqual([1, 1])
  expect(toast).toHaveBeenCalledExactlyOnceWith('refused')
})
