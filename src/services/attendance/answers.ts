import type { Answer } from '@/core/http'
import { t } from '@/core/translation'

/**
 * Attendance answers a success with the words for it as its data. Without any, or with the new record's id in their place,
 * its message isn't said, but these.
 */
export async function saying<T>(request: Promise<Answer<T>>, otherwise = t('attendance.save-success')) {
  const answer = await request
  const { data } = answer
  return { ...answer, msg: typeof data === 'string' && /\D/.test(data) ? data : otherwise }
}
