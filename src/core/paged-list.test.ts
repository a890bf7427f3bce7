/*
 * Runs the list loaders against a mocked `post` whose queued answers are used up in the order of
 * the requests. The tests look at both ends: the query that was sent, and the rows, `more` and
 * `failed` that came of the answer. Page events such as `reachBottom` and `show` return no
 * promise, so `flushPromises` has to follow them before anything is checked.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { emit } from '@/screen/page-stack'
import { onPage } from '../../tests/page'
import { ApiFailure } from './http'
import { findAllRows, listAt, usePagedList } from './paged-list'
import { useRecord } from './record'

/**
 * `vi.mock` is lifted above the imports, so the mock that its factory uses has to be created in
 * `vi.hoisted`.
 */
const { post } = vi.hoisted(() => ({ post: vi.fn() }))
// All but `post` stays real, so `ApiFailure` here is the same class that the code under test gets.
vi.mock('./http', async (original) => ({ ...(await original<object>()), post }))
// A reset also drops queued answers that a test left unused, which the next one would otherwise
// receive.
beforeEach(() => post.mockReset())

/** The sum tells which page an answer is. */
const rows = (count: number, total: number | undefined, from = 1) => ({
  data: { rows: Array.from({ length: count }, (_, at) => from + at), total, sum: from },
})

it.each([
  ['comes whole', [rows(3, 3)], 3],
  ['ends too soon', [rows(10, 12), rows(12, 12)], 12],
  ['ends too soon, and refuses more', [rows(10, 12), new ApiFailure({ code: 500 })], 10],
  ['ends too soon, and has less to say then', [rows(10, 12), rows(5, 12)], 10],
  ['ends too soon, and whose other answer gets lost', [rows(10, 12), new ApiFailure()], 'nothing'],
])('reads a list without a page that %s', async (_, answers, count) => {
  // The first answer has 10 rows of a total of 12, so a second request asks for all 12 as one
  // page. A refusal with a code, or a shorter answer, leaves the 10 rows standing; a failure
  // without a code makes the whole search fail, since nobody knows what is missing.
  for (const answer of answers) {
    if (answer instanceof ApiFailure) post.mockRejectedValueOnce(answer)
    else post.mockResolvedValueOnce(answer)
  }
  const found = findAllRows(listAt<number>('/a'), { company_id: 7 })
  expect(await found.then(({ length }) => length).catch(() => 'nothing')).toBe(count)
  // A list that came whole costs one request, so the expected queries are cut to the number of
  // answers.
  const queries = [{ company_id: 7 }, { company_id: 7, pageNo: 1, pageSize: 12 }]
  expect(post.mock.calls.map(([, query]) => query)).toEqual(queries.slice(0, answers.length))
})

it('loads page after page to the end, and starts anew', async () => {
  const { result: list, page } = onPage(() => usePagedList(listAt<number>('/a'), { filter: { bin: 1 } }))
  post
    .mockResolvedValueOnce(rows(10, 25))
    .mockResolvedValueOnce(rows(10, 25, 11))
    .mockResolvedValueOnce(rows(5, 25, 21))
  await list.getList(1)
  // Eight events lead to two requests: the second event of a round comes while the first one's
  // request is still under way, and from the third round on all 25 rows are there.
  for (let times = 0; times < 4; times++) {
    emit(page, 'reachBottom')
    emit(page, 'reachBottom')
    await flushPromises()
  }
  expect(post.mock.calls.map(([, query]) => query.pageNo)).toEqual([1, 2, 3])
  expect(list.rows.value).toHaveLength(25)
  // The sum stays that of the first page; the later answers carried 11 and 21.
  expect(list.mixinData.value).toMatchObject({ sum: 1 })
  expect(list.page.more).toBe('nomore')

  // This answer names its rows `records` and has no total, and is read all the same.
  post.mockResolvedValueOnce({ data: { records: [99] } })
  list.searchFilter({ filter: { name: 'x' }, op: { name: 'LIKE' } })
  await flushPromises()
  // The filter given at the start is sent along with the new one, while `page.filter` holds just
  // what was searched for.
  expect(post.mock.lastCall![1]).toMatchObject({ pageNo: 1, filter: { bin: 1, name: 'x' }, op: { name: 'LIKE' } })
  expect(list.rows.value).toEqual([99])
  expect(list.page.filter).toEqual({ name: 'x' })
})

