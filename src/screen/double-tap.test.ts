/*
 * Sends two made-up clicks through the capturing listener and counts whether the second reaches
 * its target.
 */
import { expect, it } from 'vitest'
import { ignoreSecondTaps } from './double-tap'

// The numbers are ms between the taps, px apart and times heard: 200 and 3 lie below the limits of
// 300 and 24, so only the layer decides, while 900 or 80 lets the tap through.
it.each([
  ['the cover of a sheet that the first tap has opened', '.page', '.van-overlay', 200, 3, 0],
  ['the page below a sheet that the first tap has closed', '.van-popup b', '.page', 200, 3, 0],
  ['the page below one that the first tap has closed', '.closing', '.page', 200, 3, 0],
  ['the page that the first tap has opened', '.page', '.page.next', 200, 3, 0],
  ['what the first tap has hit', '.van-popup b', '.van-popup i', 200, 3, 1],
  ['the cover, by somebody who has seen the sheet', '.page', '.van-overlay', 900, 3, 1],
  ['another place', '.page', '.van-overlay', 200, 80, 1],
])('a second tap on %s', (_, first, second, after, apart, heard) => {
  document.body.innerHTML =
    '<div class="page"></div><div class="page next"></div><div class="page closing"></div><div class="van-overlay"></div><div class="van-popup"><b></b><i></i></div>'
  const stop = ignoreSecondTaps()
  const tap = (selector: string, timeStamp: number, clientX: number) => {
    const event = new MouseEvent('click', { bubbles: true, cancelable: true, clientX, clientY: 100 })
    Object.defineProperty(event, 'timeStamp', { value: timeStamp })
    document.querySelector(selector)!.dispatchEvent(event)
  }
  tap(first, 1000, 100)
  document.querySelector('.closing')!.remove()
  let taps = 0
  document.querySelector(second)!.addEventListener('click', () => taps++)
  tap(second, 1000 + after, 100 + apart)
  // A listener left over would remember a tap at 1200 and take the next row's first one, at 1000,
  // for a second.
  stop()
  expect(taps).toBe(heard)
})
