import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { reactive, ref } from 'vue'
import { topPage } from '@/screen/page-stack'
import { onPage } from '../../tests/page'
import { useForm } from './form'
import { backLater } from './navigation'

const { toast } = vi.hoisted(() => ({ toast: vi.fn() }))
vi.mock('./navigation', async (original) => ({ ...(await original<object>()), toast }))

it('tells the first fault, waits for what loads, and saves once until that has failed', async () => {
  const customer = reactive({ name: '', phone: '' })
  const isReady = ref(false)
  let end!: (isSaved: boolean) => void
  const save = vi.fn(() => new Promise<boolean>((resolve) => (end = resolve)))
  const faults = () => ({ name: !customer.name && 'Enter a name', phone: !customer.phone && 'Enter a number' })
  const { submit, fault, button } = onPage(() => useForm({ faults, save, isReady })).result
  submit()
  expect([toast.mock.calls, fault.value]).toEqual([[['Enter a name']], 'name'])
  customer.name = 'Mill'
  expect(fault.value).toBeUndefined()
  customer.phone = '138'
  submit()
  expect(save).not.toHaveBeenCalled()

  isReady.value = true
  submit()
  submit()
  expect([save.mock.calls.length, button.value.loading]).toEqual([1, true])
  end(false)
  await vi.waitFor(() => expect(button.value.loading).toBe(false))
  submit()
  expect(save).toHaveBeenCalledTimes(2)
})

it('is saved again on a page that stays, but not on one that is about to be left', async () => {
  const save = vi.fn(async () => {})
  const { result, page } = onPage(() => useForm({ faults: () => ({}), save }))
  topPage.value = page
  for (const step of [async () => {}, async () => backLater(1000), async () => {}]) {
    save.mockImplementation(step)
    result.submit()
    await flushPromises()
  }
  expect([save.mock.calls.length, result.button.value.loading]).toEqual([2, true])

  // Whoever opens another page before the step doesn't find a dead button there.
  const above = onPage(() => useForm({ faults: () => ({}), save }))
  topPage.value = above.page
  above.result.submit()
  await flushPromises()
  expect([save.mock.calls.length, above.result.button.value.loading]).toEqual([3, false])
})
