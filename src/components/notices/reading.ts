import { act, tellFailure } from '@/core/action'
import { everyRow } from '@/core/every-row'
import type { Answer } from '@/core/http'
import type { Id } from '@/core/ids'
import { toast } from '@/core/navigation'
import { usePagedList } from '@/core/paged-list'
import { t } from '@/core/translation'
import { withLoading } from '@/screen/loading'
import { areRead, isUnread, markAllRead, markRead, noticesPage } from '@/services/notices/notices'

/** The messages of one category, which the user marks as read: one, or all of them. */
export function useNotices(category: string) {
  const list = usePagedList(noticesPage, { filter: { name: category } })
  const { page, getList } = list
  void getList(1)

  const mark = (ids: Id[], send: () => Promise<Answer<unknown>>) =>
    act({ send, arrived: () => areRead(category, ids), about: ids.join() }, { icon: 'success' })

  return {
    ...list,
    /** Resolves true when it is read now. */
    markOne: (id: Id) => mark([id], () => markRead(id)),

    /** Those that have not loaded yet, too; after a search all that it finds. */
    async markAll() {
      const all = everyRow(noticesPage, { filter: { name: category }, search: page.search })
      const found = await withLoading(all).catch((failure) => tellFailure(failure))
      if (!found) return
      const unread = found.filter(isUnread).map(({ id }) => id)
      if (!unread.length) toast(t('announcement.no-unread-messages'))
      else if (await mark(unread, () => markAllRead(unread))) void getList(1)
    },
  }
}
