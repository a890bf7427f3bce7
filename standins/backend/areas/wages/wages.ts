/** The wage list, settling and paying out. */
import dayjs from 'dayjs'
import { Power } from '../../../../src/store/permissions'
import { Answer, done, insist, Refusal, type Call, type Endpoint, type Endpoints } from '../../answers'
import { readOnly } from '../../collection'
import { now } from '../../factory/dates'
import { PAID, reports, SETTLED, UNSETTLED } from '../../factory/orders/reports'
import { mayDo, staff, type Person } from '../../factory/people/people'
import { fixedItems, pieceWork, totalsOf, visibleStaff, wagesOf, type Narrowing } from '../../factory/wages/earnings'
import { commissions } from '../../factory/wages/settings'
import { payouts, settlements, sumUp, type PaidPerson, type StoredPayout } from '../../factory/wages/settlements'
import { select } from '../../query'
import { idsOf, type NewRow } from '../../table'

const PATH = '/garment/wage'

/** Only whoever manages wages may change anything about them. */
export function asManager(work: Endpoint): Endpoint {
  // The right is checked on each call, before any of the wrapped work runs, so a refusal can't
  // leave a partial change.
  return (call) => {
    if (!mayDo(call.user, Power.ManageWages)) throw new Refusal(['没有工资管理权限', 'You may not manage wages'])
    return work(call)
  }
}

const page: Endpoint = ({ body, user }) => {
  // Filter and page are taken out, so wagesOf gets just the remaining fields, such as the period.
  const { filter = {}, page, ...query } = body
  const people = visibleStaff(user, { ids: filter.id, dep_id: filter.dep_id })
  // Wages are worked out for everybody before paging, because the count and the id list below
  // cover all pages.
  const found = wagesOf(people, query)
  const { rows } = select(found, { pageNo: query.pageNo, pageSize: query.pageSize })
  // The same path answers in two shapes: a bare list, or with page "yes" the list with its count
  // and the ids of everyone found, not just of this page.
  if (page !== 'yes') return rows
  return new Answer({ data: rows, totalCount: found.length, extend: { staff_id_list: found.map(({ id }) => id) } })
}

const total: Endpoint = ({ body, user }) =>
  totalsOf(wagesOf(visibleStaff(user, { ids: body.staff_ids, dep_id: body.dep_id }), body))

/** Who is named, and nobody where nobody is. */
function named({ body, user }: Call) {
  // An empty list ends here instead of reaching visibleStaff, so a request that names nobody can't
  // settle or pay for a whole company.
  const ids = idsOf(body.staff_ids)
  return ids.length ? visibleStaff(user, { ids }) : []
}

/**
 * Expects both ends of the period; the stored settlement or payout keeps them as they were sent.
 */
const periodOf = ({ create_time: [start_time, end_time] }: { create_time: string[] }) => ({
  start_time: start_time!,
  end_time: end_time!,
})

const settle: Endpoint = (call) => {
  const { create_time, gongxu } = call.body
  // Reports that are settled or paid already are passed over, so repeating a request can't settle
  // them twice.
  const due = pieceWork(named(call), { create_time, gongxu }).filter(({ settle_status }) => settle_status === UNSETTLED)
  insist(due.length, ['没有可结算的计件', 'There is no piece work to settle'])
  const { company_id } = call.user
  // The settlement is added after the check, so none is stored empty, and before the loop, because
  // the reports need its id.
  const { id } = settlements.add({ ...periodOf(call.body), create_time: now(), company_id })
  for (const report of due) Object.assign(report, { settle_status: SETTLED, settlement_id: id })
  return done(['结算成功', 'Settled'])
}

