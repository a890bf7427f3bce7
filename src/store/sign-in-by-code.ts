/** Signing in by a code that somebody else, such as WeChat, has given for the user. */
import { WECHAT_AUTHORIZE_URL } from '@/core/config'
import { ApiFailure, post } from '@/core/http'
import { leaveForConsent } from '@/core/wechat'
import { globals } from '@/screen/globals'
import { removeStored, setStored } from '@/screen/storage'
import type { ThirdLoginRequest } from './user'

const MAX_WECHAT_REDIRECTS = 3

/** What a sign-in changes of the session. */
interface Changes {
  setThirdInfo(record: Record<string, any>): void
  setToken(token: string): void
  setSecurityKey(key: string): void
  getUserInfo(): unknown
}

/** Gives the record of whoever has signed in, or the code of the failure. */
export async function signInByCode(
  { code, name, key, user, info, appId, surl }: ThirdLoginRequest,
  { setThirdInfo, setToken, setSecurityKey, getUserInfo }: Changes,
) {
  try {
    const sent = { code, name, user, info, from: globals.fromOrigin }
    const { data } = await post<Record<string, any>>('index/thirdLogin', sent)
    setStored(key, code)
    const record = { ...data, isLogin: true, ...(data.nick_name && { nickname: data.nick_name }) }
    setThirdInfo(record)
    setToken(data.token ?? '')
    if (data.token) setSecurityKey(data.key)
    if (data.user_id > 0) setTimeout(getUserInfo, 1000)
    return record
  } catch (failure) {
    removeStored(key)
    const isTooMany = countFailure() > MAX_WECHAT_REDIRECTS
    const failureCode = failure instanceof ApiFailure ? failure.data?.code : undefined
    if (failureCode === 404 && !isTooMany && appId && WECHAT_AUTHORIZE_URL) {
      leaveForConsent(appId, surl)
      return failureCode
    }
    globals.isLogin = false
    setThirdInfo({ isLogin: true })
    return failureCode
  }
}

/** How many WeChat logins have failed in this browser session, also before the way to WeChat and back. */
function countFailure() {
  try {
    const failures = Number(sessionStorage.getItem('wechatLogins')) + 1
    sessionStorage.setItem('wechatLogins', String(failures))
    return failures
  } catch {
    return Infinity
  }
}
