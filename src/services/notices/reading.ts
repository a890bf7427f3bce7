import { act } from '@/core/action'
import type { Answer } from '@/core/http'
import type { Id } from '@/core/ids'
import { toast } from '@/core/navigation'
import { usePagedList } from '@/core/paged-list'
import { t } from '@/core/translation'
import { areRead, isUnread, markAllRead, markRead, noticesPage } from './notices'

/** The messages of one category, which the user marks as read: one, or all that have been listed so far. */
export function useNotices(category: string) {
  const list = usePagedList(noticesPage, { filter: { name: category } })
  const { rows, failed, page, getList } = list
  void getList(1)

  const mark = (ids: Id[], send: () => Promise<Answer<unknown>>) =>
    act(send, { icon: 'success', arrived: () => areRead(category, ids), about: ids.join() })

  return {
    ...list,
    /** Resolves true when it is read now. */
    markOne: (id: Id) => mark([id], () => markRead(id)),

    async markAll() {
      const isKnown = rows.value.length || (page.more === 'nomore' && !failed.value)
      const unread = rows.value.filter(isUnread).map(({ id }) => id)
      if (unread.length) {
        if (await mark(unread, () => markAllRead(unread))) void getList(1)
      } else if (isKnown) toast(t('announcement.no-unread-messages'))
    },
  }
}
