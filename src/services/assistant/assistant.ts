/** Questions to the assistant, and what it was asked before. */
import { get, post } from '@/core/http'
import { normalizeAiMessage, type AiAnswer, type AiReply } from './answers'
import { textOf } from './tables'

interface Asked {
  ask?: unknown
  reply?: unknown
  tokens?: unknown
  ai_tokens?: unknown
}

export type AiMessage =
  | { role: 'user'; content: string }
  | ({ role: 'assistant'; pending: false } & AiAnswer)
  /** Stands where an answer is still awaited. */
  | { role: 'assistant'; pending: true; content: '' }

/** The latest questions and answers, oldest first. */
export async function recentHistory(): Promise<Asked[]> {
  const { data } = await get('/ai/chat/recentHistory')
  return Array.isArray(data) ? data.filter(Boolean) : []
}

export const sendQuestion = (message: string) => post<AiReply | null>('/ai/chat/send', { message, history: [] })

export const answerMessage = (reply: AiReply): AiMessage => ({
  role: 'assistant',
  ...normalizeAiMessage(reply),
  pending: false,
})

export function messagesOf({ ask, reply, tokens, ai_tokens }: Asked): AiMessage[] {
  const question: AiMessage[] = ask ? [{ role: 'user', content: textOf(ask) }] : []
  const isAnswered = (reply ?? '') !== ''
  return isAnswered ? [...question, answerMessage({ reply, tokens: tokens ?? ai_tokens })] : question
}
