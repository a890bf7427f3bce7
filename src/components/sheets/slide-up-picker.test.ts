/*
 * Simulates scrolling by giving the sheet's body fixed measures, and counts the `load-more` events
 * that each run of positions adds.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import SlideUpPicker from './slide-up-picker.vue'

it('asks for more once for each arrival at its end, as long as there is more', async () => {
  const wrapper = mount(SlideUpPicker, { props: { isVisible: true, listData: [{ title: '1' }] } })
  const body = wrapper.get('.sheet-body')
  let scrollHeight = 1000
  Object.defineProperties(body.element, { clientHeight: { value: 400 }, scrollHeight: { get: () => scrollHeight } })
  const asked = async (...positions: number[]) => {
    const before = wrapper.emitted('load-more')?.length ?? 0
    for (const position of positions) {
      body.element.scrollTop = position
      await body.trigger('scroll')
    }
    return (wrapper.emitted('load-more')?.length ?? 0) - before
  }
  // At 300 there are 1000 - 300 - 400 = 300 px left, at 595 five, at 600 none: the last two are
  // one arrival.
  expect(await asked(300, 595, 600)).toBe(1)
  expect(await asked(300, 600)).toBe(1)
  scrollHeight = 2000
  // The longer list has a new end, 1600 + 400 = 2000.
  expect(await asked(1600)).toBe(1)
  await wrapper.setProps({ hasMore: false })
  expect(await asked(300, 1600)).toBe(0)
})
