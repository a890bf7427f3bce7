/*
 * Drives the calendar as a finger would and reads back what it shows and reports. The month grid
 * and the weekday names are checked directly; the other tests mount the component through open(),
 * whose helpers swipe, tap and collect events. The clock is faked because a slide reports its day
 * only after 500 ms, so a test has to move time on before it looks for the change.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { monthGrid, weekdays } from './calendar-days'
import TrelkaCalendar from './trelka-calendar.vue'

// Date counts months from 0, so this is 25 February 2026, the day on which a calendar without a
// given date begins.
beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 1, 25) }))
afterEach(() => vi.useRealTimers())

function open(props: InstanceType<typeof TrelkaCalendar>['$props'] = {}) {
  const calendar = mount(TrelkaCalendar, { props })
  const frame = calendar.find('.frame')
  return {
    calendar,
    async swipe(way: number) {
      // Capturing needs a real pointer that is down, which these synthetic events don't have.
      frame.element.setPointerCapture = () => {}
      await frame.trigger('pointerdown', { clientX: 200, isPrimary: true })
      await frame.trigger('pointermove', { clientX: 200 + way })
      await frame.trigger('pointerup', { clientX: 200 + way })
    },
    tap: (cell: number) => calendar.findAll('.in-view button')[cell]!.trigger('click'),
    days: () => calendar.findAll('.in-view b').map((day) => Number(day.text())),
    selected: () => calendar.findAll('[aria-pressed=true]').map((day) => day.text()),
    /** The days reported since the last look. */
    reported: (event = 'change') =>
      (calendar.emitted(event) ?? []).splice(0).map(([day]) => (day as { selectedDate: string }).selectedDate),
  }
}

// Sunday's column decides where the weeks begin. 1 March 2026 is a Sunday: in column 6 it has six
// days of February before it, 6 + 31 = 37 cells and so six weeks; in column 0 it has none, and
// five weeks are enough.
it.each([
  ['2021-02-10', 6, 4, '2021-02-01', '2021-02-28'],
  ['2024-06-30', 6, 5, '2024-05-27', '2024-06-30'],
  ['2026-03-01', 6, 6, '2026-02-23', '2026-04-05'],
  ['2026-03-01', 0, 5, '2026-03-01', '2026-04-04'],
  ['2025-12-31', 3, 5, '2025-11-27', '2025-12-31'],
])('shows the month of %s, Sunday in column %i, in %i weeks', (day, sunday, weeks, first, last) => {
  const cells = monthGrid(day, sunday, '')
  expect([cells.length / 7, cells[0]!.dateFormat, cells[cells.length - 1]!.dateFormat]).toEqual([weeks, first, last])
  expect(weekdays(sunday)[sunday]).toBe('日')
})

it.each([
  ['a month on, to its first day', {}, '2025-12-15', -100, '2026-01-01'],
  ['a month back', {}, '2026-01-15', 100, '2025-12-01'],
  ['to the same day, or the last one', { changeSetDefault: false }, '2024-01-31', -100, '2024-02-29'],
  ['a week on', { mode: 'close' as const }, '2026-02-25', -100, '2026-03-02'],
  ['a week back, into another month', { mode: 'close' as const }, '2026-03-02', 100, '2026-02-23'],
  ['a week back from the first of a month', { mode: 'close' as const }, '2024-04-01', 100, '2024-03-25'],
])('swipes %s', async (_, props, defaultSelectedDate, way, expected) => {
  const { swipe, reported, selected } = open({ ...props, defaultSelectedDate })
  expect(reported()).toEqual([defaultSelectedDate])
  await swipe(way)
  vi.advanceTimersByTime(499)
  expect(reported()).toEqual([])
  // Until the report is due, no day is marked as selected either.
  expect(selected()).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  expect(reported()).toEqual([expected])
  expect(selected()).toEqual([String(Number(expected.slice(8)))])
})

it('reports quick swipes once, and a small movement not at all', async () => {
  const { swipe, reported } = open()
  // The clock stands still between the swipes, so the three long ones add up from February to May
  // before the single report. 20 px is too short to move the month.
  for (const way of [-100, -100, -20, -100]) await swipe(way)
  vi.advanceTimersByTime(1000)
  expect(reported()).toEqual(['2026-02-25', '2026-05-01'])
})

it('reports a tapped day at once, and one of another month after sliding there', async () => {
  const { tap, days, reported } = open()
  reported()
  await tap(9)
  expect([reported(), reported('date-tap')]).toEqual([['2026-02-04'], ['2026-02-04']])
  // The same day once more is a tap, but not a change.
  await tap(9)
  expect([reported(), reported('date-tap')]).toEqual([[], ['2026-02-04']])

  await tap(0)
  expect([reported(), reported('date-tap')]).toEqual([[], ['2026-01-26']])
  expect(days()).toHaveLength(35)
  vi.advanceTimersByTime(500)
  expect(reported()).toEqual(['2026-01-26'])
})

it('gives the week of the selected day, from the start and after each change', async () => {
  const { calendar, swipe, tap, reported } = open({ mode: 'close' })
  const weeks = () => calendar.emitted<{ dateFormat: string }[][]>('getWeekDate')!.map(([week]) => week![0]!.dateFormat)
  await swipe(-100)
  // This tap comes before the swipe's 500 ms are over, so 2 March is not reported. Cell 6 is
  // Sunday, 8 March, in the same week, which is handed over once more.
  await tap(6)
  expect(weeks()).toEqual(['2026-02-23', '2026-03-02', '2026-03-02'])
  expect(reported()).toEqual(['2026-02-25', '2026-03-08'])
})

it('goes to a day or month by its date, and refuses what is none', async () => {
  const { calendar, reported } = open()
  calendar.vm.goToDate('2024-05')
  await vi.advanceTimersByTimeAsync(500)
  expect(calendar.text()).toContain('2024年5月')
  for (const wrong of ['2024', '2024-05-01-02', '']) expect(() => calendar.vm.goToDate(wrong)).toThrow('请检查参数')
  // The button leads back to today and is gone once today is selected.
  await calendar.find('header button').trigger('click')
  await vi.advanceTimersByTimeAsync(500)
  expect(reported()).toEqual(['2026-02-25', '2024-05-01', '2026-02-25'])
  expect(calendar.find('header button').exists()).toBe(false)
})
