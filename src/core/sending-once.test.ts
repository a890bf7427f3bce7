/*
 * Lets one page send a piece of work and a second one try the same, and checks when the second is
 * stopped with `IN_DOUBT`. Works are matched by their whole text, and a stopped sending goes
 * through when it is called again with true. Fake time decides how long ago the first sending was.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { topPage } from '@/screen/page-stack'
import { ApiFailure, IN_DOUBT } from './http'
import { sendingOnce } from './sending-once'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  localStorage.clear()
})

/**
 * Makes a new object on each call, so the row "from the same page" has just the equal key to go
 * by.
 */
const go = (key: number) => (topPage.value = { key } as never)
const DONE = { msg: '', data: undefined }
/**
 * Without any answer it stays open whether the work was done; a refusal with a code settles that.
 */
const LOST = new ApiFailure()
const REFUSED = new ApiFailure({ code: 1000 })

it.each<
  [
    string,
    {
      answer?: ApiFailure | typeof DONE
      isFound?: boolean
      after?: number
      page?: number
      works?: string[]
      asks: boolean
    },
  ]
>([
  ['while the first answer is out', { asks: true }],
  ['of which one of several is the same', { works: ['pay 4', 'pay 3'], asks: true }],
  ['just after the answer got lost', { answer: LOST, after: 59, asks: true }],
  ['long after that', { answer: LOST, after: 61, asks: false }],
  ['when what got lost was found', { answer: LOST, isFound: true, asks: false }],
  ['after an answer', { answer: DONE, asks: false }],
  ['after a refusal', { answer: REFUSED, asks: false }],
  ['of another kind', { works: ['pay 33'], asks: false }],
  ['from the same page', { answer: LOST, page: 1, asks: false }],
])(
  'asks about work from a second page %s',
  async (_, { answer, isFound, after = 1, page = 2, works = ['pay 3'], asks }) => {
    go(1)
    // Where the row names no answer, the promise never settles, which keeps the first sending
    // under way.
    const first = vi.fn(async () => {
      if (answer instanceof ApiFailure) throw answer
      return answer ?? new Promise<typeof DONE>(() => {})
    })
    const sendFirst = sendingOnce(['pay 2', 'pay 3'], first)
    void sendFirst(false).catch(() => {})
    await vi.advanceTimersByTimeAsync(after * 1000)
    if (isFound) sendFirst.found!()
    expect(first).toHaveBeenCalledOnce()

    go(page)
    const second = vi.fn(async () => DONE)
    const send = sendingOnce(works, second)
    const doubt = await send(false).catch((failure) => failure.code)
    expect(doubt).toBe(asks ? IN_DOUBT : DONE)
    if (asks) await send(true)
    // Had the stopped try reached the request too, there would be two calls.
    expect(second).toHaveBeenCalledOnce()
  },
)

it('asks only on the later one of two pages, however long the first one looks', async () => {
  const requests = [1, 2].map((key) => {
    go(key)
    const request = vi.fn(async () => DONE)
    const look = () => new Promise((seen) => setTimeout(seen, 5000))
    void sendingOnce(['pay 3'], request, look)(false).catch(() => {})
    return request
  })
  // Both looks end at 5000 ms, yet the page that began first sends and the other is stopped.
  await vi.advanceTimersByTimeAsync(5000)
  expect(requests.map(({ mock }) => mock.calls.length)).toEqual([1, 0])
})

it('leaves the question to what the work itself has found', async () => {
  go(1)
  void sendingOnce(['pay 3'], () => new Promise(() => {}))(false)
  go(2)
  const request = vi.fn()
  // The first page's work is still out, but the look's own rejection comes through in place of
  // `IN_DOUBT`.
  await expect(sendingOnce(['pay 3'], request, () => Promise.reject(REFUSED))(false)).rejects.toBe(REFUSED)
  expect(request).not.toHaveBeenCalled()
})
