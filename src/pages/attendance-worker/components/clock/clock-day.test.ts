/*
 * Plays the back end and the phone's clock for the signed-in user's day, and checks what a tap
 * sends, asks and says. A test sets today, yesterday and take, opens the page, then changes them
 * to let a punch arrive, get lost or turn up in the day before. The faked requests read these
 * variables when they are made, so a change shows from the next reading on. Since today and take
 * outlast a test, today has to be set before the page opens, and take before a punch.
 */
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { handOver, readHandOver } from '@/core/hand-over'
import { ApiFailure } from '@/core/http'
import { emit, topPage } from '@/screen/page-stack'
import { isClocked, type ClockRecord } from '@/services/attendance/days'
import { onPage } from '../../../../../tests/page'
import { useClockDay } from './clock-day'

/**
 * Vitest moves vi.mock above the imports, so these have to be hoisted too, or the factories would
 * reach for them before they exist.
 */
const { get, post, confirm, say } = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn(), confirm: vi.fn(), say: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get, post }))
vi.mock('@/screen/dialogs', async (original) => ({ ...(await original<object>()), confirm }))
vi.mock('@/screen/toast', () => ({ showToast: say }))
vi.mock('@/store/user', () => ({ signedInStaff: async () => ({ id: 7 }) }))

/**
 * Hours run on past midnight: 30:00 is 06:00 of the next day, five minutes before the time at
 * which each test starts.
 */
const NIGHT = ['22:00', '30:00']
let times: string[]

/** The clocks of a day: + done, - not yet. */
const clocksOf = (outcomes: string): ClockRecord[] =>
  [...outcomes].map((outcome, at) => ({
    type: 1 + at,
    time: times[at]!,
    clock_time: '',
    status: outcome === '+' ? 1 : 2,
  }))

/** What the back end has of today and of the day before, and what becomes of the next punch. */
let today: string
let yesterday: string
let take: () => Promise<unknown>
/**
 * What arrive does is done before the failure, as with a punch that was saved and whose answer got
 * lost. Without it, the punch never arrived.
 */
const lose = (arrive?: () => void) => async () => {
  arrive?.()
  throw new ApiFailure()
}

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 2, 6, 5) })
  vi.clearAllMocks()
  topPage.value = {} as never
  ;[times, yesterday] = [NIGHT, '++']
  get.mockImplementation(async () => ({ data: { records: clocksOf(today), rules: { id: 1 } } }))
  post.mockImplementation(async (path: string) =>
    path.endsWith('create')
      ? take()
      : { data: { rows: [{ attendance_date: '2026-03-01', records: clocksOf(yesterday) }] } },
  )
})
afterEach(() => {
  vi.useRealTimers()
  localStorage.clear()
})

const sent = () => post.mock.calls.filter(([path]) => path.endsWith('create')).length
const said = () => say.mock.lastCall?.[0].title

async function openPage() {
  const { result, page } = onPage(useClockDay)
  const show = () => (emit(page, 'show'), flushPromises())
  await show()
  async function tap() {
    // The punch isn't awaited at once: what it waits for by a timer would never end before the
    // faked time moves on.
    const punch = result.punch({ lng: '1', lat: '2', mac: '' })
    await vi.advanceTimersByTimeAsync(3000)
    await punch
  }
  return { ...result, show, hide: () => emit(page, 'hide'), tap }
}

it.each([
  [5, 2, true],
  [5, 3, false],
  [5, -3600, false],
  // The phone was locked right after the punch: this tap is for the next clock.
  [4 * 3600, 0, false],
])('pauses from when the day has been read after a punch: %i s later, and %i s after that', async (...times) => {
  ;[today, take] = ['--', async () => ({ data: '' })]
  const { isPaused, punch, load } = await openPage()
  // The reading right after the punch fails, so the load below is the first to show it, and the
  // pause of 3 s counts from there: 2 s later the clock rests, 3 s later no more, nor once the
  // phone's clock was put back by an hour.
  get.mockRejectedValueOnce(new ApiFailure())
  await punch({ lng: '1', lat: '2', mac: '' })
  const [readAfter, tappedAfter, isResting] = times
  vi.setSystemTime(Date.now() + readAfter * 1000)
  await load()
  vi.setSystemTime(Date.now() + tappedAfter * 1000)
  expect(isPaused()).toBe(isResting)
})

