import { expect, it, vi } from 'vitest'
import { reactive, ref } from 'vue'
import { onPage } from '../../tests/page'
import { useForm } from './form'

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