it('comes back with as many rows as stand there, but begins with one page after another question', async () => {
  const { result: list, page } = onPage(() => usePagedList(listAt<number>('/a')))
  // Gives the page number and size that were asked for, then the number of rows and the state that
  // came of it.
  const ask = async (answer: object, act: () => unknown) => {
    post.mockResolvedValueOnce(answer)
    await act()
    await flushPromises()
    const { pageNo, pageSize } = post.mock.lastCall![1]
    return [pageNo, pageSize, list.rows.value.length, list.page.more]
  }
  await ask(rows(10, 40), () => list.getList(1))
  await ask(rows(10, 40, 11), () => emit(page, 'reachBottom'))
  await ask(rows(10, 40, 21), () => emit(page, 'reachBottom'))
  // 30 rows stand there, so one request asks for 30 instead of falling back to the first 10.
  expect(await ask(rows(30, 40), () => list.getList(1))).toEqual([1, 30, 30, 'loadmore'])
  // The next page is counted in the usual size again: after 30 rows comes page 4 of 10.
  expect(await ask(rows(10, 41, 31), () => emit(page, 'reachBottom'))).toEqual([4, 10, 40, 'loadmore'])
  // The back end may give less than it was asked for.
  expect(await ask(rows(20, 41), () => list.getList(1))).toEqual([1, 40, 20, 'loadmore'])
  // Counted from the 20 rows that came, not from the 40 asked for; page 5 would leave a gap.
  expect(await ask(rows(10, 41, 21), () => emit(page, 'reachBottom'))).toEqual([3, 10, 30, 'loadmore'])
  // Its most may lie amid a page: that page is asked for as a whole.
  expect(await ask(rows(25, 41), () => list.getList(1))).toEqual([1, 30, 25, 'loadmore'])
  // 25 rows end amid page 3, so rows 21 to 30 are asked for. The five already shown aren't listed
  // twice, which makes 30 and not 35.
  expect(await ask(rows(10, 41, 21), () => emit(page, 'reachBottom'))).toEqual([3, 10, 30, 'loadmore'])
  expect(await ask(rows(25, 25), () => list.getList(1))).toEqual([1, 30, 25, 'nomore'])
  // 25 rows are rounded up to three whole pages. Without a total, fewer rows than asked for mean
  // the end.
  expect(await ask(rows(25, undefined), () => list.getList(1))).toEqual([1, 30, 25, 'nomore'])
  // Whoever opens a sheet again begins anew.
  expect(await ask(rows(10, undefined), () => ((list.rows.value = []), list.getList(1)))).toEqual([
    1,
    10,
    10,
    'loadmore',
  ])
  expect(await ask(rows(2, 2), () => list.search('x'))).toEqual([1, 10, 2, 'nomore'])
})

it('shows nothing of an earlier question when the new one fails, but keeps its rows when it was only asked again', async () => {
  const { result: list } = onPage(() => usePagedList(listAt<number, { sum: number }>('/a')))
  post.mockResolvedValueOnce({ data: { rows: [1], total: 1, sum: 5 } }).mockRejectedValueOnce(new ApiFailure())
  await list.getList(1)
  // The question is the same, so its failure sets `failed` but leaves the rows and the sum.
  await list.getList(1)
  expect([list.rows.value, list.mixinData.value.sum, list.failed.value]).toEqual([[1], 5, true])
  // More rows of the same are no other question.
  post.mockRejectedValueOnce(new ApiFailure())
  // A new page size alone doesn't make it another question, so the row has to survive this failure
  // too.
  list.page.pageSize = 20
  await list.getList(1)
  expect(list.rows.value).toEqual([1])
  post.mockRejectedValueOnce(new ApiFailure())
  list.search('x')
  await flushPromises()
  // The sum goes with the rows: it belonged to the earlier question as well.
  expect([list.rows.value, list.mixinData.value.sum, list.failed.value]).toEqual([[], undefined, true])
})

it('brings back all that has failed on its page when one load succeeds again, once', async () => {
  const readRecord = vi.fn().mockRejectedValue(new ApiFailure())
  const readOther = vi.fn().mockRejectedValueOnce(new ApiFailure()).mockResolvedValue('there')
  const { result } = onPage(() => ({
    list: usePagedList(listAt<number>('/a')),
    record: useRecord(readRecord),
    other: useRecord(readOther),
  }))
  post.mockRejectedValueOnce(new ApiFailure()).mockResolvedValue(rows(1, 1))
  await result.list.getList(1)
  // Asks again for the list alone; its success is what sets off the two records that had failed.
  result.list.loadMore()
  await flushPromises()
  expect([result.list.rows.value, result.other.record.value]).toEqual([[1], 'there'])
  // Once at first and once when the list came back. Its second failure must not start another
  // round.
  expect(readRecord).toHaveBeenCalledTimes(2)
})

it('lists a record once that newer ones have pushed onto the next page', async () => {
  const { result: list } = onPage(() => usePagedList(listAt<number>('/a')))
  // Two new records have moved 9 and 10 onto the second page, which brings 9, 10 and 11; only 11
  // is new to the list.
  post.mockResolvedValueOnce(rows(10, 11)).mockResolvedValueOnce(rows(3, 13, 9))
  await list.getList(1)
  await list.getList()
  expect(list.rows.value).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11])
})

