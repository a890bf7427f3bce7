import { createRequire } from 'node:module'
import type { QRCode } from 'jsqr'
import type { Locator } from 'playwright-core'

const reader = createRequire(import.meta.url).resolve('jsqr')
declare const jsQR: (pixels: Uint8ClampedArray, width: number, height: number) => QRCode | null

/** What a scanner reads from a label that the phone has drawn, one pixel for each of the printer's dots. */
export async function readLabel(label: Locator): Promise<string | undefined> {
  await label.page().addScriptTag({ path: reader })
  return label.evaluate(async (drawing) => {
    const { width, height } = (drawing as SVGSVGElement).viewBox.baseVal
    const image = new Image()
    image.src = `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(drawing))}`
    await image.decode()
    const context = Object.assign(document.createElement('canvas'), { width, height }).getContext('2d')!
    context.fillStyle = 'white'
    context.fillRect(0, 0, width, height)
    context.drawImage(image, 0, 0, width, height)
    return jsQR(context.getImageData(0, 0, width, height).data, width, height)?.data
  })
}
