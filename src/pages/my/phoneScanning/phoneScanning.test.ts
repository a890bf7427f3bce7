import { flushPromises } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
// Otherwise fetched at the first tap.
import '@/components/sheets/choice-sheet.vue'
import { onPage } from '../../../../tests/page'
import PhoneScanning from './phoneScanning.vue'

const { get, post } = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get, post }))

it('loads the first lot at a tap also where it is shown as chosen before it was loaded', async () => {
  const lots = ['1', '2'].map((no) => ({ origin_gongfei_no: 'GF9', gongfei_no: `GF9-${no}`, process: `Lot ${no}` }))
  const ticket = { id: 9, gongfei_no: 'GF9', num: 10, record: [], receiver_gongfei_list: lots }
  get.mockResolvedValue({ data: ticket })
  post.mockResolvedValue({ data: null })
  setActivePinia(createPinia())
  const { wrapper } = onPage(() => () => h(PhoneScanning), { no: 'GF9', staff_id: '1' })
  await flushPromises()
  expect(wrapper.get('.pick-open').text()).toBe('Lot 1')

  await wrapper.get('.pick-open').trigger('click')
  await vi.waitFor(() => wrapper.get('[role=option]'))
  await wrapper.get('[role=option]').trigger('click')
  await flushPromises()
  expect(get.mock.lastCall![1]).toEqual({ id: 'GF9', staff_id: '1', receiver_gongfei_no: 'GF9-1' })
})
