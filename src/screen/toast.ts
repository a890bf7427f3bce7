/** Short messages that need no answer. Inside the phone app, the phone shows them. */
import { globals } from './globals'
import './toast.css'

export interface ToastOptions {
  title: string
  icon?: 'none' | 'success' | 'error'
  /** A picture in the icon's place. Only the phone app shows it. */
  image?: string
  /** Leaves free what the user is looking at. */
  position?: 'bottom'
  duration?: number
}

const DURATION = 2000
/** A toast that arrives this soon after another joins it, so that nobody misses the first. */
const FRESH = 1000

/** What stands in the toast that is shown, or was shown last. */
let lines: ToastOptions[] = []
let shownAt = 0
let box: HTMLElement | undefined
let timer = 0

export function showToast(options: ToastOptions) {
  if (!options.title) return
  if (Date.now() - shownAt >= FRESH) lines = []
  shownAt = Date.now()
  if (!lines.some(({ title }) => title === options.title)) lines.push(options)

  if (globals.isApp) {
    // The phone shows one toast at a time, the latest.
    const title = lines.map(({ title }) => title).join('\n')
    return sendMessageToApp('showToast', { ...options, title })
  }
  draw()
  clearTimeout(timer)
  timer = window.setTimeout(hide, options.duration || DURATION)
}

function draw() {
  hide()
  box = document.createElement('div')
  box.className = lines.every(({ position }) => position) ? 'toast low' : 'toast'
  box.setAttribute('role', 'status')
  for (const { title, icon = 'none' } of lines) {
    const line = document.createElement('p')
    line.textContent = title
    if (icon !== 'none') line.dataset.icon = icon
    box.append(line)
  }
  document.body.append(box)
}

function hide() {
  box?.remove()
  box = undefined
}
