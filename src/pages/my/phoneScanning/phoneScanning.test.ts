/*
 * Mounts the page for ticket GF9 and staff member 1 with a faked `get` and `post`, then checks
 * which lot it shows, what its quantity field holds and what it sends. The answers must be set
 * before `scan()`, because the page asks for its data while that helper mounts it and waits.
 */
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { h } from 'vue'
import { ApiFailure } from '@/core/http'
import { useUserStore } from '@/store/user'
import { onPage } from '../../../../tests/page'
import PhoneScanning from './phoneScanning.vue'

/**
 * `vi.mock` is moved above the imports, so its factory can only reach mocks that `vi.hoisted`
 * creates just as early.
 */
const { get, post } = vi.hoisted(() => ({ get: vi.fn(), post: vi.fn() }))
// The rest of the module stays real, so the `ApiFailure` thrown here is the same class that the
// page's code gets.
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get, post }))

async function scan() {
  const { wrapper } = onPage(() => () => h(PhoneScanning), { no: 'GF9', staff_id: '1' })
  await flushPromises()
  return wrapper
}

/**
 * What is left of each process is 20 - `finish_num`: 4, 8 and 20 pieces.
 */
const record = [4, 8, 20].map((num, no) => ({ no, name: `Process ${no}`, finish_num: 20 - num }))
const ticket = { id: 9, gongfei_no: 'GF9', num: 20, record }

beforeEach(() => {
  // A reset also drops queued one-time answers, which would otherwise reach the next case.
  get.mockReset()
  post.mockReset().mockResolvedValue({ data: null })
})

it.each([
  ['GF9', 'GF9-1', 'Lot 1'],
  ['GF9', undefined, '请选择'],
  ['', 'GF9-1', '请选择'],
])('shows a lot as chosen only when it has loaded: one of %j that loads as %j', async (origin, loaded, shown) => {
  const lots = ['1', '2'].map((no) => ({ origin_gongfei_no: origin, gongfei_no: `GF9-${no}`, process: `Lot ${no}` }))
  get.mockResolvedValueOnce({ data: { ...ticket, receiver_gongfei_list: lots } })
  if (loaded) get.mockResolvedValueOnce({ data: { ...ticket, gongfei_no: loaded } })
  else get.mockRejectedValueOnce(new ApiFailure({ code: 500, msg: 'busy' }))
  const page = await scan()
  expect(page.get('.pick-open').text()).toBe(shown)
  expect(page.text()).toContain(shown === 'Lot 1' ? 'GF9-1' : 'GF9')
  // Even where the second answer is a failure, the request for the first lot must have been made.
  if (origin) expect(get.mock.lastCall![1]).toEqual({ id: 'GF9', staff_id: '1', receiver_gongfei_no: 'GF9-1' })
})

it('keeps a typed quantity while processes are chosen, unless less is left of them', async () => {
  get.mockResolvedValue({ data: ticket })
  const page = await scan()
  const quantity = page.get<HTMLInputElement>('.quantity')
  const choose = (at: number) => page.findAll('.process')[at]!.trigger('click')
  // The limit falls from 20 to 8 to 4: the typed 5 fits within 8 and stays, but is cut to 4 by the
  // last choice.
  await choose(2)
  expect(quantity.element.value).toBe('20')
  await quantity.setValue('5')
  await choose(1)
  expect(quantity.element.value).toBe('5')
  await choose(0)
  expect(quantity.element.value).toBe('4')
})

it.each([
  ['its own worker', 1, [0], { remember: 'Y', style_id: 3 }],
  ['its own worker, of whom nothing is known', 1, undefined, { remember: '', style_id: undefined }],
  ['somebody else', 2, [0], { remember: '', style_id: undefined }],
])('keeps what is remembered for a style in a report by %s', async (_who, id, remembered, sent) => {
  post.mockImplementation(async (path: string) => {
    if (!path.endsWith('getRememberScanProcess')) return { data: null }
    if (!remembered) throw new ApiFailure({ code: 500, msg: 'busy' })
    return { data: remembered }
  })
  useUserStore().setUser({ power: '', user: { id, realname: '', mobile: '' } })
  get.mockResolvedValue({ data: { ...ticket, style_id: 3 } })
  const page = await scan()
  // A remembered process may be pressed already, and another click could release it.
  if (!page.find('.process[aria-pressed="true"]').exists()) await page.get('.process').trigger('click')
  await page.get('.van-button--primary').trigger('click')
  await flushPromises()
  expect(post).toHaveBeenCalledWith(expect.stringContaining('log/create'), expect.objectContaining(sent))
})
