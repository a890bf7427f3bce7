/** The labels that a template makes: as commands for the label printer, and as a picture to look at before. */
import dayjs from 'dayjs'
import type { DrawingItem } from './label-canvas'
import { captionOf, hasCode, keysOf, type LabelData, type LabelRow } from './label-templates'
import { TSPL } from './tspl'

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

/** The longest beginning of a text that is no wider. Latin letters count 1, Chinese characters 2. */
export function truncate(text: string, max?: number | string): string {
  const limit = Number(max)
  if (!(limit > 0)) return text
  // A line always holds its first character, however narrow it is. Here that is the blank.
  return TSPL.cutStr(` ${text}`, limit + 1)[0]!.slice(1)
}

function buildSingleLine(label = '', value: unknown, max?: number | string, hideLabel?: boolean) {
  const text = String(value ?? '')
  return truncate(hideLabel ? text : `${label}:${text}`, max)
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
    case 'time':
      return [buildSingleLine(label || '打印时间', formatTime(new Date()), maxLen)]
    case 'fixed-text':
      return [truncate(String(content ?? ''), maxLen)]
  }
}

function formatTime(date: Date) {
  return dayjs(date).format('YYYY-MM-DD HH:mm:ss')
}

const LEFT = 8
const FONT_HEIGHT = 24

/** The commands for one label. All lengths are printer dots, 8 to a millimetre. */
export function buildTspl(rows: LabelRow[], data: LabelData, settings: LabelSettings): string {
  const { copy = 1, speed = 5, density = 8, direction } = settings
  const { width, height } = paperOf(settings)
  const gap = getLineGapDot(settings)
  const label = new TSPL()
    .setSize(width, height)
    .setDirection(direction === '反向' ? 1 : 0)
    .setReference(0, 0)
    .setGap(2)
    .setSpeed(speed)
    .setDensity(density)
    .setCls()

  /** Says how much room the texts take. One that is too wide goes on below, and what follows makes room for it. */
  function write(x: number, y: number, scale: number, texts: Texts) {
    if (texts.length === 1) label.addTextAbs(x, y, scale, ...texts)
    else label.addHalfTextAbs(x, y, scale, ...texts)
    const limit = label.maxCharset / texts.length / scale
    const lines = Math.max(1, ...texts.map((text) => TSPL.cutStr(text, limit).length))
    return lines * FONT_HEIGHT * scale + gap
  }

  let y = Math.round(8 * topMarginOf(settings))
  for (const row of resolveRowsWith(rows, data).filter(isRowVisible)) {
    const scale = getTsplScale(row)
    const texts = textsOf(row)
    if (texts) y += write(LEFT, y, scale, texts)
    if (!hasCode(row)) continue

    const cell = getQrCell(row, settings)
    const size = cell * codeCells(row.qrContent)
    label.addQrcodeAbs(LEFT, y, cell, row.qrContent)
    let end = y
    for (const line of collectQrText(row)) end += write(LEFT + size + 8, end, scale, [line])
    y = Math.max(y + size, end) + gap
  }
  return label.print(copy).getCommands()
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

/** What codes hold, in bytes: the smallest of 21 cells, and those after it, of 4 cells more each. */
const CODE_BYTES = [16, 28, 44, 64, 86, 108, 124, 154, 182, 216]

/** The width of a code with some white beside it, so that no text ever stands on a long one. */
function codeCells(content: unknown) {
  const text = TSPL._qrText(content)
  const bits = /^\d*$/.test(text)
    ? 14 + (text.length * 10) / 3
    : /^[\dA-Z $%*+./:-]*$/.test(text)
      ? 13 + text.length * 5.5
      : 12 + new TextEncoder().encode(text).length * 8
  const isEnough = CODE_BYTES.findIndex((bytes) => bits <= bytes * 8)
  return 23 + 4 * (isEnough < 0 ? CODE_BYTES.length : isEnough)
}

export const PREVIEW_WIDTH = 320

/**
 * What to draw for a look at the label, in pixels. Every code is the same sample; without its picture, rows with a code
 * say that it can't be drawn.
 */
export function previewItems(rows: LabelRow[], settings: LabelSettings, code?: string): DrawingItem[] {
  const topMargin = Math.round((topMarginOf(settings) / paperOf(settings).width) * PREVIEW_WIDTH)
  const gap = getPreviewLineGap(settings, topMargin)
  const size = getPreviewQrSize(settings)
  return [
    { type: 'h', y: topMargin },
    ...rows.filter(isRowVisible).flatMap((row): DrawingItem[] => {
      const font = getFontSize(row)
      const look = { font, color: '#000', y: gap }
      const texts = textsOf(row)
      if (texts?.length === 1) return [{ ...look, type: 'text', text: texts[0] }]
      if (texts) return [{ ...look, type: 'halfText', text: texts }]
      if (!hasCode(row)) return []

      const pitch = font + 6 + gap
      const lines = collectQrText(row).map((text, at) => ({
        ...look,
        type: 'text' as const,
        text,
        y: gap + at * pitch,
      }))
      if (!code) {
        const message = { ...look, type: 'text' as const, text: '二维码内容过长无法生成' }
        return isFilled(row.qrContent) ? [message, ...lines] : lines
      }
      return [
        { type: 'image', text: code, x: 6, y: gap, width: size, height: size, abs: true },
        ...lines.map((line) => ({ ...line, x: size + 16, abs: true })),
        { type: 'h', y: Math.max(size, lines.length * pitch) + gap },
      ]
    }),
  ]
}

function getFontSize({ fontSize }: LabelRow) {
  return fontSize === 'small' ? 22 : 32
}

function getPreviewLineGap({ paper }: LabelSettings, topMargin: number) {
  return paper === LARGE ? 14 : Math.max(4, Math.round(topMargin / 2))
}

function getPreviewQrSize({ paper }: LabelSettings) {
  return paper === LARGE ? 140 : 90
}
