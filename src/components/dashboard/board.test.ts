/*
 * Checks how a board loads, by questions that stay open until the test answers them, so an answer
 * can come late or fail. openBoard sets the board on a page, waits for its first question, and
 * hands out what steers it: the days, the search text, the list of questions and a count of rests.
 * The clock stands still on one day, because a period turns into days by today's date.
 */
import { flushPromises } from '@vue/test-utils'
import { reactive, ref } from 'vue'
import { beforeEach, expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import { toast } from '@/core/navigation'
import { chooseLanguage } from '@/core/translation'
import { onPage } from '../../../tests/page'
import { useDashboardBoard } from './board'

vi.mock('@/core/navigation', () => ({ toast: vi.fn() }))

const TODAY = '2026-03-05'
beforeEach(() => {
  chooseLanguage()
  // Only `Date` is faked; timers run on as usual for what waits for them.
  vi.useFakeTimers({ now: new Date(`${TODAY}T10:00:00`), toFake: ['Date'] })
  vi.clearAllMocks()
})

/** A board of two rows a page, whose questions are answered by hand. */
async function openBoard() {
  const days = reactive({ startDate: TODAY, endDate: TODAY, companyId: 1 })
  const questions: { query: object; answer: (rows: string[]) => void; fail: () => void }[] = []
  const ask = (query: object) =>
    new Promise<string[]>((answer, fail) =>
      questions.push({ query, answer, fail: () => fail(new ApiFailure({ code: 500, msg: '忙' })) }),
    )
  const tell = vi.fn()
  const search = ref('')
  const { result: board, page } = onPage(() =>
    useDashboardBoard(days, tell, ask, { pageSize: 2, narrowing: () => ({ search: search.value }) }),
  )
  await flushPromises()
  const rests = () => tell.mock.calls.filter(([event]) => event === 'query-end').length
  return { board, page, days, search, questions, tell, rests }
}

it('sets aside the page that still loads when it begins anew, and comes to rest once', async () => {
  const { board, page, days, search, questions, tell, rests } = await openBoard()
  questions[0]!.answer(['a', 'b'])
  await flushPromises()
  expect(rests()).toBe(1)

  // Typed, and not searched for yet.
  search.value = 'c'
  // The second page belongs to the rows that stand there, so it is asked for with the old, empty
  // search and not with 'c'.
  page.listeners.reachBottom.forEach((reach) => reach(undefined))
  // Plays the part of the page, which moves the days on this event; choosePeriod loads one tick
  // later and so asks with the new start.
  tell.mockImplementation((event) => event === 'time-tab-change' && (days.startDate = '2026-03-01'))
  board.period.value = 2
  void board.choosePeriod()
  await flushPromises()
  // The answer to the page that was set aside arrives first. It must neither show nor count as a
  // rest, so the count goes from 1 to 2 and not to 3.
  questions[1]!.answer(['late'])
  questions[2]!.answer(['c'])
  await flushPromises()
  expect(questions.map(({ query }) => query)).toMatchObject([
    { type: 0, pageNo: 1, pageSize: 2, search: '', start_time: `${TODAY} 00:00:00` },
    { type: 0, pageNo: 2, search: '', start_time: `${TODAY} 00:00:00` },
    { type: 2, pageNo: 1, search: 'c', start_time: '2026-03-01 00:00:00', end_time: `${TODAY} 23:59:59` },
  ])
  expect(board.rows.value).toEqual(['c'])
  expect(rests()).toBe(2)

  board.reloadData()
  // A load that fails comes to rest as well.
  questions[3]!.fail()
  await flushPromises()
  expect(rests()).toBe(3)
})

it('reads what stands there once more at one go, and leads on from there', async () => {
  const { board, questions } = await openBoard()
  const answerWith = async (...rows: string[]) => (questions.slice(-1)[0]!.answer(rows), await flushPromises())
  const next = () => board.end.value.onMore()
  await answerWith('a', 'b')
  next()
  await answerWith('c', 'd')

  // Two pages of two rows are read again as one page of four. When that fails the rows stay, and
  // the next step asks for the same four again; after that it goes on with page 3 of two.
  const failing = board.refresh()
  questions.slice(-1)[0]!.fail()
  expect([await failing, board.rows.value]).toEqual([false, ['a', 'b', 'c', 'd']])
  next()
  await answerWith('b', 'c', 'd', 'e')
  expect(board.rows.value).toEqual(['b', 'c', 'd', 'e'])
  next()
  expect(questions.slice(2).map(({ query }) => query)).toMatchObject([
    { pageNo: 1, pageSize: 4 },
    { pageNo: 1, pageSize: 4 },
    { pageNo: 3, pageSize: 2 },
  ])
})

it('refuses six months without any change, and leads on with the days that its rows are of', async () => {
  const { board, days, questions, rests } = await openBoard()
  questions[0]!.answer(['a'])
  await flushPromises()
  expect(board.periodQuery()).toEqual({ type: 0 })

  // These days touch seven months, September to March. The board refuses them before it asks
  // anything, yet it still tells that it rests. One day later, from 1 October, there are six, and
  // they pass.
  Object.assign(days, { startDate: '2025-09-30', endDate: '2026-03-01' })
  board.reloadData(4)
  expect(toast).toHaveBeenLastCalledWith('最多可选 6 个自然月', 3000)
  expect([board.rows.value, board.period.value, rests(), questions.length]).toEqual([['a'], 0, 2, 1])
  expect(board.periodQuery()).toEqual({ type: 0 })

  // By hand, while the tab of today stays lit.
  days.startDate = '2025-10-01'
  board.reloadData()
  expect(questions[1]!.query).toMatchObject({ type: 0, start_time: '2025-10-01 00:00:00' })
  // Type 0 was asked for, but its days aren't those of today. So the pages behind a row get type 4
  // with the days themselves.
  expect(board.periodQuery()).toEqual({ type: 4, startDate: '2025-10-01', endDate: '2026-03-01' })
})
