/*
 * Drives the popup through its exposed `open()` and collects what its four handlers hear in one
 * shared list, `heard`. A single comparison at the end thus checks the order across events as well
 * as their values.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import SearchRadioPopup from './search-radio-popup.vue'

it('confirms or resets what was chosen since it was opened, and leaves the search to its page', async () => {
  const heard: unknown[][] = []
  const hear = (name: string) => (value?: unknown) => heard.push([name, value])
  const wrapper = mount(SearchRadioPopup, {
    props: {
      list: [
        { id: 7, name: 'Ann' },
        { id: '8', name: 'Bo', mobile: '138' },
      ],
      showReset: true,
      onGetName: hear('getName'),
      onConfirm: hear('confirm'),
      onReset: hear('reset'),
      onSearch: hear('search'),
    },
  })
  const popup = wrapper.vm as unknown as { open(): void; search: string }
  const open = async () => {
    popup.open()
    await wrapper.vm.$nextTick()
  }
  // The header holds reset first and confirm second. Both elements are used through all later
  // openings.
  const [reset, confirm] = await open().then(() => wrapper.findAll('header button'))
  const rows = () => wrapper.findAll('[role=option]')

  await wrapper.get('input').setValue('a')
  await wrapper.get('input').trigger('focusout')
  await rows()[1]!.trigger('click')
  await confirm!.trigger('click')
  await open()
  // Opening again drops the choice but not the search text, so the next confirm gives an empty
  // text instead of '8'.
  expect(rows().map((row) => row.attributes('aria-selected'))).toEqual(['false', 'false'])
  expect(wrapper.get('input').element.value).toBe('a')
  await confirm!.trigger('click')
  await open()
  await reset!.trigger('click')
  expect(popup.search).toBe('')
  expect(heard).toEqual([
    ['search', 'a'],
    ['getName', 'Bo'],
    ['confirm', '8'],
    ['confirm', ''],
    ['reset', undefined],
  ])
})
