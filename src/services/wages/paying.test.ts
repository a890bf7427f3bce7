import { beforeEach, expect, it, vi } from 'vitest'
import { act } from '@/core/action'
import { ApiFailure, post } from '@/core/http'
import { t, type PlainKey } from '@/core/translation'
import { topPage } from '@/screen/page-stack'
import { CommissionType, commissionPayout } from './commission'
import { wagePayout } from './wages'

const { confirm } = vi.hoisted(() => ({ confirm: vi.fn() }))
vi.mock('@/screen/dialogs', () => ({ confirm }))
vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post: vi.fn() }))
vi.mock('@/store/user', () => ({ signedInStaff: async () => ({ id: 3 }) }))

const [ZHOU, LI, ZHENG] = [14, 15, 7]
const [ME, COLLEAGUE] = [{ id: 3 }, { id: 2 }]
const days = { start_time: '2026-03-01', end_time: '2026-03-31' }
const pays = (id: number | undefined, piecework_wage = 12) => ({ staff: { id }, piecework_wage })
const parts = { issue: true, unsettled: false, basis: false }
const create_time: [string, string] = ['2026-03-01 00:00:00', '2026-03-31 23:59:59']
const payOut = (staff_ids = [ZHOU, LI], times = create_time) =>
  act(wagePayout({ staff_ids, create_time: times, ...parts }, () => {}))
const commission = () => act(commissionPayout(3, { price: '1', type: CommissionType.Fixed, rate: '1' }))

const DONE = 'app.has-arrived'
const NOT_FOUND = 'app.not-sent'
const UNKNOWN = 'app.may-have-arrived'

beforeEach(() => {
  topPage.value = {} as never
  document.body.innerHTML = ''
})

it.each<[string, () => Promise<boolean>, object | undefined, PlainKey]>([
  ['a payout that came through', payOut, { staff: ME, records: [pays(ZHENG), pays(LI)] }, DONE],
  ['a payout while the user paid others', payOut, { staff: ME, records: [pays(ZHENG)] }, NOT_FOUND],
  ['a payout while a colleague paid others', payOut, { staff: COLLEAGUE, records: [pays(ZHENG)] }, NOT_FOUND],
  ['a payout while a colleague paid one of them', payOut, { staff: COLLEAGUE, records: [pays(LI)] }, UNKNOWN],
  ['a payout that names nobody', payOut, { staff: ME, records: [pays(undefined)] }, UNKNOWN],
  ['a payout by somebody who may not see any', payOut, undefined, UNKNOWN],
  ['a commission that came through', commission, { staff: ME, records: [pays(ZHENG, 0)] }, DONE],
  ['a commission while wages were paid', commission, { staff: ME, records: [pays(ZHENG)] }, NOT_FOUND],
  ['a commission that a colleague may have paid', commission, { staff: COLLEAGUE, records: [pays(LI, 0)] }, UNKNOWN],
])('tells after a lost answer to %s how it stands', async (_, pay, payout, words) => {
  const rows: object[] = [{ id: 1, ...days, staff: ME, records: [pays(ZHOU)] }]
  let sent = 0
  vi.mocked(post).mockImplementation(async (path) => {
    if (path.endsWith('/page')) {
      if (payout) return { msg: '', data: { rows: [...rows], total: rows.length } }
      throw new ApiFailure({ code: 403, msg: '没有权限' })
    }
    sent++
    if (payout) rows.unshift({ id: 2, ...days, ...payout })
    throw new ApiFailure()
  })
  expect(await pay()).toBe(words === DONE)
  expect(sent).toBe(1)
  await expect.poll(() => document.body.textContent).toContain(t(words))
})

/** The back end: what it does with each payout. */
function take(...outcomes: (() => unknown)[]) {
  const rows: object[] = []
  const paid: number[][] = []
  vi.mocked(post).mockImplementation(async (path, work) => {
    if (path.endsWith('/page')) return { msg: '', data: { rows: rows.slice(0, 20), total: rows.length } }
    paid.push((work as { staff_ids: number[] }).staff_ids)
    return { msg: '', data: outcomes.shift()?.() }
  })
  return { rows, paid }
}

/** Taps after the time in which what got lost may still arrive. */
async function tap(pay: () => Promise<boolean>) {
  vi.useFakeTimers()
  const [isDone] = await Promise.all([pay(), vi.advanceTimersByTimeAsync(3000)])
  vi.useRealTimers()
  return isDone
}

it('asks after a slow server’s silence only about whom it may still pay, also after others were paid', async () => {
  const { paid } = take(() => {
    throw Object.assign(new ApiFailure(), { isSlow: true })
  })
  confirm.mockResolvedValue(false)
  const taps = [await tap(() => payOut([ZHOU])), await tap(() => payOut([LI])), await tap(() => payOut([ZHOU]))]
  expect([taps, paid, confirm.mock.calls.length]).toEqual([[false, true, false], [[ZHOU], [LI]], 1])
})

it('pays nobody again unasked where the latest payouts stand at the end of a long list', async () => {
  const { rows, paid } = take(() => {
    rows.push({ id: 30, ...days, staff: ME, records: [pays(ZHOU)] })
    throw new ApiFailure()
  })
  rows.push(...Array.from({ length: 29 }, (_, at) => ({ id: 1 + at, ...days, staff: ME, records: [pays(ZHENG)] })))
  confirm.mockReset().mockResolvedValue(false)
  expect([await tap(payOut), await tap(payOut)]).toEqual([false, false])
  expect([paid.length, confirm.mock.calls.length]).toEqual([1, 1])
})

it('doesn’t pay a month over one of its days whose payout arrives late', async () => {
  const { rows, paid } = take(() => {
    throw new ApiFailure()
  })
  expect(await tap(() => payOut([ZHOU], ['2026-03-05 00:00:00', '2026-03-05 23:59:59']))).toBe(false)
  rows.push({ id: 2, start_time: '2026-03-05', end_time: '2026-03-05', staff: ME, records: [pays(ZHOU)] })
  expect(await tap(() => payOut([ZHOU]))).toBe(false)
  expect(paid).toHaveLength(1)
  await expect.poll(() => document.body.textContent).toContain(t('salary.earlier-arrived'))
})
