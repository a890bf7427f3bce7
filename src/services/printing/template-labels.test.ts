/*
 * Checks the commands that template rows turn into, above all where each item lands. One test pins
 * a complete label; the table after it sends single rows through a helper that appends a marker
 * row and keeps only places and texts, so the marker's place tells how much height the row took.
 * Clock and language are set before each test, as printed times and captions depend on them.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { chooseLanguage } from '@/core/translation'
import type { LabelRow } from './label-templates'
import { buildTspl, type LabelSettings } from './template-labels'

beforeEach(async () => {
  // Only Date is faked, so real timers still run for whatever is awaited. Months count from 0:
  // this is 2 January.
  vi.useFakeTimers({ now: new Date(2025, 0, 2, 3, 4, 5), toFake: ['Date'] })
  await chooseLanguage()
})
afterEach(() => {
  vi.useRealTimers()
})

/**
 * The remark is a lone space. isFilled trims it to nothing, so noValHide hides its row, but
 * without that flag the caption is still printed.
 */
const data = {
  'print.company-name': '恒锦制衣',
  'print.style-name': 'T恤',
  'print.color': '红',
  'print.size': 'XL',
  'print.B/No': 5,
  'print.units': 20,
  'quality.gongfei': '000123-4-5',
  'custom.Remarks': ' ',
}
const code = { label: 'quality.gongfei', qrField: 'quality.gongfei' }

it('prints a label from its template', () => {
  const rows: LabelRow[] = [
    { type: 'text-single', label: 'print.style-name', maxLen: 20 },
    { type: 'text-double', label: 'print.color', label2: 'print.size', fontSize: 'small' },
    { ...code, type: 'qrcode-text2', label1: 'print.B/No', label2: 'print.units' },
    { type: 'time', label: '', fontSize: 'small' },
  ]
  // The hole of 5 mm puts the first row at 5 × 8 = 40. A row takes 48 + 6 dots at scale 2 and 24 +
  // 6 when small. The code ends at 124 + 92 = 216, but the texts beside it reach 232, so the next
  // row starts at 238.
  expect(buildTspl(rows, data, { paper: '40*80' }).split('\r\n')).toEqual([
    'SIZE 40 mm,80 mm',
    'DIRECTION 0,0',
    'REFERENCE 0 0',
    'GAP 2mm,0mm',
    'SPEED 5',
    'DENSITY 8',
    'CLS',
    'TEXT 8,40,"TSS24.BF2",0,2,2,"款名:T恤"',
    'TEXT 8,94,"TSS24.BF2",0,1,1,"颜色:红"',
    'TEXT 168,94,"TSS24.BF2",0,1,1,"尺码:XL"',
    'QRCODE 8,124,M,4,A,0,"000123-4-5"',
    'TEXT 108,124,"TSS24.BF2",0,2,2,"扎号:5"',
    'TEXT 108,178,"TSS24.BF2",0,2,2,"数量:20"',
    'TEXT 8,238,"TSS24.BF2",0,1,1,"打印时间:2025-01-02 "',
    'TEXT 8,262,"TSS24.BF2",0,1,1,"03:04:05"',
    'BAR 0,640,320,0',
    'PRINT 1',
    '',
  ])
})

/** Texts and codes of a label, each with its place. A last row shows where the others end. */
function print(rows: LabelRow[], paper: LabelSettings['paper'] = '40*60', more = {}) {
  const commands = buildTspl([...rows, { type: 'fixed-text', content: '完' }], data, { paper, ...more })
  const items = commands.matchAll(/(?:TEXT|QRCODE) (\d+,\d+),.*"(.*)"/g)
  return [...items].map(([, place, text]) => `${place} ${text}`)
}

const remark: LabelRow = { type: 'text-single', label: 'custom.Remarks' }
/**
 * Thirty characters need a QR code of 25 cells a side instead of 21. It takes 108 dots instead of
 * 92, which moves the text beside it from 108 to 124.
 */
const long = 'HTTPS://VELQUOR.EXAMPLE/GF35-5'

// Full-width characters count as two towards maxLen. Five columns of 数:1200 would keep 数:12 and
// lose digits, so … replaces the number; 轻拿轻放 loses none and is simply cut. A paper given as an
// object keeps the small cell of 4 even at 76 by 130, because getQrCell compares with the text.
it.each<[string, LabelRow, string[], LabelSettings['paper']?, object?]>([
  ['an empty value', remark, ['8,0 备注: ', '8,54 完']],
  ['an empty row to be hidden', { ...remark, noValHide: true }, ['8,0 完']],
  ['a time to be hidden', { type: 'time', noValHide: true }, ['8,0 完']],
  ['a company', { type: 'text-single', label: 'print.company-name' }, ['8,0 恒锦制衣', '8,54 完']],
  ['a number that is cut', { type: 'text-single', label: '数', content: '1200', maxLen: 5 }, ['8,0 数:…', '8,54 完']],
  ['a day without its time', { type: 'time', label: '日', maxLen: 13 }, ['8,0 日:2025-01-02', '8,54 完']],
  ['a text of its own', { type: 'fixed-text', content: '轻拿轻放', maxLen: 5 }, ['8,0 轻拿', '8,54 完']],
  ['a name that is no key', { type: 'text-single', label: '颜色', content: '白' }, ['8,0 颜色:白', '8,54 完']],
  ['a name of its own', { type: 'text-single', label: '客户', field: 'print.color' }, ['8,0 客户:红', '8,54 完']],
  ['an unknown kind', { type: 'picture' as 'time' }, ['8,0 完']],
  ['a code alone', { ...code, type: 'qrcode-text1' }, ['8,0 000123-4-5', '8,98 完']],
  ['large paper', { ...code, type: 'qrcode' }, ['8,120 000123-4-5', '8,318 完'], '76*130'],
  ['paper of its own', { ...code, type: 'qrcode' }, ['8,0 000123-4-5', '8,98 完'], { width: 76, height: 130 }],
  ['a margin of its own', remark, ['8,24 备注: ', '8,78 完'], '40*80', { topMargin: 3 }],
  // Nothing is printed over what takes more room than usual.
  [
    'a long text',
    { type: 'fixed-text', content: '一二三四五六七八九十'.repeat(3), fontSize: 'small' },
    ['8,0 一二三四五六七八九十一二三', '8,24 四五六七八九十一二三四五六', '8,48 七八九十', '8,78 完'],
  ],
  [
    'a long text beside another',
    { type: 'text-double', label: 'print.color', label2: '缝制', content2: '平车一组' },
    ['8,0 颜色:红', '168,0 缝制:平车一', '168,24 组', '8,54 完'],
  ],
  [
    'a long code',
    { type: 'qrcode-text1', qrContent: long, label1: 'print.size' },
    [`8,0 ${long}`, '124,0 尺码:XL', '8,114 完'],
  ],
])('finds the place of %s and of what follows', (_, row, printed, paper, more) => {
  expect(print([row], paper, more)).toEqual(printed)
})

// Only the literal 反向 turns the label; another word for it leaves the label upright.
it.each([
  ['反向', 'DIRECTION 1,0'],
  ['reverse', 'DIRECTION 0,0'],
])('prints %s in the right direction, and as many copies as asked', (direction, command) => {
  const commands = buildTspl([], {}, { paper: '40*60', direction, copy: 2 }).split('\r\n')
  expect(commands).toEqual(expect.arrayContaining([command, 'PRINT 2']))
})
