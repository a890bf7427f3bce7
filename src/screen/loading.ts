/** The mark that something is under way. It covers the page, so that nothing is sent twice. */
import './loading.css'

let mask: HTMLElement | undefined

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

export function hideLoading() {
  mask?.remove()
  mask = undefined
}

/** Shows the mark until the work has ended, well or not. */
export async function withLoading<T>(work: Promise<T>, title?: string): Promise<T> {
  showLoading(title)
  try {
    return await work
  } finally {
    hideLoading()
  }
}
