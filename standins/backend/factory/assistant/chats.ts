/** What people have asked the assistant, what that has cost, and the phrases that ask with one tap. */
import dayjs from 'dayjs'
import type { Text } from '../../answers'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { FACTORY, headOf, staff, type Owned, type Person } from '../people/people'
import { answer } from './answers'

interface Chat extends Owned {
  id: number
  staff_id: number
  ask: string
  reply: string
  tokens: number
  cost_ai_tokens: number
  create_time: string
}

/** Who has asked what, how many days ago. The oldest comes first. */
const SAMPLES: [ago: number, realname: string, ask: string][] = [
  [9.4, '陈国强', '各部门有多少人？'],
  [6.2, '王秀英', '昨天我们组完成了多少件？'],
  [5.3, '林玉琴', '上个月的计件工资'],
  [4.6, '陈国强', '上个月各组完成了多少件？和这个月比起来怎么样，哪个组的效率最高，哪道工序最慢？'],
  [3.1, '沈建华', '裁床单的进度'],
  [2.5, '陈国强', '明天会下雨吗？'],
  [1.4, '陈国强', '裁床单的进度'],
  [0.9, '林玉琴', '本月的计件工资'],
  [0.8, '林玉琴', '[员工编号: 11]本月完成了多少件？'],
  [0.6, '沈建华', '昨天各组完成了多少件？'],
  [0.5, '陈国强', '本月各组完成了多少件？'],
]

export const chats = new Table<Chat>(() =>
  SAMPLES.map(([ago, realname, ask]) => {
    const person = staff.rows.find((person) => person.realname === realname)!
    return chatOf(person, ask, daysAgo(ago), ([chinese]) => chinese).chat
  }),
)

/** The answer to a question, and what is kept of both. */
export function chatOf(user: Person, ask: string, create_time: string, translate: (text: Text) => string) {
  const found = answer({ text: ask, user, time: dayjs(create_time), translate })
  const tokens = 180 + 2 * ask.length + JSON.stringify(found).length
  const chat: NewRow<Chat> = {
    ...{ staff_id: user.id, company_id: user.company_id, ask, reply: String(found.reply ?? '') },
    ...{ tokens, cost_ai_tokens: tokens, create_time },
  }
  return { chat, answer: { ...found, tokens } }
}

/** Phrases of the system belong to nobody. */
export const shortcutWords = new Table<{ id: number; word: string; create_by: number } & Owned>(() => [
  ...['今天各组完成了多少件？', '本月的计件工资', '裁床单的进度', '各部门有多少人？'].map((word) => ({
    ...{ word, create_by: 0 },
  })),
  { word: '昨天的计件工资统计', create_by: headOf(FACTORY.id)!.id },
])
