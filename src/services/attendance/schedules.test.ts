import { beforeEach, expect, it, vi } from 'vitest'
import { ApiFailure } from '@/core/http'
import { applyPaibanRows, cellReader } from './schedule-cells'
import { saveStaffPaiban, type PaibanDay } from './schedules'

/** A back end that keeps one person's month, and can lose an answer or the whole request. */
const backend = vi.hoisted(() => ({
  stored: undefined as any,
  /** What it has against a day. */
  reasons: {} as Record<number | string, string[]>,
  fails: {} as Record<string, 'lost' | 'broken' | undefined>,
  sent: [] as string[],
}))

vi.mock('@/core/http', async (original) => ({
  ...(await original<object>()),
  post: async (path: string, body: any) => {
    const name = path.split('/').pop()!
    backend.sent.push(name)
    const failure = backend.fails[name]
    if (failure === 'broken') throw new ApiFailure()
    if (name === 'staff-month') return { data: backend.stored ?? null }
    if (name === 'batch-paiban-check') {
      const reasons = body.paiban_list[0].daily_pai_ban_list.flatMap(({ dd }: PaibanDay) => backend.reasons[dd] ?? '')
      return { data: reasons.map((reason: string) => ({ check_result_item: { reason } })) }
    }
    backend.stored = { id: 7, staff_id: body.staff_id, daily_pai_ban: body.paiban }
    if (failure === 'lost') throw new ApiFailure()
    return { data: name === 'create' ? 7 : '' }
  },
}))

const days = (text: string): PaibanDay[] =>
  text.split(' ').map((day) => ({ dd: parseInt(day), bcbh: day.replace(/^\d+/, '') }))
const plan = { ruleId: '3', staffId: 5, date: '2026-03-04', code: 'X' }

beforeEach(() => {
  const daily_pai_ban = [...days('1A 4A 9ZZ'), { dd: 0, bcbh: 'A' }]
  Object.assign(backend, { stored: { id: 7, staff_id: 5, daily_pai_ban }, reasons: {}, fails: {}, sent: [] })
})

it('changes one day of the month as it stands, and keeps shifts that nobody here knows', async () => {
  await saveStaffPaiban(plan)
  expect(backend.stored.daily_pai_ban).toEqual(days('1A 4X 9ZZ'))
  expect(backend.sent).toEqual(['staff-month', 'batch-paiban-check', 'edit'])
})

it('begins a month that has no record', async () => {
  backend.stored = undefined
  await saveStaffPaiban(plan)
  expect([backend.stored.daily_pai_ban, backend.sent.pop()]).toEqual([days('4X'), 'create'])
})

it('stores nothing that the back end has something against, nor over a month that it could not read', async () => {
  backend.reasons = { 1: ['known'], 4: ['one', 'two'] }
  await expect(saveStaffPaiban(plan)).rejects.toMatchObject({ msg: 'one\ntwo' })
  backend.fails = { 'staff-month': 'broken' }
  await expect(saveStaffPaiban(plan)).rejects.toBeInstanceOf(ApiFailure)
  expect(backend.sent).toEqual(['staff-month', 'batch-paiban-check', 'batch-paiban-check', 'staff-month'])
})

it('lets nothing that was planned before stand in the way of a day', async () => {
  backend.reasons = { 1: ['known'], 9: ['known as well'] }
  await saveStaffPaiban(plan)
  expect(backend.stored.daily_pai_ban).toEqual(days('1A 4X 9ZZ'))
})

it('finds out after a lost answer whether the day was stored', async () => {
  backend.fails = { edit: 'lost' }
  await expect(saveStaffPaiban(plan)).resolves.toMatchObject({ msg: '已经成功' })
  backend.fails = { edit: 'broken' }
  await expect(saveStaffPaiban({ ...plan, code: 'A' })).rejects.toMatchObject({ msg: '暂时没有查到，请稍后再点一次' })
})

it('shows what was loaded for these people and this month, and leaves all others', () => {
  const shifts = [
    { id: 3, bh: 'N', name: 'Night' },
    { id: 9, bh: '3', name: 'Early' },
  ]
  const month = { year: 2026, month: 3 }
  const old = ['5', '55'].map((staff_id) => ({ ...month, staff_id, daily_pai_ban: days('1X') }))
  const april = { year: 2026, month: 4 }
  const before = applyPaibanRows(applyPaibanRows(new Map(), old, month, [5, 55]), old, april, [5])
  const schedule = { ...month, staff_id: 5, daily_pai_ban: { dd: '2', bcbh: '3' } }
  const stranger = { ...month, staff_id: 55, daily_pai_ban: days('1N') }
  const cellOn = cellReader(applyPaibanRows(before, [schedule, stranger], month, ['5']), shifts)
  // The first shift that fits in any way, but the code as it is stored.
  expect(cellOn(5, '2026-03-02')).toEqual({ shiftId: 3, shiftBh: '3', shiftName: 'Night' })
  expect(cellOn(5, '2026-03-01')).toBeUndefined()
  for (const [id, date] of [
    [5, '2026-04-01'],
    [55, '2026-03-01'],
  ] as const)
    expect(cellOn(id, date)?.shiftId).toBe('X')
})
