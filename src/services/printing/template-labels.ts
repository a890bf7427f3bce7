/** The labels that a template makes. */
import dayjs from 'dayjs'
import { captionOf, hasCode, keysOf, type LabelData, type LabelRow } from './label-templates'
import { shorten, truncate, TSPL } from './tspl'

/** In millimetres. Some papers have a hole at the top, around which nothing is printed. */
export interface LabelPaper {
  width: number
  height: number
  hasTopHole?: boolean
  topHoleHeight?: number
}

export interface LabelSettings {
  /** Width and height as "40*60", or a paper of one's own. */
  paper: string | LabelPaper
  copy?: number
  speed?: number
  density?: number
  /** In millimetres, in place of the room for the hole. */
  topMargin?: number
  /** "反向" prints upside down. */
  direction?: string
}

const LARGE = '76*130'
const papers = new Map<unknown, LabelPaper>([
  ['40*60', { width: 40, height: 60 }],
  ['40*80', { width: 40, height: 80, hasTopHole: true, topHoleHeight: 5 }],
  [LARGE, { width: 76, height: 130, hasTopHole: true, topHoleHeight: 15 }],
])

export function paperOf({ paper }: Pick<LabelSettings, 'paper'>): LabelPaper {
  return typeof paper === 'object' ? paper : (papers.get(paper) ?? papers.get('40*60')!)
}

function topMarginOf(settings: LabelSettings) {
  const { hasTopHole, topHoleHeight = 0 } = paperOf(settings)
  return Number(settings.topMargin) > 0 ? settings.topMargin! : hasTopHole ? topHoleHeight : 0
}

const COMPANY = 'print.company-name'

/** The rows with their labels in the current language and with the values of one label. */
export function resolveRowsWith(rows: LabelRow[], data?: LabelData): LabelRow[] {
  return rows.map((row) => {
    const resolved = { ...row, label1: captionOf(row.label1), label2: captionOf(row.label2) }
    const keys = keysOf(row)
    if (!hasCode(row)) {
      resolved.label = captionOf(row.label)
      // A company's name needs no explanation.
      const company = captionOf(COMPANY)
      if (keys.content === COMPANY || resolved.label === company) resolved.hideLabel = true
      if (keys.content2 === COMPANY || resolved.label2 === company) resolved.hideLabel2 = true
    }
    for (const value of ['content', 'content2', 'qrContent'] as const) {
      const key = keys[value]
      if (data && key) resolved[value] = data[key] as string | undefined
    }
    return resolved
  })
}

/** Whether a row has something to show, or is to stand there empty. */
export function isRowVisible({ type, noValHide, content, content2, qrContent }: LabelRow): boolean {
  if (noValHide !== true) return true
  switch (type) {
    case 'text-single':
    case 'time':
    case 'fixed-text':
      return isFilled(content)
    case 'text-double':
      return isFilled(content) || isFilled(content2)
    case 'qrcode':
      return isFilled(qrContent)
    case 'qrcode-text1':
    case 'qrcode-text2':
      return isFilled(qrContent) || isFilled(content) || isFilled(content2)
    default:
      return true
  }
}

function isFilled(value: unknown) {
  return String(value ?? '').trim() !== ''
}

/** Cuts a text where the template wants it. Of numbers nothing disappears without a sign. */
function cut(text: string, maxLen?: number | string) {
  const max = Number(maxLen)
  if (!(max > 0)) return text
  const kept = truncate(text, max)
  return /\d/.test(text.slice(kept.length)) ? shorten(text, max) : kept
}

function buildSingleLine(label = '', value: unknown, maxLen?: number | string, hideLabel?: boolean) {
  const text = String(value ?? '')
  return cut(hideLabel ? text : `${label}:${text}`, maxLen)
}

/** The lines beside a code. */
function collectQrText(row: LabelRow) {
  const { type, label1, label2, content, content2, hideLabel1, hideLabel2, maxLen } = row
  if (type === 'qrcode') return []
  return [
    ...(isFilled(content) ? [buildSingleLine(label1, content, maxLen, hideLabel1)] : []),
    ...(isFilled(content2) ? [buildSingleLine(label2, content2, maxLen, hideLabel2)] : []),
  ]
}

/** One, or two side by side. */
type Texts = [string] | [string, string]

/** What a row without a code prints. */
function textsOf(row: LabelRow): Texts | undefined {
  const { type, label, label2, content, content2, maxLen } = row
  switch (type) {
    case 'text-single':
      return [buildSingleLine(label, content, maxLen, row.hideLabel)]
    case 'text-double':
      return [
        buildSingleLine(label, content, maxLen, row.hideLabel),
        buildSingleLine(label2, content2, maxLen, row.hideLabel2),
      ]
    case 'time': {
      // Cutting leaves the day without the time: nothing that needs a sign.
      const text = `${label || '打印时间'}:${dayjs().format('YYYY-MM-DD HH:mm:ss')}`
      return [truncate(text, Number(maxLen) || Infinity)]
    }
    case 'fixed-text':
      return [cut(String(content ?? ''), maxLen)]
  }
}

const LEFT = 8

/** Writes rows that know their values. All lengths are printer dots, 8 to a millimetre. */
export function writeLabel(rows: LabelRow[], settings: LabelSettings): TSPL {
  const { copy = 1, speed = 5, density = 8, direction } = settings
  const { width, height } = paperOf(settings)
  return TSPL.fitted((label, space) => {
    const gap = Math.round(getLineGapDot(settings) * space)
    label
      .setSize(width, height)
      .setDirection(direction === '反向' ? 1 : 0)
      .setReference(0, 0)
      .setGap(2)
      .setSpeed(speed)
      .setDensity(density)
      .setCls()
      .addHeight(Math.round(8 * topMarginOf(settings)))
    for (const row of rows.filter(isRowVisible)) {
      const scale = getTsplScale(row)
      const texts = textsOf(row)
      if (texts?.length === 2) label.addHalfText(LEFT, 0, scale, ...texts).addHeight(gap)
      // A row without a text is as high as others.
      else if (texts) label.addText(LEFT, 0, scale, texts[0] || ' ').addHeight(gap)
      if (!hasCode(row)) continue

      const top = label.y
      const end = label.addQrcode(LEFT, 0, getQrCell(row, settings), row.qrContent).y
      label.addHeight(top - end)
      for (const line of collectQrText(row)) label.addText(LEFT + end - top + 8, 0, scale, line).addHeight(gap)
      label.addHeight(Math.max(0, end - label.y) + gap)
    }
    return label.print(copy)
  })
}

/** The commands for one label. */
export function buildTspl(rows: LabelRow[], data: LabelData, settings: LabelSettings): string {
  return writeLabel(resolveRowsWith(rows, data), settings).getCommands()
}

function getTsplScale({ fontSize }: LabelRow) {
  return fontSize === 'small' ? 1 : 2
}

function getLineGapDot({ paper }: LabelSettings) {
  return paper === LARGE ? 14 : 6
}

function getQrCell({ qrCell }: LabelRow, { paper }: LabelSettings) {
  return Number(qrCell) || (paper === LARGE ? 8 : 4)
}