it('shows one page alone', async () => {
  const { result: list } = onPage(() => usePagedList(listAt<number>('/a')))
  post.mockResolvedValueOnce(rows(10, 25)).mockResolvedValueOnce(rows(5, 25, 21))
  await list.getList(1)
  // Page 3 doesn't follow page 1, so its rows take the place of the others instead of joining
  // them, and the sum is its own.
  await list.getList(3)
  expect(post.mock.lastCall![1].pageNo).toBe(3)
  expect(list.rows.value).toEqual([21, 22, 23, 24, 25])
  expect(list.mixinData.value).toMatchObject({ sum: 21 })
})

it('drops the answer to an earlier question, also when it comes last', async () => {
  const { result: list } = onPage(() => usePagedList(listAt<number>('/a')))
  let answerFirst!: (answer: object) => void
  // The promise runs its function at once, so `answerFirst` is set before it is called below. The
  // first request stays open until then.
  post.mockReturnValueOnce(new Promise((answer) => (answerFirst = answer))).mockResolvedValueOnce(rows(1, 1, 7))
  const first = list.getList(1)
  await list.getList(1)
  // Comes after the later request was answered. If it counted, ten rows would replace the 7 and
  // `more` would promise further pages.
  answerFirst(rows(10, 30))
  await first
  expect(list.rows.value).toEqual([7])
  expect(list.page.more).toBe('nomore')
})

it('tells a failure from an end, and asks for the failed page again', async () => {
  const { result: list } = onPage(() => usePagedList(listAt<number>('/a')))
  post
    .mockResolvedValueOnce(rows(10, 12))
    .mockRejectedValueOnce(new ApiFailure())
    .mockResolvedValueOnce(rows(2, 12, 11))
  await list.getList(1)
  await list.getList()
  // `more` reads `nomore` here although two rows are missing, so `failed` alone tells this from a
  // real end.
  expect([list.failed.value, list.page.more, list.rows.value.length]).toEqual([true, 'nomore', 10])
  list.loadMore()
  await flushPromises()
  // The failed page was not counted as loaded; page 3 would skip rows 11 and 12.
  expect(post.mock.lastCall![1].pageNo).toBe(2)
  expect([list.failed.value, list.rows.value.length]).toEqual([false, 12])
})

it('asks again for the one page that the user turned to, when its page shows', async () => {
  const { result: list, page } = onPage(() => usePagedList(listAt<number>('/a'), { page: { type: 'none' } }))
  post.mockResolvedValueOnce(rows(10, 25)).mockRejectedValueOnce(new ApiFailure())
  await list.getList(1)
  await list.getList(3)
  post.mockResolvedValueOnce(rows(5, 25, 21))
  // Page 3 had failed, yet it remains the page that the user chose: showing again asks for it and
  // not for page 1.
  emit(page, 'show')
  await flushPromises()
  expect(post.mock.lastCall![1].pageNo).toBe(3)
  expect(list.rows.value).toEqual([21, 22, 23, 24, 25])
})

it('asks flat lists by plain names, without what is empty, until it has all rows', async () => {
  const { result: list } = onPage(() => usePagedList(listAt<number>('/a'), { flat: true, page: { pageSize: 2 } }))
  post.mockResolvedValueOnce(rows(2, 4)).mockResolvedValueOnce(rows(2, 4, 3))
  // Zero is a value to filter by and has to be sent; the empty text further down takes the filter
  // away.
  list.filterBy('status', 0)
  await flushPromises()
  await list.getList()
  expect(post.mock.lastCall![1]).toEqual({ pageNo: 2, pageSize: 2, status: 0 })
  // Two pages of 2 make up the total of 4, so the end is known without an empty answer.
  expect(list.page.more).toBe('nomore')

  post.mockResolvedValueOnce(rows(0, 0))
  list.filterBy('status', '')
  await flushPromises()
  expect(post.mock.lastCall![1]).toEqual({ pageNo: 1, pageSize: 2 })
})

it('asks for nothing behind a plain list that is whole', async () => {
  const options = { plainIsWhole: true, page: { pageSize: 2 } }
  const { result: list } = onPage(() => usePagedList(listAt<number>('/a'), options))
  // Two rows fill a page of 2 and no total comes with them, which would otherwise leave room for
  // more. `plainIsWhole` settles that a bare array is the end.
  post.mockResolvedValueOnce({ data: [1, 2] })
  await list.getList(1)
  expect([list.page.more, list.rows.value]).toEqual(['nomore', [1, 2]])
})
