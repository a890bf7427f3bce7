/*
 * Follows a handed-over record through storage and a result back to its opener. Navigation is
 * mocked, so no page really opens or closes; the tests do that part themselves with `closed` and
 * `emit`.
 */
import { expect, it, vi } from 'vitest'
import { closed, emit } from '@/screen/page-stack'
import { getStored, setStored } from '@/screen/storage'
import { onPage } from '../../tests/page'
import { usePageResult } from './page-result'

vi.mock('./navigation', () => ({ navigateBack: vi.fn(), navigateTo: vi.fn() }))

it('keeps what the opener handed over until the page is closed, and hands back one result', () => {
  setStored('t5', { sizes: ['M'] })
  // Reading must not remove the record, or a page that is loaded anew would find nothing.
  for (let reload = 0; reload < 2; reload++) {
    expect(onPage(() => usePageResult(), { ka: 't5' }).result.sendData).toEqual({ sizes: ['M'] })
  }
  const { page, result } = onPage(() => usePageResult(), { ka: 't5' })
  const success = vi.fn()
  page.channel.success = success
  result.sendEvent('L')
  // The first call took `success` out of the channel, so this one has nobody to tell.
  result.sendEvent('L')
  closed(page)
  expect(success).toHaveBeenCalledExactlyOnceWith('L')
  expect(getStored('t5')).toBeUndefined()
})

it('leaves nothing in storage when the phone closes the opened page by itself', () => {
  const { page, result } = onPage(() => usePageResult())
  result.eventTo('/pages/model/model-size', () => true, {}, { sizes: ['M'] })
  expect(JSON.stringify(localStorage)).toContain('sizes')
  // The opener gets no word that the other page was closed; its own `show` is the sign to remove
  // what it handed over.
  emit(page, 'show')
  expect(JSON.stringify(localStorage)).not.toContain('sizes')
})
