/*
 * Checks the built-in ticket layouts by parsing their commands back into items with place, size
 * and text. Each layout is compared item by item when upright; when reversed, only its texts and
 * their order must match. Both versions are then painted as pixels and given to a QR reader, which
 * shows whether a text runs into the code. Further tests cover the printer setup, and how sizes
 * and places react to long names, missing values and English captions.
 */
import jsQR from 'jsqr'
import qrcode from 'qrcode-generator'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { chooseLanguage } from '@/core/translation'
import type { Ticket } from '@/services/orders/tickets'
import type { LabelStyle, Paper } from './print-job'
import { tspl, type TicketPrint } from './ticket-labels'

beforeEach(async () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 5), toFake: ['Date'] })
  await chooseLanguage()
})
afterEach(() => {
  vi.useRealTimers()
  // The English test leaves a cookie behind. Expiring it here lets chooseLanguage in the next
  // beforeEach return to Chinese, which the other expectations need.
  document.cookie = 'lang=; max-age=0'
})

/**
 * The number in gongfei_no is also what the code holds. It must stay within capitals, digits and
 * the few signs of QR's alphanumeric mode, as scan encodes it that way.
 */
const ticket = { color: '藏青', dimension: 'XL', num: 20, bundle_num: 5, gongfei_no: 'GF35-5' } as Ticket

/** Layouts are called by their name and paper. */
function print(layout: string, change: Partial<TicketPrint> = {}, settings = {}, name = '连帽卫衣') {
  const [style, paper] = layout.split(' ') as [LabelStyle, Paper]
  // The spread of change comes last, so a test can replace whatever the layout's name has set,
  // paper and style included.
  return tspl(ticket, {
    settings: { isReversed: false, offset: 2, print: '0', printNum: 3, ...settings },
    paper,
    style,
    order: { company: '恒锦制衣', style: { name, style_no: 'A-1024' }, order_no: 'CD35', desk_no: 12 },
    parts: ['前片', '后片'],
    remark: '加急',
    pieces: 96,
    bundles: 5,
    ...change,
  })
}

/** The texts and codes of a label, each with its place and its scale or cell. */
function itemsOf(commands: string) {
  // The backreference \4 demands the same scale across and down. A command of another form, such
  // as a different font or a cell of two digits, does not match and so goes missing from the
  // items, which fails the comparison. Scale and cell come from alternative groups: one of them is
  // undefined.
  const found = commands.matchAll(/(TEXT|QRCODE) (\d+),(\d+),(?:"TSS24.BF2",0,([\d.]+),\4|M,(\d),A,0),"(.*)"/g)
  return [...found].map(([, kind, x, y, scale, cell, text = '']) => {
    return { isCode: kind === 'QRCODE', x: Number(x), y: Number(y), size: Number(scale ?? cell), text }
  })
}

const read = (commands: string) =>
  itemsOf(commands).map(({ isCode, x, y, size, text }) => `${x},${y} ${size} ${isCode ? 'code' : text}`.trim())

/**
 * In columns of half a character: printable ASCII takes one, anything else two. 颜色:藏青 is 4 + 1 + 4
 * = 9 columns, or 108 dots at scale 1.
 */
const widthOf = (text: string) => text.replace(/[^ -~]/g, '..').length

/** What a scanner reads from the printed label. Texts are bars here, which no code beneath them survives. */
function scan(commands: string) {
  // The space before mm picks the two lengths of SIZE and passes over GAP, which is written as
  // 2mm. At 8 dots to a millimetre, 110.5 mm gives 884 rows of pixels.
  const [width, height] = commands.match(/[\d.]+(?= mm)/g)!.map((length) => Number(length) * 8) as [number, number]
  const pixels = new Uint8ClampedArray(width * height * 4).fill(255)
  const blacken = (left: number, top: number, wide: number, high: number) => {
    for (let y = top; y < Math.min(top + high, height); y++) {
      const row = y * width
      // Clipped at the right edge, since the pixels are one flat array: a bar that is too wide
      // would otherwise go on at the left of the next row.
      pixels.fill(0, (row + left) * 4, (row + Math.min(left + wide, width)) * 4)
    }
  }
  for (const { isCode, x, y, size, text } of itemsOf(commands)) {
    if (isCode) {
      // Type 0 takes the smallest version that holds the text. GF35-5 fits 21 cells a side, so 84
      // dots with a cell of 4.
      const code = qrcode(0, 'M')
      code.addData(text, 'Alphanumeric')
      code.make()
      const cells = [...Array(code.getModuleCount()).keys()]
      for (const row of cells) {
        for (const at of cells) if (code.isDark(row, at)) blacken(x + at * size, y + row * size, size, size)
      }
    } else if (text.trim()) blacken(x, y + 2, Math.round(widthOf(text) * 12 * size), Math.trunc(24 * size) - 4)
  }
  return jsQR(pixels, width, height)?.data
}

