/**
 * The mark that something is under way. It covers the page that it was shown on, so that nothing is sent twice, and
 * no other: who has left that page need not wait for its work.
 */
import { watch } from 'vue'
import './loading.css'
import { topPage } from './page-stack'

interface Mark {
  isShown: boolean
  title: string
  /** How many works are under way. */
  running: number
}

const marks = new WeakMap<object, Mark>()
/** Stands for the page before there is one. */
const NO_PAGE = {}

let mask: HTMLElement | undefined

function markOf(page: object = NO_PAGE) {
  if (!marks.has(page)) marks.set(page, { isShown: false, title: '', running: 0 })
  return marks.get(page)!
}

/** Shows the mark of the page on top, or none. */
function draw() {
  const { isShown, title } = markOf(topPage.value)
  if (!isShown) {
    mask?.remove()
    mask = undefined
    return
  }
  if (!mask) {
    mask = document.createElement('div')
    mask.className = 'loading-mask'
    mask.setAttribute('role', 'progressbar')
    mask.innerHTML = '<div><i></i><span></span></div>'
    mask.addEventListener('touchmove', (event) => event.preventDefault(), { passive: false })
    document.body.append(mask)
  }
  mask.querySelector('span')!.textContent = title
}
watch(topPage, draw, { flush: 'sync' })

export function showLoading(title = '', page = topPage.value) {
  Object.assign(markOf(page), { isShown: true, title })
  draw()
}

/** Uncovers the page, unless something else is still under way on it. */
export function hideLoading(page = topPage.value) {
  const mark = markOf(page)
  if (mark.running) return
  mark.isShown = false
  draw()
}

/** Shows the mark until work has ended, well or not. What follows an answer names its page: it may be left by then. */
export async function withLoading<T>(work: Promise<T>, title?: string, page = topPage.value): Promise<T> {
  markOf(page).running++
  showLoading(title, page)
  try {
    return await work
  } finally {
    markOf(page).running--
    hideLoading(page)
  }
}
