/*
 * Runs the planning of a person's month, and the reading of cells, against a back end made of one
 * object. `post` is replaced: it notes each request's name in `backend`, answers from `stored` and
 * `reasons`, and fails as `fails` says. The tests set that state, plan a day, and look at what was
 * stored, sent or thrown. The object is shared, so it is filled anew before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { ApiFailure, IN_DOUBT } from '@/core/http'
import { applyPaibanRows, cellReader } from './schedule-cells'
import { findSchedules, saveStaffPaiban, type PaibanDay } from './schedules'

/** A back end that keeps one person's month, and can lose an answer or the whole request. */
const backend = vi.hoisted(() => ({
  stored: undefined as any,
  /** What it has against a day. */
  reasons: {} as Record<number | string, string[]>,
  fails: {} as Record<string, 'lost' | 'broken' | undefined>,
  sent: [] as string[],
}))

// The rest of the module stays real, so that failures are made and told apart by the real code.
// `vi.mock` runs before the imports, which is why `backend` comes from `vi.hoisted`.
vi.mock('@/core/http', async (original) => ({
  ...(await original<object>()),
  post: async (path: string, body: any) => {
    const name = path.split('/').pop()!
    backend.sent.push(name)
    const failure = backend.fails[name]
    // 'broken' fails before anything is stored, 'lost' only afterwards. Either way the name has
    // been noted by then.
    if (failure === 'broken') throw new ApiFailure()
    if (name === 'page') {
      // One of the two was planned in group 3, the other in group 9.
      const { rule_id, staff_id: people } = body.filter
      const months = people.map((staff_id: number) => ({ staff_id, rule_id: staff_id === 1 ? 3 : 9 }))
      return { data: { rows: months.filter((month: any) => !rule_id || month.rule_id === rule_id) } }
    }
    if (name === 'staff-month') return { data: backend.stored ?? null }
    if (name === 'batch-paiban-check') {
      // A day without reasons yields an empty one, which the check has to skip.
      const reasons = body.paiban_list[0].daily_pai_ban_list.flatMap(({ dd }: PaibanDay) => backend.reasons[dd] ?? '')
      return { data: reasons.map((reason: string) => ({ check_result_item: { reason } })) }
    }
    backend.stored = { id: 7, staff_id: body.staff_id, daily_pai_ban: body.paiban }
    if (failure === 'lost') throw new ApiFailure()
    return { data: name === 'create' ? 7 : '' }
  },
}))

/**
 * '4X' becomes day 4 with code X. Leading digits all go to the day, so a code can't begin with one
 * here.
 */
const days = (text: string): PaibanDay[] =>
  text.split(' ').map((day) => ({ dd: parseInt(day), bcbh: day.replace(/^\d+/, '') }))
const plan = { ruleId: '3', staffId: 5, date: '2026-03-04', code: 'X' }

beforeEach(() => {
  // `daysOf` drops day 0, so it is absent from what gets stored later.
  const daily_pai_ban = [...days('1A 4A 9ZZ'), { dd: 0, bcbh: 'A' }]
  Object.assign(backend, { stored: { id: 7, staff_id: 5, daily_pai_ban }, reasons: {}, fails: {}, sent: [] })
})

it('finds the months of those, too, who were planned in another group', async () => {
  const found = await findSchedules(3, [1, 2], { year: 2026, month: 3 })
  expect(found.map(({ staff_id, rule_id }) => [staff_id, rule_id])).toEqual([
    [1, 3],
    [2, 9],
  ])
  expect(backend.sent).toHaveLength(2)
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
  // The whole month yields known, one and two; the other days alone yield known. What is left, one
  // and two, is due to this day and refuses it.
  backend.reasons = { 1: ['known'], 4: ['one', 'two'] }
  await expect(saveStaffPaiban(plan)).rejects.toMatchObject({ msg: 'one\ntwo' })
  backend.fails = { 'staff-month': 'broken' }
  await expect(saveStaffPaiban(plan)).rejects.toBeInstanceOf(ApiFailure)
  expect(backend.sent).toEqual(['staff-month', 'batch-paiban-check', 'batch-paiban-check', 'staff-month'])
})

it('asks before it stores a day with objections that stand against others, too, and names only those to this day', async () => {
  // Days 1 and 9 alone already yield both texts, so nothing is new. Day 4 by itself still yields
  // 'known', hence the doubt; once that reason is deleted, the day is stored unasked.
  backend.reasons = { 1: ['known'], 4: ['known'], 9: ['known as well'] }
  await expect(saveStaffPaiban(plan)).rejects.toMatchObject({ code: IN_DOUBT, msg: 'known' })
  await saveStaffPaiban(plan, true)
  expect(backend.stored.daily_pai_ban).toEqual(days('1A 4X 9ZZ'))
  delete backend.reasons[4]
  await saveStaffPaiban({ ...plan, code: 'A' })
  expect(backend.stored.daily_pai_ban).toEqual(days('1A 4A 9ZZ'))
})

it('finds out after a lost answer whether the day was stored', async () => {
  backend.fails = { edit: 'lost' }
  await expect(saveStaffPaiban(plan)).resolves.toMatchObject({ msg: '已经成功' })
  // Another code is needed: X is on the record since the first save, so planning X again would
  // count as arrived.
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
  // Person 55 isn't among those asked for, so this must not replace the month already known.
  const stranger = { ...month, staff_id: 55, daily_pai_ban: days('1N') }
  const cellOn = cellReader(applyPaibanRows(before, [schedule, stranger], month, ['5']), shifts)
  // A code means the shift that has it, whatever the others' ids.
  expect(cellOn(5, '2026-03-02')).toEqual({ shiftId: 9, shiftBh: '3', shiftName: 'Early' })
  // Day 1 had X before; a load replaces the whole month, not single days.
  expect(cellOn(5, '2026-03-01')).toBeUndefined()
  for (const [id, date] of [
    [5, '2026-04-01'],
    [55, '2026-03-01'],
  ] as const)
    expect(cellOn(id, date)?.shiftId).toBe('X')
})
