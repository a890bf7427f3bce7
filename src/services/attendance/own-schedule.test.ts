/*
 * Checks how one person's month turns into named days, and how a single day gets its periods of
 * work. The schedule comes from a faked `post` and the details of a shift from a faked `get`.
 * Failures are real `ApiFailure` objects, because other errors would be thrown on and not replaced
 * by what is already known.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import { getDayDetail, getOwnDays } from './own-schedule'

const backend = vi.hoisted(() => ({ month: undefined as unknown, get: vi.fn() }))
vi.mock('@/core/http', async (original) => ({
  ...(await original<object>()),
  // Reads the month at the time of the call, so each case can set its own first.
  post: async () => ({ data: { daily_pai_ban: backend.month } }),
  get: backend.get,
}))
// Clears the count of calls as well, which the last test relies on.
beforeEach(() => backend.get.mockReset())

const early = { id: 3, bh: 'B3', name: '早班' }

// A shift is found by its code or its id. An unknown code such as 'ZZ' stands for itself, and a
// day 0 is dropped.
it.each([
  [
    'codes, ids and rest',
    [
      { dd: 1, bcbh: 'B3' },
      { dd: '2', bcbh: 3 },
      { dd: 9, bcbh: 'X' },
    ],
    [early],
    '早班 早班 休息',
  ],
  ['a single day, and none without a date', { dd: 5, bcbh: 'ZZ' }, [early], 'ZZ'],
  [
    'codes alone when the shifts fail to come',
    [
      { dd: 1, bcbh: 'B3' },
      { dd: 0, bcbh: 'B3' },
    ],
    undefined,
    'B3',
  ],
  ['nothing', 'none', [early], ''],
])('names the days of a month by %s', async (_, month, shifts, names) => {
  backend.month = month
  const days = await getOwnDays(7, '2026-03-01', shifts ? Promise.resolve(shifts) : Promise.reject(new ApiFailure()))
  expect(
    Object.values(days)
      .map(({ shiftName }) => shiftName)
      .join(' '),
  ).toBe(names)
})

it('tells the times of a shift, keeps what is known when it can’t be had, and asks nothing about rest', async () => {
  const cell = { shiftId: 3, shiftBh: 'B3', shiftName: '早班' }
  // An end of 25:30 lies past midnight and is told as 01:30 of the next day.
  const periods = [
    { type: 2, begin: '08:00', end: '12:00' },
    { type: 2, begin: '22:00', end: '25:30' },
  ]
  backend.get.mockResolvedValueOnce({ data: { name: '早班（新）', time_range_vo_list: periods } })
  expect(await getDayDetail(cell)).toEqual({ bh: 'B3', name: '早班（新）', times: ['08:00-12:00', '22:00-次日 01:30'] })
  backend.get.mockRejectedValueOnce(new ApiFailure())
  expect(await getDayDetail(cell)).toEqual({ bh: 'B3', name: '早班', times: [] })
  expect(await getDayDetail({ shiftId: 'X', shiftBh: 'X', shiftName: '休息' })).toMatchObject({ bh: 'X', times: [] })
  // Two questions for three days: the code for rest is answered from the cell alone.
  expect(backend.get).toHaveBeenCalledTimes(2)
})
