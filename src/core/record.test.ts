/*
 * Holds back the answers to `useRecord` and settles them by hand, out of order, to see which one
 * the record keeps.
 */
import { expect, it, vi } from 'vitest'
import { emit } from '@/screen/page-stack'
import { onPage } from '../../tests/page'
import { ApiFailure } from './http'
import { useRecord } from './record'

it('keeps the answer to the latest question, and the record when a question fails', async () => {
  const answers: ((answer: string | Promise<never>) => void)[] = []
  const ask = () => new Promise<string>((resolve) => answers.push(resolve))
  // With `everyShow` nothing loads at set-up, so the two shows below ask questions 0 and 1.
  const { result, page } = onPage(() => useRecord(ask, { everyShow: true }))
  emit(page, 'show')
  emit(page, 'show')
  answers[1]!('new')
  await vi.waitFor(() => expect(result.record.value).toBe('new'))
  answers[0]!('old')

  // The question goes out within the call, so `answers[2]` is there at once.
  const isLoaded = result.load()
  answers[2]!(Promise.reject(new ApiFailure({ code: 500, msg: 'Busy' })))
  expect(await isLoaded).toBe(false)
  expect([result.record.value, result.end.value.failed]).toEqual(['new', true])
})
