import { beforeEach, describe, expect, it, vi } from 'vitest'
import { globals } from '@/screen/globals'
import { openPage, pages, startPages, topPage } from '@/screen/page-stack'
import { readLaunchValues } from './launch'
import { dropLogin, keepToken, storedKey, storedToken } from './login'
import { foreignServer, server } from './server'

const config = vi.hoisted(() => ({ LINKED_SERVERS: [] as string[] }))
vi.mock('./config', async (original) => ({ ...(await original<object>()), ...config }))

const app = (record: object) => encodeURIComponent(JSON.stringify(record))

function start(address: string) {
  history.replaceState(null, '', address)
  readLaunchValues()
  pages.length = 0
  startPages()
}

beforeEach(() => {
  vi.stubGlobal('scrollTo', () => {})
  vi.stubGlobal('sendMessageToApp', () => {})
  document.cookie = 'Token=; expires=Thu, 01 Jan 1970 00:00:00 GMT'
  localStorage.clear()
  config.LINKED_SERVERS.length = 0
})

it('knows the phone app also on a page that it adds by a command', () => {
  start(`/#/?app=${app({ App: 1 })}`)
  openPage({ url: '/pages/model/list' })
  expect(globals).toMatchObject({ isApp: false, hasPhone: true })
})

describe('the login of a link', () => {
  it.each([
    ['before the "#"', `/?app=${app({ Token: 'old', k: 'x', lang: 'en' })}#/pages/model/list`],
    ['behind it', `/#/pages/model/list?app=${app({ Token: 'old', k: 'x', lang: 'en' })}&id=3`],
  ])('%s is taken and leaves the address', (_, address) => {
    start(address)
    expect([storedToken(), storedKey(), globals.isLogin]).toEqual(['old', 'x', true])
    expect(decodeURIComponent(location.href)).toMatch(/app={"lang":"en"}/)
    expect(JSON.stringify(topPage.value)).not.toContain('old')
  })

  it('is taken and leaves the address where a page of this document opens with it', () => {
    start('/#/')
    openPage({ url: `/pages/model/list?app=${app({ Token: 'late', App: 1 })}&id=3` })
    expect(storedToken()).toBe('late')
    expect(topPage.value).toMatchObject({ isApp: true, query: { app: '{"App":1}', id: '3' } })
    expect(location.href + topPage.value!.fullPath).not.toContain('late')
  })

  it('is taken again after another sign-in, until it has ended', () => {
    // Some servers write "/" so.
    const link = `/#/?app=${encodeURIComponent('{"Token":"his\\/own"}')}`
    const loginAfter = (...steps: (() => void)[]) => {
      for (const step of steps) step()
      start(link)
      return storedToken()
    }
    const signIn = () => keepToken('hers')
    expect(loginAfter()).toBe('his/own')
    expect(loginAfter(signIn)).toBe('his/own')
    // Requests that are refused without a login end none.
    expect(loginAfter(...Array.from({ length: 25 }, () => dropLogin), signIn)).toBe('hers')
  })

  it('is not taken again from a cookie after another sign-in', () => {
    document.cookie = 'Token=old'
    start('/#/')
    keepToken('mine')
    start('/#/')
    expect(storedToken()).toBe('mine')
  })

  it('stays when a link to another server is refused there', () => {
    keepToken('mine')
    start(`/#/?app=${app({ url: 'https://api.test/fast/com' })}`)
    expect(storedToken()).toBe('')
    dropLogin()
    start('/#/')
    expect(storedToken()).toBe('mine')
  })

  it('takes the company of another one with it', () => {
    const companyAfter = (Token: string) => {
      start(`/#/?app=${app({ Token, App: 1 })}`)
      return localStorage.getItem('companyId')
    }
    keepToken('factory')
    localStorage.setItem('companyId', '1')
    expect([companyAfter('factory'), companyAfter('workshop')]).toEqual(['1', null])
  })
})

it.each([
  ['https://api.test/fast/com', [], true],
  ['https://api.test/fast/com', ['https://api.test'], true],
  ['https://api.test.evil.test/fast', ['https://api.test'], false],
  ['https://api.test@evil.test/', ['https://api.test/'], false],
  ['/fast/com', ['https://api.test'], true],
])('a link to %s where links may name %j: %s', (url, allowed, isTaken) => {
  config.LINKED_SERVERS.push(...allowed)
  start(`/#/?app=${app({ url, Token: 'of the link' })}`)
  expect([server.address, storedToken()]).toEqual(isTaken ? [url, 'of the link'] : ['/fast/com', ''])
  expect(foreignServer()).toBe(isTaken && /^https/.test(url) ? 'api.test' : '')
})
