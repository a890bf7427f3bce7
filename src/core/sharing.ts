/** Passes a link or a picture on, by whatever the page runs in. No page needs it yet. */
import { ownFile, withQuery } from '@/screen/address'
import { globals } from '@/screen/globals'
import { toast } from './navigation'
import { isInWechat } from './wechat'

export interface ShareOptions {
  /** To a chat, to the timeline, or into the phone's own album. */
  type: 'Wechat' | 'Moment' | 'Local'
  url?: string
  title?: string
  desc?: string
  /** The address of a picture. */
  data?: string
  imgUrl?: string
  params?: Record<string, unknown>
  /** The name under which a picture is saved. */
  fileName?: string
}

const APP_PATHS = { Wechat: 1, Moment: 0, Local: -1 }

export function shares(options: ShareOptions) {
  const { type, data, fileName = '' } = options
  if (isInWechat()) return type === 'Local' ? toast('请长按保存') : prepareWechat(options)
  if (globals.isApp) {
    return sendMessageToApp('share', { ...options, params: { ...options.params, path: APP_PATHS[type] ?? -1 } })
  }
  if (type === 'Local' && data) Object.assign(document.createElement('a'), { href: data, download: fileName }).click()
}

/** WeChat's users share by its own menu. This says what. */
function prepareWechat({ url, title, desc, data, imgUrl }: ShareOptions) {
  // Comes with WeChat's script, where the document that carries the front end loads it.
  const { wx } = window as any
  if (!url || !wx) return
  const link = withQuery(url, { ctb: globals.mobile || undefined })
  const picture = data || imgUrl || new URL(ownFile('/static/image/share.png'), document.baseURI).href
  wx.ready(() => {
    wx.updateAppMessageShareData({ title, desc: desc || title, link, imgUrl: picture })
    wx.updateTimelineShareData({ title, link, imgUrl: picture })
  })
}
