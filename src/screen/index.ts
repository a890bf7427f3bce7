/** All that a page may ask of the screen. */
export { ownFile, withQuery } from './address'
export { copyText } from './clipboard'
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
export { chooseFiles, previewImgs } from './pictures'
export { length, lengths, rpxToPx } from './sizes'
export { getStored, removeStored, setStored } from './storage'
export { systemInfo } from './system'
export { showToast } from './toast'
