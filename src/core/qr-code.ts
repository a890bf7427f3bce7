/** Codes for scanners, drawn at once and of the same look on every phone. */
import qrcode from 'qrcode-generator'

interface CodeOptions {
  /** Width and height of the picture in pixels. */
  size: number
  /** How much of the code may be damaged: "L" 7 %, "M" 15 %. */
  level: 'L' | 'M'
  /** Fixes how many cells there are, so that all codes on a sheet look alike. Without it, as few as the text needs. */
  version?: 4
}

qrcode.stringToBytes = (text) => [...new TextEncoder().encode(text)]

/** The code of a text as the address of a picture, without a white edge. Throws when the text is too long for it. */
export function qrCode(text: string, { size, level, version }: CodeOptions): string {
  const code = qrcode(version ?? 0, level)
  code.addData(text)
  code.make()

  const canvas = document.createElement('canvas')
  canvas.width = canvas.height = size
  const pen = canvas.getContext('2d')!
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, size, size)
  pen.fillStyle = '#000'
  const count = code.getModuleCount()
  // Cells begin and end on whole pixels: no seams between them.
  const edge = (cell: number) => Math.round((cell * size) / count)
  for (let row = 0; row < count; row++) {
    for (let column = 0; column < count; column++) {
      if (!code.isDark(row, column)) continue
      const [x, y] = [edge(column), edge(row)]
      pen.fillRect(x, y, edge(column + 1) - x, edge(row + 1) - y)
    }
  }
  return canvas.toDataURL()
}
