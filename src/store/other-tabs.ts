import { AppConfig } from '@/core/config'
import { globals } from '@/screen/globals'
import { useUserStore } from './user'

/** All tabs of a browser share one login: whoever signs in on another one may not be whose pages are open here. */
export function heedOtherTabs() {
  const store = useUserStore()
  addEventListener('storage', ({ key, newValue }) => {
    if (key !== AppConfig.TOKEN_KEY || !newValue || globals.hasPhone) return
    const staffId = store.user.user?.id
    import('./other-login').then(
      ({ meetOtherLogin }) => meetOtherLogin(staffId),
      // Only a new document asks for missing code again.
      () => document.addEventListener('visibilitychange', () => location.reload(), { once: true }),
    )
  })
}
