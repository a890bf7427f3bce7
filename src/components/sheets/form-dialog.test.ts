/*
 * Mounts the dialog and checks that a tap on the overlay emits close, while the confirm button
 * doesn't, so closing after a confirm is left to the page.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import FormDialog from './form-dialog.vue'

it('asks its page to close it at a tap outside, and not after a confirm', async () => {
  const wrapper = mount(FormDialog, { props: { show: true, title: 'Amount' } })
  await nextTick()
  await wrapper.get('.van-dialog__confirm').trigger('click')
  expect(wrapper.emitted('close')).toBeUndefined()
  await wrapper.get('.van-overlay').trigger('click')
  expect(wrapper.emitted('close')).toHaveLength(1)
})
