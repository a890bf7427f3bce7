/** Draws what a label printer makes of its commands, dot for dot: 8 of them are a millimetre. */
import qrcode from 'qrcode-generator'

const DOTS = 8
/** The printer's font is so many dots high. Chinese characters are as wide, Latin letters half as wide. */
const LINE = 24
const BASELINE = 0.86
/** How the printer's language writes a double quote inside a text. */
const QUOTE = '\\["]'
const WIDTH_ON_SCREEN = 280

qrcode.stringToBytes = (text) => [...new TextEncoder().encode(text)]

export function drawLabel(commands: string): Element {
  const label = make('svg', { class: 'label', width: WIDTH_ON_SCREEN, 'data-testid': 'label' })
  for (const command of commands.split('\r\n')) {
    const [, name, values] = command.match(/^(\w+) (.*)/) ?? []
    if (name) drawings[name]?.(label, ...read(values!))
  }
  return label
}

/** Values are separated by commas, and texts stand in quotes. */
function read(values: string) {
  return [...values.matchAll(/"((?:\\\["\]|[^"])*)"|[^,]+/g)].map(([all, text = all]) => text.replaceAll(QUOTE, '"'))
}

const drawings: Record<string, (label: Element, ...values: string[]) => void> = {
  SIZE(label, width, height) {
    label.setAttribute('viewBox', `0 0 ${parseFloat(width!) * DOTS} ${parseFloat(height!) * DOTS}`)
  },
  DIRECTION(label, direction) {
    if (direction === '1') label.classList.add('upside-down')
  },
  TEXT(label, x, y, _font, _turn, scale, _scaleY, text = '') {
    const size = LINE * +scale!
    const letters = [...text].reduce((count, letter) => count + (/[ -~｠-ﾟ]/.test(letter) ? 1 : 2), 0)
    const place = { x: x!, y: +y! + BASELINE * size, 'font-size': size }
    label.append(make('text', { ...place, textLength: (letters * size) / 2, lengthAdjust: 'spacingAndGlyphs' }, text))
  },
  QRCODE(label, x, y, level, cell, _mode, _turn, content) {
    if (!content) return
    const code = qrcode(0, level as 'M')
    code.addData(content, modeOf(content))
    code.make()
    const cells = [...Array(code.getModuleCount()).keys()]
    const dark = cells.flatMap((row) =>
      cells.filter((column) => code.isDark(row, column)).map((column) => `M${column} ${row}h1v1h-1z`),
    )
    label.append(make('path', { d: dark.join(''), transform: `translate(${x} ${y}) scale(${cell})` }))
  },
  BAR(label, x, y, width, height) {
    label.append(make('rect', { x: x!, y: y!, width: width!, height: height! }))
  },
}

/** The printer chooses by itself what makes the smallest code. */
function modeOf(content: string) {
  if (/^\d+$/.test(content)) return 'Numeric'
  return /^[\dA-Z $%*+./:-]+$/.test(content) ? 'Alphanumeric' : 'Byte'
}

function make(tag: string, attributes: Record<string, string | number>, text = '') {
  const made = document.createElementNS('http://www.w3.org/2000/svg', tag)
  for (const [name, value] of Object.entries(attributes)) made.setAttribute(name, String(value))
  made.textContent = text
  return made
}
