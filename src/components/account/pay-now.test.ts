/*
 * Pays once in each way that is offered, with the balance and without it.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import PayNow from './pay-now.vue'

const { getUserInfo } = vi.hoisted(() => ({ getUserInfo: vi.fn() }))
vi.mock('@/store/user', () => ({ useUser: () => ({ getUserInfo }) }))

it.each([
  [true, ['20', '10']],
  [false, ['20']],
])('offers the balance: %s', async (canBalance, paid) => {
  const wrapper = mount(PayNow, { props: { canBalance } })
  // The first round pays with what is chosen already, '20'; the second picks the row of '10'.
  for (const pay_type of paid) {
    wrapper.vm.buy()
    await flushPromises()
    const rows = wrapper.findAll('[role=radio]')
    expect(rows).toHaveLength(paid.length)
    if (pay_type === '10') await rows[0]!.trigger('click')
    const button = wrapper.get('.pay-button')
    // Two taps at once must give a single `pay`.
    await Promise.all([button.trigger('click'), button.trigger('click')])
  }
  expect(wrapper.emitted('pay')).toEqual(paid.map((pay_type) => [{ pay_type, pwd: '' }]))
  expect(getUserInfo).toHaveBeenCalled()
})
