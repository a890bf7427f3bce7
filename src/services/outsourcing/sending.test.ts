/*
 * Checks an order's way from the form to the back end: which bundles can go out, what is asked
 * about their price, what is sent for a new or a changed order, and how a form is laid over what
 * others have changed meanwhile. Two of the tests play a back end with the mocked `get` and
 * `post`, to lose answers and see what a later try makes of it.
 */
import { expect, it, vi } from 'vitest'
import { ApiFailure, get, post } from '@/core/http'
import { amountOf, applyPrice, canGoOut, formOf, layForm, newForm, priceQuestion } from './outgoing-form'
import type { OutgoingOrder } from './outgoing-orders'
import { changedOrder, dropGone, newOrder, orderAddition, savingOrder } from './sending'

vi.mock('@/core/http', async (original) => ({ ...(await original<object>()), get: vi.fn(), post: vi.fn() }))

const out = (no: number, outgoing?: boolean) => ({ no, name: `P${no}`, outgoing })
/**
 * By default 4 of 10 pieces are left and process 1 is out already; the numbers expected below rest
 * on that.
 */
const bundle = (ticket: number, change = {}): any => ({
  origin_gongfei_id: ticket,
  bundle_num: ticket,
  color: 'red',
  dimension: 'M',
  price: 2,
  num: 10,
  remaining_outgoing_num: 4,
  record: [out(1, true), out(2, false), out(3, false)],
  ...change,
})

// Each row gives the pieces left, which processes are out, and the answers for no type, 0 and 1.
// One process out rules out sending by piece but not by process. Where nothing says that a process
// is still in, it is the other way round.
it.each([
  ['whole', 4, [false, false], [true, true, true]],
  ['with one process out', 4, [true, false], [true, false, true]],
  ['with all processes out', 4, [true, true], [true, false, false]],
  ['without a word on its processes', 4, [undefined], [true, true, false]],
  ['without processes', 4, [], [true, true, false]],
  ['with no pieces left', 0, [false], [false, false, false]],
  ['whose pieces nobody knows', '', [false], [false, false, false]],
])('a bundle %s can go out: before a choice, by piece, by process', (_, remaining_outgoing_num, flags, expected) => {
  const row = bundle(1, { remaining_outgoing_num, record: flags.map((flag, no) => out(no, flag)) })
  expect([undefined, 0, 1].map((type) => canGoOut(row, type))).toEqual(expected)
})

it('gives every bundle the typed price, and asks before work is sent out for nothing, or at a price of before', () => {
  const gongfeis = [bundle(1, { price: '1.005' }), bundle(2, { price: 0 }), bundle(3, { price: 2.5 })]
  const form = { ...newForm(), tickets: [1] }
  // The calls build on each other, since `form` keeps the tickets of one for the next.
  const question = (price: string, change = {}) => {
    Object.assign(form, { price, ...change })
    applyPrice(form)
    return priceQuestion({ gongfeis } as any, form)
  }
  const FREE = '单价为空或为 0，确定继续吗？'
  expect(amountOf(gongfeis[0], form)).toBe(10.05)
  expect(question('')).toBe('没有填写单价，按每件 1.005 外发 4 件，共 4.02 元，确定吗？')
  // 4 × 1.005 + 4 × 2.5 = 14.02: the question counts the 4 pieces left of each bundle, while
  // `amountOf` above takes all 10.
  expect(question('', { tickets: [3, 1] })).toBe('没有填写单价，按每件 1.005 ~ 2.5 外发 8 件，共 14.02 元，确定吗？')
  expect(question('-3')).toBeUndefined()
  expect(question('-3', { tickets: [2, 3] })).toBe(FREE)
  expect(question('1.2')).toBeUndefined()
  // The 1.2 of the call before still holds when the field is empty again: 8 × 1.2 = 9.60.
  expect(question('')).toContain('1.2 外发 8 件，共 9.60 元')
  expect(amountOf(gongfeis[1], form)).toBe(12)
  expect(question('0')).toBe(FREE)
  expect(question('0', { hide: true })).toBeUndefined()
})

