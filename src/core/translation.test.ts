import { afterEach, expect, it, vi } from 'vitest'
import { globals } from '@/screen/globals'
import { chooseLanguage, keyOfText, t } from './translation'

afterEach(() => {
  vi.unstubAllGlobals()
})

it('speaks the language that the phone app names late', () => {
  let answer!: HostAnswer
  vi.stubGlobal('sendMessageToApp', (_method: string, _params: object, callback: HostAnswer) => (answer = callback))
  chooseLanguage()
  expect(t('producemng.delorder')).toBe('删除')
  answer('en')
  expect(t('producemng.delorder')).toBe('Delete')
})

it('is ready for the first page when the phone app has answered, or is silent for too long', async () => {
  vi.useFakeTimers()
  globals.hasPhone = true
  let answer!: HostAnswer
  vi.stubGlobal('sendMessageToApp', (_method: string, _params: object, callback: HostAnswer) => (answer = callback))
  for (const go of [() => answer(''), () => vi.advanceTimersByTime(300)]) {
    const ready = vi.fn()
    void chooseLanguage().then(ready)
    await vi.advanceTimersByTimeAsync(200)
    expect(ready).not.toHaveBeenCalled()
    go()
    await vi.advanceTimersByTimeAsync(0)
    expect(ready).toHaveBeenCalled()
  }
  globals.hasPhone = false
  vi.useRealTimers()
})

it('recognises a text that was written in the other language', () => {
  chooseLanguage()
  const keys = ['producemng.crash', 'producemng.delorder', 'producemng.unlockorder'] as const
  expect(keyOfText('解锁', keys)).toBe('producemng.unlockorder')
  expect(keyOfText('Delete', keys)).toBe('producemng.delorder')
  expect(keyOfText('Delete them', keys)).toBe(undefined)
})
