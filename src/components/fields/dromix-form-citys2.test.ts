/*
 * Checks the city field against a small tree of places in place of the service's answer. field()
 * mounts it under a page that hands new ids back as a prop, and keeps what the page hears. The
 * tests then change the props or send the picker's own events, and compare the text shown with the
 * events heard.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { Picker } from 'vant'
import { expect, it, vi } from 'vitest'
// Otherwise fetched at the first tap.
import './city-sheet.vue'
import FormCitys from './dromix-form-citys2.vue'

/**
 * vi.mock is moved above the imports, so the function that its factory uses has to be hoisted with
 * it.
 */
const { cityTree } = vi.hoisted(() => ({ cityTree: vi.fn() }))
vi.mock('@/services/cities', async (original) => ({ ...(await original<object>()), cityTree }))

const data = [
  { value: 1, label: 'North', children: [{ value: 11, label: 'Port' }] },
  {
    value: 2,
    label: 'South',
    children: [
      { value: 21, label: 'Hill' },
      { value: 22, label: 'Lake' },
    ],
  },
]

/** A page with the field on it, and all that it hears from the field. */
async function field(modelValue: number[], answer: Promise<unknown>) {
  cityTree.mockReturnValue(answer)
  const heard: unknown[] = []
  const wrapper = mount(FormCitys, {
    props: {
      modelValue,
      placeholder: 'where?',
      onChange: (place) => heard.push(place),
      'onUpdate:modelValue': (ids) => {
        heard.push(ids)
        // Without this the field would go on showing the old ids after a choice.
        void wrapper.setProps({ modelValue: ids })
      },
    },
  })
  await flushPromises()
  const open = async () => {
    await wrapper.get('button').trigger('click')
    return vi.waitFor(() => wrapper.getComponent(Picker))
  }
  return { wrapper, heard, open }
}

it('shows the place of the ids, whether they or the tree come first, and tells the new one', async () => {
  const { wrapper, heard, open } = await field([1, 11], Promise.resolve({ data }))
  expect(wrapper.text()).toBe('North/Port')
  await wrapper.setProps({ modelValue: [] })
  expect(wrapper.text()).toBe('where?')
  await wrapper.setProps({ modelValue: [2, 22] })
  expect(wrapper.text()).toBe('South/Lake')

  // The tree doesn't know the area any more.
  await wrapper.setProps({ modelValue: [2, 23], text: ['South', 'Old Town'] })
  // The tree has no 23, so the name comes from the text prop.
  expect(wrapper.text()).toBe('South/Old Town')
  await wrapper.setProps({ modelValue: [2, 22], text: [] })

  let picker = await open()
  expect(picker.props('modelValue')).toEqual([2, 22])
  // From Lake, at index 1 of both columns, the first column goes to North. North has no second
  // child, so index 1 has to end at Port.
  picker.vm.$emit('change', { selectedIndexes: [0, 1] })
  picker.vm.$emit('cancel')
  await flushPromises()
  expect([wrapper.text(), heard]).toEqual(['South/Lake', []])

  picker = await open()
  picker.vm.$emit('change', { selectedIndexes: [0, 1] })
  picker.vm.$emit('confirm')
  await flushPromises()
  expect(wrapper.text()).toBe('North/Port')
  // The place is told first, then the ids; nothing was heard of the choice that was cancelled.
  expect(heard).toEqual([{ value: [1, 11], name: ['North', 'Port'] }, [1, 11]])
})

it('gives an empty choice where no places have come', async () => {
  const { heard, open } = await field([2, 22], Promise.reject(new Error('offline')))
  const picker = await open()
  picker.vm.$emit('confirm')
  expect(heard).toEqual([[], { value: [], name: [] }])
})
