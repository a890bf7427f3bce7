/**
 * The second half of a double tap is for what the first has hit. What has come up under the finger since, such as a sheet
 * with its rows and the cover that closes it, or a question, doesn't hear it; nor does the page below, when that or the
 * page on top has gone.
 */
/** In ms: as long as a sheet takes to come up. Later taps are meant for it. */
const DOUBLE_TAP = 300
/** In px: as far apart as a thumb hits the same place. */
const SAME_PLACE = 24
const LAYERS = '.van-popup, .van-overlay, .menu-cover, .bubble-cover'

interface Tap {
  at: number
  x: number
  y: number
  layer: Element | null
  page: Element | null
}

export function ignoreSecondTaps() {
  let last: Tap | undefined

  function tapped(event: MouseEvent) {
    const { timeStamp: at, clientX: x, clientY: y, target } = event
    const layer = (target as Element).closest(LAYERS)
    const page = (target as Element).closest('.page')
    const isSecond = last && at - last.at < DOUBLE_TAP && Math.hypot(x - last.x, y - last.y) < SAME_PLACE
    const isForOther = layer !== last?.layer || last?.page?.isConnected === false
    if (isSecond && isForOther) {
      event.stopPropagation()
      event.preventDefault()
    } else last = { at, x, y, layer, page }
  }
  addEventListener('click', tapped, true)
  return () => removeEventListener('click', tapped, true)
}
