import { AppConfig } from '@/core/config'
import { globals } from '@/screen/globals'
import { withLoading } from '@/screen/loading'
import { useUserStore } from './user'

/** All tabs of a browser share one login: whoever signs in on another one may not be whose pages are open here. */
export function heedOtherTabs() {
  const store = useUserStore()
  addEventListener('storage', ({ key, newValue }) => {
    if (key !== AppConfig.TOKEN_KEY || !newValue || globals.hasPhone) return
    const staffId = store.user.user?.id
    // Until its code has come, nothing else keeps taps from going out under the new login.
    withLoading(import('./other-login')).then(
      ({ meetOtherLogin }) => meetOtherLogin(staffId),
      // Only a new document asks for missing code again.
      () => {
        const beginAnew = () => location.reload()
        if (document.hidden) document.addEventListener('visibilitychange', beginAnew, { once: true })
        else beginAnew()
      },
    )
  })
}
