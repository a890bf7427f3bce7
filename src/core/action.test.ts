/*
 * Checks how work is sent, looked for after a lost answer, and sent again, with the user's answers
 * coming from a mocked `confirm`. Lost work is remembered between calls of `act`, so most tests
 * tap several times under one name and count what was really sent. Waiting times run on fake
 * timers, which have to be moved on for a later look to happen. The last test is about `firstTap`,
 * which holds back taps by time alone.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { topPage } from '@/screen/page-stack'
import { act, firstTap } from './action'
import { ApiFailure } from './http'

/**
 * `vi.mock` is lifted above the other statements, so what its factory uses has to be hoisted as
 * well.
 */
const { confirm } = vi.hoisted(() => ({ confirm: vi.fn() }))
vi.mock('@/screen/dialogs', () => ({ confirm }))
beforeEach(() => {
  // Lost work is kept per page. A new page object keeps the name 1 of one test from finding what
  // another has lost.
  topPage.value = {} as never
  confirm.mockReset()
})

const LOST = new ApiFailure()
/**
 * After a slow failure, a look that finds nothing doesn't allow sending again: the user is asked
 * first.
 */
const LOST_BY_SLOW_SERVER = Object.assign(new ApiFailure(), { isSlow: true })

// Each row gives the answers of `arrived` in order, the user's answer to the question, how often
// `send` runs, and the result of each tap. With [false, false], the first tap sends and finds
// nothing, the second looks again and then sends: two sends, [false, true].
it.each<[string, (boolean | string | undefined)[], boolean | undefined, number, boolean[], ApiFailure?]>([
  ['counts as done when it has arrived', [true], undefined, 1, [true]],
  ['counts as done when it arrives after the first look', [false, true], undefined, 1, [false, true]],
  ['is sent again when a later look finds nothing either', [false, false], undefined, 2, [false, true]],
  ['is only looked for as long as nothing can be read', ['unread', 'unread', true], undefined, 1, [false, false, true]],
  ['is sent again only by who says so, where nobody can tell', [undefined, undefined], true, 2, [false, true]],
  ['isn’t sent unasked then, though a later look finds nothing', [undefined, false], false, 1, [false, false]],
  ['isn’t mixed with what is wanted since', ['unread', 'another has arrived'], undefined, 1, [false, false]],
  ['stays unsent otherwise', [undefined, undefined], false, 1, [false, false]],
  ['by a slow server isn’t sent unasked', [false, false], false, 1, [false, false], LOST_BY_SLOW_SERVER],
  [
    'by a slow server may arrive during the question',
    [false, false, true],
    true,
    1,
    [false, true],
    LOST_BY_SLOW_SERVER,
  ],
])('work whose answer got lost %s', async (_, states, isSure, times, results, failure = LOST) => {
  const send = vi.fn().mockRejectedValueOnce(failure).mockResolvedValue({ msg: 'ok' })
  const arrived = vi.fn()
  for (const state of states) {
    // 'unread' makes the look itself fail. Any other text is an answer, the words that tell the
    // user what has arrived instead.
    if (state === 'unread') arrived.mockRejectedValueOnce(LOST)
    else arrived.mockResolvedValueOnce(state)
  }
  confirm.mockResolvedValue(isSure)
  const taps: boolean[] = []
  vi.useFakeTimers()
  for (let tap = 0; tap < results.length; tap++) {
    const work = act({ about: 1, send, arrived })
    // A later look waits until 3000 ms after the loss, so this step is enough for each tap.
    await vi.advanceTimersByTimeAsync(3000)
    taps.push(await work)
  }
  vi.useRealTimers()
  expect(taps).toEqual(results)
  expect(send).toHaveBeenCalledTimes(times)
})

it('asks again about what a slow server may still do, though the next try got lost at once', async () => {
  const send = vi
    .fn()
    .mockRejectedValueOnce(LOST_BY_SLOW_SERVER)
    .mockRejectedValueOnce(LOST)
    .mockResolvedValue({ msg: 'ok' })
  // The second try fails at once, but the slow first one may still be under way, so the third tap
  // asks too. The user declines, which leaves two sends.
  confirm.mockResolvedValueOnce(true).mockResolvedValueOnce(false)
  vi.useFakeTimers()
  for (let tap = 0; tap < 3; tap++) {
    void act({ about: 1, send, arrived: async () => false })
    await vi.advanceTimersByTimeAsync(3000)
  }
  vi.useRealTimers()
  expect(send).toHaveBeenCalledTimes(2)
})

it('tells of lost work when a locked phone is taken up, however late', async () => {
  topPage.value = undefined
  vi.useFakeTimers()
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  await act({ about: 1, send: () => Promise.reject(LOST), arrived: async () => false })
  await vi.advanceTimersByTimeAsync(5 * 3_600_000)
  expect(document.querySelector('.toast')).toBeNull()
  visibility.mockRestore()
  // Back in view, the page says that the work may have arrived, although the look right after the
  // loss had found nothing.
  document.dispatchEvent(new Event('visibilitychange'))
  vi.useRealTimers()
  expect(document.querySelector('.toast')!.textContent).toBe('没有收到回复，可能已经保存，请先核对')
})

// An empty `done` counts as given, while an undefined one falls back to the message and then to
// the usual words.
it.each([
  ['says so, though the back end has no words for it', undefined, '已经成功'],
  ['stays silent where that is meant', '', undefined],
])('work that succeeds %s', async (_, done, words) => {
  document.body.innerHTML = ''
  await act(async () => ({ msg: '', data: undefined }), { done })
  expect(document.querySelector('.toast p:last-child')?.textContent).toBe(words)
})

it('says why, when what has arrived can’t be changed any more', async () => {
  const refusal = new ApiFailure({ code: 1001, msg: 'This name is taken' })
  // The look is refused with a code from 1000 up, so the back end's own words are shown instead of
  // the usual ones for a missing answer.
  await act({ about: 1, send: () => Promise.reject(LOST), arrived: () => Promise.reject(refusal) })
  expect(document.querySelector('.toast p:last-child')!.textContent).toBe('This name is taken')
})

it('lets other work out while one is looked for whose answer got lost', async () => {
  vi.useFakeTimers()
  const sent: string[] = []
  function lock(about: string) {
    // `push` gives the new length, so just the very first request gets lost.
    const send = () => (sent.push(about) === 1 ? Promise.reject(LOST) : Promise.resolve({ msg: '', data: undefined }))
    return act({ about, send, arrived: async () => false })
  }
  await lock('order 5')
  void lock('order 5')
  void lock('order 6')
  // After 2000 ms order 5 still waits for its look, 1000 ms short, while order 6 has gone out
  // under its own name.
  await vi.advanceTimersByTimeAsync(2000)
  expect(sent).toEqual(['order 5', 'order 6'])
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  expect(sent).toEqual(['order 5', 'order 6', 'order 5'])
})

it('takes no tap for the next row when that has only just moved up', async () => {
  vi.useFakeTimers()
  const removed: string[] = []
  const remove = firstTap(async (row: string) => {
    await new Promise((listed) => setTimeout(listed, 1000))
    removed.push(row)
  })
  remove('first')
  // The first removal ends at 1000 ms and blocks taps until 1500. The tap at 1100 is dropped, the
  // one at 1700 counts.
  await vi.advanceTimersByTimeAsync(1100)
  remove('second')
  await vi.advanceTimersByTimeAsync(600)
  remove('third')
  await vi.runAllTimersAsync()
  vi.useRealTimers()
  expect(removed).toEqual(['first', 'third'])
})
