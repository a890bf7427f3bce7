import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { lateSheet } from './late-part'
import { toast } from './navigation'

vi.mock('./navigation', () => ({ toast: vi.fn() }))

const open = vi.fn()
const sheet = defineComponent({
  props: { show: Boolean, title: String },
  setup(props, { expose }) {
    expose({ open })
    return () => h('p', props.show ? 'shown' : props.title)
  },
})

it('opens a sheet as soon as its code is there, and asks for that again after a failure', async () => {
  const load = vi
    .fn()
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValue({ __esModule: true, default: sheet })
  const wrapper = mount(lateSheet(load), { props: { title: 'Months' } })
  const { open: tap } = wrapper.vm as unknown as { open(how: string): void }
  await flushPromises()
  expect(load).not.toHaveBeenCalled()

  tap('first')
  await flushPromises()
  expect(toast).toHaveBeenCalledOnce()
  expect(open).not.toHaveBeenCalled()

  tap('second')
  await flushPromises()
  tap('third')
  await flushPromises()
  expect(open.mock.calls).toEqual([['second'], ['third']])
  expect(wrapper.text()).toBe('Months')
  expect(load).toHaveBeenCalledTimes(2)
})

it('is there once it is shown, and closed again when its code can’t be fetched', async () => {
  const load = vi
    .fn()
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValue({ __esModule: true, default: sheet })
  const wrapper = mount(lateSheet(load), {
    props: { show: false, title: 'closed', 'onUpdate:show': (show: boolean) => wrapper.setProps({ show }) } as object,
  })
  const states = []
  for (const show of [true, true, false]) {
    await wrapper.setProps({ show } as object)
    await flushPromises()
    states.push([wrapper.props('show' as never), wrapper.text()])
  }
  expect(states).toEqual([
    [false, ''],
    [true, 'shown'],
    [false, 'closed'],
  ])
})