const payOut: Endpoint = (call) => {
  const { create_time, gongxu, issue, unsettled, basis } = call.body
  insist(issue || unsettled || basis, ['请选择发放内容', 'Choose what to pay out'])
  const people = named(call)
  // A choice that wasn't made leaves a false or undefined entry, which no status equals. With
  // issue alone, only settled reports match.
  const states = [issue && SETTLED, unsettled && UNSETTLED]
  const due = pieceWork(people, { create_time, gongxu }).filter(({ settle_status }) => states.includes(settle_status))
  const records = sumUp(due)

  // Monthly items belong to the month in which the period ends: one from late March to early April
  // pays those of April.
  const basis_month = basis ? periodOf(call.body).end_time.slice(0, 7) : undefined
  for (const { id } of basis ? people : []) {
    const custom = fixedItems(id)
    // People without monthly items, or who have had them for this month, are skipped here but keep
    // any record for piece work.
    if (!custom.length || hasBasis(id, basis_month!)) continue
    const record = records.find(({ staff_id }) => staff_id === id)
    // Items join the person's piece work record if there is one. Otherwise a record with zero
    // pieces carries them, so nobody appears twice in a payout.
    if (record) record.custom = custom
    else records.push({ staff_id: id, piecework_num: 0, piecework_wage: 0, custom })
  }
  // Checked only now, since either piece work or monthly items may have filled the records.
  // Nothing is stored before this point.
  insist(records.length, ['没有可发放的工资', 'There are no wages to pay out'])
  const { id } = book(call.user, { ...periodOf(call.body), records, basis_month })
  // The settlement_id is left alone on purpose: cancelPayouts reads it to tell which state to go
  // back to.
  for (const report of due) Object.assign(report, { settle_status: PAID, payout_id: id })
  return done(['发放成功', 'Paid out'])
}

/** Monthly items are paid once a month. */
function hasBasis(id: number, month: string) {
  // Only a record with items counts as paid. Commission payouts have no basis_month, so their
  // items don't stand in the way of the monthly ones.
  return payouts.rows.some(
    ({ basis_month, records }) =>
      basis_month === month && records.some(({ staff_id, custom }) => staff_id === id && custom.length),
  )
}

function book(
  { id, company_id }: Person,
  payout: Omit<NewRow<StoredPayout>, 'staff_id' | 'company_id' | 'create_time'>,
) {
  // Here staff_id is the person who pays out. Those who receive the money are in the records.
  return payouts.add({ ...payout, company_id, staff_id: id, create_time: now() })
}

const nameOf = (id: number) => {
  const person = staff.find(id)
  return person ? { id, realname: person.realname } : null
}

/** Who has left is still among those who were paid. */
function visibleRecords(records: PaidPerson[], user: Person) {
  // An empty result also hides the whole payout from the list, through the condition in the
  // endpoints below.
  return mayDo(user, Power.ManageWages) ? records : records.filter(({ staff_id }) => staff_id === user.id)
}

/** Each report goes back into the state that it had. */
const cancelPayouts: Endpoint = ({ body, user }) => {
  // Ids of other companies' payouts or unknown ones are dropped silently; the call is refused only
  // if none is left.
  const ids = payouts.rows
    .filter(({ id, company_id }) => idsOf(body.ids).includes(id) && company_id === user.company_id)
    .map(({ id }) => id)
  insist(ids.length, ['发放记录不存在', "This payout doesn't exist"])
  for (const report of reports.rows) {
    if (!ids.includes(report.payout_id!)) continue
    // A report with a settlement_id was settled before it was paid, and one without was paid
    // directly.
    Object.assign(report, { settle_status: report.settlement_id ? SETTLED : UNSETTLED, payout_id: undefined })
  }
  payouts.remove(ids)
  return done(['已取消发放', 'Payout cancelled'])
}

const setCommission: Endpoint = ({ body: { price, type, rate }, user: { company_id } }) => {
  insist(Number(price) > 0 && Number(rate) > 0, ['请输入金额和提成', 'Enter the amount and the commission'])
  insist(['1', '2'].includes(type), ['请选择提成方式', 'Choose the type of commission'])
  // A company has one commission setting at most, so saving again changes the known one.
  const known = commissions.rows.find((commission) => commission.company_id === company_id)
  const commission = { price: Number(price), type, rate: Number(rate), company_id }
  if (known) Object.assign(known, commission)
  else commissions.add(commission)
  return done(['保存成功', 'Saved'])
}

