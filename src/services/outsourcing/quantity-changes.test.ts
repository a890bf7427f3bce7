/*
 * Checks that a request for another quantity is made once, whichever answer gets lost. The array
 * `requests` plays the back end: the mocked `post` adds to it on `apply` and answers with what it
 * holds.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { act } from '@/core/action'
import { ApiFailure, post } from '@/core/http'
import { topPage } from '@/screen/page-stack'
import { quantityRequest } from './quantity-changes'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post: vi.fn() }))
beforeEach(() => {
  topPage.value = {} as never
})

it.each<[string, string, boolean, bundle?: number]>([
  ['isn’t taken for an earlier one when it was never sent', 'page', false, 7],
  ['has arrived when only its answer got lost', 'apply', true, 7],
  ['has arrived, too, where the list doesn’t name the bundle', 'apply', true],
])('a request for another quantity %s', async (_, lost, isDone, outgoing_gongfei_id) => {
  // This earlier request is for the same quantity, so the quantity alone can't tell it from a new
  // one.
  const requests = [{ id: 1, outgoing_gongfei_id, num: 50, approval_status: 2 }]
  let isLost = false
  vi.mocked(post).mockImplementation(async (path) => {
    // The request is stored before its answer gets lost below, so it has arrived all the same.
    if (path.endsWith('apply')) requests.unshift({ ...requests[0]!, id: 2, approval_status: 0 })
    if (!isLost && path.endsWith(lost)) {
      isLost = true
      throw new ApiFailure()
    }
    return { code: 200, msg: '', data: [...requests] }
  })
  expect(await act(quantityRequest({ id: 7, gongfei_no: '1-7' }, 50))).toBe(isDone)
  expect(requests).toHaveLength(isDone ? 2 : 1)
})

it('tells whoever wants another quantity by now which one has arrived', async () => {
  const requests: object[] = []
  vi.mocked(post).mockImplementation(async (path) => {
    if (path.endsWith('apply')) requests.push({ id: 1, outgoing_gongfei_id: 7, num: 50 })
    return { code: 200, msg: '', data: [...requests] }
  })
  const request = (num: number) => quantityRequest({ id: 7, gongfei_no: '1-7' }, num)
  await request(50).send(false)
  // The second request builds its own text with 60, so the 50 can only come from the one that was
  // sent.
  expect(await request(60).arrived!()).toContain('50')
})
