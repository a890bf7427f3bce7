import { act, tellFailure } from '@/core/action'
import { everyRow } from '@/core/every-row'
import type { Id } from '@/core/ids'
import { toast } from '@/core/navigation'
import { usePagedList } from '@/core/paged-list'
import { t } from '@/core/translation'
import { withLoading } from '@/screen/loading'
import { isUnread, noticesPage, reading, readingAll } from '@/services/notices/notices'

/** The messages of one category, which the user marks as read: one, or all of them. */
export function useNotices(category: string) {
  const list = usePagedList(noticesPage, { filter: { name: category } })
  const { page, getList } = list
  void getList(1)

  return {
    ...list,
    /** Resolves true when it is read now. */
    markOne: (id: Id) => act(reading(category, id), { icon: 'success' }),

    /** Those that have not loaded yet, too; after a search all that it finds. */
    async markAll() {
      const all = everyRow(noticesPage, { filter: { name: category }, search: page.search })
      const found = await withLoading(all).catch((failure) => tellFailure(failure))
      if (!found) return
      const unread = found.filter(isUnread).map(({ id }) => id)
      if (!unread.length) toast(t('announcement.no-unread-messages'))
      else if (!(await act(readingAll(category, unread), { icon: 'success' }))) return
      // They may have been read elsewhere, or by an earlier try that arrived late.
      void getList(1)
    },
  }
}
