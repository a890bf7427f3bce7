/** Draws labels as pictures, for printers that take no commands. All lengths are pixels. */

/** Begins `y` below the item before. */
interface Item {
  y?: number
}

interface Text extends Item {
  /** A size, or a whole font as styles write it. */
  font: number | string
  bold?: boolean
  color?: string
}

type Align = 'left' | 'center' | 'right'

export type DrawingItem =
  /**
   * With `abs`, what follows begins where this did. `x` moves it in from the left margin. One that `wraps` takes as many
   * lines as it needs.
   */
  | (Text & { type: 'text'; text: string; align?: Align; x?: number; abs?: boolean; wraps?: boolean })
  /** In the middle of a dashed line. */
  | (Text & { type: 'lineText'; text: string })
  /** Two texts, the second at the right edge or from the middle on. */
  | (Text & { type: 'lrText'; text: [string, string] })
  | (Text & { type: 'halfText'; text: [string, string] })
  /** Three texts, the last one `right` away from the margin. */
  | (Text & { type: 'lcrText'; text: [string, string, string]; right?: number })
  | (Item & { type: 'line'; color?: string })
  /** Nothing but its height. */
  | (Item & { type: 'h' })
  /** The address of a picture, centred without `x`. */
  | (Item & { type: 'image'; text: string; width: number; height: number; x?: number; abs?: boolean })

type ItemOf<Type> = Extract<DrawingItem, { type: Type }>

/** What to draw on, if not a ticket's label. */
interface Sheet {
  width?: number
  /** Left and right. */
  padding?: number
  /** What goes below isn't drawn. */
  longest?: number
  format?: 'image/jpeg' | 'image/png'
}

export interface Drawing {
  /** A picture as a data address. */
  src: string
  width: number
  height: number
}

const FONT_FAMILY = '微软雅黑, sans-serif'
const LINE_WIDTH = 3
const DASH = 2
/** Nobody sees these canvases. Kept out of the graphics memory, they needn't be fetched back from there. */
const KEPT: CanvasRenderingContext2DSettings = { willReadFrequently: true }
/** A picture that hasn't come by then is left out. */
const PICTURE_TIME_OUT = 5000

/** Draws one label, from the top down. */
export class Bill {
  /** Where the next item begins. */
  private _currentHeight = 1
  private _scale = 1
  private _width: number
  private _padding: number
  private format: string
  private _bgStyle = '#FFF'
  private _canvas = document.createElement('canvas')
  private ctx = this._canvas.getContext('2d', KEPT)!
  private exportCanvas = document.createElement('canvas')
  private exportContext = this.exportCanvas.getContext('2d', KEPT)!

  constructor({ width = 320, padding = 6, longest = 1000, format = 'image/jpeg' }: Sheet = {}) {
    this._width = width
    this._padding = padding
    this.format = format
    this.fill(this._canvas, this.ctx, longest)
  }

  /** The picture ends where the last item does. `rotate` turns it upside down. */
  async draw(items: DrawingItem[], rotate = false): Promise<Drawing> {
    try {
      for (const item of items) await this.drawItem(item)
      return this.export(rotate)
    } finally {
      this.clear()
    }
  }

  /** Phones have little room for canvases, and keep it until somebody tidies up. */
  clear() {
    this._currentHeight = 1
    this._canvas.width = this._canvas.height = this.exportCanvas.width = this.exportCanvas.height = 0
  }

  private drawItem(item: DrawingItem): void | Promise<void> {
    const y = (item.y ?? 0) * this._scale
    if ('font' in item) this.ctx.font = this.fontOf(item)
    this.ctx.fillStyle = ('color' in item && item.color) || '#000'
    switch (item.type) {
      case 'text':
        return item.abs ? this.drawTextAbs(item, y) : this.drawText(item, y)
      case 'h':
        return this.move(y)
      case 'halfText':
        return this.drawHalfText(item, y)
      case 'lrText':
        return this.drawLRText(item, y)
      case 'lcrText':
        return this.drawLCRText(item, y)
      case 'line':
        return this.drawDotLine(y)
      case 'lineText':
        return this.drawDotLineText(item, y)
      case 'image':
        return item.abs ? this.drawImageAt(item, y) : this.drawCenterImage(item, y)
    }
  }

