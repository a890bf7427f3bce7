/** Choosing pictures on the device, and looking at pictures in full size. */

export interface ChooseOptions {
  count?: number
  accept?: string
  /** Straight to the camera, where the device has one. */
  camera?: boolean
}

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

    function end() {
      // Older browsers only tell that a pick was cancelled by giving the window its focus back; the files of a pick
      // that was not may arrive a moment after it.
      removeEventListener('focus', endSoon)
      input.remove()
      done([...(input.files || [])].slice(0, count))
    }
    const endSoon = () => setTimeout(end, 1000)
    input.addEventListener('change', end)
    input.addEventListener('cancel', end)
    addEventListener('focus', endSoon, { once: true })
    input.click()
  })
}

/** Shows pictures over the whole screen, beginning with the one at `current`. */
export async function previewImgs(urls: string[], current = 0) {
  const { showImagePreview } = await import('./preview-kit')
  showImagePreview({ images: urls, startPosition: current, showIndex: true })
}
