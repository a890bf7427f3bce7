/** Phrases that ask the assistant with one tap: the system's, and those that people have added. */
import type { Work } from '@/core/action'
import { post } from '@/core/http'
import { sameId, type Id } from '@/core/ids'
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

/** `known` are the phrases that were there before. */
export function shortcutAddition(word: string, known: ShortcutWord[]): Work {
  const times = (words: ShortcutWord[]) => words.filter(({ label }) => label === word).length
  return {
    send: () => post('/ai/shortcutWords/create', { word }),
    arrived: async () => times(await shortcutWords()) > times(known),
    about: word,
  }
}

export const shortcutRemoval = (id: Id): Work => ({
  send: () => post('/ai/shortcutWords/del', { ids: String(id) }),
  arrived: async () => !(await shortcutWords()).some((word) => sameId(word.id, id)),
  about: id,
})
