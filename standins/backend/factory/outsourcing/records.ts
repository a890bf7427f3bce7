/** What is written down of each step between two companies. */
import { ChangeStatus, MovementType, OutgoingStatus } from '../../../../src/services/outsourcing/codes'
import { Table, type NewRow } from '../../table'
import { daysAgo } from '../dates'
import { FACTORY, isOf, staff } from '../people/people'
import { bundlesOf, outgoingBundles, outgoingOrders, round, type StoredBundle } from './outgoing-orders'

const { Accepted } = OutgoingStatus
const { Delivery, Receipt } = MovementType

/** The one order whose bundles were paid one by one. */
const PAID_BY_BUNDLE = 1

interface Entry {
  id: number
  create_time: string
  staff_id: number
}

/** A bundle that was delivered or taken. */
export interface Movement extends Entry {
  operation_type: MovementType
  outgoing_gongfei_id: number
  num: number
  remark: string
}

/** The inspection of a bundle: what was accepted, sent back and thrown away. */
export interface Inspection extends Entry {
  outgoing_gongfei_id: number
  num: number
  receive_qty: number
  reject_qty: number
  scrap_qty: number
  remark: string
  /** 1 once it was paid by itself. */
  settle_status: 0 | 1
}

export interface Payment extends Entry {
  outgoing_order_id: number
  amt: number
  remarks: string
}

/** Inspected bundles that were paid one by one, with what was added and taken off. */
export interface BundleSettlement extends Entry {
  outgoing_order_id: number
  settlement_log: {
    settle_log_id: number
    num: number
    price: number
    reward_amt: number
    deduction_amt: number
    autal_settle_amt: number
  }[]
}

export interface QuantityChange extends Entry {
  outgoing_gongfei_id: number
  before_num: number
  num: number
  approval_status: ChangeStatus
  approval_staff_id?: number
  remarks: string
}

/** Somebody of a company for whatever was done before the factory opened. */
const someoneOf = (company_id: unknown) => staff.rows.find((person) => isOf(person, Number(company_id)))?.id ?? 0

/** Bundles that were delivered when the factory opened, some days ago each. */
function delivered<T>(make: (bundle: StoredBundle, days: number) => T[]) {
  return outgoingBundles.rows
    .filter(({ receive_num, to_take }) => receive_num || to_take)
    .flatMap((bundle) => make(bundle, daysSince(bundle)))
    .reverse()
}

/** Of an order in work, something was delivered, taken and inspected today. */
function daysSince({ id, outgoing_order_id, to_take, to_inspect }: StoredBundle) {
  if (to_take) return 0.5
  if (to_inspect) return 1.2
  return outgoingOrders.find(outgoing_order_id)!.outgoing_status === Accepted ? 1.5 + (id % 8) : 6 + ((id * 7) % 40) / 3
}

export const movements = new Table<Movement>(() =>
  delivered((bundle, days): NewRow<Movement>[] => {
    const { outgoing_company_id } = outgoingOrders.find(bundle.outgoing_order_id)!
    const common = { outgoing_gongfei_id: bundle.id, num: bundle.receive_num || bundle.to_take, remark: '' }
    const movements: NewRow<Movement>[] = [
      { ...common, operation_type: Delivery, staff_id: someoneOf(outgoing_company_id), create_time: daysAgo(days) },
      { ...common, operation_type: Receipt, staff_id: someoneOf(FACTORY.id), create_time: daysAgo(days - 1) },
    ]
    return bundle.to_take ? movements.slice(0, 1) : movements
  }),
)

export const inspections = new Table<Inspection>(() =>
  delivered(({ id, num, finish_num, outgoing_order_id }, days): NewRow<Inspection>[] => {
    if (!finish_num) return []
    const settle_status = outgoing_order_id === PAID_BY_BUNDLE ? 1 : 0
    const found = { num, receive_qty: num, reject_qty: 0, scrap_qty: 0, remark: '' }
    const create_time = daysAgo(days - 1.5)
    return [{ outgoing_gongfei_id: id, ...found, settle_status, staff_id: someoneOf(FACTORY.id), create_time }]
  }),
)

export const payments = new Table<Payment>(() =>
  outgoingOrders.rows
    .filter(({ settled_amt }) => settled_amt)
    .map(({ id, settled_amt, company_id }, at) => ({
      ...{ outgoing_order_id: id, amt: settled_amt, remarks: at ? '' : '转账' },
      // The last two today.
      ...{ staff_id: someoneOf(company_id), create_time: daysAgo(Math.max(0, 5 - 1.5 * at)) },
    })),
)

export const bundleSettlements = new Table<BundleSettlement>(() => {
  const settlement_log = inspections.rows
    .filter(({ settle_status }) => settle_status)
    .map(({ id, num, outgoing_gongfei_id }, at) => {
      const { price } = outgoingBundles.find(outgoing_gongfei_id)!
      const [reward_amt, deduction_amt] = [at % 5 ? 0 : 10, at % 7 ? 0 : 5]
      const autal_settle_amt = round(num * price + reward_amt - deduction_amt)
      return { settle_log_id: id, num, price, reward_amt, deduction_amt, autal_settle_amt }
    })
  const common = { outgoing_order_id: PAID_BY_BUNDLE, staff_id: someoneOf(FACTORY.id), create_time: daysAgo(4) }
  return [{ ...common, settlement_log }]
})

/** Of each order in work the last bundles: one was counted anew, one wasn't, and one still waits. */
export const quantityChanges = new Table<QuantityChange>(() =>
  outgoingOrders.rows
    .filter(({ outgoing_status }) => outgoing_status === Accepted)
    .flatMap((order) => {
      const [agreed, refused, waiting] = bundlesOf(order).slice(-3)
      const staff_id = someoneOf(order.outgoing_company_id)
      const approval_staff_id = someoneOf(order.company_id)
      return [
        {
          ...{ outgoing_gongfei_id: agreed!.id, before_num: agreed!.num + 2, num: agreed!.num },
          ...{ approval_status: ChangeStatus.Agreed, staff_id, approval_staff_id },
          ...{ create_time: daysAgo(2.2), remarks: '' },
        },
        {
          ...{ outgoing_gongfei_id: refused!.id, before_num: refused!.num, num: refused!.num + 5 },
          ...{ approval_status: ChangeStatus.Refused, staff_id, approval_staff_id },
          ...{ create_time: daysAgo(1.1), remarks: '裁片已点数，数量无误' },
        },
        {
          ...{ outgoing_gongfei_id: waiting!.id, before_num: waiting!.num, num: waiting!.num - 1 },
          ...{ approval_status: ChangeStatus.Waiting, staff_id, create_time: daysAgo(0.1), remarks: '' },
        },
      ] satisfies NewRow<QuantityChange>[]
    }),
)
