/** Short messages that need no answer. Inside the phone app, the phone shows them. */
import { globals } from './globals'
import './toast.css'

export interface ToastOptions {
  title: string
  icon?: 'none' | 'success' | 'error'
  /** A picture in the icon's place. Only the phone app shows it. */
  image?: string
  duration?: number
}

const DURATION = 2000
/** A toast that arrives this soon after another joins it, so that nobody misses the first. */
const FRESH = 1000

let box: HTMLElement | undefined
let shownAt = 0
let timer = 0

export function showToast(options: ToastOptions) {
  if (!options.title) return
  if (globals.isApp) return sendMessageToApp('showToast', options)

  const isFresh = box && Date.now() - shownAt < FRESH
  if (!isFresh) hide()
  if (!box) {
    box = document.createElement('div')
    box.className = 'toast'
    box.setAttribute('role', 'status')
    document.body.append(box)
  }
  const lines = [...box.children].map((line) => line.textContent)
  if (!lines.includes(options.title)) {
    const line = document.createElement('p')
    line.textContent = options.title
    if (options.icon && options.icon !== 'none') line.dataset.icon = options.icon
    box.append(line)
  }
  shownAt = Date.now()
  clearTimeout(timer)
  timer = window.setTimeout(hide, options.duration || DURATION)
}

function hide() {
  box?.remove()
  box = undefined
}
