/*
 * Checks how sample labels come about: `takeSamples` picks bundles by colour and size, and
 * `printJob` turns such picks into printer commands. The print tests start from one finished entry
 * and compare the lines of the first label.
 */
import { beforeAll, expect, it } from 'vitest'
import { chooseLanguage } from '@/core/translation'
import { printJob, takeSamples, type SampleGarment, type SampleLog } from './samples'

beforeAll(chooseLanguage)

const bundle = (bundle_num: number, color: string, dimension: any) => ({
  color,
  dimension,
  bundle_num,
  gongfei_no: `T-${bundle_num}`,
  num: 20,
  record: [],
})
/**
 * Bundles 2 and 4 share colour and size, so only the first may be taken. The size 38 is a number
 * here but is chosen as the text "38".
 */
const bundles = [
  bundle(1, '蓝', 'M'),
  bundle(2, '红', 'M'),
  bundle(3, '红', 'L'),
  bundle(4, '红', 'M'),
  bundle(5, '蓝', 38),
]

// Colours lead and sizes follow within each: red M is 2, red L is 3, blue M is 1, and blue L has
// no bundle and is skipped.
it.each([
  [
    ['红', '蓝'],
    ['M', 'L'],
    [2, 3, 1],
  ],
  [
    ['蓝', '红'],
    ['38', 'M'],
    [5, 1, 2],
  ],
  [['红'], [], []],
])('takes of %j in %j the first bundles, in the order of choosing', (colors, sizes, numbers) => {
  expect(takeSamples(bundles, colors, sizes, 3).map(({ bundle_num }) => bundle_num)).toEqual(numbers)
})

it('takes what a label needs to know of a bundle', () => {
  expect(takeSamples(bundles, ['红'], ['L'], 3)).toEqual([
    { color: '红', dimension: 'L', bundle_num: 3, gongfei_no: 'T-3', origin_num: 20, num: 3 },
  ])
})

const entry: SampleLog = { color: '红', dimension: 'M', bundle_num: 2, gongfei_no: 'T-2', origin_num: 20, num: 1 }

/**
 * `change` is spread last, so even an explicit undefined replaces the value of `entry`.
 */
function print(sample: object, change: Partial<SampleLog> = {}) {
  return printJob(sample as SampleGarment, [{ ...entry, ...change }]).tspl[0]!.split('\r\n')
}

it('prints a label of 40 × 80 mm', () => {
  expect(print({ style: { name: '短袖' }, desk_no: '12' })).toEqual([
    'SIZE 40 mm,80 mm',
    'GAP 1mm,0mm',
    'DIRECTION 0,0',
    'SET TEAR ON',
    'SPEED 6',
    'CLS',
    'REFERENCE 0 0',
    'TEXT 10,2,"TSS24.BF2",0,1.4,1.4," "',
    'TEXT 10,36,"TSS24.BF2",0,2,2,"款名:短袖"',
    'TEXT 10,85,"TSS24.BF2",0,2,2,"床次:12"',
    'TEXT 10,134,"TSS24.BF2",0,2,2,"颜色:红"',
    'TEXT 10,183,"TSS24.BF2",0,2,2,"尺码:M"',
    'TEXT 10,232,"TSS24.BF2",0,2,2,"数量:1"',
    'TEXT 10,281,"TSS24.BF2",0,2,2,"扎号:2"',
    'QRCODE 10,329,M,7,A,0,"T-2"',
    'BAR 0,640,320,0',
    'PRINT 1',
    '',
  ])
})

it('prints a long name smaller, and leaves out what is missing', () => {
  const lines = print({ style: { name: '可拆卸毛领羽绒服' } }, { num: 0, gongfei_no: undefined })
  // Missing values and a count of 0 print as empty text, at the same heights as on a full label.
  // The pattern also looks for the name's last character, so a name broken over two lines would
  // show up as an extra line.
  expect(lines.filter((line) => /款名|服|床次|数量|QRCODE/.test(line))).toEqual([
    'TEXT 10,36,"TSS24.BF2",0,1.1,1.1,"款名:可拆卸毛领羽绒服"',
    'TEXT 10,85,"TSS24.BF2",0,2,2,"床次:"',
    'TEXT 10,232,"TSS24.BF2",0,2,2,"数量:"',
    'QRCODE 10,329,M,7,A,0,""',
  ])
})
