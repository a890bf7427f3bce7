import { beforeEach, describe, expect, it, vi } from 'vitest'
import { globals } from '@/screen/globals'
import { pages, startPages, topPage } from '@/screen/page-stack'
import { getStored, setStored } from '@/screen/storage'
import { backToast, navigateBack, navigateTo, receiveAppMessages, route, toLogin } from './navigation'

const sent = vi.fn()

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('sendMessageToApp', sent.mockReset())
  vi.stubGlobal('scrollTo', () => {})
  history.replaceState(null, '', '#/pages/production/list')
  pages.length = 0
  startPages()
  globals.isApp = true
  // Guards against second taps end by themselves.
  return () => void vi.runAllTimers()
})

const quits = () => sent.mock.calls.filter(([method]) => method === 'quit').map(([, options]) => options)

describe('inside the phone app', () => {
  it.each([
    ['/pages/a', '/pages/a'],
    ['/pages/a?data={"id":1}&b=x=y', '/pages/a?data=%7B%22id%22%3A1%7D&b=x%3Dy'],
    ['/pages/a?data=%7B%22id%22%3A1%7D', '/pages/a?data=%7B%22id%22%3A1%7D'],
    ['/pages/a?rate=50%&n=1&n=2', '/pages/a?rate=50%25&n=2'],
  ])('hands over %s as %s, once for two taps', (url, expected) => {
    navigateTo({ url })
    navigateTo({ url })
    vi.runAllTimers()
    expect(sent).toHaveBeenCalledExactlyOnceWith('navigateTo', { url: expected })
    expect(pages).toHaveLength(1)
  })

  it('goes back once when the user is faster than the page', () => {
    backToast('saved')
    vi.advanceTimersByTime(1000)
    navigateBack()
    vi.advanceTimersByTime(5000)
    expect(quits()).toEqual([undefined])
  })

  it('goes back once when the user taps just after the page has', () => {
    backToast('saved')
    vi.advanceTimersByTime(1600)
    navigateBack()
    expect(quits()).toEqual([{ delta: 1 }])
  })

  it('goes back as often as pages ask for', () => {
    backToast('one')
    backToast('two', 1500, 2)
    vi.advanceTimersByTime(1500)
    expect(quits()).toEqual([{ delta: 1 }, { delta: 2 }])
  })

  it('goes back no further when the page was left before its work had ended', () => {
    const [page] = pages
    receiveAppMessages('route', { url: '/pages/model/list' })
    globals.isApp = true
    backToast('saved', 500, 3, page)
    vi.runAllTimers()
    expect(quits()).toEqual([])
  })

  it('leaves nothing behind of what was handed to the page', () => {
    setStored('t5', { sizes: ['M'] })
    history.replaceState(null, '', '#/pages/model/model-size?ka=t5')
    pages.length = 0
    startPages()
    globals.isApp = true
    navigateBack()
    vi.runAllTimers()
    expect(quits()).toEqual([undefined])
    expect(getStored('t5')).toBeUndefined()
  })

  it('follows the phone app’s commands in this document', () => {
    receiveAppMessages('route', { url: '/pages/model/list', params: { name: '50% & more #1 + 2' } })
    expect(topPage.value).toMatchObject({
      path: '/pages/model/list',
      query: { data: '{"name":"50% & more #1 + 2"}' },
      isApp: false,
    })
    receiveAppMessages('unknown')
    expect(quits()).toEqual([])
  })
})

it('comes back from the login without the login that was lost', () => {
  history.replaceState(
    null,
    '',
    `#/pages/model/list?id=3&app=${encodeURIComponent('{"App":1,"Token":"dead","k":"x"}')}`,
  )
  pages.length = 0
  startPages()
  toLogin(true)
  expect(topPage.value!.path).toBe('/login')
  expect(topPage.value!.query.p).toBe(`/pages/model/list?id=3&app=${encodeURIComponent('{"App":1}')}`)
  toLogin(true)
  expect(pages).toHaveLength(1)
})

it('opens one identity check, also for a refusal that comes when it is open', () => {
  globals.isApp = false
  toLogin(false, '/identity')
  toLogin(false, '/identity')
  expect(pages.map(({ path }) => path)).toEqual(['/pages/production/list', '/identity'])
})

it('opens no second page for a second tap', async () => {
  globals.isApp = false
  await route('pages/model/list' as '/', { id: 3 })
  await route('/pages/model/list?id=3')
  await route('/pages/model/list')
  expect(pages.map(({ fullPath }) => fullPath)).toEqual(['/pages/production/list', '/pages/model/list?id=3'])
})
