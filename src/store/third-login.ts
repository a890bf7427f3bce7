/** Signing in by WeChat, and by whatever else gives the back end a code to know the user by. */
import { WECHAT_AUTHORIZE_URL } from '@/core/config'
import { ApiFailure, post } from '@/core/http'
import { leaveForConsent, loginCode, NO_CODE_NEEDED } from '@/core/wechat'
import { globals } from '@/screen/globals'
import { removeStored, setStored } from '@/screen/storage'
import { useUserStore, type ThirdLoginRequest } from './user'

const MAX_WECHAT_REDIRECTS = 3

/** Signs in by WeChat where the page runs in it; elsewhere asks who is signed in. */
export async function thirdLogin() {
  const store = useUserStore()
  try {
    await store.thirdLogin(await loginCode())
  } catch (reason) {
    if ((reason as Error).message === NO_CODE_NEEDED) await store.getUserInfo()
  }
}

/** Gives the record of whoever has signed in, or the code of the failure. */
export async function signInThere({ code, name, key, user, info, appId, surl }: ThirdLoginRequest) {
  const { setThirdInfo, setToken, setSecurityKey, getUserInfo } = useUserStore()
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
