/** What a page can do within WeChat's own browser: sign in without a password, and pay. */
import { withQuery } from '@/screen/address'
import { globals } from '@/screen/globals'
import { getStored } from '@/screen/storage'
import { AppConfig, WECHAT_AUTHORIZE_URL } from './config'
import { toast } from './navigation'

export function isInWechat() {
  return !globals.isApp && /micromessenger/i.test(navigator.userAgent)
}

/** Has WeChat ask the user for consent to a login. It comes back to the address with a code in the query. */
export function leaveForConsent(appid: string, address?: string) {
  const query = { appid, redirect_uri: address, response_type: 'code', scope: 'snsapi_userinfo', state: 'STATE' }
  location.href = `${withQuery(WECHAT_AUTHORIZE_URL, query)}#wechat_redirect`
}

export interface LoginCode {
  code: string
  /** Where the code is kept on the device. */
  key: string
  name: string
}

export const NO_CODE_NEEDED = '无需获取'

/** The code for a WeChat login. While the page leaves to fetch one, the promise stays open. */
export function loginCode(name = 'wechat'): Promise<LoginCode> {
  const { appId } = AppConfig
  if (!isInWechat() || !appId || !WECHAT_AUTHORIZE_URL) return Promise.reject(new Error(NO_CODE_NEEDED))
  const key = `${name}:code`
  const code = getStored<string>(key) || getQueryVariable('code')
  if (code) return Promise.resolve({ code, key, name })
  leaveForConsent(appId, location.href.split('#')[0]!)
  return new Promise(() => {})
}

/** Pays with the parameters that the back end has signed. No page needs it yet. */
export function pay(params: object, ok?: () => void, fail?: () => void) {
  const { WeixinJSBridge } = window as any
  if (!WeixinJSBridge) {
    document.addEventListener('WeixinJSBridgeReady', () => pay(params, ok, fail), { once: true })
    return
  }
  WeixinJSBridge.invoke('getBrandWCPayRequest', params, (result: { err_msg?: string; errMsg?: string }) => {
    if (result.err_msg === 'get_brand_wcpay_request:ok') return ok?.()
    fail?.()
    toast(result.errMsg ?? '')
  })
}
