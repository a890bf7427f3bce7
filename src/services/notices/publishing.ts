import type { Work } from '@/core/action'
import { nothingIfRefused, post } from '@/core/http'
import type { Id } from '@/core/ids'
import { t } from '@/core/translation'
import type { ImageList } from '@/services/files'
import { latestNotices } from './notices'

export interface NoticeDraft {
  msg_img: ImageList
  type: 1
  content: string
  title: string
}

/** Who can see a notice. Without a word of it, everybody can. */
interface Audience {
  /** Whoever holds this position. */
  dep_see?: [Id | null]
  /** These people; when there are none, only the publisher. */
  staff_see?: Id[] | null
}

/** The publisher finds it among his own messages. */
function isSeenByPublisher({ dep_see, staff_see }: Audience) {
  return !dep_see?.[0] && !staff_see?.length
}

/**
 * Publishes a notice, once. After a lost answer, a new one with these words among the user's messages tells that it has
 * arrived; of one that is for others only, nobody can tell.
 */
export function usePublishing() {
  type Notice = Partial<NoticeDraft> & Audience
  let sent: Notice = {}
  /** All that were there before. Nothing while nobody knows. */
  let known: Id[] | undefined

  return (notice: Notice): Work => {
    async function send() {
      known = await latestNotices().then(
        (rows) => rows.map(({ id }) => id),
        () => undefined,
      )
      sent = { ...notice }
      return post('/garment/msg/info/create', notice)
    }
    async function arrived() {
      const isLike = ({ id, content }: { id: Id; content: string | null }) =>
        content?.trim() === sent.content?.trim() && !known?.includes(id)
      const now = await latestNotices().catch(nothingIfRefused)
      if (!now) return undefined
      if (!now.some(isLike)) return isSeenByPublisher(sent) ? false : undefined
      if (!known) return undefined
      return JSON.stringify(sent) === JSON.stringify(notice) || t('announcement.published-before')
    }
    return { about: 'notice', send, arrived }
  }
}
