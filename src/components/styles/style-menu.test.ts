/*
 * Lets the restoring request get lost and then answers the look at the style in three ways, to see
 * when the menu reports it gone from the bin.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { ApiFailure, get, post } from '@/core/http'
import { toast } from '@/core/navigation'
import type { Style } from '@/services/styles/styles'
import StyleMenu from './style-menu.vue'

// The real `ApiFailure` has to stay, as failures are told apart by `instanceof`.
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get: vi.fn(), post: vi.fn() }))
vi.mock('@/core/navigation', async (original) => ({ ...(await original<object>()), toast: vi.fn() }))

it.each([
  [1, 'is back', { recycle_bin: 0 }, true],
  [2, 'still lies in the recycle bin', { recycle_bin: 1 }, false],
  [3, 'was deleted for good', null, false],
])('after a lost answer, takes style %i as restored only where it is: it %s', async (id, _, data, isGone) => {
  // A failure without a code stands for a request that got no answer.
  vi.mocked(post).mockRejectedValue(new ApiFailure())
  vi.mocked(get).mockResolvedValue({ msg: '', data })
  const menu = mount(StyleMenu, { props: { inBin: true } })
  menu.vm.open({ id } as Style)
  await flushPromises()
  await menu
    .findAll('button')
    .find((button) => button.text() === '恢复款式')!
    .trigger('click')
  await flushPromises()
  expect(!!menu.emitted('gone')).toBe(isGone)
  // Calls to `toast` aren't cleared between the cases, so the one that expects none comes first.
  expect(vi.mocked(toast).mock.lastCall?.[0]).toBe(
    isGone ? undefined : data ? '暂时没有查到，请稍后再点一次' : '已经被删除',
  )
})
