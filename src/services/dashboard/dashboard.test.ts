/*
 * Checks four steps of the dashboard: turning an address into days, working out an order's
 * figures, building the body of an export, and gathering rows over several pages. The cases call
 * the functions directly and hand in small fakes where rows would be fetched, so the rows come
 * from lists made here. The period cases set the clock themselves, and it is given back after each
 * test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { Days } from '@/core/dates'
import { chooseLanguage } from '@/core/translation'
import { allRows } from './boards'
import { sheetBody, sheetsOf, type BoardType } from './exports'
import { periodFrom } from './period'
import { figuresFrom, orderFigures } from './styles'

beforeEach(chooseLanguage)
afterEach(() => void vi.useRealTimers())

// Each row is today, the address and the days expected. A custom period with one end only, and a
// type such as 2.5 that is no listed period, both fall back to today.
it.each<[string, object, Days]>([
  ['2026-03-31', { type: '3' }, ['2026-02-01', '2026-02-28']],
  ['2026-01-15', { type: '3' }, ['2025-12-01', '2025-12-31']],
  ['2026-03-01', { type: '1' }, ['2026-02-28', '2026-02-28']],
  ['2026-03-05', { type: '2' }, ['2026-03-01', '2026-03-31']],
  ['2026-03-05', { type: '4', startDate: '2026-01-02', endDate: '2026-02-03' }, ['2026-01-02', '2026-02-03']],
  ['2026-03-05', { type: '4', startDate: '2026-01-02' }, ['2026-03-05', '2026-03-05']],
  ['2026-03-05', { type: '2.5' }, ['2026-03-05', '2026-03-05']],
])('on %s, the address %j means %j', (today, address, days) => {
  // Without a zone the text is read as local time, so the day is the same wherever the tests run.
  vi.useFakeTimers({ now: new Date(`${today}T10:00:00`) })
  expect(periodFrom(address).days).toEqual(days)
})

/**
 * Only the first line names the style and desk. Amounts come as text, number, null or not at all.
 */
const LINES = [
  { num: 20, total: '0.1', style_name: '衬衫', style_no: 'A1', desk_no: '7' },
  { num: 5, total: 0.2 },
  { total: null },
]

it('reads an order’s figures from its lines only where none were handed over', () => {
  expect(figuresFrom(LINES, orderFigures({}))).toMatchObject({
    style_name: '衬衫',
    desk_no: '7',
    num: 25,
    total: '0.30',
  })
  // A handed style name is enough to keep all handed figures: `num` stays 0 and isn't replaced by
  // the 25 of the lines.
  const handed = orderFigures({ style_name: '棉50%', num: 0, total_money: 0, desk_no: '9' })
  expect(figuresFrom(LINES, handed)).toMatchObject({ style_name: '棉50%', desk_no: '9', num: 0, total: '0' })
  // As it comes out of the address.
  expect(orderFigures(JSON.parse(JSON.stringify({ ...handed, total: '12.5' }))).total).toBe('12.5')
})

it.each<[BoardType, string[], object[]]>([
  [
    'style',
    ['/data/panel/exportStyle', '/data/panel/exportStyleDetail', '/data/panel/exportStaffStyleDetail'],
    [
      { style_ids: [3, 12], company_id: 1 },
      { orders_ids: [], company_id: 1 },
      { orders_id: '', company_id: 1 },
    ],
  ],
  [
    'process',
    ['/data/panel/exportStep', '/data/panel/exportStepDetail'],
    [
      { step_ids: [3, 12], company_id: 1 },
      { style_id: '', step_no: '', company_id: 1 },
    ],
  ],
  [
    'employee',
    ['/employees/panel/exportPayslip', '/employees/panel/exportSpecification'],
    [{ company_id: 1 }, { company_id: 1 }],
  ],
  ['salary', ['/employees/panel/exportEmployWageData'], [{ employ_ids: [3, 12] }]],
])('asks for each sheet of the board %s with its own fields', async (board, paths, fields) => {
  // Only the type, the company and the rows are chosen here, so the other fields show what they
  // fall back to, such as `[]` or an empty text.
  const selection = { type: 2, companyId: 1, allRows: async () => new Map([3, 12].map((id) => [id, {}])) }
  const sheets = sheetsOf(board)
  const days = { start_time: '2026-03-01 00:00:00', end_time: '2026-03-05 23:59:59', type: 2 }
  expect(sheets.map(({ path }) => path)).toEqual(paths)
  const bodies = sheets.map((sheet) => sheetBody(sheet, ['2026-03-01', '2026-03-05'], selection))
  expect(await Promise.all(bodies)).toEqual(fields.map((own) => ({ ...days, ...own })))
})

it('reads all rows of a board, also where new ones push them on, or where the pages never end', async () => {
  // The last row has no id and can't be counted, which leaves 699 of 700.
  const list = Array.from({ length: 700 }, (_, at) => ({ employ_id: at < 699 ? at + 1 : undefined }))
  // Page 2 starts at 495 instead of 500, so five rows come twice and must be counted once.
  const moving = vi.fn(async ({ pageNo, pageSize }) => list.slice((pageNo - 1) * (pageSize - 5), pageNo * pageSize))
  expect((await allRows(moving, {}, 'employ_id')).size).toBe(699)
  // The same 500 rows come for every page. The second page brings nothing new, and reading has to
  // stop there.
  const endless = vi.fn(async ({ pageSize }) => list.slice(0, pageSize))
  expect((await allRows(endless, { type: 2 }, 'employ_id')).size).toBe(500)
  expect(endless.mock.calls).toEqual([1, 2].map((pageNo) => [{ type: 2, pageNo, pageSize: 500 }]))
})
