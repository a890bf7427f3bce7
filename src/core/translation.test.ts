import { afterEach, expect, it, vi } from 'vitest'
import { chooseLanguage, keyOfText, t } from './translation'

afterEach(() => {
  vi.unstubAllGlobals()
})

it('waits for the texts of the language that the phone app names while others are on their way', async () => {
  let answer!: HostAnswer
  vi.stubGlobal('sendMessageToApp', (_method: string, _params: object, callback: HostAnswer) => (answer = callback))
  const ready = chooseLanguage()
  answer('en')
  await ready
  expect(t('producemng.delorder')).toBe('Delete')
})

it('recognises a text that was written in the other language', async () => {
  await chooseLanguage()
  const keys = ['producemng.crash', 'producemng.delorder', 'producemng.unlockorder'] as const
  expect(await keyOfText('解锁', keys)).toBe('producemng.unlockorder')
  expect(await keyOfText('Delete', keys)).toBe('producemng.delorder')
  expect(await keyOfText('Delete them', keys)).toBe(undefined)
})
