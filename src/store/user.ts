/** Who is signed in, and what they may do. */
import { computed, reactive, ref, shallowRef, type ComputedRef } from 'vue'
import { ApiFailure, isRefusal, post } from '@/core/http'
import { dropLogin, keepKey, keepToken, storedKey, storedToken } from '@/core/login'
import { useRecovery } from '@/core/recovery'
import { readScrambled } from '@/core/scrambled-record'
import { globals } from '@/screen/globals'
import type { Power } from './permissions'

export interface UserInfo {
  /** "*" for all rights, else the permission codes between commas. */
  power: string
  user_type?: number
  user?: {
    id: number
    company_id?: number
    realname: string
    mobile: string
    dep_name?: string
    pic?: { url: string }[]
    company?: { name: string }
  }
  company?: { name: string }
  mobile?: string
  /** 1 when the user takes part in the referral programme. */
  distributor?: number
  [more: string]: unknown
}

export interface ThirdLoginRequest {
  code: string
  name: string
  /** Where the code is kept on the device. */
  key: string
  user?: unknown
  info?: unknown
  appId?: string
  surl?: string
}

const DEFAULT_USER: UserInfo = { user_type: 0, thePublic: {}, safe: true, power: '' }

function createUserStore() {
  const token = ref(storedToken())
  const securityKey = ref(storedKey())
  const thirdInfo = shallowRef<Record<string, any>>({})
  const app = shallowRef<Record<string, any>>({})
  const user = shallowRef(DEFAULT_USER)
  void readScrambled<object>('RESOURCE').then((record) => (app.value = record ?? {}))

  function setToken(value: string) {
    token.value = value
    globals.isLogin = !!value
    if (value) keepToken(value)
    else dropLogin()
  }

  function setSecurityKey(value: string) {
    securityKey.value = value
    keepKey(value)
  }

  function setThirdInfo(record: Record<string, any>) {
    thirdInfo.value = record
  }

  function setUser(record: UserInfo) {
    const power = record.power === '*' ? '*' : `,${record.power ?? ''},`
    user.value = { ...record, power }
    globals.mobile = record.mobile ?? ''
  }

  /** Whether the user holds a right, by its permission code. */
  function hasPower(code: Power) {
    const { power } = user.value
    return power === '*' || power.split(',').includes(String(code))
  }

  async function login(payload: object): Promise<boolean> {
    try {
      const { data } = await post<{ token: string; key: string; user?: UserInfo }>('index/login', payload)
      setToken(data.token)
      setSecurityKey(data.key)
      if (data.user) setUser(data.user)
      else void getUserInfo()
      return true
    } catch {
      return false
    }
  }

  async function logout() {
    const token = storedToken()
    post('index/logout').then(
      () => {
        // Somebody has signed in since.
        if (token !== storedToken()) return
        setToken('')
        setSecurityKey('')
        setUser(DEFAULT_USER)
      },
      () => {},
    )
  }

  let asking: { token: string; answer: Promise<UserInfo | null | undefined> } | undefined

  /** The user's record; null when the login was lost or changed meanwhile, nothing when the request failed. */
  function getUserInfo() {
    const token = storedToken()
    if (asking?.token === token) return asking.answer
    const question = { token, answer: askForUser(token) }
    asking = question
    return question.answer.finally(() => {
      if (asking === question) asking = undefined
    })
  }

  /** The login of which the back end has said whose it is, or that it won't say. */
  let answeredFor = ''

  async function askForUser(token: string) {
    try {
      const { data } = await post<UserInfo>('/admin/user/userInfo')
      answeredFor = token
      if (!globals.isLogin || token !== storedToken()) return null
      setUser(data)
      return user.value
    } catch (failure) {
      if (isRefusal(failure)) answeredFor = token
      return undefined
    }
  }

  /** Few sign in that way: its code comes when it is needed. */
  async function thirdLogin(request: ThirdLoginRequest) {
    const { signInByCode } = await import('./sign-in-by-code')
    return signInByCode(request, { setThirdInfo, setToken, setSecurityKey, getUserInfo })
  }

  return reactive({
    token,
    securityKey,
    thirdInfo,
    app,
    user,
    setToken,
    setSecurityKey,
    setThirdInfo,
    setUser,
    hasPower,
    login,
    logout,
    getUserInfo,
    isAnswered: () => answeredFor === storedToken(),
    thirdLogin,
  })
}

let store: ReturnType<typeof createUserStore> | undefined

/** The same for all, made at the first call: by then the launch values have been read. */
export const useUserStore = () => (store ??= createUserStore())

/**
 * Should the login expire, the work on the open pages is kept for the person who did it. So that this is known, taps ask
 * until an answer has come, where no page has asked before.
 */
export function knowWhoWorks() {
  const ask = () => {
    const store = useUserStore()
    if (!globals.isApp && globals.isLogin && storedToken() && !store.isAnswered()) void store.getUserInfo()
  }
  // Many fields keep their taps to themselves.
  addEventListener('click', ask, true)
}

export interface UserMixin {
  user: ComputedRef<UserInfo>
  getUserInfo: () => Promise<UserInfo | null | undefined>
  hasPower: (code: Power) => boolean
}

/** The staff record of whoever is signed in. Fails where it can't be had. */
export async function signedInStaff() {
  const record = await useUserStore().getUserInfo()
  if (!record?.user) throw new ApiFailure()
  return record.user
}

const ASK_AGAIN = 4000

/** The signed-in user, loaded anew with each page that asks. */
export function useUser(): UserMixin {
  const store = useUserStore()
  const isUnknown = () => globals.isLogin && !store.user.user
  void store.getUserInfo()
  // Without the record nobody has any rights. Where only its answer got lost, the page offers no "try again".
  setTimeout(() => isUnknown() && store.getUserInfo(), ASK_AGAIN)
  useRecovery(isUnknown, store.getUserInfo)
  return { user: computed(() => store.user), getUserInfo: store.getUserInfo, hasPower: store.hasPower }
}
