import { beforeEach, expect, it, vi } from 'vitest'
import { act } from '@/core/action'
import { ApiFailure, post } from '@/core/http'
import { t, type PlainKey } from '@/core/translation'
import { topPage } from '@/screen/page-stack'
import { CommissionType, commissionPayout } from './commission'
import { wagePayout } from './wages'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), post: vi.fn() }))
vi.mock('@/store/user', () => ({ signedInStaff: async () => ({ id: 3 }) }))

const [ZHOU, LI, ZHENG] = [14, 15, 7]
const [ME, COLLEAGUE] = [{ id: 3 }, { id: 2 }]
const days = { start_time: '2026-03-01', end_time: '2026-03-31' }
const pays = (id: number | undefined, piecework_wage = 12) => ({ staff: { id }, piecework_wage })
const parts = { issue: true, unsettled: false, basis: false }
const create_time: [string, string] = ['2026-03-01 00:00:00', '2026-03-31 23:59:59']
const payOut = () => act(wagePayout({ staff_ids: [ZHOU, LI], create_time, ...parts }, () => {}))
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
