/*
 * Opens the list through its exposed method and taps one entry twice, with navigation replaced by
 * a mock that records its calls.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { navigateTo } from '@/core/navigation'
import SelectList, { type ListEntry } from './select-list.vue'

vi.mock('@/core/navigation', () => ({ navigateTo: vi.fn() }))

it('opens the page of an entry and tells its position in the full list, once', async () => {
  // The hidden entry makes the two countings differ: 'c' is at 1 among the shown ones, but at 2 in
  // `list`.
  const list: ListEntry[] = [{ name: 'a' }, { name: 'b', hide: true }, { name: 'c', url: '/pages/model/list?id=1' }]
  const wrapper = mount(SelectList, { props: { list } })
  ;(wrapper.vm as unknown as { open(): void }).open()
  await wrapper.vm.$nextTick()
  const entry = wrapper.findAll('button').find((button) => button.text() === 'c')!
  await entry.trigger('click')
  await entry.trigger('click')
  expect(vi.mocked(navigateTo).mock.calls).toEqual([[{ url: '/pages/model/list?id=1' }]])
  expect(wrapper.emitted('change')).toEqual([[list[2], 2]])
})
