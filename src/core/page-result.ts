/** Opening a page for its result: it gets a record to work with, and hands back what the user chose there. */
import { globals } from '@/screen/globals'
import { withQuery } from '@/screen/address'
import { onPageShow, onPageUnload, usePage } from '@/screen/page'
import type { PageAddress } from '@/screen/page-table'
import { getStored, removeStored, setStored } from '@/screen/storage'
import { navigateBack, navigateTo, type NavigateOptions } from './navigation'

export interface PageResultMixin<Data> {
  /** The record that the opener handed over; empty when there was none. */
  sendData: Data
  /** The one-time key under which it is stored. */
  sendKey?: string
  /** Opens a page and calls back with its result. */
  eventTo(url: PageAddress, onResult: (result: any) => unknown, options?: Partial<NavigateOptions>, data?: object): void
  /** Closes this page and gives its opener the result. */
  sendEvent(result: unknown): void
}

export function usePageResult<Data = any>(): PageResultMixin<Data> {
  const { query, channel } = usePage()
  const sendKey = query.ka
  onPageUnload(() => sendKey && removeStored(sendKey))
  /** The key of what the opened page was handed. The phone's own back button closes that page without a word to it. */
  let handed = ''
  onPageShow(() => handed && removeStored(handed))

  return {
    sendKey,
    sendData: (sendKey && getStored<Data>(sendKey)) || ({} as Data),

    eventTo(url, onResult, options = {}, data = {}) {
      const ka = `t${Math.floor(Date.now() * Math.random())}`
      handed = ka
      setStored(ka, data)
      navigateTo({ url: withQuery(url, { ka }), events: { success: onResult }, ...options })
      if (!globals.isApp) return
      // The phone app hands the result to this page when it has closed the other one.
      window.QEXApp_callback = (result) => {
        if (onResult(result)) delete window.QEXApp_callback
      }
    },

    sendEvent(result) {
      if (globals.isApp) return navigateBack({ msg: JSON.stringify(result) })
      navigateBack()
      // Once: the page is still there for a second tap.
      const { success } = channel
      delete channel.success
      success?.(result)
    },
  }
}
