/** What people tell the makers of the service. */
import { post } from '@/core/http'
import type { ImageList } from '@/services/files'

export interface Feedback {
  category_label: number
  problem_description: string
  picture: ImageList
}

export function sendFeedback(feedback: Feedback) {
  return post('/feedback/user/create', feedback)
}
