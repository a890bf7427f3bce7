/*
 * Opens the popup several times and compares what it tells on confirming: the ids and names, each
 * joined by commas, and then the close. Each opening begins with defaultValue, whatever was ticked
 * before.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import CheckboxBottomPopup from './checkbox-bottom-popup.vue'

it('begins with the given ids each time, and gives them back in the order of ticking', async () => {
  const heard: unknown[][] = []
  const wrapper = mount(CheckboxBottomPopup<{ id: number | string; name: string }>, {
    props: {
      bottomshow: true,
      defaultValue: ' 5 , 99',
      list: ['Cutting', 'Sewing', 'Packing'].map((name, at) => ({ id: at + 3, name })),
      onConfirm: (...chosen: unknown[]) => heard.push(chosen),
      onClose: () => heard.push(['close']),
    },
  })
  const confirm = async () => {
    await wrapper.get('.sheet-confirm').trigger('click')
    // Hands out what was heard since the last confirm and empties the record.
    return heard.splice(0)
  }
  // The ids are 3, 4 and 5, so ' 5 , 99' ticks Packing, spaces or not. The 99 has no name, so
  // fewer names than ids may come back.
  const boxes = wrapper.findAll('[role=checkbox]')
  await boxes[0]!.trigger('click')
  // 99 isn't offered here. Whoever chose it elsewhere keeps it.
  expect(await confirm()).toEqual([[{ id: '5,99,3', name: 'Packing,Cutting' }], ['close']])

  await wrapper.setProps({ bottomshow: false })
  await wrapper.setProps({ bottomshow: true })
  expect(await confirm()).toEqual([[{ id: '5,99', name: 'Packing' }], ['close']])
  // A new default takes effect in the open popup, too.
  await wrapper.setProps({ defaultValue: '' })
  expect(await confirm()).toEqual([[{ id: '', name: '' }], ['close']])

  // What was ticked and then cancelled is forgotten.
  await boxes[0]!.trigger('click')
  await wrapper.setProps({ bottomshow: false })
  await wrapper.setProps({ bottomshow: true })
  expect(await confirm()).toEqual([[{ id: '', name: '' }], ['close']])
})
