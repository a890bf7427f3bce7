/*
 * Pins down what the screens and the printer get for faulty pieces, without any server: the rate
 * of a lay, whose turn a record is, the rows an inspector picks from, and the label command by
 * command. Expected values are complete texts, so a change of wording or of a single dot fails
 * here.
 */
import { beforeAll, expect, it } from 'vitest'
import { chooseLanguage } from '@/core/translation'
import { ReworkStatus } from './codes'
import { processesToInspect } from './inspection'
import { reworkLabel } from './rework-label'
import { moveOf, reworkRate } from './reworks'

// The label's captions come from `t`, and the expected lines hold them in Chinese, so a language
// has to be chosen before any label is built.
beforeAll(chooseLanguage)

// 100 / 300 * 5 is 1.666…, shown with two decimals as 1.67%. A total of 0 gives dashes, as a
// division would end in Infinity.
it.each([
  [300, 5, '1.67%'],
  [8, 1, '12.50%'],
  [3, 1, '33.33%'],
  [0, 1, '--'],
])('of %d pieces with %d reworked, the rate is %s', (total_num, rework_num, rate) => {
  expect(reworkRate({ total_num, rework_num })).toBe(rate)
})

const { ToRework, ToConfirm, Reworked, Scrapped, Cancelled } = ReworkStatus

// Worker 5 is stored as a text and inspector 7 as a number, while the user is a number both times:
// ids have to match across types.
it.each([
  [ToRework, 5, 'confirm'],
  [ToRework, 7, undefined],
  [ToConfirm, 7, 'finish'],
  [ToConfirm, 5, undefined],
  [Reworked, 7, undefined],
  [Scrapped, 7, undefined],
  [Cancelled, 5, undefined],
])('a record in %s waits for %d to do: %s', (status, user, move) => {
  expect(moveOf({ status, staff_id: '5', quality_id: 7 }, user)).toBe(move)
})

// Both ids are empty and thus equal as texts, yet that must not count as a match.
it('has nothing to do for nobody', () => {
  expect(moveOf({ status: ToRework, staff_id: '', quality_id: 7 }, '')).toBeUndefined()
})

it('shows what an inspector needs to know of each process', () => {
  const process = (no: number, name: string | null, finish_num: unknown) =>
    ({ no, name, finish_num, finish_remark: '王小燕、李桂兰\n2026-03-05 08:00:00' }) as never
  // The first name has eight characters and just fits; the second has nine and is cut. The
  // quantity '10' is a text, so comparing it needs a conversion.
  const record = [process(1, '前片门襟压双明线', '10'), process(2, '前片门襟压双明线一', 9), process(3, null, 12)]
  expect(processesToInspect({ id: 4, num: 10, record })).toMatchObject([
    { name: '前片门襟压双明线', whether: true, finish_remark: '王小燕、李桂兰', maxNum: 10, gongfei_id: 4 },
    { name: '前片门襟压双明线...', whether: false },
    // The bundle's quantity was corrected after the work was reported.
    { name: '--', whether: true },
  ])
})

const rework = {
  company: { name: '禾衣' },
  style: { name: '短袖', style_no: 'DX01' },
  gongfei: { gongfei_no: 'GF40-2' },
  color: '红',
  dimension: 'M',
  desk_no: '40',
  bundle_num: 2,
  num: 20,
  remark: '跳针',
}
const print = (change: object = {}) => reworkLabel({ ...rework, ...change }).split('\r\n')
const text = (place: string, words: string) => `TEXT ${place},"TSS24.BF2",0,1,1,"${words}"`

// The closing bar at 480,320 shows 8 dots to the millimetre: 60 × 8 and 40 × 8. Lines of text
// stand 25 dots apart, and the right half starts 160 dots, half the width, after the left.
it('prints a label of 40 × 60 mm', () => {
  expect(print()).toEqual([
    ...['SIZE 40 mm,60 mm', 'GAP 2mm,0mm', 'DIRECTION 0,0', 'SET TEAR ON', 'SPEED 6', 'CLS', 'REFERENCE 0 0'],
    text('10,2', '禾衣'),
    text('10,27', '款名:短袖'),
    text('10,52', '编号:DX01'),
    text('10,77', '颜色:红'),
    text('10,102', '床次:40'),
    text('170,102', '扎号:2'),
    text('10,127', '尺码:M'),
    text('170,127', '数量:20'),
    'QRCODE 10,152,M,4,A,0,"GF40-2"',
    text('10,245', '工菲:GF40-2'),
    text('10,270', '备注:跳针'),
    ...['BAR 0,480,320,0', 'PRINT 1', ''],
  ])
})

// What follows the company moves up by 24 dots: 27 becomes 3, and 270 becomes 246. The line break
// in the remark turns into a space, so that it stays within one command.
it('moves the label up without a company, and keeps a remark of two lines whole', () => {
  const lines = print({ company: null, remark: '左袖\n跳针' })
  expect(lines).toContain(text('10,3', '款名:短袖'))
  expect(lines).toContain(text('10,246', '备注:左袖 跳针'))
})
