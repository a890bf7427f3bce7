/*
 * Mounts an open sheet with one option and runs the same round twice, reading all collected events
 * at the end.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import RadioBottomPopup from './radio-bottom-popup.vue'

it('takes a choice back with a second tap, and then confirms with an empty text', async () => {
  const wrapper = mount(RadioBottomPopup<{ id: number; name: string }>, {
    props: { bottomshow: true, list: [{ id: 3, name: 'Mill' }] },
  })
  // Neither round changes `bottomshow`, so the second tap meets the choice left by the first.
  for (let taps = 0; taps < 2; taps++) {
    await wrapper.get('[role=option]').trigger('click')
    await wrapper.get('.sheet-confirm').trigger('click')
  }
  expect(wrapper.emitted()).toEqual({ confirm: [[{ id: 3, name: 'Mill' }], ['']], close: [[], []] })
})
