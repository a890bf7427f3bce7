/** What everybody has earned in a period. */
import { ApiFailure, post } from '@/core/http'
import { t } from '@/core/translation'
import type { BoardPage, BoardQuery, WageSummary } from '@/services/wages/boards'

/** Wages without the work that they come from are none to show. */
export async function findAllWages(query: BoardQuery & BoardPage) {
  const { data } = await post<WageSummary[]>('/employees/panel/wageGather', query)
  const isWhole = Array.isArray(data) && data.every(({ works }) => Array.isArray(works))
  if (!isWhole) throw new ApiFailure({ msg: t('salary.Failed-to-retrieve-data') })
  return data
}