/**
 * Each item reads "x,y size text", with "code" in place of a code's content; an item without text
 * is a blank row, which still takes its height. In layout one, a row moves the next down by the
 * whole dots of 24 × scale, plus 1: at 1.4 that is 33 + 1, so 41 is followed by 75.
 */
const layouts = {
  'one 40*60': `
    10,2 1 恒锦制衣 | 10,27 1 款名:连帽卫衣 | 10,52 1 款号:A-1024 | 10,77 1 颜色:藏青 | 10,102 1 床次:12 |
    170,102 1 扎号:5 | 10,127 1 尺码:XL | 170,127 1 数量:20 | 10,152 4 code | 10,245 1 前片,后片 |
    10,270 1 工菲:GF35-5 | 10,295 1 备注:加急`,
  'one 40*80': `
    10,41 1.4 款名:连帽卫衣 | 10,75 1.4 款号:A-1024 | 10,109 1.4 颜色:藏青 | 10,143 1.4 裁床编号:CD35 |
    10,177 1.4 床次:12 | 10,211 1.4 总件数:96 | 170,211 1.4 总扎数:5 | 171,255 1.4 扎号:5 | 171,299 1.4 尺码:XL |
    171,343 1.4 数量:20 | 10,244 7 code | 10,406 1.4 部位:前片,后片 | 10,440 1.4 备注:加急 |
    10,474 1.2 打印日期:2026-03-05`,
  'one 76*130': `
    10,2 2 恒锦制衣 | 10,51 2 款名:连帽卫衣 | 10,100 2 款号:A-1024 | 10,149 2 颜色:藏青 |
    10,198 2 打印日期:2026-03-05 | 10,247 2 床次:12 | 314,247 2 扎号:5 | 10,296 2 尺码:XL | 314,296 2 数量:20 |
    10,345 2 备注:加急 | 212,594 8 code | 10,779 2 前片,后片 | 10,828 2 工菲:GF35-5 | 10,877 2 总件数:96 |
    314,877 2 总扎数:5`,
  'two 40*60': `
    10,2 1 恒锦制衣 | 10,27 1 床次:12 | 10,52 1 款名:连帽卫衣 | 10,77 1 款号:A-1024 | 10,102 1 颜色:藏青 |
    10,127 1 扎号:5 | 125,162 1 尺码:XL | 125,187 1 数量:20 | 10,151 5 code | 10,267 1 前片,后片 |
    10,292 1 工菲:GF35-5 | 10,317 1 总件数:96 | 170,317 1 总扎数:5`,
  'two 40*80': `
    10,31 2 款名:连帽卫衣 | 10,80 2 款号:A-1024 | 10,129 2 床次:12 | 10,178 2 颜色:藏青 | 10,227 2 尺码:XL |
    10,276 2 扎号:5 | 10,324 7 code | 176,336 2 数量 | 176,395 2 20 | 10,484 1.5 部位:前片,后片`,
  'two 76*130': `
    10,2 1.7 | 10,43 1.7 | 10,84 1.7 恒锦制衣 | 10,125 1.7 床次:12 | 10,166 1.7 款名:连帽卫衣 |
    10,207 1.7 款号:A-1024 | 10,248 1.7 颜色:藏青 | 10,289 1.7 扎号:5 | 10,330 1.7 尺码:XL | 10,371 1.7 数量:20 |
    10,412 1.7 备注:加急 | 10,453 1.7 | 10,494 1.7 | 10,535 1.7 | 10,576 1.7 | 212,617 8 code |
    10,802 1.7 前片,后片 | 10,843 1.7 工菲:GF35-5 | 10,884 1 总件数:96 | 314,884 1 总扎数:5`,
  'three 40*60': `
    10,2 1.2 床次:12 | 10,31 1.2 款名:连帽卫衣 | 10,60 1.2 款号:A-1024 | 10,89 1.2 颜色:藏青 | 10,118 1.2 扎号:5 |
    10,147 1.2 尺码:XL | 10,176 1.2 数量:20 | 10,205 1.2 工菲:GF35-5 | 10,234 1.2 备注:加急`,
  'three 40*80': `
    10,101 1.4 床次:12 | 10,135 1.4 款名:连帽卫衣 | 10,169 1.4 款号:A-1024 | 10,203 1.4 颜色:藏青 |
    10,237 1.4 扎号:5 | 10,271 1.4 尺码:XL | 10,305 1.4 数量:20 | 10,339 1.4 工菲:GF35-5 | 10,373 1.4 备注:加急`,
  'three 76*130': `
    10,2 2 床次:12 | 10,51 2 款名:连帽卫衣 | 10,100 2 款号:A-1024 | 10,149 2 颜色:藏青 | 10,198 2 扎号:5 |
    10,247 2 尺码:XL | 10,296 2 数量:20 | 10,345 2 工菲:GF35-5 | 10,394 2 备注:加急`,
  'four 40*60': `
    14,8 1.2 款名:连帽卫衣 | 14,43 1.2 款号:A-1024 | 14,78 1.2 裁床编号:CD35 | 14,113 1.2 床次:12 |
    14,148 1.2 扎号:5 | 14,183 1.2 颜色:藏青 | 14,218 1.2 尺码:XL | 14,253 1.2 数量:20 | 14,288 1.2 部位:前片,后片`,
  'four 40*80': `
    14,67 1.6 款名:连帽卫衣 | 14,112 1.6 款号:A-1024 | 14,157 1.6 裁床编号:CD35 | 14,202 1.6 床次:12 |
    14,247 1.6 扎号:5 | 14,292 1.6 颜色:藏青 | 14,337 1.6 尺码:XL | 14,382 1.6 数量:20 | 14,427 1.6 部位:前片,后片`,
  'four 76*130': `
    14,8 3 | 14,87 3 款名:连帽卫衣 | 14,166 3 款号:A-1024 | 14,245 3 裁床编号:CD35 | 14,324 3 床次:12 |
    14,403 3 扎号:5 | 14,482 3 颜色:藏青 | 14,561 3 尺码:XL | 14,640 3 数量:20 | 14,719 3 部位:前片,后片`,
  'five 40*60': `
    14,8 1.2 款名:连帽卫衣 | 14,43 1.2 款号:A-1024 | 14,78 1.2 裁床编号:CD35 | 14,113 1.2 床次:12 |
    14,148 1.2 扎号:5 | 14,183 1.2 颜色:藏青 | 106,218 1.2 尺码:XL | 106,253 1.2 数量:20 | 14,219 4 code`,
  'five 40*80': `
    14,87 1.5 款名:连帽卫衣 | 14,121 1.5 款号:A-1024 | 14,155 1.5 裁床编号:CD35 | 14,189 1.5 床次:12 |
    14,223 1.5 扎号:5 | 14,257 1.5 颜色:藏青 | 14,291 1.5 尺码:XL | 175,325 1.5 数量:20 | 14,345 7 code`,
  'five 76*130': `
    14,8 2.5 | 14,75 2.5 款名:连帽卫衣 | 14,142 2.5 款号:A-1024 | 14,209 2.5 裁床编号:CD35 | 14,276 2.5 床次:12 |
    14,343 2.5 扎号:5 | 14,410 2.5 颜色:藏青 | 14,477 2.5 尺码:XL | 14,544 2.5 数量:20 | 212,611 8 code`,
  'six 40*60': `
    14,8 1.2 款名:连帽卫衣 | 14,43 1.2 款号:A-1024 | 14,78 1.2 裁床编号:CD35 | 14,113 1.2 扎号:5 |
    14,148 1.2 颜色:藏青 | 14,183 1.2 工菲:GF35-5 | 106,218 1.2 尺码:XL | 106,253 1.2 数量:20 | 14,219 4 code |
    14,318 1.2 部位:前片,后片 | 14,353 1.2 备注:加急`,
  'six 40*80': `
    14,37 1.5 款名:连帽卫衣 | 14,71 1.5 款号:A-1024 | 14,105 1.5 裁床编号:CD35 | 14,139 1.5 扎号:5 |
    14,173 1.5 颜色:藏青 | 14,207 1.5 尺码:XL | 14,241 1.5 工菲:GF35-5 | 14,277 7 code | 184,316 1.5 数量:20 |
    14,430 1.5 部位:前片,后片 | 14,464 1.5 备注:加急`,
  'six 76*130': `
    14,8 2.5 | 14,75 2.5 款名:连帽卫衣 | 14,142 2.5 款号:A-1024 | 14,209 2.5 裁床编号:CD35 | 14,276 2.5 扎号:5 |
    14,343 2.5 颜色:藏青 | 14,410 2.5 尺码:XL | 14,477 2 工菲:GF35-5 | 14,532 2.5 数量:20 | 212,599 8 code |
    14,790 2.5 部位:前片后片 | 14,857 2.5 备注:加急`,
}

