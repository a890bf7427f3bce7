import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import FormDialog from './form-dialog.vue'

it('asks its page to close it at a tap outside, but neither after a confirm nor before it is up', async () => {
  const wrapper = mount(FormDialog, { props: { show: true, title: 'Amount' } })
  await nextTick()
  await wrapper.get('.van-overlay').trigger('click')
  await wrapper.get('.van-dialog__confirm').trigger('click')
  expect(wrapper.emitted('close')).toBeUndefined()
  wrapper.getComponent({ name: 'van-popup' }).vm.$emit('opened')
  await wrapper.get('.van-overlay').trigger('click')
  expect(wrapper.emitted('close')).toHaveLength(1)
})
