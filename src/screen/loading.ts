/** The mark that something is under way. It covers the page, so that nothing is sent twice. */
import './loading.css'

let mask: HTMLElement | undefined
/** How many works are under way. */
let running = 0

export function showLoading(title = '') {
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

/** Uncovers the page, unless something else is still under way. */
export function hideLoading() {
  if (running) return
  mask?.remove()
  mask = undefined
}

/** Shows the mark until the work has ended, well or not. */
export async function withLoading<T>(work: Promise<T>, title?: string): Promise<T> {
  running++
  showLoading(title)
  try {
    return await work
  } finally {
    running--
    hideLoading()
  }
}
