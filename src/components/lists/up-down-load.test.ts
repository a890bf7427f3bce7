/*
 * Checks the merging of nested settings and the paging of the list component. The second test
 * plays the page: it takes the controller from onInit, answers each request through loaded or
 * failed, and emits reachBottom to ask for more.
 */
import { expect, it, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { emit } from '@/screen/page-stack'
import { onPage } from '../../../tests/page'
import UpDownLoad, { type ListController } from './up-down-load.vue'
import { changed } from './up-settings'

it('changes settings at any depth and keeps the others', () => {
  const settings = { page: { num: 0, size: 10 }, empty: { tip: 'none' }, use: true }
  expect(changed(settings, { page: { size: 20 }, use: false })).toEqual({
    page: { num: 0, size: 20 },
    empty: { tip: 'none' },
    use: false,
  })
  // The merge copies each record it changes, so the given settings keep their size.
  expect(settings.page.size).toBe(10)
})

it('asks for one page after another, and for a failed one again', async () => {
  const callback = vi.fn()
  let list!: ListController
  const { page, wrapper } = onPage(
    () => () => h(UpDownLoad, { callback, up: { page: { size: 3 } }, onInit: (controller) => (list = controller) }),
  )
  // splice(0) empties the record of calls, so each check sees just what was asked since the one
  // before.
  const asked = () => callback.mock.calls.splice(0).map(([{ num, size }]) => [num, size])
  expect(asked()).toEqual([[1, 3]])
  // Page 1 has no answer yet, so reaching the end asks for nothing.
  emit(page, 'reachBottom')
  expect(asked()).toEqual([])

  list.loaded(3)
  emit(page, 'reachBottom')
  expect(asked()).toEqual([[2, 3]])
  list.failed()
  await nextTick()
  await wrapper.get('button').trigger('click')
  expect(asked()).toEqual([[2, 3]])

  // One row doesn't fill a page of 3, so this is the last page. The list has 3 + 1 = 4 rows, below
  // the default noMoreSize of 5, and stays silent about its end.
  list.loaded(1)
  emit(page, 'reachBottom')
  expect(asked()).toEqual([])
  await nextTick()
  expect(wrapper.text()).toBe('')

  list.restart()
  expect(asked()).toEqual([[1, 3]])
  list.loaded(0)
  await nextTick()
  expect(wrapper.text()).toBe('暂无相关数据')
})
