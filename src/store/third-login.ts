import { loginCode, NO_CODE_NEEDED } from '@/core/wechat'
import { useUserStore } from './user'

/** Signs in by WeChat where the page runs in it; elsewhere asks who is signed in. No page needs it yet. */
export async function thirdLogin() {
  const store = useUserStore()
  try {
    await store.thirdLogin(await loginCode())
  } catch (reason) {
    if ((reason as Error).message === NO_CODE_NEEDED) await store.getUserInfo()
  }
}
