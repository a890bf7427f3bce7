import jsQR from 'jsqr'
import type { Locator } from 'playwright-core'

/** White around the code, without which no scanner sees it. */
const EDGE = 40

/** What a scanner reads from a picture, or from a label that the phone has drawn, a pixel for each printer dot. */
export async function readLabel(label: Locator): Promise<string | undefined> {
  const { width, dots } = await label.evaluate(async (drawing, edge) => {
    const image = new Image()
    if (drawing instanceof HTMLImageElement) {
      image.src = drawing.src
    } else {
      const { width, height } = (drawing as SVGSVGElement).viewBox.baseVal
      Object.assign(image, { width, height })
      image.src = `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(drawing))}`
    }
    await image.decode()
    const [width, height] = [image.width + 2 * edge, image.height + 2 * edge]
    const context = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
    context.fillStyle = 'white'
    context.fillRect(0, 0, width, height)
    context.drawImage(image, edge, edge, image.width, image.height)
    const { data } = context.getImageData(0, 0, width, height)
    let dots = ''
    for (let at = 0; at < data.length; at += 4) dots += data[at]! < 128 ? '#' : ' '
    return { width, dots }
  }, EDGE)
  const pixels = Uint8ClampedArray.from([...dots].flatMap((dot) => Array(4).fill(dot === '#' ? 0 : 255)))
  return jsQR(pixels, width, dots.length / width)?.data
}
