/** What the device is and how much of the window it keeps for itself. */
export interface SystemInfo {
  platform: 'ios' | 'android' | 'other'
  /** Height in px of the strip at the top that belongs to the phone's status bar. */
  statusBarHeight: number
  /** Height in px of the strip at the bottom that belongs to the phone's gestures. */
  safeAreaBottom: number
  windowWidth: number
  windowHeight: number
}

export function systemInfo(): SystemInfo {
  const agent = navigator.userAgent
  const inset = insets()
  return {
    platform: /iphone|ipad|ipod/i.test(agent) ? 'ios' : /android/i.test(agent) ? 'android' : 'other',
    statusBarHeight: inset.top,
    safeAreaBottom: inset.bottom,
    windowWidth: window.innerWidth,
    windowHeight: window.innerHeight,
  }
}

let known: { top: number; bottom: number } | undefined

/** Only a style can read the display's insets. */
function insets() {
  if (!known) {
    const probe = document.createElement('div')
    probe.style.cssText =
      'position:fixed;visibility:hidden;padding:env(safe-area-inset-top) 0 env(safe-area-inset-bottom)'
    document.body.append(probe)
    const { paddingTop, paddingBottom } = getComputedStyle(probe)
    known = { top: parseFloat(paddingTop) || 0, bottom: parseFloat(paddingBottom) || 0 }
    probe.remove()
  }
  return known
}
