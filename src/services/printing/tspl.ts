/** Writes the commands for one label in TSPL, the language of label printers. */

/** Printers count in dots. */
const DOTS_PER_MM = 8
/** The printer's own font, and its height. Chinese characters are as wide as high, Latin letters half as wide. */
const FONT = 'TSS24.BF2'
export const FONT_HEIGHT = 24
const LETTER = FONT_HEIGHT / 2
/** Half a millimetre: what every scanner still reads. */
const SMALL_CELL = 4

/** A line or a code, where it stands on the label. */
export type Printed = { x: number; y: number } & ({ text: string; scale: number } | { code: string; cell: number })

/**
 * Texts and codes are stacked from the top of the label down: each begins `offset` dots below the one before. Only what
 * ends in `Abs` stands at a y of its own. All lengths but those in millimetres are dots, `scale` enlarges the font.
 * Commands leave in the order of the calls; `setSize` comes before everything, `print` after it.
 *
 * A line that is wider than its paper is printed smaller, and wraps only where the plain font is too wide as well. It
 * takes the place that it would have taken, so that what fits stands where it always does.
 */
export class TSPL {
  /** Where the next stacked item begins. */
  y = 0
  private commands: string[] = []
  width!: number
  height!: number
  readonly printed: Printed[] = []
  /** Where each stacked text ended. */
  private historyHeight: number[] = []

  constructor(
    /** No text is printed larger. With the plain font, codes are small as well. */
    private largest = Infinity,
    /** Cuts longer texts short. */
    private longest = Infinity,
  ) {}

  /**
   * Writes a label, and where the paper ends too early writes it again: with less white (`space` says how much of it
   * stays), then smaller, then with long texts cut short.
   */
  static fitted(write: (label: TSPL, space: number) => TSPL): TSPL {
    let label!: TSPL
    for (const [space, largest, longest] of ATTEMPTS) {
      label = write(new TSPL(largest, longest), space)
      if (label.end <= label.height) break
    }
    return label
  }

  /** What all labels but those of templates begin with. Lengths are millimetres. */
  start({ width, height, gap, density, isReversed }: Start) {
    this.setSize(width, height).setGap(gap)
    if (density) this.setDensity(density)
    return this.setDirection(isReversed ? 1 : 0)
      .setTear('ON')
      .setSpeed(6)
      .setCls()
      .setReference(0, 0)
  }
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
    this.y = y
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
    return this.stack(x, offset, scale, [text])
  }
  /** As `addText`, but at scale 1.5 the lines stand closer. */
  addTypeText(x: number, offset: number, scale: number, text: string) {
    return this.stack(x, offset, scale, [text], (scale) => (scale === 1.5 ? 27 : lineHeight(scale)))
  }
  /** An empty line. */
  addSpace(x: number, offset: number, scale: number) {
    return this.addText(x, offset, scale, ' ')
  }
  /** Two texts side by side, the second from the middle of the label on. */
  addHalfText(x: number, offset: number, scale: number, left: string, right: string) {
    return this.stack(x, offset, scale, [left, right])
  }
  addQrcode(x: number, offset: number, wanted: number, content: unknown) {
    const cell = this.largest > 1 ? wanted : Math.min(wanted, SMALL_CELL)
    this.y += offset
    this.addQrcodeAbs(x, this.y, cell, content)
    this.y += TSPL.getQrcodeSize(cell, content)
    return this
  }
  addHeight(height: number) {
    this.y += height
    this.historyHeight.push(this.y)
    return this
  }
  /** As the offset of the next item, this puts it beside the last `count - 1` texts. Codes don't count. */
  getHistoryHeight(count: number) {
    const marks = this.historyHeight
    return marks[marks.length - count]! - marks[marks.length - 1]!
  }

  addTextAbs(x: number, y: number, scale: number, text: string) {
    this.place(x, y, scale, [text])
    return this
  }
  addHalfTextAbs(x: number, y: number, scale: number, left: string, right: string) {
    this.place(x, y, scale, [left, right])
    return this
  }
  addQrcodeAbs(x: number, y: number, cell: number, content: unknown) {
    const code = TSPL._qrText(content)
    this.printed.push({ x, y, code, cell })
    return this.add(`QRCODE ${x},${y},M,${cell},A,0,${quoted(code)}`)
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

  /** The height that a code takes, with some white below. */
  static getQrcodeSize(cell: number, content: unknown = '') {
    return (codeCells(TSPL._qrText(content)) + 2) * cell
  }
  static _qrText(value: unknown) {
    const text = String(value ?? '')
    return text === 'undefined' || text === 'null' ? '' : text
  }
  /** Breaks a text into lines, but words and numbers only where they are longer than a line. */
  static cutStr(text: string, limit: number) {
    const lines: string[] = []
    let room = 0
    for (const word of text.match(/\d+(?::\d+)+|[\w./-]+|[^]/gu) ?? []) {
      for (const part of widthOf(word) > limit ? word : [word]) {
        const width = widthOf(part)
        if (lines.length && width <= room) lines[lines.length - 1] += part
        else {
          lines.push(part)
          room = limit
        }
        room -= width
      }
    }
    return lines
  }

  private add(line: string) {
    this.addCommand(line)
    return this
  }
  private stack(x: number, offset: number, scale: number, texts: Texts, pitch?: typeof lineHeight) {
    this.y += offset
    return this.addHeight(this.place(x, this.y, scale, texts, pitch))
  }
  /** Says how much room the texts take. */
  private place(x: number, y: number, wanted: number, texts: Texts, pitch = lineHeight) {
    const width = this.width / texts.length
    const columns = texts.map((text, at) => {
      const isLast = at === texts.length - 1
      return { text: shorten(text, this.longest), x: x + at * width, room: isLast ? width - x : width }
    })
    const largest = Math.min(wanted, this.largest)
    const fits = columns.every(({ text, room }) => widthOf(text) <= lettersIn(room, largest))
    // Smaller texts end a letter before the next one begins.
    const widest = Math.min(...columns.map(({ text, room }) => room / LETTER / (widthOf(text) + 1)))
    const scale = fits ? largest : Math.max(1, Math.floor(widest * 10) / 10)

    let height = 0
    for (const { text, x, room } of columns) {
      TSPL.cutStr(text, lettersIn(room, scale)).forEach((line, at) => {
        const top = FONT_HEIGHT * at
        this.addCommand(`TEXT ${x},${y + top},"${FONT}",0,${scale},${scale},${quoted(line)}`)
        this.printed.push({ x, y: y + top, text: line, scale })
        height = Math.max(height, pitch(largest), top + FONT_HEIGHT)
      })
    }
    return height
  }

  /** Where the lowest line or code ends. */
  private get end() {
    const ends = this.printed.map((item) => {
      if ('code' in item) return item.y + item.cell * codeCells(item.code)
      return item.text.trim() ? item.y + FONT_HEIGHT * item.scale : 0
    })
    return Math.max(0, ...ends)
  }
}

