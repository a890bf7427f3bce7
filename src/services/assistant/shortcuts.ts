/** Phrases that ask the assistant with one tap: the system's, and those that people have added. */
import { post } from '@/core/http'
import type { Id } from '@/core/ids'
import { textOf } from './tables'

export interface ShortcutWord {
  id?: Id
  label: string
  /** Those of the system stay. */
  canDelete: boolean
}

export async function shortcutWords(): Promise<ShortcutWord[]> {
  const { data } = await post<any>('/ai/shortcutWords/list', {})
  const list = [data, data?.list, data?.records].find(Array.isArray) ?? []
  return list.flatMap((entry: any) => {
    const phrase = entry && (entry.word || entry.label || entry.text)
    if (!phrase) return []
    const creator = entry.create_by ?? entry.createBy
    return { id: entry.id ?? undefined, label: textOf(phrase).trim(), canDelete: creator !== 0 && creator !== '0' }
  })
}

export const createShortcut = (word: string) => post('/ai/shortcutWords/create', { word })
export const deleteShortcut = (id: Id) => post('/ai/shortcutWords/del', { ids: String(id) })
