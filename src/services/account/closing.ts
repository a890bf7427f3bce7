/** What people send about their own account, and the end of it. */
import { get, post } from '@/core/http'
import type { ImageList } from '@/services/files'

export interface Feedback {
  category_label: number
  problem_description: string
  picture: ImageList
}

export function sendFeedback(feedback: Feedback) {
  return post('/feedback/user/create', feedback)
}

/** Sends a text message with the code that closes the account. */
export function sendClosingCode(mobile: string) {
  return post('/sms/code/send', { type: 'signout', mobile })
}

export function closeAccount(code: string) {
  return get('/user/signout', { code })
}
