/** What a page may ask of the screen. What few need, such as `clipboard` and `pictures`, would else come with every page. */
export { ownFile, withQuery } from './address'
export { confirm, notify, type DialogOptions } from './dialogs'
export { globals } from './globals'
export { hideLoading, showLoading, withLoading } from './loading'
export {
  onPageHide,
  onPageScroll,
  onPageShow,
  onPageUnload,
  onPullDown,
  onReachBottom,
  usePage,
  usePageFoot,
} from './page'
export { isPage, type PageAddress } from './page-table'
export { length, lengths, rpxToPx } from './sizes'
export { getStored, removeStored, setStored } from './storage'
export { systemInfo } from './system'
export { showToast } from './toast'