/**
 * The mark of another page that sends a punch for staff id 7, the one that signedInStaff gives.
 */
const ELSEWHERE = { works: ['clock 7'], page: 'another', since: new Date(2026, 2, 2, 6, 5).getTime() }

it('reads a day anew that may lack another page’s punch, and sends nothing without', async () => {
  today = '--'
  handOver('work_under_way', [ELSEWHERE])
  const { catchUp, day } = await openPage()
  handOver('work_under_way', [])
  today = '+-'
  get.mockRejectedValueOnce(new ApiFailure())
  const knows = async () => (await Promise.all([catchUp(false), vi.advanceTimersByTimeAsync(100)]))[0]
  // A failed reading leaves the same day in place, which may still lack the punch; the second one
  // replaces it.
  expect([await knows(), await knows()]).toEqual([false, true])
  expect(day.value!.clocks.map(isClocked)).toEqual([true, false])
})

it.each([
  ['doesn’t wait for the day', [], true],
  ['waits for a day that may lack another page’s punch', [ELSEWHERE], false],
])('%s once the phone is pocketed, where no timer runs', async (_, marks, isReady) => {
  today = '--'
  handOver('work_under_way', marks)
  const { catchUp, hide } = await openPage()
  // Two minutes are more than the one after which a day may be old, so catchUp reads it anew, and
  // that reading never ends.
  vi.setSystemTime(Date.now() + 2 * 60_000)
  get.mockReturnValue(new Promise(() => {}))
  const finish = vi.fn()
  void catchUp(true).then(finish)
  await flushPromises()
  expect(finish).not.toHaveBeenCalled()
  hide()
  await flushPromises()
  expect(finish).toHaveBeenCalledTimes(isReady ? 1 : 0)
})

it('isn’t under way for other pages as long as it looks for theirs', async () => {
  ;[today, take] = ['--', async () => ({ data: '' })]
  confirm.mockResolvedValueOnce(true)
  handOver('work_under_way', [ELSEWHERE])
  const { punch } = await openPage()
  const punching = punch({ lng: '1', lat: '2', mac: '' })
  await vi.dynamicImportSettled()
  await vi.advanceTimersByTimeAsync(5000)
  // Five of the ten seconds for looking have passed: nothing is sent, and the only mark is the
  // other page's.
  expect([sent(), readHandOver('work_under_way')]).toEqual([0, [ELSEWHERE]])
  await Promise.all([punching, vi.advanceTimersByTimeAsync(10_000)])
  expect(sent()).toBe(1)
})

it('doesn’t show the day before where the new one can’t be read', async () => {
  today = '++'
  const { day, show } = await openPage()
  expect(day.value!.clocks).toHaveLength(2)
  // The day was read on the 2nd, so the show drops it, whatever becomes of the new reading.
  vi.setSystemTime(new Date(2026, 2, 3, 7, 55))
  get.mockRejectedValueOnce(new ApiFailure())
  await show()
  expect(day.value).toBeUndefined()
})

const [ARRIVED, NOT_FOUND, UNKNOWN] = [
  '已经成功',
  '暂时没有查到，请稍后再点一次',
  '没有收到回复，可能已经保存，请先核对',
]

it.each([
  ['+-', '++', ARRIVED],
  ['+-', '+-', UNKNOWN],
  ['--', '-+', UNKNOWN],
  ['--', '++', NOT_FOUND],
  ['--', '+-', NOT_FOUND, ['08:00', '17:30']],
])('looks for a night’s last clock in the day before: %s became %s', async (before, after, words, due = NIGHT) => {
  times = due
  today = before
  const { tap } = await openPage()
  // The night's clocks move to the day before while the punch gets lost: from +- to ++ its end can
  // be found only there, since today shows -- again.
  take = lose(() => ([today, yesterday] = ['--', after]))
  await tap()
  expect(said()).toBe(words)
  await tap()
  // confirm gives nothing here, which counts as no: after UNKNOWN it stays at one punch sent,
  // otherwise the second tap sends another.
  expect(confirm).toHaveBeenCalledTimes(words === UNKNOWN ? 1 : 0)
  expect(sent()).toBe(words === UNKNOWN ? 1 : 2)
})

