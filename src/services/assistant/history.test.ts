/*
 * Checks how entries of the question history become a title, a cost and the data of one talk, and
 * how the back end's shortcut phrases are read from a bare list or a record.
 */
import { expect, it, vi } from 'vitest'
import { costOf, talkOf, titleOf, type ChatEntry } from './history'
import { shortcutWords } from './shortcuts'

const answer = vi.hoisted(() => ({ data: undefined as unknown }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post: async () => answer }))

it.each<[entry: ChatEntry, title: string, cost: number, talk: object]>([
  [{ ask: ' 产量 ', cost_ai_tokens: 30 }, '产量', 30, { ask: ' 产量 ', tokens: undefined }],
  [{ ask: ' ', title: '产量', tokens: '12' }, '-', 12, { ask: ' ', tokens: '12' }],
  [{ title: '产量', tokens: 0, ai_tokens: 5 }, '产量', 0, { ask: '', tokens: 0 }],
  [{ reply: null, cost_ai_tokens: 'many', ai_tokens: 5 }, '-', 0, { reply: '', tokens: 5 }],
])('lists %j as %s', (entry, title, cost, talk) => {
  expect([titleOf(entry), costOf(entry)]).toEqual([title, cost])
  expect(talkOf(entry, 3)).toMatchObject({ ...talk, index: 3 })
})

// A phrase of blanks still counts as one and keeps an empty label, whereas entry 3, without a
// phrase, and null are dropped. The creator 0, as number or text, rules out deleting; a missing
// creator doesn't.
it.each([
  [[null, { id: 1, word: ' 产量 ', create_by: '0' }, { id: 2, text: ' ', createBy: 7 }, { id: 3 }]],
  [
    {
      records: [
        { id: 1, label: '产量', create_by: 0 },
        { id: 2, word: '', label: ' ' },
      ],
    },
  ],
])('finds the phrases in %j', async (data) => {
  answer.data = data
  expect(await shortcutWords()).toEqual([
    { id: 1, label: '产量', canDelete: false },
    { id: 2, label: '', canDelete: true },
  ])
})
