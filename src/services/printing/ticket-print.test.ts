/*
 * Checks the way from an order's tickets to printed labels: which parts and how much of a remark
 * they show, in which order they come, and what a template gets filled with. The tests of
 * `makeLabels` share one list of tickets and one print, and read the resulting order back from the
 * codes in the commands. The returned list has to match that order.
 */
import { beforeEach, expect, it } from 'vitest'
import { chooseLanguage } from '@/core/translation'
import type { Ticket } from '@/services/orders/tickets'
import { makeLabels } from './make-labels'
import type { TicketPrint } from './ticket-labels'
import { fitRemark, partsOf, rowsForTickets } from './ticket-print'

beforeEach(chooseLanguage)

it('names each part of the order once', () => {
  const process = ['领子, 前片', undefined, '', '前片,袖子,'].map((part, no) => ({ no, name: '', part }))
  expect(partsOf({ process })).toEqual(['领子', '前片', '袖子'])
  expect(partsOf({})).toEqual([])
})

it.each([
  ['abcdefgh', 'abcdefgh'],
  ['abcdefghi', 'abcdefgh'],
  ['a,b,c,d,e,f,g,h,', 'a,b,c,d,e,f,g,h,'],
  ['急，先做！前片、后片', '急，先做！前片、后片'],
  ['急，，，先做前片后续', '急，，，先做前片'],
  ['!!!!!!!!!', '!!!!!!!!'],
  ['一二三四五六七😀', '一二三四五六七😀'],
])('fits the remark %j', (typed, kept) => {
  // Only a mark right behind another character is free. With three commas in a row two still
  // count, which makes nine, so the first eight characters stay, marks included.
  expect(fitRemark(typed)).toBe(kept)
})

const ticket = (no: number, color: string) =>
  ({ no, color, dimension: 'L', num: 20, bundle_num: no, gongfei_no: `GF9-${no}` }) as unknown as Ticket
/**
 * Sorted as text, 10 would come before 2. Two tickets share a colour, to show that they keep their
 * given order.
 */
const tickets = [ticket(2, '白'), ticket(10, '黑'), ticket(1, '黑')]

const print: TicketPrint = {
  settings: { isReversed: true, offset: 2, print: '0', printNum: 1 },
  paper: '40*60',
  style: 'one',
  order: { company: ' ', style: {}, order_no: 'CJ1', desk_no: 9 },
  parts: ['领子', '袖子'],
  remark: '急',
  pieces: 60,
  bundles: 3,
}
/**
 * Throws for a label without a code, which fails the test.
 */
const codesOf = (commands: string[]) => commands.map((label) => label.match(/QRCODE.*"(.*)"/)![1])

it('prints by number, or by colour in the order of the cutting order', async () => {
  const byNumber = await makeLabels(tickets, print, { printer: '佳博' })
  expect(codesOf(byNumber.tspl)).toEqual(['GF9-1', 'GF9-2', 'GF9-10'])
  const byColor = await makeLabels(tickets, print, { printer: '佳博', colors: ['黑', '白'] })
  expect(codesOf(byColor.tspl)).toEqual(['GF9-10', 'GF9-1', 'GF9-2'])
  expect(byColor.list.map(({ gongfei_no }) => gongfei_no)).toEqual(codesOf(byColor.tspl))
})

it('fills a template with what ticket and order say, upside down if wanted, in the order of ticking', async () => {
  const keys = ['print.order-no', 'print.bed-no', 'print.part', 'print.total-B/No', 'custom.Remarks', 'print.style-no']
  const rows = rowsForTickets([
    ...keys.map((label) => ({ type: 'text-single' as const, label, fontSize: 'small' as const })),
    { type: 'qrcode', label: '扎' },
  ])
  const { tspl, list } = await makeLabels(tickets, print, { printer: '佳博', template: { rows, size: '40*80' } })
  expect(codesOf(tspl)).toEqual(['GF9-2', 'GF9-10', 'GF9-1'])
  expect(list).toEqual(tickets)
  expect(tspl[0]).toContain('SIZE 40 mm,80 mm\r\nDIRECTION 1,0')
  // Takes what stands behind the caption's colon. The last value is empty because the order's
  // style has no number.
  expect([...tspl[0]!.matchAll(/TEXT.*:(.*)"/g)].map(([, value]) => value)).toEqual([
    'CJ1',
    '9',
    '领子袖子',
    '3',
    '急',
    '',
  ])
})
