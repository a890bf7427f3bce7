/*
 * Checks the one-line text of a shift, and that saving stops when the shift is gone.
 */
import { expect, it, vi } from 'vitest'
import { formatShiftLine, savingShift } from './shifts'

/**
 * vi.mock is moved above the imports, so the functions its factory uses have to be hoisted too.
 */
const { get, post } = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get, post }))

it.each([
  [{ name: '早班', time: '08:00-16:00', duration: '8小时' }, '早班 08:00-16:00 8小时'],
  [{ name: '早班', time: '', duration: 8 }, '早班 8 小时'],
  [{ name: '早班', duration: '' }, '早班'],
])('writes %j in one line', (shift, line) => expect(formatShiftLine(shift)).toBe(line))

it('saves nothing over a shift that was deleted meanwhile', async () => {
  const save = savingShift({ id: 5, bh: 'A', name: '早班' })
  // This answers the read before saving; without a shift it throws, so no edit is posted.
  get.mockResolvedValueOnce({ data: null })
  await expect(save({ name: '早班', time_range: [], enable: 0 })).rejects.toMatchObject({ code: 1000 })
  expect(post).not.toHaveBeenCalled()
})
