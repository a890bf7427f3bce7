/*
 * Tries an order twice through the same `create`, because the token and the memory of a lost
 * answer live between its calls. The first try loses its answer or its page, and the second shows
 * what the user gets then.
 */
import { expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import { onPage } from '../../../../tests/page'
import { useNewOrder } from './new-order'

const { get, post } = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get, post }))

/**
 * With an empty `order_no` the number isn't checked, so each `post` is an attempt to create the
 * order.
 */
const content = { order_no: '', dep_ids: '', gongfeis: [] }
const form = { ...content, style_id: 1, product: '', colors: [], dimensions: [], process: [], customize_data: [] }

it('says that the order may have been made, where the back end refuses a further try', async () => {
  const { result } = onPage(() => ({ create: useNewOrder() }))
  post.mockRejectedValueOnce(new ApiFailure())
  await result.create(form)
  // Removes the toast of the first failure, so that the one read below is from the second.
  document.body.innerHTML = ''
  post.mockRejectedValueOnce(new ApiFailure({ code: 1000, msg: '请勿重复提交' }))
  await result.create(form)
  expect(document.querySelector('.toast')!.textContent).toMatch(/请勿重复提交.*可能已经保存/)
  post.mockReset()
})

it('finds the order again that was made while its page was closed', async () => {
  get.mockResolvedValue({ data: { ...content, style_id: 1 } })
  post.mockResolvedValue({ data: 48, msg: '' })
  const { result, page } = onPage(() => ({ create: useNewOrder() }))

  // Not awaited, so that the page closes while the request is under way.
  const first = result.create(form)
  page.isClosed = true
  for (const listener of page.listeners.unload) listener(undefined)
  expect(await first).toBeUndefined()

  // The phone app has kept the page.
  page.isClosed = false
  expect(await result.create(form)).toEqual({ id: 48 })
  const [token, again] = post.mock.calls.map(([, order]) => order.token)
  expect(token).toBeTruthy()
  expect(again).toBe(token)
})
