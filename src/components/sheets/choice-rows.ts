import type { Id } from '@/core/ids'
import { t } from '@/core/translation'

/** A staff member, a department, a meal, a process, a style, or a cutting order as its list gives it. */
export interface Choice {
  id: Id
  name?: string
  mobile?: string
  desk_no?: string | number
  style?: { name?: string; style_no?: string } | null
}

/** What the list shows of an item: its name, and under it what tells it from others of that name. */
export function rowOf({ id, name = '', mobile = '', desk_no, style }: Choice, isDesk?: boolean) {
  if (!isDesk) return { id, name, detail: mobile }
  const styleNo = style?.style_no && `[${style.style_no}]`
  return {
    id,
    name: name || `${t('salary.Bed-number')}：${desk_no ?? '--'}`,
    detail: [style?.name, styleNo].filter(Boolean).join(' '),
  }
}
