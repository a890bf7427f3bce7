import { shallowReactive } from 'vue'

/** What all rooms read: where the page on top runs, and for whom. */
export const globals = shallowReactive({
  /** The page on top runs inside the phone app. */
  isApp: false,
  /** The phone app is around the document. It also hears pages that it adds by a command, which run as in a browser. */
  hasPhone: false,
  /** A login token is present. */
  isLogin: false,
  /** Who shared the link that led here. */
  fromOrigin: '',
  /** The signed-in user's mobile number. */
  mobile: '',
})
