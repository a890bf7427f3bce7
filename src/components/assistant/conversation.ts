/** The talk with the assistant: one question at a time, below what was said before. */
import { ref, shallowRef } from 'vue'
import { tellFailure } from '@/core/action'
import { isUnanswered } from '@/core/http'
import { toast } from '@/core/navigation'
import { t } from '@/core/translation'
import { onPageShow } from '@/screen/page'
import { answerMessage, messagesOf, recentHistory, sendQuestion, type AiMessage } from '@/services/assistant/assistant'
import { isRecord } from '@/services/assistant/tables'

export function useConversation() {
  const messages = shallowRef<AiMessage[]>([])
  const isWaiting = ref(false)
  /** The questions that the back end has answered, as far as this page knows. */
  const answered: unknown[] = []
  let isHistoryKnown = false
  let latest = 0

  async function loadRecent() {
    const number = ++latest
    const recent = await recentHistory().catch(() => undefined)
    if (!recent || number !== latest) return
    // Questions asked here meanwhile may be among them.
    for (const question of [...answered].reverse()) if (recent[recent.length - 1]?.ask === question) recent.pop()
    answered.unshift(...recent.map(({ ask }) => ask))
    isHistoryKnown = true
    const earlier = recent.flatMap(messagesOf)
    if (earlier.length) messages.value = [...earlier, ...messages.value]
  }
  // What has failed may succeed the next time, after a new login for instance.
  onPageShow(() => isHistoryKnown || loadRecent())

  async function ask(question: string) {
    if (!question || isWaiting.value) return
    isWaiting.value = true
    const placeholder: AiMessage = { role: 'assistant', content: '', pending: true }
    messages.value = [...messages.value, { role: 'user', content: question }, placeholder]
    let answer: AiMessage | undefined
    try {
      answer = await answerTo(question)
      if (answer) answered.push(question)
    } catch (failure) {
      tellFailure(failure, t('aichat.request-fail'))
    } finally {
      messages.value = messages.value.flatMap((message) => (message === placeholder ? (answer ?? []) : message))
      isWaiting.value = false
    }
  }

  async function answerTo(question: string): Promise<AiMessage | undefined> {
    try {
      const { data, msg } = await sendQuestion(question)
      if (isRecord(data) && ('reply' in data || 'data' in data)) return answerMessage(data)
      toast(msg || t('aichat.request-fail'))
    } catch (failure) {
      const found = isUnanswered(failure) && isHistoryKnown && (await lostAnswer(question).catch(() => undefined))
      if (!found) throw failure
      return found
    }
  }

  /** What was answered though nothing of it has arrived. */
  async function lostAnswer(question: string) {
    const isIt = (ask: unknown) => ask === question
    const found = (await recentHistory()).filter(({ ask }) => isIt(ask))
    if (found.length > answered.filter(isIt).length) return messagesOf({ ...found.pop(), ask: '' })[0]
  }

  return { messages, isWaiting, ask }
}