it.each(Object.entries(layouts))('prints layout %s, upright and reversed', (layout, lines) => {
  const upright = print(layout)
  expect(read(upright)).toEqual(lines.split('|').map((line) => line.trim()))

  const reversed = print(layout, {}, { isReversed: true })
  // On the shorter label lines may stand closer, but none is missing.
  const textsIn = (commands: string) => itemsOf(commands).flatMap(({ text }) => text.trim() || [])
  // Places are left out here, as a reversed label is laid out on less height. Blank rows may
  // differ too: the empty array makes flatMap drop them.
  expect(textsIn(reversed)).toEqual(textsIn(upright))
  // Layouts three and four print no code, so the reader must find nothing on them.
  const code = lines.includes('code') ? 'GF35-5' : undefined
  expect([scan(upright), scan(reversed)]).toEqual([code, code])
})

it.each([
  ['40*60', false, '40 mm,60 mm', '0,480,320,0'],
  ['40*60', true, '40 mm,39 mm', '0,312,320,0'],
  ['40*80', true, '40 mm,62 mm', '0,496,320,0'],
  ['76*130', true, '76 mm,110.5 mm', '0,884,608,0'],
] as const)('sets the printer up for %s (reversed: %s)', (paper, isReversed, size, bar) => {
  // Without a style no layout draws anything, which leaves the bare frame. The paper comes from
  // the change, as the empty name yields none. GAP follows the offset, and print "1" turns
  // printNum into the copies of PRINT. BAR repeats the size in dots: 39 mm × 8 = 312.
  const commands = print('', { paper, style: undefined }, { isReversed, offset: 3, print: '1' })
  const turn = isReversed ? 1 : 0
  expect(commands.split('\r\n')).toEqual([
    `SIZE ${size}`,
    'GAP 3mm,0mm',
    'DENSITY 3',
    `DIRECTION ${turn},0`,
    'SET TEAR ON',
    'SPEED 6',
    'CLS',
    'REFERENCE 0 0',
    `BAR ${bar}`,
    'PRINT 3',
    '',
  ])
})

