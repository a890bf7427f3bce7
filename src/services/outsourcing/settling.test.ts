/*
 * Checks with a mocked `post` that a payment stops when the stored price differs from the seen
 * one.
 */
import { expect, it, vi } from 'vitest'
import { act } from '@/core/action'
import { post } from '@/core/http'
import { bundlePayment } from './settling'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post: vi.fn() }))

it('pays no bundle whose price has changed since the user saw it, but shows how it stands', async () => {
  const bundle = { id: 1, num: 10, price: 2 }
  const reload = vi.fn()
  vi.mocked(post).mockResolvedValue({ msg: '', data: { rows: [{ ...bundle, price: 3 }], total: 1 } })
  expect(await act(bundlePayment(5, [{ id: 1 }], [bundle], reload))).toBe(false)
  // The single request looks the bundle up: it comes to 30 now against 20 seen, so no payment
  // follows.
  expect(post).toHaveBeenCalledOnce()
  expect(reload).toHaveBeenCalledOnce()
})