const TOMORROW = '上班时间是 22:00，现在打的是上班卡，确定吗？'

it.each([
  ['ends the night', '06:05', '+-', ''],
  ['ends the night, which he has forgotten to clock in for', '06:05', '--', ''],
  ['looks at the new day during the night', '00:20', '+-', '下班打卡'],
  ['has ended it', '06:05', '++', TOMORROW],
  ['forgot to end it, and comes much too early', '10:05', '+-', TOMORROW],
])('asks whoever %s, where the next day has begun at midnight', async (_, time, night, question) => {
  ;[today, yesterday] = ['--', night]
  const { questionAt } = await openPage()
  expect((await questionAt(time)).ask).toBe(question)
})

it('knows the night from when the page was opened, unless somebody may have ended it at the gate since', async () => {
  ;[today, yesterday] = ['--', '+-']
  const { questionAt, catchUp } = await openPage()
  // The day keeps what it read of yesterday at the opening, so the first question misses this
  // change. catchUp drops that before it loads, which is why even a failed reading will do.
  yesterday = '++'
  expect((await questionAt('06:05')).ask).toBe('')
  vi.setSystemTime(Date.now() + 2 * 60_000)
  get.mockRejectedValueOnce(new ApiFailure())
  await Promise.all([catchUp(true), vi.advanceTimersByTimeAsync(100)])
  expect((await questionAt('06:07')).ask).toBe(TOMORROW)
})

it('looks for a night’s last clock in the day before, and asks whoever makes sure while that doesn’t show it', async () => {
  ;[today, yesterday] = ['--', '+-']
  const { questionAt, punch } = await openPage()
  const { night } = await questionAt('06:05')
  // The night goes along because today's clocks are already those of the next one, and wouldn't
  // show its end.
  const end = () => Promise.all([punch({ lng: '1', lat: '2', mac: '' }, {}, night), vi.advanceTimersByTimeAsync(3000)])
  take = lose(() => (yesterday = '++'))
  await end()
  expect(said()).toBe(ARRIVED)

  ;[yesterday, take] = ['+-', async () => ({ data: '' })]
  await end()
  expect((await questionAt('06:10')).ask).toBe(TOMORROW)
  vi.setSystemTime(Date.now() + 3 * 3_600_000)
  expect((await questionAt('09:10')).ask).toBe(TOMORROW)
})

it.each([
  [5, ARRIVED, true],
  [7, NOT_FOUND, false],
])('takes the next tap for a new punch, %i hours after one that came late: %s', async (hours, words, isResting) => {
  today = '--'
  const { tap, show, isPaused } = await openPage()
  take = lose()
  await tap()
  expect(said()).toBe(NOT_FOUND)
  today = '+-'
  // A lost punch is looked for during six hours: after 5 it is still found, and the clock rests
  // since the loss was told at once; after 7 it is forgotten, and the last words stay.
  vi.setSystemTime(Date.now() + hours * 3_600_000)
  await show()
  expect([said(), isPaused()]).toEqual([words, isResting])
  await tap()
  expect(sent()).toBe(2)
})

it('hears the first tap after a phone was locked, also where the punch’s answer got lost meanwhile', async () => {
  today = '--'
  const { punch, isPaused } = await openPage()
  // The answer fails four hours after the punch was sent, far more than the five minutes within
  // which it is news, so the clock doesn't rest.
  take = lose(() => {
    today = '+-'
    vi.setSystemTime(Date.now() + 4 * 3_600_000)
  })
  await punch({ lng: '1', lat: '2', mac: '' })
  expect([said(), isPaused()]).toEqual([ARRIVED, false])
})
