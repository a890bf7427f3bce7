/** Closing the signed-in user's account. */
import { ApiFailure, get, post } from '@/core/http'

/** Sends a text message with the code that closes the account. */
export function sendClosingCode(mobile: string) {
  return post('/sms/code/send', { type: 'signout', mobile })
}

/** Whether the back end doesn't take the user's login any more. */
export async function isLoginRefused() {
  try {
    await post('/admin/user/userInfo')
    return false
  } catch (failure) {
    if (failure instanceof ApiFailure && failure.code === 401) return true
    throw failure
  }
}

export function closeAccount(code: string) {
  return get('/user/signout', { code })
}