  private drawText(item: ItemOf<'text'>, y: number) {
    for (const text of item.wraps ? this.wrap(item.text) : [item.text]) {
      this.drawTextAbs({ ...item, text }, y)
      this.move(y + this.measureTextHeight(text))
    }
  }
  /** Lines break between words where there are any, else anywhere. */
  private wrap(text: string) {
    const lines = ['']
    for (const part of text.match(/[\w'-]+\s*|[^]/gu) ?? []) {
      const line = lines.pop()!
      const fits = !line || this.ctx.measureText(line + part.trimEnd()).width <= this.usable
      lines.push(...(fits ? [line + part] : [line, part]))
    }
    return lines
  }
  private drawTextAbs({ text, align = 'left', x = 0 }: ItemOf<'text'>, y: number) {
    const { _width, _padding, usable } = this
    const indent = align === 'left' ? x : 0
    const left = { left: _padding + indent, center: _width / 2, right: _width - _padding }[align]
    this.write(text, left, y, usable - indent, align)
  }
  private drawLRText({ text: [left, right] }: ItemOf<'lrText'>, y: number) {
    this.write(left, this._padding, y, this.usable / 2)
    this.write(right, this._width - this._padding, y, this.usable / 2, 'right')
    this.move(y + this.measureTextHeight(left, right))
  }
  private drawHalfText({ text: [left, right] }: ItemOf<'halfText'>, y: number) {
    this.write(left, this._padding, y, this.usable / 2)
    this.write(right, this._width / 2, y, this.usable / 2)
    this.move(y + this.measureTextHeight(left, right))
  }
  private drawLCRText({ text: [left, center, right], right: inset = 0 }: ItemOf<'lcrText'>, y: number) {
    const { _width, _padding, _scale, usable } = this
    const column = usable / (center ? 3 : 2)
    this.write(left, _padding, y, column)
    this.write(center, _padding + 1.5 * column, y, column, 'center')
    this.write(right, _width - _padding - inset * _scale, y, column, 'right')
    this.move(y + this.measureTextHeight(left, center, right))
  }
  private drawDotLine(y: number) {
    this.dashes(y)
    this.move(y + LINE_WIDTH * this._scale)
  }
  private drawDotLineText({ text }: ItemOf<'lineText'>, y: number) {
    const { ctx, _width } = this
    const { width, height } = this.measureTextHeightAndWidth(text)
    const color = ctx.fillStyle
    this.dashes(y + height / 2 - 2)
    ctx.fillStyle = this._bgStyle
    ctx.fillRect((_width - width) / 2 - 15, this._currentHeight + y, width + 30, height)
    ctx.fillStyle = color
    this.write(text, _width / 2, y, this.usable, 'center')
    this.move(y + height)
  }
  private drawCenterImage(item: ItemOf<'image'>, y: number) {
    const left = item.x && item.x > 0 ? item.x + this._padding : (this._width - item.width) / 2
    const drawn = this.drawImageAt({ ...item, x: left }, y)
    this.move(y + item.height)
    return drawn
  }
  /** A picture that can't be had leaves its place empty. */
  private async drawImageAt({ text, x = 0, width, height }: ItemOf<'image'>, y: number) {
    const top = this._currentHeight + y
    const picture = await load(text)
    if (picture) this.ctx.drawImage(picture, x, top, width, height)
  }

  private get usable() {
    return this._width - 2 * this._padding
  }
  private move(height: number) {
    this._currentHeight += height
  }
  /** A text that is wider than allowed is squeezed. */
  private write(text: string, x: number, y: number, maxWidth: number, align: CanvasTextAlign = 'left') {
    this.ctx.textAlign = align
    this.ctx.textBaseline = 'top'
    this.ctx.fillText(text, x, this._currentHeight + y, maxWidth)
  }
  private dashes(y: number) {
    const [dash, end] = [DASH * this._scale, this._width - this._padding]
    for (let x = this._padding; x < end; x += 2 * dash) {
      this.ctx.fillRect(x, this._currentHeight + y, dash, LINE_WIDTH * this._scale)
    }
  }
  private measureTextHeight(...texts: string[]) {
    return Math.max(...texts.map((text) => this.measureTextHeightAndWidth(text).height))
  }
  private measureTextHeightAndWidth(text: string, maxWidth = this.usable) {
    this.ctx.textBaseline = 'top'
    // Lines without Chinese characters take as much room as others, else lines and codes run into one another.
    const { actualBoundingBoxAscent, actualBoundingBoxDescent } = this.ctx.measureText(text.trim() && `${text}国`)
    const { width } = this.ctx.measureText(text)
    return { height: actualBoundingBoxAscent + actualBoundingBoxDescent, width: Math.min(maxWidth, width) }
  }
  private fontOf({ font, bold }: Text) {
    const isSize = /^\d+(\.\d+)?$/.test(String(font))
    const whole = isSize ? `${Number(font) * this._scale}px ${FONT_FAMILY}` : String(font)
    return bold && !whole.includes('bold') ? `bold ${whole}` : whole
  }
  private fill(canvas: HTMLCanvasElement, context: CanvasRenderingContext2D, height: number) {
    canvas.width = this._width
    canvas.height = height
    context.fillStyle = this._bgStyle
    context.fillRect(0, 0, canvas.width, height)
  }
  private export(rotate: boolean): Drawing {
    const { exportCanvas, exportContext, _width: width } = this
    const height = Math.trunc(this._currentHeight)
    this.fill(exportCanvas, exportContext, height)
    if (rotate) {
      exportContext.translate(width, height)
      exportContext.rotate(Math.PI)
    }
    exportContext.drawImage(this._canvas, 0, 0)
    return { src: exportCanvas.toDataURL(this.format), width, height }
  }
}

async function load(src: string): Promise<HTMLImageElement | undefined> {
  const picture = new Image()
  // Else a picture from elsewhere would lock the canvas.
  if (!src.startsWith('data:')) picture.crossOrigin = 'anonymous'
  let timer = 0
  const isThere = await new Promise<boolean>((done) => {
    picture.onload = () => done(true)
    picture.onerror = () => done(false)
    timer = window.setTimeout(done, PICTURE_TIME_OUT, false)
    picture.src = src
  })
  clearTimeout(timer)
  return isThere ? picture : undefined
}
