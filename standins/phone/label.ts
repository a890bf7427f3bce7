/** Draws what a label printer makes of a command text: one label, 8 dots to the millimetre. */
import { element } from './element'

const DOTS = 8
const LINE = 24
/** Codes grow with their content. Labels leave room for this many cells. */
const CODE = 23
/** How the printer's language writes a double quote inside a text. */
const QUOTE = '\\["]'
const WIDTH_ON_SCREEN = 280

export function drawLabel(commands: string): HTMLElement {
  const label = element('div', { className: 'label', testId: 'label' })
  for (const command of commands.split('\r\n')) {
    const size = command.match(/^SIZE ([\d.]+) mm, ?([\d.]+) mm/)
    if (size) {
      const [width, height] = [+size[1]! * DOTS, +size[2]! * DOTS]
      label.style.cssText = `width: ${width}px; height: ${height}px; zoom: ${WIDTH_ON_SCREEN / width}`
    }
    const [, x, y, scale, text] = command.match(/^TEXT (.+?),(.+?),"[^"]*",0,(.+?),.+?,"(.*)"$/) ?? []
    if (text) label.append(place(x!, y!, `font-size: ${LINE * +scale!}px`, text))

    const [, left, top, cell, code] = command.match(/^QRCODE (.+?),(.+?),M,(.+?),A,0,"(.*)"$/) ?? []
    if (code) label.append(place(left!, top!, `width: ${CODE * +cell!}px; height: ${CODE * +cell!}px`, code, 'code'))
  }
  return label
}

function place(x: string, y: string, style: string, text: string, className = '') {
  const placed = element('span', { className }, text.replaceAll(QUOTE, '"'))
  placed.style.cssText = `left: ${x}px; top: ${y}px; ${style}`
  return placed
}
