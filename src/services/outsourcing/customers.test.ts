/*
 * Checks adding and changing customers while mocked get and post decide each answer.
 */
import { expect, it, vi } from 'vitest'
import { customerAddition, newCustomer, savingCustomer } from './customers'

/**
 * Vitest moves vi.mock above the imports, so the mocks that its factory uses must come from
 * vi.hoisted.
 */
const { get, post } = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn() }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get, post }))

const customer = { ...newCustomer(), name: 'Anna', principal: 'Li', phone: '1' }

it('finds a new customer again whose empty texts the back end keeps as none', async () => {
  post.mockResolvedValue({ data: { rows: [{ ...customer, id: 5, remark: null, address: null }] } })
  // Phone 1 matches the stored row despite its nulls; phone 2 makes another customer, which isn't
  // found.
  for (const phone of ['1', '2']) {
    const work = customerAddition({ ...customer, phone })
    await work.send(false)
    expect(await work.arrived!()).toBe(phone === customer.phone)
  }
})

it('says that a customer was deleted while it was being changed', async () => {
  get.mockResolvedValue({ data: null })
  await expect(savingCustomer(5, customer)({ ...customer, phone: '2' })).rejects.toMatchObject({ code: 1000 })
})
