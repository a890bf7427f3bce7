import { expect, it } from 'vitest'
import { chooseLanguage, keyOfText } from './translation'

it('recognises a text that was written in the other language', async () => {
  await chooseLanguage()
  const keys = ['producemng.crash', 'producemng.delorder', 'producemng.unlockorder'] as const
  expect(await keyOfText('解锁', keys)).toBe('producemng.unlockorder')
  expect(await keyOfText('Delete', keys)).toBe('producemng.delorder')
  expect(await keyOfText('Delete them', keys)).toBe(undefined)
})
