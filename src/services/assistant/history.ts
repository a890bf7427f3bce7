/** What was asked before, and what the assistant costs. */
import { wholeDays, type Days } from '@/core/dates'
import type { HandOver } from '@/core/hand-over'
import { get } from '@/core/http'
import type { Id } from '@/core/ids'
import { numberIn } from './answers'
import { textOf } from './tables'

export interface ChatEntry {
  id?: Id
  ask?: string | null
  title?: string | null
  reply?: string | null
  /** What the question has cost; older entries have it under one of the other names. */
  cost_ai_tokens?: Id | null
  tokens?: Id | null
  ai_tokens?: Id | null
}

export interface AiUsage {
  staff_id: Id
  staff_name?: string
  mobile?: string
  call_count?: Id | null
  cost_tokens?: Id | null
}

async function readList<Row>(path: string, query?: object): Promise<Row[]> {
  const { data } = await get<Row[]>(path, query)
  return Array.isArray(data) ? data : []
}

/** All questions of the signed-in user, newest first. */
export const chatHistory = () => readList<ChatEntry>('/ai/chat/chat-history-page')

export function usageOn([first, last]: Days) {
  const [startTime, endTime] = wholeDays(first, last)
  return readList<AiUsage>('/ai/callLog/staffStat', { startTime, endTime })
}

export const titleOf = ({ ask, title }: ChatEntry) => textOf(ask ?? title ?? '').trim() || '-'

export const costOf = ({ cost_ai_tokens, tokens }: ChatEntry) => numberIn(cost_ai_tokens ?? tokens)

/** What the page of one talk is told of it. */
export function talkOf(entry: ChatEntry, index: number): HandOver['ai_history_dialogue_detail'] {
  const { id, ask, reply, tokens, ai_tokens } = entry
  return { ask: textOf(ask ?? ''), reply: textOf(reply ?? ''), tokens: tokens ?? ai_tokens ?? undefined, id, index }
}
