/*
 * Checks how the language is decided from the phone app's answer, the opener and what the tab has
 * kept, and how a text leads back to its key.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { chooseLanguage, keyOfText, t } from './translation'

afterEach(() => {
  vi.unstubAllGlobals()
})

it('speaks the language that the phone app names late', () => {
  let answer!: HostAnswer
  // Holds the callback back, so `chooseLanguage` ends in Chinese and the answer comes later.
  vi.stubGlobal('sendMessageToApp', (_method: string, _params: object, callback: HostAnswer) => (answer = callback))
  chooseLanguage()
  expect(t('producemng.delorder')).toBe('删除')
  answer('en')
  expect(t('producemng.delorder')).toBe('Delete')
})

it('keeps the language of a link as long as the tab is open', () => {
  const app = (record: object) => history.replaceState(null, '', `#/?app=${JSON.stringify(record)}`)
  const speaks = () => (chooseLanguage(), t('producemng.delorder'))
  app({ lang: 'en' })
  expect(speaks()).toBe('Delete')
  history.replaceState(null, '', '#/pages/model/list')
  expect(speaks()).toBe('Delete')
  // The phone app says it each time.
  app({ App: 1 })
  // With `App` set, the kept "en" isn't read, but it stays in the session storage. So that is
  // cleared before the last check.
  expect(speaks()).toBe('删除')
  sessionStorage.clear()
  history.replaceState(null, '', '#/')
  expect(speaks()).toBe('删除')
})

it('recognises a text that was written in the other language', () => {
  chooseLanguage()
  const keys = ['producemng.crash', 'producemng.delorder', 'producemng.unlockorder'] as const
  expect(keyOfText('解锁', keys)).toBe('producemng.unlockorder')
  expect(keyOfText('Delete', keys)).toBe('producemng.delorder')
  // Whole texts are compared, not parts of them.
  expect(keyOfText('Delete them', keys)).toBe(undefined)
})
