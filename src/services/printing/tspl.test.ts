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
      'TEXT 10,144,"TSS24.BF2",0,1,1,"备注:ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefgh"',
      'TEXT 10,168,"TSS24.BF2",0,1,1,"ijklmnopqr"',
      'BAR 0,480,320,0',
      'PRINT 1',
      '',
    ].join('\r\n'),
  )
})

const threeLines = 'x'.repeat(60)

it.each<[string, (label: TSPL) => TSPL, string[]]>([
  ['addText at 1.4', (label) => label.addText(0, 0, 1.4, threeLines), ['0,0', '0,33', '0,66', '0,99']],
  ['addTextAbs at 1.4', (label) => label.addTextAbs(0, 5, 1.4, threeLines), ['0,5', '0,38', '0,72', '0,0']],
  ['addTypeText at 1.5', (label) => label.addTypeText(0, 0, 1.5, 'x'.repeat(27)), ['0,0', '0,27', '0,54']],
  ['addText at 1.5', (label) => label.addText(0, 0, 1.5, 'x'.repeat(27)), ['0,0', '0,36', '0,72']],
  ['addHalfText', (label) => label.addHalfText(4, 0, 1, 'x'.repeat(20), 'x'), ['4,0', '4,24', '164,0', '0,48']],
  ['an empty text', (label) => label.addText(0, 7, 1, ''), ['0,7']],
])('places %s, and what follows it', (_, add, places) => {
  const commands = add(new TSPL().setSize(40, 60)).addSpace(0, 0, 1).getCommands()
  expect(commands.match(/(?<=TEXT )\d+,\d+/g)).toEqual(places)
})

it.each<[string, number, string[]]>([
  ['abcd', 4, ['abcd']],
  ['abcde', 4, ['abcd', 'e']],
  ['a中文b', 4.9, ['a中', '文b']],
  ['ｶﾞＡb', 4, ['ｶﾞＡ', 'b']],
  ['ab👕c', 5, ['ab', '👕c']],
  ['', 4, []],
])('breaks %j at %d', (text, limit, lines) => {
  expect(TSPL.cutStr(text, limit)).toEqual(lines)
})

it.each([
  ['5" wide\r\nPRINT 99', '"5\\["] wide  PRINT 99"'],
  [undefined, '""'],
  ['null', '""'],
  [12, '"12"'],
])('keeps the value %j inside its command', (value, text) => {
  expect(new TSPL().addQrcodeAbs(0, 0, 4, value).getCommands()).toBe(`QRCODE 0,0,M,4,A,0,${text}\r\n`)
})
