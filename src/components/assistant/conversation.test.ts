/*
 * Fails the first load of the history, asks a question, and then checks that the history lands
 * above it.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import { onPage } from '../../../tests/page'
import { useConversation } from './conversation'

const http = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), ...http }))

it('puts earlier talks above the new one when the page shows again after they could not be had', async () => {
  http.get.mockRejectedValueOnce(new ApiFailure()).mockResolvedValue({ data: [{ ask: '产量', reply: '47' }] })
  http.post.mockResolvedValue({ data: { reply: '12' } })
  const { result: talk, page } = onPage(useConversation)
  const show = () => page.listeners.show.forEach((listener) => listener(undefined))
  show()
  await talk.ask('工资')
  expect(talk.messages.value).toHaveLength(2)

  // Both shows start a load, and the first gives up because its number isn't the latest any more.
  // The third show finds the history known and loads nothing.
  show()
  show()
  await flushPromises()
  show()
  await flushPromises()
  expect(talk.messages.value.map(({ content }) => content)).toEqual(['产量', '47', '工资', '12'])
})
