/*
 * Drives the navigation functions over the real page stack while the phone app is a mock:
 * `sendMessageToApp` records what the app was told. Inside the app a step shows up as a recorded
 * message, in a browser as a change of `pages`, so the tests switch `globals.isApp` to choose what
 * they look at. The guards and timed steps live in module variables that outlast a test, which is
 * why the clock is faked and run out after each one.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { globals } from '@/screen/globals'
import { pages, redirectTo, startPages, topPage } from '@/screen/page-stack'
import { backToast, navigateBack, navigateTo, receiveAppMessages, route, routeHooks, toLogin } from './navigation'

const sent = vi.fn()

// The address has to stand before `startPages`, which makes the first page from it. `pages` is
// emptied in place, because the stack module and the tests share that one array.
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

/**
 * The options tell who went back: a bare `navigateBack()` sends `undefined`, a timed step sends
 * its `delta`.
 */
const quits = () => sent.mock.calls.filter(([method]) => method === 'quit').map(([, options]) => options)

describe('inside the phone app', () => {
  it.each([
    ['/pages/a', '/pages/a'],
    ['/pages/a?data={"id":1}&b=x=y', '/pages/a?data=%7B%22id%22%3A1%7D&b=x%3Dy'],
    ['/pages/a?data=%7B%22id%22%3A1%7D', '/pages/a?data=%7B%22id%22%3A1%7D'],
    ['/pages/a?rate=50%&n=1&n=2', '/pages/a?rate=50%25&n=2'],
  ])('hands over %s as %s, once for two taps', (url, expected) => {
    // The second tap is dropped because its path equals `isOpening`. In the expected addresses a
    // lone `%` becomes `%25`, what is already encoded stays as it is, and of a repeated name the
    // last value counts.
    navigateTo({ url })
    navigateTo({ url })
    vi.runAllTimers()
    expect(sent).toHaveBeenCalledExactlyOnceWith('navigateTo', { url: expected })
    // The app gives the new page a web view of its own, so this document's stack must not grow.
    expect(pages).toHaveLength(1)
  })

  it('goes back once when the user is faster than the page', () => {
    backToast('saved')
    vi.advanceTimersByTime(1000)
    // The tap at 1000 ms cancels the step due at 1500 ms. The wait afterwards runs past that
    // moment, and past the end of `isLeaving`, to show that nothing follows.
    navigateBack()
    vi.advanceTimersByTime(5000)
    expect(quits()).toEqual([undefined])
  })

  it('goes back once when the user taps just after the page has', () => {
    backToast('saved')
    // The timed step went at 1500 ms and keeps `isLeaving` set until 2500 ms, so a tap at 1600 ms
    // does nothing.
    vi.advanceTimersByTime(1600)
    navigateBack()
    expect(quits()).toEqual([{ delta: 1 }])
  })

  it('goes back as often as pages ask for', () => {
    backToast('one')
    // Timed steps don't ask `isLeaving`, which holds back taps alone; otherwise the second one,
    // due at the same moment, would be lost.
    backToast('two', 1500, 2)
    vi.advanceTimersByTime(1500)
    expect(quits()).toEqual([{ delta: 1 }, { delta: 2 }])
  })

  it('goes back no further when the page was left before its work had ended', () => {
    const [page] = pages
    receiveAppMessages('route', { url: '/pages/model/list' })
    // Set once more after the app's command was followed in this document: a step back would show
    // up as `quit` only with `isApp` on.
    globals.isApp = true
    // `page` is no longer on top, so `leaveLater` returns before it sets a timer.
    backToast('saved', 500, 3, page)
    vi.runAllTimers()
    expect(quits()).toEqual([])
  })

  it('tells a page once that it is closed, and shows it anew when it is still there', () => {
    const heard: string[] = []
    const { listeners } = topPage.value!
    // The count of `quit` messages at that moment proves the order: the page hears `unload` before
    // the app is told to close it.
    listeners.unload.add(() => heard.push(`unload after ${quits().length}`))
    listeners.show.add(() => heard.push('show'))
    backToast('one')
    backToast('two')
    vi.advanceTimersByTime(1500)
    expect(heard).toEqual(['unload after 0'])
    // Both steps have left a timer that calls `reopened`, yet the page hears `show` once. After
    // that it counts as open again, and the next step back may tell it `unload` anew.
    vi.runAllTimers()
    navigateBack()
    expect(heard).toEqual(['unload after 0', 'show', 'unload after 2'])
  })

  it.each([
    ['says it again and goes back when a phone is taken up that was locked meanwhile', () => {}, 1],
    ['stays where the user has opened another page from it', () => navigateTo({ url: '/pages/a' }), 0],
  ])('%s', (_, leave, steps) => {
    const isSeen = vi.spyOn(document, 'visibilityState', 'get')
    const turn = (state: 'hidden' | 'visible') => {
      isSeen.mockReturnValue(state)
      document.dispatchEvent(new Event('visibilitychange'))
    }
    // Clears `hasOpened`, which an earlier test may have left set; only a document that becomes
    // visible resets it.
    turn('visible')
    leave()
    turn('hidden')
    backToast('saved')
    // The delay ends while the document is hidden. The step then waits for the next change of
    // visibility, or is dropped if `hasOpened` is set.
    vi.advanceTimersByTime(60_000)
    expect(quits()).toEqual([])
    sent.mockClear()
    turn('visible')
    isSeen.mockRestore()
    expect(sent.mock.calls.map(([method]) => method)).toEqual(steps ? ['showToast', 'quit'] : [])
  })

  it('follows the phone app’s commands in this document', () => {
    // The escaped text is `50%25 %26 more %231 %2B 2`; reading the address turns it back into what
    // was sent.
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

it('keeps the only page of a web view, with all that is typed there, when the phone app steps back', async () => {
  const home = async () => {
    redirectTo('/pages/model/add')
    receiveAppMessages('back')
    // Besides letting the page change finish, this ends `isLeaving`, which would swallow the step
    // back of the second call.
    await vi.runAllTimersAsync()
    return topPage.value!.path
  }
  globals.hasPhone = true
  expect(await home()).toBe('/pages/model/add')
  // Without a phone around it nobody else closes the page, so a step back from the only page leads
  // to the home page.
  globals.hasPhone = globals.isApp = false
  expect(await home()).toBe('/')
})

it('closes no page that was opened or put in its place while a message stood', () => {
  globals.isApp = false
  navigateTo({ url: '/pages/model/list' })
  // In a browser neither way cancels the timed step. It runs, finds a page on top with a higher
  // key than the one it was meant for, and leaves it alone.
  for (const go of [() => navigateTo({ url: '/pages/model/add' }), () => redirectTo('/pages/model/size')]) {
    backToast('saved')
    go()
    const before = topPage.value
    vi.advanceTimersByTime(1500)
    expect(topPage.value).toBe(before)
  }
})

it('goes back as far as asked, also when the document was loaded anew meanwhile', () => {
  globals.isApp = false
  // A position of 3 says that history entries lie below, though the stack started anew holds one
  // page. Going back has to rely on that and not on the length of `pages`.
  history.replaceState({ position: 3 }, '')
  pages.length = 0
  startPages()
  const go = vi.spyOn(history, 'go').mockImplementation(() => {})
  navigateBack({ delta: 2 })
  expect(go).toHaveBeenCalledExactlyOnceWith(-2)
  go.mockRestore()
})

it('opens the login on top of the page that needs it, once', () => {
  globals.isApp = false
  // The value is `a&b` once read, and has to be encoded again inside `p`, or `b` would become a
  // parameter of its own after the login.
  navigateTo({ url: '/pages/model/list?name=a%26b' })
  toLogin(true)
  toLogin(true)
  expect(pages.map(({ path }) => path)).toEqual(['/pages/production/list', '/pages/model/list', '/login'])
  expect(topPage.value!.query.p).toBe('/pages/model/list?name=a%26b')
})

it('opens one identity check, also for a refusal that comes when it is open', () => {
  globals.isApp = false
  toLogin(false, '/identity')
  // Stopped by the comparison with `target`: this address doesn't contain the login route, which
  // the other check looks for.
  toLogin(false, '/identity')
  expect(pages.map(({ path }) => path)).toEqual(['/pages/production/list', '/identity'])
})

it('lets a hook decide whether a page opens, and tells the phone app how it comes in', async () => {
  const asked: unknown[] = []
  routeHooks.routeIntercept = ({ url, intercept }, answer) => {
    asked.push([url, intercept])
    answer(intercept !== 'paid')
  }
  await route({ url: '/pages/model/list', animationType: 'fade-in', animationDuration: 200 }, { intercept: 'free' })
  await route('/pages/model/sample', { intercept: 'paid' })
  // Gives no `intercept`, so the hook gets `paid` from the call before and refuses this page too.
  await route('/pages/model/size' as '/')
  // The hooks are one object for the whole module; left in place, this one would also decide in
  // later tests.
  delete routeHooks.routeIntercept
  expect(asked.map(([, intercept]: any) => intercept)).toEqual(['free', 'paid', 'paid'])
  expect(sent.mock.calls.filter(([method]) => method === 'navigateTo')).toEqual([
    ['navigateTo', expect.objectContaining({ animationType: 'fade-in', animationDuration: 200 })],
  ])
})

it('opens no second page for a second tap', async () => {
  globals.isApp = false
  // The missing slash is added and the parameters join the address. The next call matches the
  // page's `fullPath`, the last one its bare `path`.
  await route('pages/model/list' as '/', { id: 3 })
  await route('/pages/model/list?id=3')
  await route('/pages/model/list')
  expect(pages.map(({ fullPath }) => fullPath)).toEqual(['/pages/production/list', '/pages/model/list?id=3'])
})
