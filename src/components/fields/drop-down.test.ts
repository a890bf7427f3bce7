/*
 * Chooses an entry from the drop-down and clears it again, with 0 as the id to catch a test for
 * truthiness that would take it for no choice. The page's -1 matches no entry, so the placeholder
 * shows first.
 */
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
// Otherwise fetched at the first tap.
import '@/components/sheets/choice-sheet.vue'
import DropDown from './drop-down.vue'

it('shows a choice with the id 0 too, and gives it up as an empty text', async () => {
  const field = mount(DropDown<{ id: number; name: string }>, {
    props: {
      modelValue: -1,
      placeholder: 'State',
      list: ['Open', 'Done'].map((name, id) => ({ id, name })),
      'onUpdate:modelValue': (modelValue) => field.setProps({ modelValue }),
    },
  })
  const text = () => field.get('.pick-open').text()
  expect(text()).toBe('State')
  await field.get('.pick-open').trigger('click')
  await vi.waitFor(() => field.get('[role=option]'))
  await field.get('[role=option]').trigger('click')
  expect(text()).toBe('Open')
  await field.get('button.pick-mark').trigger('click')
  expect(text()).toBe('State')
  // The page hears the bare id, not the entry.
  expect(field.emitted('change')).toEqual([[0], ['']])
})
