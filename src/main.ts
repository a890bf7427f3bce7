import { createApp, type Component } from 'vue'
import { tellReason } from './core/action'
import { ApiFailure } from './core/http'
import { keepScanAddress, readLaunchValues } from './core/launch'
import { listenToApp, toast } from './core/navigation'
import { chooseLanguage, t } from './core/translation'
import PageFailed from './pages/system/failed.vue'
import PageLoading from './pages/system/loading.vue'
import { ignoreSecondTaps } from './screen/double-tap'
import { definePages, firstPageCode } from './screen/page-code'
import { startPages, topPage } from './screen/page-stack'
import PageStack from './screen/page-stack.vue'
import { heedOtherTabs } from './store/other-tabs'
import { knowWhoWorks } from './store/user'
import './styles/base.css'

/** The page with all shared components is for their authors, and for the benchmark. */
const HAS_GALLERY = import.meta.env.DEV || import.meta.env.VITE_GALLERY

readLaunchValues()
keepScanAddress()

definePages(
  {
    loading: PageLoading,
    failed: PageFailed,
    unknown: () => import('./pages/system/elsewhere.vue'),
    others: HAS_GALLERY ? { '/gallery': () => import('./gallery/gallery.vue') } : {},
  },
  // In a build, each page has a file that is named as its route.
  import.meta.env.DEV
    ? import.meta.glob<{ default: Component }>(['./pages/**/*.vue', '!./pages/system/**', '!**/components/**'])
    : undefined,
)

const app = createApp(PageStack)

// A page may leave a failed request alone and simply stop there. Of most refusals the user has already been told.
function requestFailed(failure: ApiFailure) {
  if (failure.code) tellReason(failure)
  else toast(t('app.request-failed'))
}
app.config.errorHandler = (error) => {
  if (error instanceof ApiFailure) requestFailed(error)
  else console.error(error)
}
addEventListener('unhandledrejection', (event) => {
  if (!(event.reason instanceof ApiFailure)) return
  event.preventDefault()
  requestFailed(event.reason)
})

ignoreSecondTaps()
startPages()
chooseLanguage()
heedOtherTabs()
void firstPageCode(topPage.value!).then(() => {
  app.mount('#app')
  listenToApp()
  knowWhoWorks()
})
// Some code is fetched with the first tap that needs it. Without a network, the tap gets an answer at least.
addEventListener('vite:preloadError', () => toast(t('app.request-failed')))
