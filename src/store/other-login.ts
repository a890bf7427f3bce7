/**
 * Somebody has signed in on another tab of this browser, and all tabs share one login. The pages here are still those of
 * the person before: until it is known who that was, nobody's tap may send anything from them.
 */
import { LOGIN_ROUTE } from '@/core/config'
import { storedToken } from '@/core/login'
import { leaveLogin, toast } from '@/core/navigation'
import { t } from '@/core/translation'
import { closeDialog } from '@/screen/dialog-kit'
import { globals } from '@/screen/globals'
import { withLoading } from '@/screen/loading'
import { topPage } from '@/screen/page-stack'
import { useUserStore, type UserInfo } from './user'

/** In ms: a sign-in stores several values, one after the other. */
const ALL_STORED = 200

/** Whose pages are open here, as far as that is known. */
let before: { staffId?: number } | undefined
let isAsking = false

export function meetOtherLogin(staffId?: number) {
  before ??= { staffId }
  addEventListener('click', hold, true)
  document.addEventListener('visibilitychange', findOut)
  setTimeout(findOut, ALL_STORED)
}

/** The sign-in form leads on by itself, and whoever has signed in there is known. */
function isUnknown() {
  if (useUserStore().token === storedToken()) before = undefined
  return !!before && topPage.value?.path !== LOGIN_ROUTE
}

function hold(event: Event) {
  if (!isUnknown()) return
  event.stopPropagation()
  event.preventDefault()
  void findOut()
}

async function findOut() {
  if (isAsking || !isUnknown()) return
  const store = useUserStore()
  isAsking = true
  globals.isLogin = true
  const record = await withLoading(store.getUserInfo())
  isAsking = false
  if (!isUnknown()) return
  if (!record) return toast(t('app.request-failed'))

  const { staffId } = before!
  store.token = storedToken()
  if (staffId && staffId === record.user?.id) return
  // A question that is still open would be answered for somebody else.
  closeDialog()
  // Where nobody is known to have done anything yet, the same page can begin anew.
  leaveLogin(staffId ? '' : topPage.value!.fullPath)
  tellWhose(record)
}

/** As soon as somebody looks at this tab. */
function tellWhose(record: UserInfo) {
  if (document.hidden) {
    return document.addEventListener('visibilitychange', () => tellWhose(record), { once: true })
  }
  const { user, company = user?.company } = record
  toast(t('app.other-login', { name: [user?.realname, company?.name].filter(Boolean).join(' · ') }))
}
