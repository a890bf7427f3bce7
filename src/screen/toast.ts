/** Short messages that need no answer. Inside the phone app, the phone shows them. */
import { globals } from './globals'
import { getStored, setStored } from './storage'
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
const LONGEST = 7000
/** So many characters are read in the usual time, and each further one takes so long. */
const SHORT_TEXT = 9
const PER_CHARACTER = 150
/** A toast that arrives this soon after another joins it, so that nobody misses the first. */
const FRESH = 1000

/** What stands in the toast that is shown, or was shown last. */
let latest: { lines: ToastOptions[]; at: number } = { lines: [], at: 0 }
/** Inside the phone app the one before may come from another page, which has closed with it. */
const LATEST = 'latestToast'
let box: HTMLElement | undefined
let timer = 0

export function showToast(options: ToastOptions) {
  if (!options.title) return
  if (globals.isApp) latest = getStored(LATEST) ?? latest
  const lines = Date.now() - latest.at < FRESH ? latest.lines : []
  if (!lines.some(({ title }) => title === options.title)) lines.push(options)
  latest = { lines, at: Date.now() }

  const title = lines.map(({ title }) => title).join('\n')
  const duration = Math.max(timeToRead(title), ...lines.map(({ duration = 0 }) => duration)) || undefined
  // The phone shows one toast at a time, the latest.
  if (globals.isApp) {
    setStored(LATEST, latest)
    return sendMessageToApp('showToast', { ...options, title, duration })
  }
  draw(lines)
  clearTimeout(timer)
  timer = window.setTimeout(hide, duration ?? DURATION)
}

/** What has just been said, to be said again to whoever wasn't looking. */
export const justSaid = () => (Date.now() - latest.at < FRESH ? latest.lines : [])

/** Nothing for texts that the usual time is enough for. Three Latin letters are read like one character. */
function timeToRead(text: string) {
  const further = text.replace(/[ -~]{1,3}/g, '-').length - SHORT_TEXT
  return further > 0 ? Math.min(DURATION + further * PER_CHARACTER, LONGEST) : 0
}

function draw(lines: ToastOptions[]) {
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