it('sends the pieces that are left, and marks the processes that go out now', () => {
  const process: any = [out(1, true), out(2), out(3)]
  const offer: any = { id: 5, process, gongfeis: [bundle(1), bundle(2)] }
  // The choice comes as text, while the process has the number 2: they must match all the same.
  const form = { ...newForm(), tickets: [2], outgoing_type: 1, processes: ['2'], pickup_time: 'noon' }
  const order = newOrder(offer, form)
  expect(order).toMatchObject({ order_id: 5, outgoing_no: '', pickup_time: 'noon', logistics: [], hide: 0 })
  expect(order.process.map(({ outgoing }) => outgoing)).toEqual([true, true, undefined])
  expect(order.gongfeis).toMatchObject([{ origin_gongfei_id: 2, num: 4 }])
  expect(order.gongfeis[0]!.record.map(({ outgoing }) => outgoing)).toEqual([true, true, false])
  expect(newOrder(offer, { ...form, outgoing_type: 0 }).gongfeis[0]!.record).toEqual([])
})

it('pays nobody for processes that another order has already taken', () => {
  // P1 is out for bundle 1 but not for bundle 2, so only bundle 2 can still go out with it.
  const offer: any = { id: 5, process: [out(1), out(2)], gongfeis: [bundle(1), bundle(2, { record: [out(1, false)] })] }
  const form = { ...newForm(), tickets: [1, 2], outgoing_type: 1, processes: [1] }
  expect(dropGone(offer, form)).toBe('这些扎号已经外发的工序：P1\n有的扎号已经外发，已取消勾选')
  expect(form.tickets).toEqual([2])
  expect(dropGone(offer, form)).toBeUndefined()
  // Other processes are to be chosen for them then.
  form.tickets = [1]
  // Without bundle 1 no ticket would be left, so it stays checked, and the message doesn't speak
  // of unchecking.
  expect(dropGone(offer, form)).toBe('这些扎号已经外发的工序：P1')
  expect(form.tickets).toEqual([1])
})

it('says so when an order has arrived late, and the user wants another company or other bundles by then', async () => {
  const offer: any = { id: 5, colors: [], dimensions: [], process: [], gongfeis: [bundle(1), bundle(2)] }
  // Each call makes new work, so what was sent before has to be remembered outside of it.
  const sendTo = (outgoing_company_id: number, ticket = 1) =>
    orderAddition(offer, { ...newForm(), tickets: [ticket], outgoing_type: 0, outgoing_company_id }, () => {})
  const left = (remaining_outgoing_num: number) =>
    vi.mocked(get).mockResolvedValue({
      msg: '',
      data: {
        ...offer,
        gongfeis: [
          { ...bundle(1, { remaining_outgoing_num }), id: 1 },
          { ...bundle(2), id: 2 },
        ],
      },
    })
  left(4)
  // No post is ever answered here, so the pieces left have to tell whether an order has arrived: 4
  // as before means no, 0 means yes.
  vi.mocked(post).mockRejectedValue(new ApiFailure())
  await expect(sendTo(2).send(false)).rejects.toThrow()
  expect(await sendTo(3).arrived!()).toBe(false)
  left(0)
  expect(await sendTo(2).arrived!()).toBe(true)
  for (const other of [sendTo(3), sendTo(2, 2)]) {
    expect(await other.arrived!()).toBe('上一次已经成功，请看一下列表再操作')
  }
})

const order = (change = {}): OutgoingOrder & { process: any } =>
  ({
    id: 9,
    outgoing_type: 1,
    outgoing_company_id: 2,
    delivery_time: '2026-03-05',
    logistics_type: 2,
    hide: 0,
    logistics: [{ id: 7, outgoing_order_id: 9, sender_name: 'Ann' }],
    process: [out(1), out(2, true)],
    gongfeis: [bundle(1, { id: 31, selected: 1, price: 3 }), bundle(2, { id: 2, selected: 0 })],
    ...change,
  }) as any

