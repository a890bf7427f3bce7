/**
 * The second half of a double tap is for what the first has hit. What has come up under the finger since, such as a sheet
 * with its rows and the cover that closes it, a question or another page, doesn't hear it; nor does the page below, when
 * one of these has gone.
 */
/** In ms: as long as a sheet takes to come up. Later taps are meant for it. */
const DOUBLE_TAP = 300
/** In px: as far apart as a thumb hits the same place. */
const SAME_PLACE = 24
const LAYERS = '.page, .van-popup, .van-overlay, .menu-cover, .bubble-cover'

interface Tap {
  at: number
  x: number
  y: number
  layer: Element | null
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
  return () => removeEventListener('click', tapped, true)
}
