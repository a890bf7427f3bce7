/** The labels of bundle tickets, as commands for the label printer: six layouts on three papers. */
import dayjs from 'dayjs'
import { locale, t } from '@/core/translation'
import type { Ticket } from '@/services/orders/tickets'
import type { LabelStyle, Paper, PrintSettings } from './print-job'
import { TSPL } from './tspl'

/** What the labels of one print have in common. */
export interface TicketPrint {
  /**
   * Its `offset` is the gap between labels in millimetres, and its `printNum` counts only where
   * `print` is '1'.
   */
  settings: PrintSettings
  /**
   * Width and height in millimetres around an asterisk. The pictures split it there again, so the
   * form of these keys matters.
   */
  paper: Paper
  /** Without one, labels stay blank. */
  style?: LabelStyle
  /**
   * A company of one space still takes a line, while an empty one would take only the white above
   * it.
   */
  order: { company: string; style: { name?: string; style_no?: string }; order_no: string; desk_no: number | string }
  /** Chosen parts of the garment. */
  parts: string[]
  /**
   * Where a layout has it, an empty one still prints its caption, except in the two layouts that
   * use `remarkIfAny`.
   */
  remark: string
  pieces: number
  bundles: number
}

/** The commands for one ticket. */
export function tspl(ticket: Ticket, print: TicketPrint): string {
  const { isReversed, offset, print: mode, printNum } = print.settings
  const { width, height, reversedHeight, cell } = papers[print.paper]
  // Upside down, the height told to the printer is also the one that the label has to fit: on
  // '40*60' that is 39 mm, or 312 dots, instead of 60 mm.
  const paper = { width, height: isReversed ? reversedHeight : height, gap: offset, density: 3, isReversed }
  // Made once, outside the callback below, so that each attempt at fitting has the same texts.
  const texts = textsOf(ticket, print)
  // Later spreads win: a layout's own `cell` replaces that of the paper, as 5 replaces 4 in style
  // two on '40*60'.
  const layout = print.style && { cell, ...frames[print.style], ...layouts(print)[print.style][print.paper] }
  // `TSPL.fitted` calls this up to eleven times, with a new label and less and less `space`, until
  // the result fits. So it has to write the whole label each time and change nothing outside.
  const label = TSPL.fitted((label, space) => {
    label.start(paper)
    if (layout) {
      const { top = 1 } = layout
      // The hole in the paper is above upright labels only.
      label.addHeight(isReversed ? squeeze(top, space) : top)
      write(label, layout, texts, space)
    }
    return label.print(mode === '1' ? printNum : 1)
  })
  return label.getCommands()
}

/** In millimetres, but for the cells of a code: those, like all lengths below, are in dots, 8 to a millimetre. */
const papers = {
  '40*60': { width: 40, height: 60, reversedHeight: 39, cell: 4 },
  '40*80': { width: 40, height: 80, reversedHeight: 62, cell: 7 },
  '76*130': { width: 76, height: 130, reversedHeight: 110.5, cell: 8 },
}

/**
 * `as const` keeps `add` the exact name of a method. As a plain string it couldn't pick one from
 * the label in `write`.
 */
const dense = { x: 10, offset: 1, add: 'addText' } as const
const airy = { x: 14, offset: 7, add: 'addTypeText' } as const
const frames = { one: dense, two: dense, three: dense, four: airy, five: airy, six: airy }

interface Layout {
  /**
   * The largest size of its lines: a text that is too wide for its room is printed smaller.
   */
  scale: number
  /** Room above the first line. */
  top?: number
  cell?: number
  /**
   * Printed in this order. The inner lists have no effect of their own, as `write` flattens them.
   */
  lines: (Text | Line)[][]
}

export type Text = keyof ReturnType<typeof textsOf>

/** What a line leaves open is as everywhere on its label. */
interface Line {
  text: Text
  /** Another text, from the middle of the label on. */
  right?: Text
  /**
   * From the left edge. Of two texts, the right one keeps the same distance from the middle: with
   * 10 on a label of 320 dots, they begin at 10 and 170.
   */
  x?: number
  /** Room above. */
  offset?: number
  /** Begins level with so many of the lines above, not below them. */
  beside?: number
  /** Begins beside the code above, after this part of its height. */
  level?: number
  scale?: number
}

/**
 * Builds all eighteen layouts, of which `tspl` picks one. They can't be constants, because the
 * style's name, the parts, the remark and the language change some of them.
 */
