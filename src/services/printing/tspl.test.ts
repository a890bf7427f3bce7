/*
 * Checks the exact commands that `TSPL` writes, and the arithmetic behind them: where stacked
 * items begin, when a text shrinks or wraps, and what is given up when the paper is too short.
 * Most cases build a small label and read places and scales back from its commands. Widths count
 * in letters of 12 dots, so 40 mm, or 320 dots, hold 26 at scale 1.
 */
import { expect, it } from 'vitest'
import { TSPL } from './tspl'

const alphabet = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqr'

it('writes a ticket with its code beside two lines and a remark that wraps', () => {
  const label = new TSPL()
    .setSize(40, 60)
    .setGap(2)
    .setDensity(3)
    .setDirection(0)
    .setTear('ON')
    .setSpeed(6)
    .setCls()
    .setReference(0, 0)
    .addHeight(1)
    .addText(10, 1, 1, '款号:A-1024')
    .addHalfText(10, 1, 1, '床次:12', '扎号:5')
    .addText(120, 1, 1, '尺码:XL')
    .addText(120, 1, 1, '数量:20')
  // The texts end at 26, 51, 76 and 101, so three marks back is 51 and the offset is -50. The code
  // takes 23 times 4 dots, to 143, and the remark begins one below.
  label.addQrcode(10, label.getHistoryHeight(3), 4, '000123-4-5').addText(10, 1, 1, `备注:${alphabet}`).print(1)

  expect(label.getCommands()).toBe(
    [
      'SIZE 40 mm,60 mm',
      'GAP 2mm,0mm',
      'DENSITY 3',
      'DIRECTION 0,0',
      'SET TEAR ON',
      'SPEED 6',
      'CLS',
      'REFERENCE 0 0',
      'TEXT 10,2,"TSS24.BF2",0,1,1,"款号:A-1024"',
      'TEXT 10,27,"TSS24.BF2",0,1,1,"床次:12"',
      'TEXT 170,27,"TSS24.BF2",0,1,1,"扎号:5"',
      'TEXT 120,52,"TSS24.BF2",0,1,1,"尺码:XL"',
      'TEXT 120,77,"TSS24.BF2",0,1,1,"数量:20"',
      'QRCODE 10,51,M,4,A,0,"000123-4-5"',
      'TEXT 10,144,"TSS24.BF2",0,1,1,"备注:ABCDEFGHIJKLMNOPQRST"',
      'TEXT 10,168,"TSS24.BF2",0,1,1,"UVWXYZabcdefghijklmnopqr"',
      'BAR 0,480,320,0',
      'PRINT 1',
      '',
    ].join('\r\n'),
  )
})

/** Each as its place, its scale and its length; the last one shows where the others end. */
it.each<[string, (label: TSPL) => TSPL, string[]]>([
  ['a line that just fits', (label) => label.addText(0, 0, 1.4, 'x'.repeat(19)), ['0,0 1.4 19', '0,33']],
  ['a wider one', (label) => label.addText(0, 0, 1.4, 'x'.repeat(20)), ['0,0 1.2 20', '0,33']],
  ['one beside a code', (label) => label.addText(160, 0, 2, 'x'.repeat(9)), ['160,0 1.3 9', '0,48']],
  [
    'one too wide for the plain font',
    (label) => label.addText(8, 0, 2, 'x'.repeat(52)),
    ['8,0 1 26', '8,24 1 26', '0,48'],
  ],
  ['three lines', (label) => label.addText(8, 0, 2, 'x'.repeat(53)), ['8,0 1 26', '8,24 1 26', '8,48 1 1', '0,72']],
  ['close lines', (label) => label.addTypeText(0, 0, 1.5, 'x'.repeat(17)), ['0,0 1.5 17', '0,27']],
  [
    'two side by side, as small as the wider one',
    (label) => label.addHalfText(4, 0, 1.4, 'x', 'x'.repeat(10)),
    ['4,0 1.1 1', '164,0 1.1 10', '0,33'],
  ],
  ['an empty text', (label) => label.addText(0, 7, 1, ''), ['0,7']],
])('prints %s', (_, add, printed) => {
  // The added space prints at the `y` that the case left behind, so it also shows the height of
  // texts that print nothing.
  const label = add(new TSPL().setSize(40, 60)).addSpace(0, 0, 1)
  const texts = [...label.getCommands().matchAll(/TEXT (\d+,\d+),"TSS24.BF2",0,([\d.]+),\2,"(.*)"/g)]
  // At scale 1.4 there is room for 19 letters. With 20 the scale drops to 1.2, but the next item
  // still begins at 33.
  expect(texts.map(([, place, scale, text]) => (text === ' ' ? place : `${place} ${scale} ${text!.length}`))).toEqual(
    printed,
  )
})

it.each([
  [41, 176, 7, '长"'],
  // Less white, then a smaller code and print, then less of the text.
  [31, 96, 7, '长"'],
  [23, 96, 4, '长"'],
  [20, 72, 4, '长…"'],
])('finds room for a long text and a code on %d mm', (height, y, cell, end) => {
  const label = TSPL.fitted((label, space) =>
    label
      .setSize(40, height)
      .addHeight(80 * space)
      .addText(0, 0, 2, '长'.repeat(40))
      .addQrcode(0, 0, 7, 'GF1-1')
      .print(1),
  )
  // On 41 mm, 80 dots of white and four lines of 24 make 176, and the code's 147 end at 323 of
  // 328. On 31 mm it fits only once all white is gone.
  expect(label.getCommands()).toContain(`${end}\r\nQRCODE 0,${y},M,${cell},`)
})

it.each<[string, number, string[]]>([
  ['abcd', 4, ['abcd']],
  ['abcde', 4, ['abcd', 'e']],
  ['a中文b', 4.9, ['a中', '文b']],
  ['ｶﾞＡb', 4, ['ｶﾞＡ', 'b']],
  ['ab👕c', 5, ['ab', '👕c']],
  ['床次:2026-08', 8, ['床次:', '2026-08']],
  ['印:2025-01-02 03:04:05', 16, ['印:2025-01-02 ', '03:04:05']],
  ['', 4, []],
])('breaks %j at %d', (text, limit, lines) => {
  // A date moves to the next line whole, and an emoji of two code units counts 4.
  expect(TSPL.cutStr(text, limit)).toEqual(lines)
})

it.each([
  ['5" wide\r\nPRINT 99', '"5\\["] wide  PRINT 99"'],
  [undefined, '""'],
  ['null', '""'],
  [12, '"12"'],
])('keeps the value %j inside its command', (value, text) => {
  // Each character of a line break becomes a space, since a real one would end the command.
  expect(new TSPL().addQrcodeAbs(0, 0, 4, value).getCommands()).toBe(`QRCODE 0,0,M,4,A,0,${text}\r\n`)
})