const bare = { parts: [], remark: '' }

// At scale 2, 款名:短款羽绒服 would need 15 columns × 24 = 360 dots on a label of 320; at 1.5 it needs
// 270. A smaller name does not always pull up the next row: in layout four, seven characters leave
// it at 122, eight move it to 102. Without parts, the remark of layout six rises from 464 to 430,
// the place the parts had.
it.each<[string, string, Partial<TicketPrint>, string[]]>([
  ['two 40*80', '羽绒服', bare, ['10,31 2 款名:羽绒服', '10,80 2 款号:A-1024', '10,484 1.5 部位:']],
  ['two 40*80', '短款羽绒服', bare, ['10,31 1.5 款名:短款羽绒服', '10,68 2 款号:A-1024']],
  ['two 40*80', '', bare, ['10,31 1.5 款名:']],
  ['four 40*80', '男士短款羽绒服', bare, ['14,67 1.2 款名:男士短款羽绒服', '14,122 2 款号:A-1024']],
  ['four 40*80', '男士短款白羽绒服', bare, ['14,67 1.2 款名:男士短款白羽绒服', '14,102 2 款号:A-1024']],
  ['five 40*80', '男士短款白羽绒服', {}, ['14,87 1.1 款名:男士短款白羽绒服', '14,121 1.5 款号:A-1024']],
  ['six 40*80', '', { parts: [] }, ['184,316 1.5 数量:20', '14,430 1.5 备注:加急']],
  ['one 40*60', '', bare, ['10,152 4 code', '10,246 1 工菲:GF35-5', '10,271 1 备注:']],
])('fits layout %s to the style %j and to what else there is to say', (layout, name, change, lines) => {
  // Only the listed items are looked for, so each case names just those that its change affects.
  expect(read(print(layout, change, {}, name))).toEqual(expect.arrayContaining(lines))
})

it('has less room for names in English', async () => {
  document.cookie = 'lang=en'
  await chooseLanguage()
  // The style's name is the first item of this layout. Style:Jacket shrinks to 1.2 at 12 columns,
  // although 款名:连帽卫衣 keeps 1.5 at 13: the limit depends on the language, not just on the width.
  const sizeOf = (name: string) => read(print('six 40*80', {}, {}, name))[0]
  expect([sizeOf('Shirt'), sizeOf('Jacket')]).toEqual(['14,37 1.5 Style:Shirt', '14,37 1.2 Style:Jacket'])
})