function layouts({ order, parts, remark }: TicketPrint): Record<LabelStyle, Record<Paper, Layout>> {
  const nameLength = (order.style.name ?? '').length
  const isLong = nameLength >= (locale.value === 'en' ? 6 : 8)
  // Gives several texts the same place: `at({ x: 106 }, 'size', 'units')` becomes two lines that
  // both begin at 106.
  const at = (place: Partial<Line>, ...texts: Text[]) => texts.map((text) => ({ ...place, text }))

  // For a short name `scale` is left out, not set to undefined, which would overwrite the layout's
  // scale in `write`. In style four on '40*80' without parts, a short name gets 2 and a long one
  // 1.2.
  const fittedStyle: Line = { text: 'style', ...(isLong && { scale: 1.2 }) }
  const bedAndBundle: Line = { text: 'bed', right: 'bundle' }
  const sizeAndUnits: Line = { text: 'size', right: 'units' }
  const totals: Line = { text: 'pieces', right: 'bundles' }
  // For the paper of 608 dots: a code of 21 cells, 8 dots each, is 168 wide, which leaves 212 on
  // its left and 228 on its right.
  const codeInMiddle: Line = { text: 'code', x: 212 }
  // Leaves out the whole line, where 'parts' by itself would print a caption with nothing behind
  // it.
  const partsIfAny: Text[] = parts.length ? ['parts'] : []
  const remarkIfAny: Text[] = remark ? ['remark'] : []

  const three: Text[] = ['bed', 'style', 'styleNo', 'color', 'bundle', 'size', 'units', 'ticket', 'remark']
  const four: Text[] = ['styleNo', 'order', 'bed', 'bundle', 'color', 'size', 'units']
  const six: Text[] = ['styleNo', 'order', 'bundle', 'color']
  /** Lower than the lines beside it, so that the line above doesn't touch it. */
  const codeBesideTwo: Line = { text: 'code', beside: 2, offset: 8 }

  return {
    one: {
      '40*60': {
        scale: 1,
        lines: [
          ['company', 'style', 'styleNo', 'color', bedAndBundle, sizeAndUnits],
          ['code', 'partsAlone', 'ticket', 'remark'],
        ],
      },
      '40*80': {
        scale: 1.4,
        top: 40,
        lines: [
          ['style', 'styleNo', 'color', 'order', 'bed', totals],
          at({ x: 171, offset: 11 }, 'bundle', 'size', 'units'),
          [{ text: 'code', beside: 3 }, 'parts', 'remark', 'date'],
        ],
      },
      '76*130': {
        scale: 2,
        lines: [
          ['company', 'style', 'styleNo', 'color', 'date', bedAndBundle, sizeAndUnits, 'remark'],
          [{ ...codeInMiddle, offset: 201 }, 'partsAlone', 'ticket', totals],
        ],
      },
    },
    two: {
      '40*60': {
        scale: 1,
        cell: 5,
        lines: [
          ['company', 'bed', 'style', 'styleNo', 'color', 'bundle'],
          [
            { text: 'size', x: 125, offset: 11 },
            { text: 'units', x: 125 },
          ],
          [{ text: 'code', beside: 2 }, 'partsAlone', 'ticket', totals],
        ],
      },
      '40*80': {
        scale: 2,
        top: 30,
        lines: [
          [
            { text: 'style', scale: nameLength && nameLength <= 4 ? 2 : 1.5 },
            'styleNo',
            'bed',
            'color',
            'size',
            'bundle',
          ],
          [
            { text: 'code', offset: 0 },
            { text: 'unitsName', x: 176, level: 0.075 },
            { text: 'unitsAlone', x: 176, level: 0.44 },
          ],
          [{ text: 'parts', offset: -1, scale: 1.5 }],
        ],
      },
      '76*130': {
        scale: 1.7,
        lines: [
          ['blank', 'blank', 'company', 'bed', 'style', 'styleNo', 'color', 'bundle', 'size', 'units', 'remark'],
          ['blank', 'blank', 'blank', 'blank', codeInMiddle],
          ['partsAlone', 'ticket', { ...totals, scale: 1 }],
        ],
      },
    },
    three: {
      '40*60': { scale: 1.2, lines: [three] },
      '40*80': { scale: 1.4, top: 100, lines: [three] },
      '76*130': { scale: 2, lines: [three] },
    },
    four: {
      '40*60': { scale: 1.2, lines: [[fittedStyle], four, partsIfAny] },
      '40*80': { scale: parts.length ? 1.6 : 2, top: 60, lines: [[fittedStyle], four, partsIfAny] },
      '76*130': { scale: 3, lines: [['blank', 'style'], four, partsIfAny] },
    },
    five: {
      '40*60': {
        scale: 1.2,
        lines: [
          ['style', 'styleNo', 'order', 'bed', 'bundle', 'color'],
          [...at({ x: 106 }, 'size', 'units'), codeBesideTwo],
        ],
      },
      '40*80': {
        scale: 1.5,
        top: 80,
        lines: [
          ['style', 'styleNo', 'order', 'bed', 'bundle', 'color', 'size'],
          [
            { text: 'units', x: 175 },
            { text: 'code', offset: -7 },
          ],
        ],
      },
      '76*130': { scale: 2.5, lines: [['blank', 'style'], four, [codeInMiddle]] },
    },
    six: {
      '40*60': {
        scale: 1.2,
        lines: [
          [fittedStyle],
          [...six, 'ticket'],
          [...at({ x: 106 }, 'size', 'units'), codeBesideTwo],
          [...partsIfAny, ...remarkIfAny],
        ],
      },
      '40*80': {
        scale: 1.5,
        top: 30,
        lines: [
          [fittedStyle],
          [...six, 'size', 'ticket'],
          [
            { text: 'code', offset: 9 },
            { text: 'units', x: 184, level: 0.24 },
          ],
          [{ text: 'nothing', offset: -15 }, ...partsIfAny, ...remarkIfAny],
        ],
      },
      '76*130': {
        scale: 2.5,
        lines: [
          ['blank', 'style', ...six, 'size', { text: 'ticket', scale: 2 }, 'units'],
          [codeInMiddle, 'partsJoined', 'remark'],
        ],
      },
    },
  }
}

