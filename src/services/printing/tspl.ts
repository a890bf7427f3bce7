/** Writes the commands for one label in TSPL, the language of label printers. */

/** Printers count in dots. */
const DOTS_PER_MM = 8
/** The printer's own font, which has Chinese characters, and its height. */
const FONT = 'TSS24.BF2'
const FONT_HEIGHT = 24
/** Room for a code, in cells. */
const CODE_CELLS = 23

/**
 * Texts and codes are stacked from the top of the label down: each begins `offset` dots below the one before. Only what
 * ends in `Abs` stands at a y of its own. All lengths but those in millimetres are dots, `scale` enlarges the font.
 * Commands leave in the order of the calls; `setSize` comes before everything, `print` after it.
 */
export class TSPL {
  /** Where the next stacked item begins. */
  private _currentHeight = 0
  private commands: string[] = []
  private width!: number
  private height!: number
  /** Where each stacked text ended. */
  private historyHeight: number[] = []
  /** What a line holds at scale 1: so many Latin letters, or half as many Chinese characters. */
  readonly maxCharset = 39

  /** In millimetres. */
  setSize(width: number, height: number) {
    this.width = width * DOTS_PER_MM
    this.height = height * DOTS_PER_MM
    return this.add(`SIZE ${width} mm,${height} mm`)
  }
  /** The distance between labels, in millimetres. */
  setGap(gap: number) {
    return this.add(`GAP ${gap}mm,0mm`)
  }
  /** 1 turns the print upside down. */
  setDirection(direction: 0 | 1) {
    return this.add(`DIRECTION ${direction},0`)
  }
  setReference(x: number, y: number) {
    this._currentHeight = y
    return this.add(`REFERENCE ${x} ${y}`)
  }
  setSpeed(speed: number) {
    return this.add(`SPEED ${speed}`)
  }
  setDensity(density: number) {
    return this.add(`DENSITY ${density}`)
  }
  setCls() {
    return this.add('CLS')
  }
  setTear(tear: string) {
    return this.add(`SET TEAR ${tear}`)
  }
  setHome() {
    return this.add('HOME')
  }

  addText(x: number, offset: number, scale: number, text: string) {
    return this.stack(x, offset, scale, text, lineHeight(scale))
  }
  /** As `addText`, but at scale 1.5 the lines stand closer. */
  addTypeText(x: number, offset: number, scale: number, text: string) {
    return this.stack(x, offset, scale, text, scale === 1.5 ? 27 : lineHeight(scale))
  }
  /** An empty line. */
  addSpace(x: number, offset: number, scale: number) {
    return this.addText(x, offset, scale, ' ')
  }
  /** Two texts side by side, the second from the middle of the label on. */
  addHalfText(x: number, offset: number, scale: number, left: string, right: string) {
    this._currentHeight += offset
    const lines = this.placeHalves(x, this._currentHeight, scale, left, right)
    return this.addHeight(lines * lineHeight(scale))
  }
  addQrcode(x: number, offset: number, cell: number, content: unknown) {
    this._currentHeight += offset
    this.addQrcodeAbs(x, this._currentHeight, cell, content)
    this._currentHeight += TSPL.getQrcodeSize(cell)
    return this
  }
  addHeight(height: number) {
    this._currentHeight += height
    this.historyHeight.push(this._currentHeight)
    return this
  }
  /** As the offset of the next item, this puts it beside the last `count - 1` texts. Codes don't count. */
  getHistoryHeight(count: number) {
    const marks = this.historyHeight
    return marks[marks.length - count]! - marks[marks.length - 1]!
  }

  addTextAbs(x: number, y: number, scale: number, text: string) {
    this.place(x, y, scale, TSPL.cutStr(text, this.maxCharset / scale))
    return this
  }
  addHalfTextAbs(x: number, y: number, scale: number, left: string, right: string) {
    this.placeHalves(x, y, scale, left, right)
    return this
  }
  addQrcodeAbs(x: number, y: number, cell: number, content: unknown) {
    return this.add(`QRCODE ${x},${y},M,${cell},A,0,${quoted(TSPL._qrText(content))}`)
  }

  /** So many copies. */
  print(copies: number) {
    this.drawLine(0, this.height, this.width, 0)
    return this.add(`PRINT ${copies}`)
  }
  drawLine(x: number, y: number, width: number, height: number) {
    this.addCommand(`BAR ${x},${y},${width},${height}`)
  }
  addCommand(line: string) {
    this.commands.push(`${line}\r\n`)
  }
  getCommands() {
    return this.commands.join('')
  }

  /** The height that a code takes. */
  static getQrcodeSize(cell: number) {
    return CODE_CELLS * cell
  }
  static _qrText(value: unknown) {
    const text = String(value ?? '')
    return text === 'undefined' || text === 'null' ? '' : text
  }
  /** Breaks a text into lines. Latin letters count 1 towards the limit, Chinese characters 2. */
  static cutStr(text: string, limit: number) {
    const lines: string[] = []
    // Full from the start, so that the first character begins the first line.
    let width = Infinity
    for (const character of text) {
      const added = widthOf(character)
      width += added
      if (width <= limit) lines[lines.length - 1] += character
      else {
        lines.push(character)
        width = added
      }
    }
    return lines
  }

  private add(line: string) {
    this.addCommand(line)
    return this
  }
  private stack(x: number, offset: number, scale: number, text: string, height: number) {
    this._currentHeight += offset
    for (const line of TSPL.cutStr(text, this.maxCharset / scale)) {
      this.place(x, this._currentHeight, scale, [line])
      this._currentHeight += height
    }
    return this.addHeight(0)
  }
  /** The number of lines that the longer of the two takes. */
  private placeHalves(x: number, y: number, scale: number, ...texts: [string, string]) {
    const [left, right] = texts.map((text) => TSPL.cutStr(text, this.maxCharset / 2 / scale)) as [string[], string[]]
    this.place(x, y, scale, left)
    this.place(x + this.width / 2, y, scale, right)
    return Math.max(left.length, right.length)
  }
  private place(x: number, y: number, scale: number, lines: string[]) {
    lines.forEach((line, at) => {
      const top = y + Math.trunc(FONT_HEIGHT * at * scale)
      this.addCommand(`TEXT ${x},${top},"${FONT}",0,${scale},${scale},${quoted(line)}`)
    })
  }
}

function lineHeight(scale: number) {
  return Math.trunc(FONT_HEIGHT * scale)
}

function widthOf(character: string) {
  return /[\x01-\x7e\uff60-\uff9f]/.test(character) ? 1 : 2 * character.length
}

/** No value may end its command or begin another one. */
function quoted(text: string) {
  return `"${text.replace(/[\r\n]/g, ' ').replace(/"/g, '\\["]')}"`
}
