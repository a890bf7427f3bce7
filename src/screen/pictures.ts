/** Choosing pictures on the device, and looking at pictures in full size. */
import { withLoading } from './loading'

export interface ChooseOptions {
  count?: number
  accept?: string
  /** Straight to the camera, where the device has one. */
  camera?: boolean
}

const LATEST_FILES = 3000
const DOUBLE_TAP = 1000

/** The files that the user picks, none when the pick is cancelled. */
export function chooseFiles({ count = 1, accept = 'image/*', camera }: ChooseOptions = {}): Promise<File[]> {
  return new Promise((done) => {
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = accept
    input.multiple = count > 1
    if (camera) input.setAttribute('capture', 'environment')
    input.style.display = 'none'
    document.body.append(input)

    // Older browsers don't tell that a pick was cancelled. There it is over when the window has its focus back, or
    // when the user touches the page again. The files of a pick may arrive a moment after that focus.
    const endSoon = () => setTimeout(end, LATEST_FILES)
    const heedTouch = setTimeout(() => addEventListener('pointerdown', end), DOUBLE_TAP)
    addEventListener('focus', endSoon, { once: true })
    input.addEventListener('change', end)
    input.addEventListener('cancel', end)

    function end() {
      clearTimeout(heedTouch)
      removeEventListener('pointerdown', end)
      removeEventListener('focus', endSoon)
      input.remove()
      done([...(input.files || [])].slice(0, count))
    }
    input.click()
  })
}

/** Shows pictures over the whole screen, beginning with the one at `current`. */
export async function previewImgs(urls: string[], current = 0) {
  const { showImagePreview } = await withLoading(import('./preview-kit'))
  const openedAt = Date.now()
  showImagePreview({
    images: urls,
    startPosition: current,
    showIndex: true,
    // A tap closes them, but not the second half of the one that has opened them.
    beforeClose: () => Date.now() - openedAt > DOUBLE_TAP,
  })
}