/** For the latest such month: in January, December is that of last year. */
const payCommission: Endpoint = ({ body, user }) => {
  const commission = commissions.rows.find(({ company_id }) => company_id === user.company_id)
  if (!commission) throw new Refusal(['请先设置提成', 'Set the commission first'])
  const number = Number(body.month)
  // Months count from 0 here, so 1 becomes January. The result is the first moment of that month.
  const thisYear = dayjs()
    .startOf('year')
    .month(number - 1)
  // A month that hasn't begun is taken from last year: in May, 12 means last December, while 5
  // means the current May, though it isn't over.
  const month = thisYear.isAfter(dayjs()) ? thisYear.subtract(1, 'year') : thisYear
  const commission_month = month.format('YYYY-MM')
  // The month is looked up within the company, so a second request for it is refused until that
  // payout is cancelled.
  const isPaid = payouts.rows.some(
    (payout) => payout.commission_month === commission_month && payout.company_id === user.company_id,
  )
  insist(!isPaid, ['这个月的提成已经发放', 'The commission of this month is paid already'])

  const period = {
    start_time: month.format('YYYY-MM-DD 00:00:00'),
    end_time: month.endOf('month').format('YYYY-MM-DD 23:59:59'),
  }
  // All piece work of the month counts, whatever its state, and earnings equal to the set price
  // are enough.
  const records = sumUp(pieceWork(visibleStaff(user), period))
    .filter(({ piecework_wage }) => piecework_wage >= commission.price)
    .map(({ staff_id, piecework_wage }): PaidPerson => {
      // Type 1 pays the rate as a fixed amount, type 2 as a percentage: 22 earned at a rate of 10
      // gives 2.2.
      const wage = commission.type === '1' ? commission.rate : (piecework_wage * commission.rate) / 100
      return {
        ...{ staff_id, piecework_num: 0, piecework_wage: 0 },
        custom: [{ name: '计件提成', wage: Number(wage.toFixed(2)) }],
      }
    })
  insist(records.length, ['没有达到提成金额的员工', 'Nobody has earned a commission'])
  // No report changes its state here. The records carry zero pieces, so the earnings that
  // commission is based on aren't paid a second time.
  book(user, { ...period, records, commission_month })
  return done(['提成已发放', 'Commission paid out'])
}

export const wages: Endpoints = {
  [`POST ${PATH}/info/page`]: page,
  'POST /employees/panel/total': total,
  [`POST ${PATH}/info/settle`]: asManager(settle),
  [`POST ${PATH}/info/issue`]: asManager(payOut),

  ...readOnly(`${PATH}/issue`, payouts, {
    // Times are cut to their dates and ids are replaced by names, with null for a person who isn't
    // found.
    row: ({ start_time, end_time, staff_id, records, ...payout }, { user }) => ({
      ...payout,
      start_time: start_time.slice(0, 10),
      end_time: end_time.slice(0, 10),
      staff: nameOf(staff_id),
      records: visibleRecords(records, user).map(({ staff_id, ...record }) => ({ ...record, staff: nameOf(staff_id) })),
    }),
    // The end is compared only as far as it is long, so a bare date includes that whole day. A
    // payout with no record for the user is left out.
    only: ({ create_time, records }, { create_time: [from, to] = [] }: Narrowing, user) =>
      (!from || create_time >= from) &&
      (!to || create_time.slice(0, to.length) <= to) &&
      visibleRecords(records, user).length > 0,
    newestFirst: true,
  }),
  [`POST ${PATH}/issue/del`]: asManager(cancelPayouts),

  [`POST ${PATH}/commission/create`]: asManager(setCommission),
  [`POST ${PATH}/commission/issue`]: asManager(payCommission),
}
