/** The assistant: questions about the company, what was asked before, and what all of it has cost. */
import { done, insist, type Call, type Endpoints } from '../../answers'
import { found } from '../../collection'
import { chatOf, chats, shortcutWords } from '../../factory/assistant/chats'
import { now } from '../../factory/dates'
import { isOf, staff } from '../../factory/people/people'
import { groupBy } from '../../query'
import { idsOf } from '../../table'

/**
 * How many of the latest questions `recentHistory` returns.
 */
const RECENT = 10

/**
 * The filter makes a new array, so callers may reverse it without turning the table round.
 */
const ownChats = ({ user }: Call) => chats.rows.filter(({ staff_id }) => staff_id === user.id)

/**
 * Phrases without a creator are there for everybody.
 */
const ownWords = ({ user }: Call) => shortcutWords.rows.filter(({ create_by }) => !create_by || create_by === user.id)

/**
 * Times are compared as text. An empty start sorts before everything and "~" after any digit, so a
 * bound that isn't sent leaves that side open.
 */
function usage({ body: { startTime = '', endTime = '~' }, user }: Call) {
  const asked = chats.rows.filter(
    (chat) => isOf(chat, user.company_id) && startTime <= chat.create_time && chat.create_time <= endTime,
  )
  // Only people who asked something in that time get a row, and the one with the most tokens comes
  // first.
  return [...groupBy(asked, ({ staff_id }) => staff_id)]
    .map(([staff_id, own]) => ({
      ...{ staff_id, staff_name: staff.find(staff_id)?.realname, mobile: staff.find(staff_id)?.mobile },
      ...{ call_count: own.length, cost_tokens: own.reduce((sum, { tokens }) => sum + tokens, 0) },
    }))
    .sort((one, other) => other.cost_tokens - one.cost_tokens)
}

export const assistant: Endpoints = {
  'POST /ai/chat/send': ({ body, user, translate }) => {
    // A message of nothing but spaces is refused too.
    insist(body.message?.trim(), ['请输入问题', 'Ask a question'])
    // The chat to keep and the answer to send are made together; keeping it is what makes it show
    // up in the history and the usage.
    const { chat, answer } = chatOf(user, body.message, now(), translate)
    chats.add(chat)
    return answer
  },
  'GET /ai/chat/recentHistory': (call) =>
    ownChats(call)
      .slice(-RECENT)
      .map(({ ask, reply, tokens }) => ({ ask, reply, tokens })),
  'GET /ai/chat/chat-history-page': (call) => ownChats(call).reverse(),
  'GET /ai/callLog/staffStat': usage,

  'POST /ai/shortcutWords/list': ownWords,
  'POST /ai/shortcutWords/create': (call) => {
    const word = call.body.word.trim()
    // Shared phrases count as well, so nobody can add one of them again as an own phrase. The
    // comparison is exact, after trimming.
    insist(!ownWords(call).some((own) => own.word === word), ['这条短语已经有了', 'This phrase is there already'])
    shortcutWords.add({ word, create_by: call.user.id, company_id: call.user.company_id })
    return done(['添加成功', 'Added'])
  },
  'POST /ai/shortcutWords/del': ({ body, user }) => {
    const ids = idsOf(body.ids)
    // All are checked before any is removed, so a single phrase of somebody else keeps the whole
    // selection. Shared ones have no creator and therefore fail here.
    const isOwn = ids.every((id) => found(shortcutWords, id).create_by === user.id)
    insist(isOwn, ['只能删除自己的短语', 'You may only delete your own phrases'])
    shortcutWords.remove(ids)
    return done(['删除成功', 'Deleted'])
  },
}
