/*
 * Pins the filter of both report kinds: an empty position gives an empty list, '12' becomes the
 * number 12, and the month gets no times.
 */
import { expect, it } from 'vitest'
import { reportFilter } from './reports'

it('finds people by numbers, and only days by times', () => {
  const days = { year: 2026, month: 2, startDate: '2026-02-03', endDate: '2026-02-28' }
  const month = { posIds: [], staffIds: [12], month: 2, year: 2026 }
  expect(reportFilter('month', { position: '', staff: '12', days })).toEqual(month)
  expect(reportFilter('day', { position: '', staff: '12', days })).toEqual({
    ...month,
    start_time: '2026-02-03 00:00:00',
    end_time: '2026-02-28 23:59:59',
  })
})
