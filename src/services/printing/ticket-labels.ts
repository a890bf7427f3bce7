/** The labels of bundle tickets, as commands for the label printer: six layouts on three papers. */
import dayjs from 'dayjs'
import { locale, t } from '@/core/translation'
import type { Paper, PrintJob } from './print-job'
import type { Ticket } from '@/services/orders/tickets'
import { TSPL } from './tspl'

/** What the labels of one print have in common. */
export interface TicketPrint {
  job: Pick<PrintJob, 'direction' | 'offset' | 'print' | 'printNum'>
  /** The layout goes by its name in the current language. Under any other name, labels stay blank. */
  choice: { size: Paper; style: string }
  order: { company: string; style: { name?: string; style_no?: string }; order_no: string; desk_no: number | string }
  /** Chosen parts of the garment. */
  parts: string[]
  remark: string
  pieces: number
  bundles: number
}

/** The commands for one ticket. */
export function tspl(ticket: Ticket, print: TicketPrint): string {
  const { job, choice } = print
  const paper = papers[choice.size]
  const isReversed = job.direction === t('producemng.reverse')
  const label = new TSPL()
    .setSize(paper.width, isReversed ? paper.reversedHeight : paper.height)
    .setGap(job.offset)
    .setDensity(3)
    .setDirection(isReversed ? 1 : 0)
    .setTear('ON')
    .setSpeed(6)
    .setCls()
    .setReference(0, 0)
  const style = (Object.keys(frames) as Style[]).find((name) => t(styleNames[name]) === choice.style)
  if (style) write(label, { ...paper, ...frames[style], ...layouts(print)[style][choice.size] }, textsOf(ticket, print))
  return label.print(job.print === '1' ? job.printNum : 1).getCommands()
}

/** In millimetres, but for the cells of a code: those, like all lengths below, are in dots, 8 to a millimetre. */
const papers = {
  '40*60': { width: 40, height: 60, reversedHeight: 39, cell: 4 },
  '40*80': { width: 40, height: 80, reversedHeight: 62, cell: 7 },
  '76*130': { width: 76, height: 130, reversedHeight: 110.5, cell: 8 },
}

const dense = { x: 10, offset: 1, add: 'addText' } as const
const airy = { x: 14, offset: 7, add: 'addTypeText' } as const
const frames = { one: dense, two: dense, three: dense, four: airy, five: airy, six: airy }
type Style = keyof typeof frames
const styleNames = {
  one: 'producemng.style-one',
  two: 'producemng.style-two',
  three: 'producemng.style-three',
  four: 'producemng.style-four',
  five: 'producemng.style-five',
  six: 'producemng.style-six',
} as const

interface Layout {
  scale: number
  /** Room above the first line. */
  top?: number
  cell?: number
  lines: (Text | Line)[][]
}

export type Text = keyof ReturnType<typeof textsOf>

/** What a line leaves open is as everywhere on its label. */
interface Line {
  text: Text
  /** Another text, from the middle of the label on. */
  right?: Text
  x?: number
  /** Room above. */
  offset?: number
  /** Begins level with so many of the lines above, not below them. */
  beside?: number
  scale?: number
}

function layouts({ order, parts, remark }: TicketPrint): Record<Style, Record<Paper, Layout>> {
  const nameLength = (order.style.name ?? '').length
  const isLong = nameLength >= (locale.value === 'en' ? 6 : 8)
  const at = (place: Partial<Line>, ...texts: Text[]) => texts.map((text) => ({ ...place, text }))

  const fittedStyle: Line = { text: 'style', ...(isLong && { scale: 1.2 }) }
  const bedAndBundle: Line = { text: 'bed', right: 'bundle' }
  const sizeAndUnits: Line = { text: 'size', right: 'units' }
  const totals: Line = { text: 'pieces', right: 'bundles' }
  const codeInMiddle: Line = { text: 'code', x: 212 }
  const partsIfAny: Text[] = parts.length ? ['parts'] : []
  const remarkIfAny: Text[] = remark ? ['remark'] : []

  const three: Text[] = ['bed', 'style', 'styleNo', 'color', 'bundle', 'size', 'units', 'ticket', 'remark']
  const four: Text[] = ['styleNo', 'order', 'bed', 'bundle', 'color', 'size', 'units']
  const six: Text[] = ['styleNo', 'order', 'bundle', 'color']
  /** The units go up beside the code, the rest comes down again below it. */
  const endOfSix = (up: number): Layout['lines'] => [
    [{ text: 'units', x: 184, offset: -up }],
    [{ text: 'nothing', offset: 80 }, ...partsIfAny, ...remarkIfAny],
  ]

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
            { text: 'unitsName', x: 176, offset: -149 },
          ],
          [
            { text: 'unitsAlone', x: 176, offset: 11 },
            { text: 'parts', offset: 41, scale: 1.5 },
          ],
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
          at({ x: 106 }, 'size', 'units'),
          [{ text: 'code', beside: 2 }],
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
        lines: [[fittedStyle], six, at({ x: 106 }, 'size', 'ticket'), [{ text: 'code', beside: 2 }], ...endOfSix(113)],
      },
      '40*80': {
        scale: 1.5,
        top: 30,
        lines: [[fittedStyle], six, ['size', 'ticket', { text: 'code', offset: 9 }], ...endOfSix(122)],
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

export function textsOf({ color, dimension, num, bundle_num, gongfei_no }: Ticket, print: TicketPrint) {
  const { order, parts, remark, pieces, bundles } = print
  const named = (name: string, value: unknown) => `${name}:${value ?? ''}`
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

function write(label: TSPL, layout: Layout & Frame & { cell: number }, texts: Record<Text, string>) {
  label.addHeight(layout.top ?? 1)
  for (const entry of layout.lines.flat()) {
    const line = { ...layout, ...(typeof entry === 'string' ? { text: entry } : entry) }
    const { text, right, x, scale } = line
    const offset = line.beside ? label.getHistoryHeight(line.beside + 1) : line.offset
    if (text === 'code') label.addQrcode(x, offset, layout.cell, texts.code)
    else if (right) label.addHalfText(x, offset, scale, texts[text], texts[right])
    else label[layout.add](x, offset, scale, texts[text])
  }
}