it('changes an order: its own bundles and its address keep their ids, new ones have none', () => {
  const form = formOf(order())
  expect(form).toMatchObject({ tickets: [1], processes: [2], price: '3' })
  const sent = changedOrder(order(), { ...form, tickets: [1, 2], processes: [1], pickup_time: 'noon' })
  expect(sent).toMatchObject({ pickup_time: '', logistics: [{ id: 7, outgoing_order_id: 9 }] })
  expect(sent.process).toEqual([{ ...out(1), checked: true }])
  // Bundle 2 was only on offer, so its id isn't one of the order's and must not be sent.
  expect(sent.gongfeis.map(({ id }) => id)).toEqual([31, undefined])
  expect(sent.gongfeis[0]!.record.map(({ no, outgoing }) => [no, outgoing])).toEqual([
    [1, true],
    [2, false],
  ])
})

// Each row gives the bundles' own prices, what is typed, what the field shows at first, and the
// prices sent. 3 and '3.00' are one price, which the further bundle gets instead of its 8.
// Different prices leave the field empty, and it keeps its 8.
it.each([
  ['one price, left as it is', [3, '3.00'], undefined, '3', [3, '3.00', 3]],
  ['different prices, left as they are', [3, 4], undefined, '', [3, 4, 8]],
  ['a new price', [3, 4], '5', '', [5, 5, 5]],
])(
  'bundles of an order keep what nobody has touched, and a further one joins them: %s',
  (_, own, typed, field, prices) => {
    const gongfeis = own.map((price, at) => bundle(at, { id: at, selected: 1, remaining_outgoing_num: 0, price }))
    const loaded = order({ outgoing_type: 0, gongfeis: [...gongfeis, bundle(7, { selected: 0, price: 8 })] })
    const before = formOf(loaded)
    expect(before).toMatchObject({ tickets: [0, 1], price: field })
    const form = { ...before, tickets: [0, 1, 7], price: typed ?? field }
    applyPrice(form)
    const sent = changedOrder(loaded, layForm(before, form, formOf(loaded))).gongfeis
    // The order's own bundles keep their 10 pieces though none is left to send; the further one
    // brings the 4 that are left.
    expect(sent.map(({ num }) => num)).toEqual([10, 10, 4])
    expect(sent.map(({ price }) => price)).toEqual(prices)
  },
)

it('keeps what others have changed since the form was loaded', () => {
  const before = formOf(order())
  const after = { ...before, tickets: [2], delivery_time: '2026-04-01', applied: 3 }
  const now = formOf(
    order({ gongfeis: [1, 2, 3].map((ticket) => bundle(ticket, { selected: ticket === 2 ? 0 : 1, price: 8 })) }),
  )
  const laid = layForm(before, after, now)
  // The user has swapped 1 for 2 while somebody else added 3, so 1 goes, 3 stays and 2 joins. The
  // price, which the user left at 3, becomes the new 8.
  expect(laid).toMatchObject({ price: '8', delivery_time: '2026-04-01', tickets: [3, 2] })
  expect(JSON.stringify(layForm(before, after, laid))).toBe(JSON.stringify(laid))
})

it('takes a change of an order back that had arrived without a word', async () => {
  const stored = { id: 5, delivery_time: 'Monday', outgoing_status: 1, gongfeis: [bundle(1, { selected: 1 })] }
  let isOnline = false
  vi.mocked(post).mockImplementation(async (_path, draft) => {
    // The change is stored before the failure, so Tuesday arrives although the user sees an error.
    stored.delivery_time = (draft as OutgoingOrder).delivery_time
    if (!isOnline) throw new ApiFailure()
    return { msg: '', data: undefined }
  })
  vi.mocked(get).mockResolvedValueOnce({ msg: '', data: stored }).mockRejectedValueOnce(new ApiFailure())
  const order = { ...stored, process: [] } as any
  const change = savingOrder(order)
  const form = formOf(order)
  await expect(change({ ...form, delivery_time: 'Tuesday' }).send(false)).rejects.toThrow()

  isOnline = true
  vi.mocked(get).mockResolvedValue({ msg: '', data: stored })
  // This form equals what was loaded at first. Compared with that alone nothing would seem
  // changed, and Tuesday would stay.
  await change(form).send(false)
  expect(stored.delivery_time).toBe('Monday')
})
