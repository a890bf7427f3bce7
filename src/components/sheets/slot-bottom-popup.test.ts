/*
 * Confirms and closes the sheet in several states, with both handlers writing to one list so that
 * their order shows.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import SlotBottomPopup from './slot-bottom-popup.vue'

it('hands over the choice before it closes, and keeps it for the next list', async () => {
  const heard: unknown[][] = []
  const wrapper = mount(SlotBottomPopup<{ id: number | string; name: string }>, {
    props: {
      bottomshow: true,
      list: [{ id: 3, name: 'Mill' }],
      // Rest parameters keep a call without an argument apart from one with `undefined`.
      onConfirm: (...item: unknown[]) => heard.push(['confirm', ...item]),
      onClose: () => heard.push(['close']),
    },
  })
  const tap = async (selector: string) => {
    await wrapper.get(selector).trigger('click')
    // Empties the list, so each tap gives just its own events.
    return heard.splice(0)
  }
  expect(await tap('.sheet-confirm')).toEqual([['confirm', undefined], ['close']])
  await tap('[role=option]')
  expect(await tap('.sheet-confirm')).toEqual([['confirm', { id: 3, name: 'Mill' }], ['close']])

  // The id is now a text and the name has changed: the choice must match by id across types, and
  // confirm must give the new entry, not the remembered one.
  const reopened = { id: '3', name: 'Mill & Sons' }
  await wrapper.setProps({ list: [reopened] })
  expect(wrapper.get('[role=option]').attributes('aria-selected')).toBe('true')
  expect(await tap('.sheet-confirm')).toEqual([['confirm', reopened], ['close']])
  expect(await tap('.sheet-cancel')).toEqual([['close']])

  await wrapper.setProps({ custom: true })
  expect(await tap('.sheet-confirm')).toEqual([['confirm'], ['close']])
})
