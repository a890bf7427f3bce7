/*
 * Checks how a day's clocks are paired for reading, and which missed clocks are shown while the
 * day is still running. Pairing works on plain records; the second part fakes both the requests
 * and the phone's time.
 */
import { afterEach, expect, it, vi } from 'vitest'
import type { ClockRecord } from './days'
import { findDaysSoFar, pairClocks } from './own-days'

/**
 * Mocks are moved above the imports, so the functions they use must be hoisted too.
 */
const { get, post } = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get, post }))
afterEach(() => void vi.useRealTimers())

const clock = (name: string): ClockRecord => ({ type: name[0] === 'i' ? 1 : 2, time: '', clock_time: name, status: 1 })

// A pair closes when its place is already taken, not when it is full. So 'o1 i2' stays one pair,
// and a second clock-out begins another.
it.each([
  ['i1 o1 i2 o2', 'i1-o1 i2-o2'],
  ['i1 i2 o2', 'i1- i2-o2'],
  ['i1 o1 o2', 'i1-o1 -o2'],
  ['o1 i2', 'i2-o1'],
  ['', ''],
])('pairs clocks in the order of the day: %s', (clocks, pairs) => {
  const records = clocks ? clocks.split(' ').map(clock) : []
  expect(
    pairClocks(records)
      .map(({ start, end }) => `${start?.clock_time ?? ''}-${end?.clock_time ?? ''}`)
      .join(' '),
  ).toBe(pairs)
})

it.each([
  ['at noon', '2026-03-02 12:00', '08:00 12:00 13:00 17:30', '08:00 12:00'],
  ['in the evening before a night', '2026-03-02 21:50', '22:00 06:00', ''],
  ['before a night is over', '2026-03-03 05:00', '22:00 06:00', '22:00'],
  ['on a day without fixed times', '2026-03-02 12:00', '0', ''],
  ['after it', '2026-03-03 00:00', '0', '0'],
])('has missed only clocks whose time has come: %s', async (_when, now, times, missed) => {
  // The company's clock is an hour ahead.
  vi.useFakeTimers({ now: new Date(`${now.replace(' ', 'T')}:00`).getTime() - 3_600_000 })
  // At noon the phone says 11:00. By that time the clock due at 12:00 would be left out.
  get.mockResolvedValue({ data: `${now}:00` })
  const records = times.split(' ').map((time, at) => ({ type: 1 + (at % 2), time, clock_time: '', status: 2 }))
  // The record was made days later, yet minutes are counted from `attendance_date`. For the night,
  // 05:00 is minute 1740, before the end at 1800.
  post.mockResolvedValue({ data: { rows: [{ attendance_date: '2026-03-02', create_time: '2026-03-05', records }] } })
  const [day] = await findDaysSoFar(7, [])
  expect(day!.records!.map(({ time }) => time).join(' ')).toBe(missed)
})
