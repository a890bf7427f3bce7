/*
 * Checks which way a share takes: a message to the phone app, WeChat's own menu, or a download in
 * any other browser. Each test sets its surroundings with `inWechat` and `globals.isApp`, then
 * looks at what the stubs were called with. The function that `beforeEach` returns puts the
 * globals and spies back, so that no test inherits them.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { globals } from '@/screen/globals'
import { shares, type ShareOptions } from './sharing'

const { toast } = vi.hoisted(() => ({ toast: vi.fn() }))
vi.mock('./navigation', () => ({ toast }))

const toApp = vi.fn()
/**
 * `ready` runs its callback at once, so the share data is there as soon as `shares` returns.
 */
const wx = {
  ready: (run: () => void) => run(),
  updateAppMessageShareData: vi.fn(),
  updateTimelineShareData: vi.fn(),
}
const download = vi.fn()

beforeEach(() => {
  vi.clearAllMocks()
  vi.stubGlobal('sendMessageToApp', toApp)
  vi.stubGlobal('wx', wx)
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(download)
  return () => {
    Object.assign(globals, { isApp: false, mobile: '' })
    vi.restoreAllMocks()
    vi.unstubAllGlobals()
  }
})

function inWechat() {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 MicroMessenger/8')
}

it.each<[ShareOptions['type'], number]>([
  ['Wechat', 1],
  ['Moment', 0],
  ['Local', -1],
])('leaves %s to the phone app, also where that names WeChat', (type, path) => {
  inWechat()
  globals.isApp = true
  shares({ type, url: '/a', params: { id: 5 } })
  expect(toApp).toHaveBeenCalledWith('share', { type, url: '/a', params: { id: 5, path } })
})

it('tells WeChat what its menu shares, and who shared it', () => {
  inWechat()
  shares({ type: 'Local', data: 'p.png' })
  expect(toast).toHaveBeenCalledWith('请长按保存')
  // Without a `url` the call returns before it touches `wx`.
  shares({ type: 'Wechat', title: 'none' })
  expect(wx.updateAppMessageShareData).not.toHaveBeenCalled()

  globals.mobile = '138'
  shares({ type: 'Wechat', url: 'https://a.test/?x=1', title: 'T', imgUrl: 'p.png' })
  // The number joins with "&" since the address already has a query. Only the chat gets a `desc`,
  // which falls back to the title.
  const shared = { title: 'T', link: 'https://a.test/?x=1&ctb=138', imgUrl: 'p.png' }
  expect(wx.updateAppMessageShareData).toHaveBeenCalledWith({ ...shared, desc: 'T' })
  expect(wx.updateTimelineShareData).toHaveBeenCalledWith(shared)
})

it('saves pictures in any other browser, and does no more', () => {
  for (const type of ['Wechat', 'Moment', 'Local'] as const) shares({ type, url: '/a', data: 'p.png', fileName: 'n' })
  expect(download).toHaveBeenCalledOnce()
  // The context of the mocked `click` is the link element itself.
  expect(download.mock.contexts[0]).toMatchObject({ download: 'n' })
})
