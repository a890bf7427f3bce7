/**
 * The second half of a double tap is for what the first has hit. What has come up under the finger since, such as a sheet
 * with its rows and the cover that closes it, a question or another page, doesn't hear it; nor does the page below, when
 * one of these has gone.
 */
import { globals } from './globals'

/** In ms: as long as a sheet takes to come up. Later taps are meant for it. */
const DOUBLE_TAP = 300
/** In ms: a web view of the phone app takes no taps for so long when the one above it has closed. */
const JUST_SHOWN = 400
/** In px: as far apart as a thumb hits the same place. */
const SAME_PLACE = 24
const LAYERS = '.page, .van-popup, .van-overlay, .menu-cover, .bubble-cover'

interface Tap {
  at: number
  x: number
  y: number
  layer: Element | null
}

/** What the first half has closed may have been another web view, which knows of no taps here. */
function shown() {
  if (!globals.isApp || document.visibilityState === 'hidden') return
  document.body.classList.add('just-shown')
  setTimeout(() => document.body.classList.remove('just-shown'), JUST_SHOWN)
}

export function ignoreSecondTaps() {
  let last: Tap | undefined

  function tapped(event: MouseEvent) {
    const { timeStamp: at, clientX: x, clientY: y, target } = event
    const layer = (target as Element).closest(LAYERS)
    const isSecond = last && at - last.at < DOUBLE_TAP && Math.hypot(x - last.x, y - last.y) < SAME_PLACE
    if (isSecond && layer !== last!.layer) {
      event.stopPropagation()
      event.preventDefault()
    } else last = { at, x, y, layer }
  }
  addEventListener('click', tapped, true)
  document.addEventListener('visibilitychange', shown)
  return () => removeEventListener('click', tapped, true)
}
