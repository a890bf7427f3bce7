/** Shares a card that leads others to the maker, in the name of the signed-in user. */
import { REFERRAL_CARD } from '@/core/config'
import { toast } from '@/core/navigation'
import { t } from '@/core/translation'
import { useUserStore } from '@/store/user'

export async function sharePromotion() {
  const store = useUserStore()
  // Without his id, a card earns him nothing.
  const record = store.user.user ? store.user : await store.getUserInfo()
  if (!record) return toast(t('app.request-failed'))
  const { user } = record
  const { shareUrl, programName, programPath, appId } = REFERRAL_CARD
  const query = `?id=${user?.id ?? ''}`
  const picture = await import('./promotion-card.jpg?inline').catch(() => toast(t('app.request-failed')))
  if (!picture) return
  const card = {
    title: `Quenloft-${user?.realname ?? ''}-计件生产管理分享推广`,
    description: '',
    webpageUrl: shareUrl + query,
    userName: programName,
    path: programPath + query,
    thumbData: picture.default,
    appId,
  }
  sendMessageToApp('shareMiniProgram', card, (answer) => console.log('shareMiniProgram', answer))
}
