import type { ListEnd } from '@/core/paged-list'
import { t } from '@/core/translation'

/** Why a sheet to choose from has no entries, unless there are none. */
export function whyEmpty({ page, failed }: ListEnd, words = t('salary.Failed-to-retrieve-data')) {
  if (page.more === 'loading') return t('salary.Loading')
  return failed ? words : undefined
}