interface Start {
  width: number
  height: number
  gap: number
  density?: number
  isReversed?: boolean
}

/** One, or two side by side. */
type Texts = [string] | [string, string]

/** How a label that is too long for its paper is written anew: the `space`, the largest scale, the longest text. */
const ATTEMPTS = [
  ...[1, 0.75, 0.5, 0.25, 0].map((space) => [space, Infinity, Infinity] as const),
  ...[2, 1.5, 1].map((largest) => [0, largest, Infinity] as const),
  ...[72, 48, 24].map((longest) => [0, 1, longest] as const),
]

function lineHeight(scale: number) {
  return Math.trunc(FONT_HEIGHT * scale)
}

/** The last letter's right edge is white, and may be missing. */
function lettersIn(room: number, scale: number) {
  return (room / scale + 1) / LETTER
}

/** Latin letters count 1, Chinese characters 2. */
export function widthOf(text: string) {
  let width = 0
  for (const character of text) width += /[\x01-\x7e\uff60-\uff9f]/.test(character) ? 1 : 2 * character.length
  return width
}

/** The longest beginning of a text that is no wider. */
export function truncate(text: string, max: number): string {
  let [width, length] = [0, 0]
  for (const character of text) {
    width += widthOf(character)
    if (width > max) break
    length += character.length
  }
  return text.slice(0, length)
}

/** As `truncate`, with a sign that something is missing. */
export function shorten(text: string, max: number): string {
  return widthOf(text) > max ? `${truncate(text, max - 2)}…` : text
}

/** What codes hold, in bytes: the smallest of 21 cells, and those after it, of 4 cells more each. */
const CODE_BYTES = [16, 28, 44, 64, 86, 108, 124, 154, 182, 216]

/** The width of a code. */
export function codeCells(text: string) {
  const bits = /^\d*$/.test(text)
    ? 14 + (text.length * 10) / 3
    : /^[\dA-Z $%*+./:-]*$/.test(text)
      ? 13 + text.length * 5.5
      : 12 + new TextEncoder().encode(text).length * 8
  const isEnough = CODE_BYTES.findIndex((bytes) => bits <= bytes * 8)
  return 21 + 4 * (isEnough < 0 ? CODE_BYTES.length : isEnough)
}

/** No value may end its command or begin another one. */
function quoted(text: string) {
  return `"${text.replace(/[\r\n]/g, ' ').replace(/"/g, '\\["]')}"`
}