/**
 * The pictures take their texts from here too, and the keys make up the type `Text`. Renaming or
 * removing one therefore concerns the layouts of both.
 */
export function textsOf({ color, dimension, num, bundle_num, gongfei_no }: Ticket, print: TicketPrint) {
  const { order, parts, remark, pieces, bundles } = print
  // Null and undefined leave nothing behind the colon, but a 0 is printed.
  const named = (name: string, value: unknown) => `${name}:${value ?? ''}`
  // An empty text adds no line, so `nothing` with an offset of -15 just moves up what follows. The
  // single space of `blank` takes a full line.
  return {
    nothing: '',
    blank: ' ',
    company: order.company,
    style: named(t('print.style-name'), order.style.name),
    styleNo: named(t('print.style-no'), order.style.style_no),
    order: named(t('producemng.print-order-no'), order.order_no),
    bed: named(t('print.bed-no'), order.desk_no),
    pieces: named(t('print.total-units'), pieces),
    bundles: named(t('print.total-B/No'), bundles),
    bundle: named(t('print.B/No'), bundle_num),
    color: named(t('print.color'), color),
    size: named(t('print.size'), dimension),
    units: named(t('print.units'), num),
    unitsName: t('print.units'),
    unitsAlone: String(num ?? ''),
    ticket: named(t('quality.gongfei'), gongfei_no),
    code: gongfei_no,
    parts: named(t('producemng.part'), parts.join(',')),
    partsJoined: named(t('producemng.part'), parts.join('')),
    partsAlone: parts.join(','),
    remark: named(t('custom.Remarks'), remark),
    date: named(t('print.print-date'), dayjs().format('YYYY-MM-DD')),
  }
}

type Frame = (typeof frames)[keyof typeof frames]

/** White above a code, so that scanners find it. */
const CODE_EDGE = 9

/** Of white that isn't needed, `space` stays. */
function squeeze(white: number, space: number, needed = 0) {
  // White up to `needed`, and with it any negative offset, comes back unchanged. Of 11 dots with 9
  // needed, a `space` of 0.5 leaves 10 and a `space` of 0 leaves 9.
  return white > needed ? needed + Math.round((white - needed) * space) : white
}

function write(label: TSPL, layout: Layout & Frame & { cell: number }, texts: Record<Text, string>, space: number) {
  // Stays 0 until a code is written, so a line with `level` has to come after its code.
  let codeHeight = 0
  for (const entry of layout.lines.flat()) {
    const given: Line = typeof entry === 'string' ? { text: entry } : entry
    const { text, right, x, scale, level, offset } = { ...layout, ...given }
    // At this scale lines stand so close that they need what white there is.
    const isClose = layout.add === 'addTypeText' && scale === 1.5
    // For close lines the whole offset counts as needed, so nothing is taken from it.
    const white = squeeze(offset, space, text === 'code' ? CODE_EDGE : isClose ? offset : 0)
    if (text === 'code') {
      // Codes leave no mark in the history, so one mark more than the lines beside it leads to the
      // end of the line above them. Three unwrapped lines of 33 dots with 11 above each give -132.
      // Only an offset of the code's own is added, not that of the layout.
      const below = given.beside ? label.getHistoryHeight(given.beside + 1) + (given.offset ?? 0) : white
      // Taken before `addQrcode`, which moves `label.y` below the code.
      const top = label.y + below
      label.addQrcode(x, below, layout.cell, texts.code)
      // Measured, because the label may have used smaller cells than `layout.cell`. The two cells
      // of white below the code are included.
      codeHeight = label.y - top
    } else if (level) {
      // Counts up from the code's lower end, so these lines have to follow the code directly;
      // `addTextAbs` leaves `label.y` where it is. With a height of 161 and a level of 0.44, the
      // text begins 90 dots above that end.
      label.addTextAbs(x, label.y - Math.round(codeHeight * (1 - level)), scale, texts[text])
    } else if (text === 'blank' && space < 1) {
      // Blank lines are white that can shrink, and lose their offset here: scale 1.7 with a
      // `space` of 0.5 leaves 20 dots.
      label.addHeight(Math.round(24 * scale * space))
    } else if (right) {
      label.addHalfText(x, white, scale, texts[text], texts[right])
    } else {
      label[layout.add](x, white, scale, texts[text])
    }
  }
}
